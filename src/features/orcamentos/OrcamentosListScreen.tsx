/*
 * Lists the company's quotes with search filters, a menu for each quote and the start of a new
 * one. The first read asks for a limited number of rows; if more remain, a flag flips and useCarga
 * reads again without the limit. The rows then pass through the deferred filters before they reach
 * the FlatList. The header floats above the list and reports its height, which becomes the list's
 * top padding. The sheets share one state value, so no two of them are visible together.
 */
import { useFocusEffect } from '@react-navigation/native';
import { cloneElement, useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, type View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { useSilentSync } from '@/core/sync/automatico';
import { limparRascunhosVazios } from '@/features/editorDeOrcamento/rascunhos';
import { Caixa } from '@/ui/folhas/Caixa';
import { EscolhaDoTipo, type TipoDeOrcamento } from '@/ui/navegacao/EscolhaDoTipo';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useTabSwipe } from '@/ui/navegacao/useTabSwipe';
import { Carga } from '@/ui/tela/Carga';
import { Depois } from '@/ui/tela/Depois';
import { EmptyState } from '@/ui/tela/EmptyState';
import { IaFab } from '@/ui/tela/IaFab';
import { Loading } from '@/ui/tela/Loading';
import { estiloDeLista, LISTA_LONGA } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useDoTopo } from '@/ui/tela/useDoTopo';
import { useEstavel } from '@/ui/tela/useEstavel';
import { spacing } from '@/ui/tema/tema';
import { AlvoBlur, Aurora, useVidro, VidroTopo } from '@/ui/tema/vidro';
import { useCoachMark } from '@/ui/tours/useCoachMark';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Cabecalho } from './lista/Cabecalho';
import { CartaoDoOrcamento } from './lista/CartaoDoOrcamento';
import { type LinhaDaLista, lerLista, lerParaMenu, type ParaMenu, SEM_CONTAGEM } from './lista/consulta';
import { FolhaDeFiltros } from './lista/FolhaDeFiltros';
import { type Filtros, filtrar, haFiltro, SEM_FILTROS } from './lista/filtros';
import { MenuDoOrcamento } from './lista/MenuDoOrcamento';
import { useTopoQueRecolhe } from './lista/useTopoQueRecolhe';

const TOUR = [
  {
    title: 'Menu principal',
    description: 'Toque aqui para acessar todos os módulos: OS, Clientes, Catálogo, Agenda e muito mais.',
  },
  {
    title: 'Novo orçamento',
    description: 'Crie um orçamento profissional em segundos. Escolha o tipo de serviço e personalize.',
  },
  {
    title: 'Filtros de status',
    description: 'Filtre por pendente, aprovado, vencido e outros status. Mantenha seus orçamentos organizados.',
    padding: 8,
  },
];

/**
 * Row limit of the first read; once comecou is true, lerLista gets undefined in its place.
 */
const PRIMEIROS = 20;

/** A second tap on "Novo orçamento" within this time would begin a second draft. */
const TRAVA_DO_NOVO_MS = 3000;

