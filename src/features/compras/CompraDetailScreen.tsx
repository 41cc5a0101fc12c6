import { useRef } from 'react';
import { useAppStore } from '@/core/session/estado';
import { STATUS_PEDIDO_COMPRA } from '@/registros/status/compras';
import { doStatus } from '@/registros/status/tabela';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { SelosDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { Badge } from '@/ui/widgets/Badge';
import { Acoes } from './detalhe/Acoes';
import { Andamento } from './detalhe/Andamento';
import { DadosDoPedido, Historico, Itens } from './detalhe/Dados';
import { Documento } from './detalhe/Documento';
import { buscarPedido, ehComprador, linhasDoPedido } from './pedidos';
import { COR_DAS_COMPRAS, type LinhaDoPedido, type Pedido, SEM_NUMERO } from './regras';
import { SeloDoStatus } from './SeloDoStatus';

export function CompraDetailScreen({ route }: PropsTela<'CompraDetail'>) {
  const { id } = route.params;
  const usuarioId = useAppStore(({ user }) => user?.id);
  const visto = useRef<{ pedido: Pedido; linhas: LinhaDoPedido[] }>(undefined);
  const carga = useCarga(
    async (bd) => {
      const pedido = await buscarPedido(bd, id);
      if (pedido) visto.current = { pedido, linhas: await linhasDoPedido(bd, id) };
      // A pull may take a sent request from a user without the module: it stays on the page, to be read only.
      const mostrado = visto.current?.pedido.id === id ? visto.current : undefined;
      return {
        pedido: mostrado && { ...mostrado.pedido, _dirty: pedido?._dirty ?? 0 },
        linhas: mostrado?.linhas ?? [],
        comprador: pedido !== null && (await ehComprador(bd, usuarioId)),
        solicitante: pedido !== null && pedido.id_usuario_solicitante === usuarioId,
      };
    },
    { assunto: [id] },
  );
  const { refreshControl } = useAtualizar(carga.recarregar);
  const aberto = carga.dados?.pedido;
  return (
    <Tela
      titulo={aberto ? aberto.numero || SEM_NUMERO : ''}
      subtitulo={aberto ? (aberto.fornecedor ? 'Pedido de Compra' : 'Solicitação de Compra') : undefined}
      icone="cart-outline"
      acento={COR_DAS_COMPRAS}
      voltar
      acoes={
        aberto && (
          <SelosDaBarra>
            <SeloDoStatus status={aberto.status} />
            {aberto._dirty ? <Badge size="sm" tom="aviso" label="⟳ Sync pendente" /> : null}
          </SelosDaBarra>
        )
      }
    >
      <Carga carga={carga} falha="Não foi possível carregar o pedido.">
        {({ pedido, linhas, comprador, solicitante }) => (
          <Pagina refreshControl={refreshControl}>
            {pedido ? (
              <>
                <Andamento status={pedido.status} />
                <DadosDoPedido pedido={pedido} comprador={comprador} />
                <Itens pedido={pedido} linhas={linhas} />
                <Historico pedido={pedido} />
                {comprador &&
                pedido.fornecedor &&
                doStatus(STATUS_PEDIDO_COMPRA, pedido.status)?.fase !== 'solicitada' ? (
                  <Documento pedido={pedido} linhas={linhas} />
                ) : null}
                <Acoes pedido={pedido} quem={{ comprador, solicitante }} recarregar={carga.recarregar} />
              </>
            ) : (
              <EmptyState
                iconName="cellphone-off"
                title="Pedido indisponível"
                description="Este pedido ainda não foi baixado neste aparelho. Conecte-se à internet e sincronize."
              />
            )}
          </Pagina>
        )}
      </Carga>
    </Tela>
  );
}
