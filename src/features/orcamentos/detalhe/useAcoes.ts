import { getDb } from '@/core/db/conexao';
import { resolveServerId } from '@/core/db/fila';
import { lerRecusa } from '@/core/session/recusa';
import { fullSync } from '@/core/sync/sincronizar';
import { excluirOrcamento, gravarStatus } from '@/negocio/orcamentos/orcamentos';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { orcStatus } from '@/ui/tema/status';
import { desfazerAprovacao } from '../aprovacao/desfazer';
import { enviarWhatsAppAprovacao } from '../envio';
import { desfazerPagamento, registrarPagamento } from '../pagamento';
import { useAcoesComuns } from '../useAcoesComuns';
import type { DetalheOrcamento } from './detalhe';
import { usePagamento } from './usePagamento';

const doServicoOu = (padrao: string) => ({ mensagem: (erro: unknown) => lerRecusa(erro).corpo?.message || padrao });

/** What moves a quote on its way, or back. */
export function useAcoes({ orcamento, telefone }: DetalheOrcamento, recarregar: () => Promise<void>) {
  const navegacao = useNavegacao();
  const { handleGerarOS, handleDuplicar, conferirExclusao, ...direitos } = useAcoesComuns();
  const [pagamento, anotarPagamento] = usePagamento(orcamento);
  const { id } = orcamento;
  const serverId = resolveServerId(orcamento);

  const mudarStatus = useAcao(async (status: string) => {
    const pergunta = `Alterar para "${orcStatus[status]?.label ?? status}"?`;
    if (!(await confirmar('Alterar status', pergunta, { sim: 'Confirmar' }))) return;
    await gravarStatus(await getDb(), id, status);
    await recarregar();
  });

  const desfazer = useAcao(
    async () => {
      if (!serverId)
        return alertar(
          'Sincronize primeiro',
          'Este orçamento ainda não subiu para o servidor. Sincronize e tente de novo.',
        );
      if (pagamento.pago)
        return alertar(
          'Desfaça o pagamento antes',
          'Este orçamento tem pagamento registrado. Use "Pago via … (desfazer)" e depois desfaça a aprovação.',
        );
      const pergunta =
        'O orçamento volta para "aguardando aprovação" e a OS criada é descartada (se ainda não teve execução).';
      if (!(await confirmar('Desfazer aprovação', pergunta, { sim: 'Desfazer', destrutivo: true }))) return;
      await desfazerAprovacao(await getDb(), { id, server_id: serverId });
      await recarregar();
      fullSync().catch(() => undefined);
    },
    { titulo: 'Não foi possível desfazer' },
  );

  const receber = useAcao(async (meio: string) => {
    if (serverId) anotarPagamento(await registrarPagamento(serverId, meio));
  }, doServicoOu('Não foi possível registrar o pagamento.'));

  const estornar = useAcao(async () => {
    if (
      serverId &&
      (await confirmar('Desfazer', 'Remover o registro de pagamento?', { sim: 'Remover', destrutivo: true }))
    )
      anotarPagamento(await desfazerPagamento(serverId));
  }, doServicoOu('Não foi possível remover o registro.'));

  const duplicar = useAcao(async () => {
    const pergunta = `Criar uma cópia do orçamento ${orcamento.numero}?`;
    if (!(await confirmar('Duplicar orçamento', pergunta, { sim: 'Duplicar' }))) return;
    await handleDuplicar.executar(orcamento, (copia) =>
      navegacao.reset({
        index: 1,
        routes: [{ name: 'OrcamentosList' }, { name: 'OrcamentoDetail', params: { id: copia } }],
      }),
    );
  });

  const excluir = useAcao(async () => {
    if (!conferirExclusao(orcamento)) return;
    if (!(await confirmar('Excluir', 'Excluir este orçamento?', { sim: 'Excluir', destrutivo: true }))) return;
    await excluirOrcamento(await getDb(), id);
    navegacao.goBack();
  });

  const whatsApp = useAcao(() => enviarWhatsAppAprovacao(orcamento, telefone));

  return {
    ...direitos,
    pagamento,
    ocupado: mudarStatus.ocupada || desfazer.ocupada || handleGerarOS.ocupada,
    mudarStatus: mudarStatus.executar,
    aprovarManual: () => navegacao.navigate('OrcamentoSignature', { id }),
    desfazerAprovacao: desfazer.executar,
    handleGerarOS: () => handleGerarOS.executar(orcamento),
    registrarPagamento: receber.executar,
    desfazerPagamentoLocal: estornar.executar,
    duplicar: duplicar.executar,
    excluir: excluir.executar,
    enviarWhatsApp: whatsApp.executar,
  };
}

export type Acoes = ReturnType<typeof useAcoes>;
