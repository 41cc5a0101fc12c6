import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { foiRecusado, getErrorMessage } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import type { Navegacao } from '@/ui/navegacao/rotas';
import { acionarGarantia, botoesDaOs, buscarMudancas, semOs } from '../acionamento';
import { emitirCertificado } from '../emitirCertificado';
import type { Garantia } from '../garantias';

/** What can be done with a warranty: its certificate, and a claim that becomes a service order. */
export function useAcoes(navigation: Navegacao, aoAcionar: () => void) {
  const [gerando, setGerando] = useState<number>();
  const [acionando, setAcionando] = useState(false);

  const gerarCertificado = async (garantia: Garantia) => {
    setGerando(garantia.id);
    try {
      await emitirCertificado(await getDb(), garantia);
    } catch {
      alertar('Erro', 'Não foi possível gerar o certificado.');
    }
    setGerando(undefined);
  };

  const acionar = async (garantia: Garantia) => {
    setAcionando(true);
    try {
      const { ok, os_id = 0, os_numero } = await acionarGarantia(garantia.id, { prioridade: 'normal' });
      if (ok) {
        aoAcionar();
        alertar('OS criada!', `OS ${semOs(os_numero)} criada com sucesso.`, botoesDaOs(navigation, os_id));
      } else alertar('Erro', 'Não foi possível registrar o acionamento.');
    } catch (erro) {
      alertar(
        'Erro',
        foiRecusado(erro) ? getErrorMessage(erro) : 'Não foi possível criar a OS. Verifique a conexão com o servidor.',
      );
    }
    setAcionando(false);
    // Also after a failure: the answer may have been lost on its way.
    void buscarMudancas();
  };
  const confirmarAcionamento = (garantia: Garantia) =>
    alertar(
      'Acionar Garantia',
      `Registrar acionamento de garantia para ${garantia.cliente_nome || 'cliente'}?\n\nIsso criará uma OS de garantia vinculada.`,
      [
        { texto: 'Cancelar', estilo: 'cancelar' },
        { texto: 'Confirmar', aoPressionar: () => void acionar(garantia) },
      ],
    );

  return { gerando, acionando, gerarCertificado, confirmarAcionamento };
}
