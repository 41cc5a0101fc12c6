/*
 * Lists the orders from the site's cart, filtered by tabs, with the details of one drawn over the
 * list. The list comes from a query that may answer with fresh orders, with the last stored ones
 * marked offline, or with nothing stored. Opening, closing and turning an order into a quote
 * belong to a separate hook, which receives the list's reload. A route parameter can also ask for
 * an order, and it is served once the list is there.
 */
import { useEffect, useState } from 'react';
import { FlatList } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useConsulta } from '@/ui/tela/useConsulta';
import { Acento } from '@/ui/tema/cores';
import { fmt } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Aviso } from '@/ui/widgets/Aviso';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { DetalheDoPedido } from './pedidos/DetalheDoPedido';
import { listarPedidos } from './pedidos/pedidos';
import { type PedidoSite, PONTO, resumoDoPedido, travasDoPedido } from './pedidos/tipos';
import { usePedidoAberto } from './pedidos/usePedidoAberto';

/**
 * Each key does double duty: it names the tab and picks its number from contagens, so a new filter
 * needs a count under the same key. The predicates run on the loaded orders, and one order may
 * pass several: a new, blocked order appears under all three tabs.
 */
const FILTROS = [
  { key: 'todos', label: 'Todos', tom: 'marca', mostra: () => true },
  { key: 'novos', label: 'Novos', tom: 'perigo', mostra: ({ novo }: PedidoSite) => novo },
  { key: 'travados', label: 'Travados', tom: 'aviso', mostra: ({ travado }: PedidoSite) => travado },
] as const;
/**
 * Derived from the table, so the keys and tones accepted elsewhere follow it without a second
 * list.
 */
type Filtro = (typeof FILTROS)[number];

/** What customers ordered through the site's cart; the company decides which becomes a quote. */
export function SitePedidosScreen({ navigation, route }: PropsTela<'SitePedidos' | 'PendenciaSite'>) {
  // The list is read here even when the route names one order, because that order is looked up in
  // it first.
  const consulta = useConsulta(listarPedidos);
  const { refreshControl } = useAtualizar(consulta.recarregar, { sincronizar: false });
  // Holds the whole filter and not just its key, so the tone and the predicate are at hand when
  // drawing.
  const [filtro, setFiltro] = useState<Filtro>(FILTROS[0]);
  // The reload passed in lets the hook refresh this list.
  const { pedido, carregando, abrir, fechar, criarOrcamento, abrirOrcamento } = usePedidoAberto(consulta.recarregar);
  // Only a refusal fails, and then no customer shows.
  const carga = consulta.erro
    ? ({ ...consulta, estado: 'falhou', dados: undefined, erro: consulta.erro } as const)
    : consulta;
  // Undefined while loading or after a failure, and empty too when offline with nothing stored.
  // The effect below waits in all of these cases.
  const lista = carga.dados;

  // Converts the parameter so that it can be compared with the numeric ids: "42" becomes 42.
  // Without a parameter the result is NaN, which is falsy, and React treats NaN as equal to itself
  // in the dependencies, so it does not set off the effect again.
  const aAbrir = Number(route.params?.abrir);
  useEffect(() => {
    // The parameter is left in place while the list is missing, so the request is not lost: the
    // effect runs again when the list arrives.
    if (!aAbrir || !lista) return;
    // The parameter is cleared before opening. Otherwise the next reload would bring a new list
    // object, run the effect again and reopen an order the user had already closed. The order
    // found in the list goes along with the id; if it is not there, undefined goes and the id
    // alone identifies it.
    navigation.setParams({ abrir: undefined });
    void abrir(
      aAbrir,
      lista.pedidos.find(({ id_carrinho }) => id_carrinho === aAbrir),
    );
  }, [aAbrir, lista, navigation, abrir]);

  // The accent around the tabs follows the chosen filter's tone. Tab numbers come from contagens
  // and the rows from filtering the loaded orders, so the two are separate sources. If a tab key
  // matches no filter, the current one is kept. The detail sits outside Carga, so its display does
  // not depend on the list's state.
  return (
    <Tela
      titulo="Pedidos do site"
      subtitulo={lista ? `${lista.contagens.todos} no total` : 'Carregando…'}
      barra="marca"
      menu
    >
      <Carga carga={carga}>
        {(lidos) =>
          lidos ? (
            <>
              <Acento value={filtro.tom}>
                <Abas
                  opcoes={FILTROS.map(({ key, label }) => ({ key, label, contagem: lidos.contagens[key] }))}
                  valor={filtro.key}
                  aoMudar={(escolhido) => setFiltro(FILTROS.find(({ key }) => key === escolhido) ?? filtro)}
                />
              </Acento>
              <FlatList
                data={lidos.pedidos.filter(filtro.mostra)}
                keyExtractor={({ id_carrinho }) => String(id_carrinho)}
                contentContainerStyle={estiloDeLista}
                refreshControl={refreshControl}
                ListHeaderComponent={
                  lidos.offline ? (
                    <Aviso tom="aviso" icone="wifi-off" texto="Sem internet: mostrando a última lista carregada." />
                  ) : undefined
                }
                ListEmptyComponent={<SemPedidos filtro={filtro.key} />}
                renderItem={({ item }) => <LinhaDoPedido pedido={item} onPress={() => abrir(item.id_carrinho, item)} />}
              />
            </>
          ) : (
            <EmptyState
              iconName="wifi-off"
              title="Sem internet e sem nada guardado ainda."
              description="Abra esta tela uma vez com sinal e depois ela funciona offline."
              actionLabel="Tentar de novo"
              onAction={consulta.recarregar}
            />
          )
        }
      </Carga>
      {pedido && (
        <DetalheDoPedido
          pedido={pedido}
          carregando={carregando}
          criando={criarOrcamento.ocupada}
          criarOrcamento={() => criarOrcamento.executar(pedido)}
          abrirOrcamento={() => abrirOrcamento.executar(pedido)}
          aoFechar={fechar}
        />
      )}
    </Tela>
  );
}

