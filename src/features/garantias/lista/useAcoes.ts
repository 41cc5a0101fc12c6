import { getDb } from '@/core/db/conexao';
import { foiRecusado, getErrorMessage } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { semOs } from '@/registros/numeros';
import { confirmar } from '@/ui/folhas/confirmar';
import type { Navegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { acionarGarantia, botoesDaOs, buscarMudancas } from '../acionamento';
import { emitirCertificado } from '../emitirCertificado';
import type { Garantia } from '../garantias';

/** What can be done with a warranty: its certificate, and a claim that becomes a service order. */
export function useAcoes(navigation: Navegacao, aoAcionar: () => void) {
  const handleGerarCertificado = useAcao(async (garantia: Garantia) => emitirCertificado(await getDb(), garantia), {
    mensagem: 'Não foi possível gerar o certificado.',
    porLinha: ({ id }) => id,
  });

  const handleAcionar = useAcao(
    async (garantia: Garantia) => {
      const texto = `Registrar acionamento de garantia para ${garantia.cliente_nome || 'cliente'}?\n\nIsso criará uma OS de garantia vinculada.`;
      if (!(await confirmar('Acionar Garantia', texto, { sim: 'Confirmar' }))) return;
      try {
        const { ok, os_id = 0, os_numero } = await acionarGarantia(garantia.id, { prioridade: 'normal' });
        if (!ok) return alertar('Erro', 'Não foi possível registrar o acionamento.');
        aoAcionar();
        alertar('OS criada!', `OS ${semOs(os_numero)} criada com sucesso.`, botoesDaOs(navigation, os_id));
      } finally {
        // Also after a failure: the answer may have been lost on its way.
        void buscarMudancas();
      }
    },
    {
      mensagem: (erro) =>
        foiRecusado(erro) ? getErrorMessage(erro) : 'Não foi possível criar a OS. Verifique a conexão com o servidor.',
    },
  );

  return { handleGerarCertificado, handleAcionar };
}
