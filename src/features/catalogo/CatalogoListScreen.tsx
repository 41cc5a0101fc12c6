/*
 * Shows the catalogue as a searchable, filterable list or grid read from the local database. The
 * filters and the row limit are the shared state: tabs, search field, filter panel and the
 * clearing links all change them through one function, and the changed values make the list and
 * the count read again. The list comes first and the count follows once it is ready, feeding the
 * subtitle, the tab figures and the result line. Rows open an item or hand it to the actions
 * sheet, whose changes reload both readings.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useDoTopo } from '@/ui/tela/useDoTopo';
import { Acento } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { useCoachMark } from '@/ui/tours/useCoachMark';
import { Abas } from '@/ui/widgets/Abas';
import { Linha } from '@/ui/widgets/Arranjo';
import { Chip } from '@/ui/widgets/Chip';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import { CORES, ENTRE } from './aspecto';
import { AcoesDoItem } from './lista/AcoesDoItem';
import { CartaoDaGrade, CartaoDaLista } from './lista/CartaoDoItem';
import {
  type Contagem,
  contarFiltros,
  contarItens,
  type Filtros,
  type ItemDaLista,
  listarItens,
  type Recorte,
  SEM_CONTAGEM,
  SEM_FILTROS,
} from './lista/consulta';
import { PainelDeFiltros } from './lista/PainelDeFiltros';
import { useAutor } from './useAutor';

/**
 * The order matters: stepRef(0), stepRef(1) and stepRef(2) below tie these entries by position to
 * the menu, the new item button and the tabs. An entry moved here needs its index moved there too.
 */
const TOUR = [
  {
    title: 'Menu principal',
    description: 'Acesse todos os módulos: orçamentos, OS, clientes, agenda e configurações.',
  },
  {
    title: 'Novo produto/serviço',
    description: 'Cadastre itens com foto, preço, unidade e estoque. Eles aparecerão automaticamente nos orçamentos.',
  },
  {
    title: 'Filtros do catálogo',
    description: 'Filtre por tipo (produto/serviço) e categoria. Use a visão em grade para ver fotos.',
    padding: 8,
  },
];

/** The first rows come at once, however large the catalogue; more are read as the list nears its end. */
const PRIMEIROS = 30;

/**
 * With total 12 and baixo 3 the low stock part reads "3 estoque baixo"; with baixo 0 that part is
 * false, so no such figure is written.
 */
const resumo = ({ total, baixo }: Contagem) =>
  juntar([plural(total, 'item', 'itens'), baixo > 0 && `${baixo} estoque baixo`], ENTRE);

