import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { motivoDaFalha } from '@/core/session/recusa';
import type { Orcamento, OrcamentoCitado } from '@/negocio/orcamentos/tipos';
import { alertar } from '@/platform/alertas';
import { ehAprovado } from '@/registros/status/orcamentos';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { duplicarOrcamento } from './duplicar';
import { exigirServerId } from './envio';
import { gerarOs } from './gerarOs';

/** What the list and the detail both do with a quote. */
export function useAcoesComuns() {
  const abrir = useAbrir();
  const { ehProprietario, temAcesso } = useModuloAccess();

  const handleGerarOS = useAcao(
    async (orcamento: OrcamentoCitado) => {
      const serverId = exigirServerId(orcamento);
      if (!serverId) return;
      const id = await gerarOs(serverId);
      if (id) abrir('OSDetail', { id });
      else alertar('OS gerada', 'A OS foi criada no servidor, mas ainda não chegou a este aparelho.');
    },
    { mensagem: 'Não foi possível gerar a OS. Verifique a conexão.' },
  );

  const handleDuplicar = useAcao(
    async ({ id }: OrcamentoCitado, mostrar: (copia: number) => void) =>
      mostrar(await duplicarOrcamento(await getDb(), id, useAppStore.getState().user?.empresa_id ?? 0)),
    { mensagem: (erro) => motivoDaFalha(erro, 'Não foi possível duplicar o orçamento.') },
  );

  /** Whether the quote may be deleted; if not, the user is told why. */
  function conferirExclusao({ status }: Pick<Orcamento, 'status'>) {
    if (ehAprovado(status)) alertar('Orçamento aprovado', 'Desfaça a aprovação antes de excluir.');
    return !ehAprovado(status);
  }

  return {
    handleGerarOS,
    handleDuplicar,
    conferirExclusao,
    podeAprovar: ehProprietario || temAcesso('orcamento_aprovar'),
    podeEmitirRecibo: temAcesso('recibos'),
    podeReceber: ehProprietario || temAcesso('pagamento_receber'),
  };
}
