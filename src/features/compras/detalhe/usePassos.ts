import { getDb } from '@/core/db/conexao';
import { esperarPushAtual, fullSync } from '@/core/sync/sincronizar';
import { alertar } from '@/platform/alertas';
import { confirmar, type Respostas } from '@/ui/folhas/confirmar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { fmt } from '@/ui/textos/formatos';
import { atualizarStatus, excluirRascunhoLocal, type NovoStatus, registrarPagamento } from '../pedidos';
import type { Passo, Pedido } from '../regras';
import { atenderDoEstoque, fraseDaRecusa } from '../servico';
import { exigirNoServico } from './noServico';

/** The prices, the received quantities and the financial entry are the service's to write. Without signal they come later. */
export const buscarOResultado = () => void fullSync().catch(() => undefined);

/** Every step of an order but its approval, each with its question and its messages. */
export function usePassos(pedido: Pedido, recarregar: () => Promise<void>) {
  const navegacao = useNavegacao();
  const mudar = useAcao(
    async (status: NovoStatus, pergunta: string, respostas: Respostas = { sim: 'Confirmar' }) => {
      if (!(await confirmar('Confirmar', pergunta, respostas))) return;
      await atualizarStatus(await getDb(), pedido.id, status);
      await recarregar();
      if (status === 'recebido') buscarOResultado();
      alertar('Sucesso', `Status atualizado para "${status}". Vai sincronizar assim que houver conexão.`);
    },
    { mensagem: 'Não foi possível salvar essa mudança neste aparelho.' },
  );

  const pagar = useAcao(
    async () => {
      const pergunta = `Confirmar pagamento de ${fmt.brl(pedido.total ?? 0)} para este pedido? Um lançamento financeiro será criado quando sincronizar.`;
      if (!(await confirmar('Registrar Pagamento', pergunta, { sim: 'Confirmar' }))) return;
      await registrarPagamento(await getDb(), pedido);
      await recarregar();
      buscarOResultado();
      alertar('Pago!', 'Pagamento registrado. O lançamento financeiro será criado assim que sincronizar.');
    },
    { mensagem: 'Não foi possível registrar o pagamento neste aparelho.' },
  );

  const excluir = useAcao(
    async () => {
      const texto = 'Este pedido ainda não foi sincronizado com o servidor. Ele será apagado apenas deste aparelho.';
      if (!(await confirmar('Excluir rascunho?', texto, { sim: 'Excluir', destrutivo: true }))) return;
      await esperarPushAtual();
      if (await excluirRascunhoLocal(await getDb(), pedido.id)) return navegacao.goBack();
      await recarregar();
      alertar('Pedido já sincronizado', 'Este rascunho acabou de chegar ao servidor e não pode mais ser excluído.');
    },
    { mensagem: 'Não foi possível excluir este rascunho.' },
  );

  const estoque = useAcao(
    async () => {
      const remoto = await exigirNoServico(pedido.id);
      const texto =
        'Se houver saldo suficiente no catálogo para todos os itens, a solicitação é resolvida direto do estoque — sem virar uma compra de fornecedor.';
      if (!remoto || !(await confirmar('Atender do estoque?', texto, { sim: 'Atender do estoque' }))) return;
      await atenderDoEstoque(remoto);
      await fullSync().catch(() => undefined); // it is done all the same, and the next one shows it
      await recarregar();
      alertar('Atendido!', 'Solicitação resolvida direto do estoque.');
    },
    { titulo: 'Não foi possível atender do estoque', mensagem: fraseDaRecusa('Estoque insuficiente para algum item.') },
  );

  const dar: Record<Exclude<Passo, 'aprovar'>, () => void> = {
    submeter: () => mudar.executar('pendente', 'Enviar para aprovação?', { sim: 'Enviar' }),
    cancelar: () =>
      mudar.executar('cancelado', 'Cancelar esta solicitação?', { sim: 'Cancelar', nao: 'Não', destrutivo: true }),
    enviar: () => mudar.executar('enviado', 'Marcar como enviado ao fornecedor?'),
    receber: () => mudar.executar('recebido', 'Confirmar recebimento dos itens? O estoque será atualizado.'),
    pagar: pagar.executar,
    excluir: excluir.executar,
    estoque: estoque.executar,
  };
  return { dar, ocupado: [mudar, pagar, excluir, estoque].some(({ ocupada }) => ocupada) };
}