export function OrcamentosListScreen({ navigation }: PropsTela<'OrcamentosList'>) {
  const v = useVidro();
  const { top } = useSafeAreaInsets();
  const fundo = useRef<View>(null);
  const { recolhido, altura, onListScroll, onTopoLayout } = useTopoQueRecolhe();
  const { stepRef, startTour } = useCoachMark('orcamentos', TOUR);
  // The void matters: a focus effect may return only a cleanup function or nothing, so the result
  // of startTour must not leak out.
  useFocusEffect(useCallback(() => void startTour(), [startTour]));

  // A company's thousands of quotes take a moment: the first screen of them does not wait for it.
  const [comecou, setComecou] = useState(false);
  const lista = useCarga((bd) => lerLista(bd, comecou ? undefined : PRIMEIROS), {
    filtros: [comecou],
    soDoBanco: 'orcamentos',
  });
  // Clears away empty drafts on focus and reloads only when the cleaning reports a change, which
  // spares a second read on an ordinary visit. The user is taken from the store at call time, so a
  // change of session is seen without subscribing the screen to it.
  const limpar = useEstavel(async () => {
    const { user } = useAppStore.getState();
    if (await limparRascunhosVazios(await getDb(), user?.id ?? 0, user?.empresa_id ?? 0)) await lista.recarregar();
  });
  useFocusEffect(useCallback(() => void limpar().catch(() => undefined), [limpar])); // the next focus tries again
  // Strictly false: while dados is still undefined nothing is known to be missing, and the full
  // read is not started yet.
  const faltam = lista.dados?.inteira === false;
  // The flag goes one way. With 300 quotes the first read brings 20 and reports itself incomplete,
  // so comecou turns true and the full read follows. That read makes faltam false again; without
  // the "antes ||" the flag would fall back, the limit would return and the two reads would
  // alternate.
  useEffect(() => setComecou((antes) => antes || faltam), [faltam]);
  const acesso = useModuloAccess();
  // Access that is still loading counts as no access, so the cards gain the order details late
  // instead of showing them and taking them back.
  const veOrdens = !acesso.loading && acesso.temAcesso('os');
  useSilentSync(lista.recarregar);
  const { refreshControl } = useAtualizar(lista.recarregar);

  const [filtros, setFiltros] = useState(SEM_FILTROS);
  const mudar = (mudanca: Partial<Filtros>) => setFiltros((antes) => ({ ...antes, ...mudanca }));
  const clearFilters = () => setFiltros(SEM_FILTROS);
  const { dados } = lista;
  // The next key does not wait until the list has followed the last one.
  const emVigor = useDeferredValue(filtros);
  const rolagem = useDoTopo(emVigor);
  // The day comes from the same load as the rows, so filters that depend on the date judge them by
  // the day they were read for.
  const linhas = useMemo(() => (dados ? filtrar(dados.linhas, emVigor, dados.hoje) : []), [dados, emVigor]);
  // The controls get filtros and so react at once, while resultados counts the rows of the
  // deferred filters and may trail by a moment.
  const painel = { filtros, mudar, contadores: dados?.contadores ?? SEM_CONTAGEM, resultados: linhas.length };

  const [folha, setFolha] = useState<'filtros' | 'menu' | 'tipo'>();
  const fechar = () => setFolha(undefined);
  // Stays filled after the sheet closes: the menu remains mounted with visible false and keeps its
  // content until another quote replaces it.
  const [menu, setMenu] = useState<ParaMenu>();
  const handleMenu = useAcao(async (orcamento: LinhaDaLista) => {
    // The menu's data is read before the sheet opens, so it never shows the previous quote, and a
    // failed read opens no sheet.
    setMenu(await lerParaMenu(await getDb(), orcamento));
    setFolha('menu');
  });
  const abrirDetalhe = useCallback(
    ({ id }: LinhaDaLista) => navigation.navigate('OrcamentoDetail', { id }),
    [navigation],
  );

  const abertoEm = useRef(0);
  const handleNovoOrcamento = () => {
    // With a tap at 10,000 ms, another at 11,500 is ignored because only 1,500 have passed, and
    // one at 13,000 goes through. The starting value of 0 lies so far back that the first tap is
    // never held.
    if (Date.now() - abertoEm.current < TRAVA_DO_NOVO_MS) return;
    abertoEm.current = Date.now();
    setFolha('tipo');
  };
  // Closing the sheet without a choice lifts the lock, so the button answers again immediately.
  // Choosing a type leaves the lock in force, since that is when a second tap could begin another
  // draft.
  const desistirDoNovo = () => {
    abertoEm.current = 0;
    fechar();
  };
  const confirmarTipoOrcamento = (tipo_servico?: TipoDeOrcamento) => {
    fechar();
    // Without a type the second argument is undefined, and the create screen opens with no
    // parameters.
    navigation.navigate('OrcamentoCreate', tipo_servico && { tipo_servico });
  };

  // Judged by the deferred filters, like the rows, so the message fits the list on screen and not
  // a filter still to be applied. It appears only when faltam is false: no match among the first
  // rows proves nothing while the rest is being read, and a spinner is shown instead.
  const vazia = haFiltro(emVigor)
    ? { title: 'Nenhum resultado', actionLabel: 'Limpar filtros', onAction: clearFilters }
    : { title: 'Nenhum orçamento', actionLabel: '+ Novo orçamento', onAction: handleNovoOrcamento };

  return (
    <Tela aba="Orcamentos" flutuante={<IaFab />}>
      <GestureDetector gesture={useTabSwipe('Orcamentos')} touchAction="pan-y">
        <Coluna flex collapsable={false}>
          <AlvoBlur alvo={fundo} style={estilos.cheio}>
            <Aurora v={v} />
            <Carga carga={lista}>
              {({ hoje }) => (
                <Depois>
                  <FlatList
                    ref={rolagem}
                    {...LISTA_LONGA}
                    data={linhas}
                    keyExtractor={({ id }) => String(id)}
                    renderItem={({ item }) => (
                      <CartaoDoOrcamento
                        orcamento={item}
                        hoje={hoje}
                        veOrdens={veOrdens}
                        aoAbrir={abrirDetalhe}
                        aoSegurar={handleMenu.executar}
                      />
                    )}
                    ListEmptyComponent={
                      faltam ? <Loading /> : <EmptyState iconName="clipboard-text-outline" {...vazia} />
                    }
                    contentContainerStyle={[estiloDeLista, { paddingTop: altura + spacing.sm }]}
                    refreshControl={cloneElement(refreshControl, { progressViewOffset: altura })}
                    keyboardShouldPersistTaps="handled"
                    onScroll={onListScroll}
                    scrollEventThrottle={32}
                  />
                </Depois>
              )}
            </Carga>
          </AlvoBlur>
          <VidroTopo
            v={v}
            alvo={fundo}
            onLayout={onTopoLayout}
            style={[estilos.topo, { paddingTop: top + spacing.sm, borderColor: v.borda }]}
          >
            <Cabecalho
              {...painel}
              contando={!dados?.inteira}
              recolhido={recolhido}
              aoFiltrar={() => setFolha('filtros')}
              aoCriar={handleNovoOrcamento}
              aoLimpar={clearFilters}
              alvo={stepRef}
            />
          </VidroTopo>
        </Coluna>
      </GestureDetector>

      <FolhaDeFiltros {...painel} visible={folha === 'filtros'} categorias={dados?.categorias ?? []} onClose={fechar} />
      {menu && (
        <MenuDoOrcamento visible={folha === 'menu'} menu={menu} onClose={fechar} recarregar={lista.recarregar} />
      )}
      <Caixa visible={folha === 'tipo'} onClose={desistirDoNovo} style={{ padding: 0 }}>
        <EscolhaDoTipo aoEscolher={confirmarTipoOrcamento} />
      </Caixa>
    </Tela>
  );
}

/**
 * Being absolute, topo takes no space in the layout and rows scroll beneath it; the measured
 * altura in the list's padding keeps the first card clear of it.
 */
const estilos = StyleSheet.create({
  cheio: { flex: 1 },
  topo: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    paddingHorizontal: spacing.lg,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
});