const SemPedidos = ({ filtro }: { filtro: Filtro['key'] }) => (
  <EmptyState
    iconName="cart-outline"
    title={filtro === 'todos' ? 'Nenhum pedido ainda' : 'Nenhum pedido aqui'}
    description={
      filtro === 'travados'
        ? 'Travado é o pedido que espera uma decisão sua: item sem preço, fora de venda ou sem estoque.'
        : 'Os pedidos feitos pelo carrinho do seu site aparecem aqui.'
    }
  />
);

/**
 * A row for one order. The blocked reasons are joined in their short form on one line, and appear
 * only when the order is blocked.
 */
function LinhaDoPedido({ pedido, onPress }: { pedido: PedidoSite; onPress: () => void }) {
  // The stripe's colour for an order that is not blocked. Being blocked wins over being new, so an
  // order that is both gets the warning stripe and still carries the NOVO badge.
  const semTrava = pedido.novo ? 'perigo' : 'marca';
  return (
    <Cartao faixa={pedido.travado ? 'aviso' : semTrava} onPress={onPress}>
      <Coluna gap="xs">
        <Linha>
          <Texto tipo="destaque" linhas={1} flex>
            {pedido.nome}
          </Texto>
          {pedido.novo && <Badge label="NOVO" tom="perigo" size="sm" />}
          <Texto tipo="legenda">{fmt.date(pedido.created_at)}</Texto>
        </Linha>
        <Texto tipo="legenda">{resumoDoPedido(pedido)}</Texto>
        {pedido.travado && (
          <Texto tipo="legenda" cor="aviso" peso="semibold">
            {travasDoPedido(pedido)
              .map(({ curta }) => curta)
              .join(PONTO)}
          </Texto>
        )}
      </Coluna>
    </Cartao>
  );
}
