import { useState } from 'react';
import { getDb } from '@/core/db/conexao';
import { lerRecusa } from '@/core/session/recusa';
import { pull } from '@/core/sync/chegada/pull';
import { avisoSemPreco } from '@/negocio/orcamentos/precos';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { juntar } from '@/ui/textos/formatos';
import { buscarPedido, orcamentoLocal, pedirOrcamento } from './pedidos';
import type { PedidoAberto, PedidoSite } from './tipos';

/** The order whose detail is open, and what can be done with it. */
export function usePedidoAberto(recarregarLista: () => Promise<void>) {
  const abrirTela = useAbrir();
  const [pedido, setPedido] = useState<PedidoAberto>();
  const fechar = () => setPedido(undefined);

  const completar = useAcao(
    async (id: number, daLista?: PedidoSite) => {
      // Without its items, the list's entry still tells who ordered.
      const completo = await (daLista ? buscarPedido(id, daLista).catch(() => undefined) : buscarPedido(id));
      // A late answer neither opens again what was closed nor replaces another order.
      if (completo) setPedido((atual) => ((atual ? atual.id_carrinho === id : !daLista) ? completo : atual));
    },
    { titulo: 'Não foi possível abrir', mensagem: 'Atualize os pedidos e tente novamente.', porLinha: (...[id]) => id },
  );

  const abrir = useEstavel((id: number, daLista?: PedidoSite) => {
    setPedido(daLista && { ...daLista, tem_conta: false, itens_lista: [] });
    return completar.executar(id, daLista);
  });

  const criarOrcamento = useAcao(
    async ({ id_carrinho, nome, sem_preco }: PedidoSite) => {
      const pergunta = juntar(
        [`O pedido de ${nome} vira um orçamento em rascunho, com os itens que ele escolheu.`, avisoSemPreco(sem_preco)],
        '\n\n',
      );
      if (!(await confirmar('Criar orçamento', pergunta, { sim: 'Criar' }))) return;
      const { numero, id_orcamento } = await pedirOrcamento(id_carrinho);
      fechar();
      // Forced: a pull that is already under way left before the quote existed. Without it, "Abrir" offers another.
      await pull(true).catch(() => undefined);
      await recarregarLista();
      alertar('Orçamento criado', `Nº ${numero || id_orcamento}. Está no seu Pipeline, em rascunho.`);
    },
    {
      titulo: 'Não foi possível criar',
      mensagem: (erro) =>
        lerRecusa<{ msg?: string }>(erro).corpo?.msg ||
        'Criar o orçamento precisa de internet: o número do documento vem do servidor.',
    },
  );

  const abrirOrcamento = useAcao(
    async ({ id_orcamento }: PedidoSite) => {
      const local = id_orcamento && (await orcamentoLocal(await getDb(), id_orcamento));
      if (local) {
        fechar();
        return abrirTela('OrcamentoEdit', { id: local.id });
      }
      const texto = 'O orçamento existe no servidor. Sincronize para abri-lo aqui.';
      if (await confirmar('Ainda não está neste aparelho', texto, { sim: 'Sincronizar', nao: 'Agora não' }))
        pull().catch(() => undefined); // the next try tells whether it came
    },
    { titulo: 'Não foi possível abrir', mensagem: 'Tente sincronizar e abrir de novo.' },
  );

  const carregando = completar.ocupadaEm(pedido?.id_carrinho);
  return { pedido, carregando, abrir, fechar, criarOrcamento, abrirOrcamento };
}