export function CatalogoListScreen({ navigation }: PropsTela<'CatalogoList'>) {
  // This goes into the query, the cards and the filter panel alike, so that they agree on whether
  // prices may be shown.
  const { podeVerValores } = useAutor();
  // A narrow bar has no room for the title and five buttons: two of them stand above the list.
  const estreita = useWindowDimensions().width < 400;
  const [filtros, setFiltros] = useState(SEM_FILTROS);
  // The limit triples when the end is near and the last reading filled it: 30, 90, 270. With 75
  // items, the reading at 90 returns 75, which is below the limit, so scrolling asks for no more.
  // The new value is computed from the rendered limit, so repeated end events in one render do not
  // multiply it twice.
  const [limite, setLimite] = useState(PRIMEIROS);
  const { busca, recorte, categoria, ordem } = filtros;
  // Every value that changes the rows must be in this key, or the list would stay stale. For a
  // user who may not see prices, the order in the key is fixed to the default, so a change of
  // order alone causes no new reading.
  const carga = useCarga((bd) => listarItens(bd, filtros, podeVerValores, limite), {
    filtros: [busca, recorte, categoria, podeVerValores ? ordem : SEM_FILTROS.ordem, limite],
    soDoBanco: true,
  });
  // Counting reads every item: the first rows do not wait for it.
  const listou = carga.estado === 'pronto';
  // Gives null until the list is ready; having listou in the key makes it run again when that
  // changes. The order and the limit are left out because they do not alter how many items match,
  // so scrolling further does not count again.
  const contas = useCarga(async (bd) => (listou ? contarItens(bd, filtros) : null), {
    filtros: [listou, busca, recorte, categoria],
    soDoBanco: true,
  });
  // Stands in until a count exists, so the tabs and the panel need no null check. The subtitle and
  // the result line test contas.dados instead, and so show no figures before the real ones.
  const contagem = contas.dados ?? SEM_CONTAGEM;
  // Pulling down and the actions sheet both use this. The rows and the figures have to be read
  // again together, or the tabs could disagree with the list after a change.
  const recarregar = () => Promise.all([carga.recarregar(), contas.recarregar()]);
  const rolagem = useDoTopo(filtros);
  const { refreshControl } = useAtualizar(recarregar);

  // Governs the visibility of the field; the search text itself lives in the filters.
  const [buscando, setBuscando] = useState(false);
  const [emGrade, setEmGrade] = useState(false);
  const [filtrando, setFiltrando] = useState(false);
  // The item whose actions sheet is open; null closes the sheet.
  const [comAcoes, setComAcoes] = useState<ItemDaLista | null>(null);

  const { stepRef, startTour } = useCoachMark('catalogo', TOUR);
  // The void keeps the promise from being returned, since a focus effect may return nothing but a
  // cleanup function. Without useCallback the effect would run again on each render while the
  // screen has focus.
  useFocusEffect(useCallback(() => void startTour(), [startTour]));

  // The one way to change filters here. It merges into the latest state, so two changes in a row
  // both hold, and it puts the limit back to 30: after scrolling to 270 rows, a new tab starts
  // small again.
  const filtrar = (mudancas: Partial<Filtros>) => {
    setFiltros((antes) => ({ ...antes, ...mudancas }));
    setLimite(PRIMEIROS);
  };
  // Keeps the chosen order, which sorts the rows but hides none of them.
  const clearFilters = () => filtrar({ ...SEM_FILTROS, ordem });
  // Clears the text both on opening and on closing, so that a hidden field cannot go on narrowing
  // the list.
  const alternarBusca = () => {
    setBuscando(!buscando);
    filtrar({ busca: '' });
  };
  // Kept stable between renders because it is handed to each card; the actions sheet reuses it for
  // editing.
  const abrir = useCallback(({ id }: ItemDaLista) => navigation.navigate('CatalogoItem', { id }), [navigation]);
  const criar = () => navigation.navigate('CatalogoCreate');

  // Decides whether the clearing link appears and which empty message is shown: "nothing found" or
  // "empty catalogue". A search of spaces alone does not count, nor does the order.
  const filtrada = busca.trim() !== '' || recorte !== 'all' || categoria !== '';
  const noPainel = contarFiltros(filtros);
  // The list's key includes emGrade because a FlatList cannot change numColumns while mounted:
  // switching between 1 and 3 columns has to build a new one.
  const Cartao = emGrade ? CartaoDaGrade : CartaoDaLista;
  // Built once and placed in one of two spots: at a width of 390 it stands beside the filter chip,
  // at 400 in the bar.
  const kitsEVista = (
    <Linha gap={0}>
      <BotaoDaBarra
        icone="toolbox-outline"
        rotulo="Kits"
        onPress={() => navigation.navigate('KitsList')}
        style={estilos.acao}
      />
      <BotaoDaBarra
        icone={emGrade ? 'view-list-outline' : 'view-grid-outline'}
        rotulo={emGrade ? 'Ver em lista' : 'Ver em grade'}
        onPress={() => setEmGrade(!emGrade)}
        style={estilos.acao}
      />
    </Linha>
  );
  return (
    <Tela
      titulo="Produtos/Serviços"
      subtitulo={contas.dados ? resumo(contagem) : ' '}
      menu
      aba="Menu"
      alvos={{ menu: stepRef(0) }}
      acoes={
        <>
          <BotaoDaBarra
            icone={buscando ? 'magnify-close' : 'magnify'}
            rotulo="Buscar item"
            onPress={alternarBusca}
            style={[estilos.acao, { marginLeft: -spacing.sm }]}
          />
          {!estreita && kitsEVista}
          <BotaoDaBarra
            ref={stepRef(1)}
            icone="plus-circle"
            cor="marca"
            rotulo="Novo item"
            onPress={criar}
            style={estilos.acao}
          />
          <BellButton />
        </>
      }
    >
      {buscando && (
        <CampoDeBusca
          autoFocus
          value={busca}
          onChangeText={(texto) => filtrar({ busca: texto })}
          placeholder="Nome, marca, SKU, fornecedor..."
        />
      )}
      <View ref={stepRef(2)} collapsable={false}>
        <Acento value={recorte === 'produto' || recorte === 'servico' ? CORES[recorte] : 'marca'}>
          <Abas<Recorte>
            justas
            opcoes={[
              { key: 'all', label: 'Todos', contagem: contagem.total },
              { key: 'produto', label: 'Produtos', contagem: contagem.produtos },
              { key: 'servico', label: 'Serviços', contagem: contagem.servicos },
            ]}
            valor={recorte}
            aoMudar={(novo) => filtrar({ recorte: novo })}
          />
        </Acento>
      </View>
      <Linha gap={estreita ? 'xs' : 'md'} style={estilos.resultados}>
        <Texto tipo="legenda" linhas={2} flex anuncia>
          {contas.dados && juntar([plural(contagem.resultados, 'resultado'), categoria])}
        </Texto>
        {filtrada && <Link texto="Limpar" onPress={clearFilters} />}
        {estreita && kitsEVista}
        <Chip
          role="button"
          icone="tune-variant"
          label={noPainel > 0 ? `Filtros · ${noPainel}` : 'Filtros'}
          selected={noPainel > 0}
          onPress={() => setFiltrando(true)}
        />
      </Linha>
      <Carga carga={carga}>
        {(itens) => (
          <FlatList
            ref={rolagem}
            key={`${emGrade} ${recorte} ${categoria} ${ordem}`}
            data={itens}
            numColumns={emGrade ? 3 : 1}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <Cartao item={item} podeVerValores={podeVerValores} aoAbrir={abrir} aoPedirAcoes={setComAcoes} />
            )}
            initialNumToRender={emGrade ? 4 : 7}
            windowSize={7}
            onEndReached={() => itens.length >= limite && setLimite(limite * 3)}
            onEndReachedThreshold={1}
            refreshControl={refreshControl}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[estilos.lista, emGrade && { paddingHorizontal: spacing.sm }]}
            ListEmptyComponent={
              filtrada ? (
                <EmptyState
                  iconName="package-variant-closed"
                  title="Nenhum item encontrado"
                  actionLabel="Limpar filtros"
                  onAction={clearFilters}
                />
              ) : (
                <EmptyState
                  iconName="package-variant-closed"
                  title="Catálogo vazio"
                  description="Adicione produtos e serviços."
                  actionLabel="+ Novo item"
                  onAction={criar}
                />
              )
            }
          />
        )}
      </Carga>
      {filtrando && (
        <PainelDeFiltros
          filtros={filtros}
          filtrar={filtrar}
          contagem={contagem}
          podeVerValores={podeVerValores}
          aoFechar={() => setFiltrando(false)}
        />
      )}
      {comAcoes && (
        <AcoesDoItem
          item={comAcoes}
          aoEditar={() => abrir(comAcoes)}
          aoMudar={recarregar}
          aoFechar={() => setComAcoes(null)}
        />
      )}
    </Tela>
  );
}

/**
 * The flexGrow on the list content lets it fill the screen when there are few rows or none. In
 * grid view a smaller side padding comes later in the style array and so replaces the one given
 * here.
 */
const estilos = StyleSheet.create({
  // Five buttons leave room for the title only when they stand close.
  acao: { minWidth: 32, paddingHorizontal: 0 },
  resultados: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
  lista: { flexGrow: 1, gap: spacing.sm, paddingHorizontal: spacing.md, paddingBottom: spacing.xxl },
});
