import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { ActivityIndicator, FlatList, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useTabSwipe } from '@/ui/navegacao/useTabSwipe';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Fab } from '@/ui/tela/Fab';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { usePaginas } from '@/ui/tela/usePaginas';
import { useCor } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { StoryBar } from '../historias/StoryBar';
import { SugestoesCarrossel } from '../pessoas/SugestoesCarrossel';
import { PostDaLista } from '../post/FeedPostCard';
import { BotoesDoFeed } from './BotoesDoFeed';
import { FiltrosDoFeed } from './FiltrosDoFeed';
import { buscarFeed, type Recorte, tituloDoFeed } from './feed';
import { RedeOnboardingModal } from './RedeOnboardingModal';

/** The home of the professionals' network. */
export function FeedScreen({ navigation, route }: PropsTela<'FeedList'>) {
  const marca = useCor('marca');
  const tagInicial = route.params?.tagInicial || undefined;
  const [recorte, setRecorte] = useState<Recorte>({ aba: 'principal', filtro: 'tudo', tag: tagInicial, salvos: false });
  const mudar = useCallback((mudanca: Partial<Recorte>) => setRecorte((antes) => ({ ...antes, ...mudanca })), []);
  useEffect(() => {
    if (!tagInicial) return;
    setRecorte((antes) => ({ ...antes, tag: tagInicial }));
    navigation.setParams({ tagInicial: undefined });
  }, [tagInicial, navigation]);

  const { aba, filtro, tag, salvos } = recorte;
  const feed = usePaginas((cursor?: string | number) => buscarFeed(recorte, cursor), {
    assunto: [aba, filtro, tag, salvos],
    chave: ({ id }) => id,
  });
  const [atualizacoes, setAtualizacoes] = useState(0);
  const { refreshControl } = useAtualizar(
    () => {
      setAtualizacoes((n) => n + 1);
      return feed.recarregar();
    },
    { sincronizar: false },
  );

  // A list that starts again without its later pages is read from the top, not from its new end.
  const lista = useRef<FlatList>(null);
  const antes = useRef({ leitura: feed.dados?.leitura, total: 0 });
  useEffect(() => {
    const agora = { leitura: feed.dados?.leitura, total: feed.itens.length };
    if (agora.leitura && agora.leitura !== antes.current.leitura && agora.total < antes.current.total)
      lista.current?.scrollToOffset({ offset: 0, animated: false });
    antes.current = agora;
  });

  const criar = () => navigation.navigate('FeedCreate');
  return (
    <GestureDetector gesture={useTabSwipe('Feed')} touchAction="pan-y">
      <View style={{ flex: 1 }} collapsable={false}>
        <Tela
          titulo={tituloDoFeed(recorte)}
          menu
          aba="Feed"
          acoes={<BotoesDoFeed salvos={salvos} toggleFavoritos={() => mudar({ salvos: !salvos })} />}
          flutuante={<Fab icone="pencil" rotulo="Nova publicação" onPress={criar} />}
        >
          <FlatList
            ref={lista}
            data={feed.itens}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <PostDaLista post={item} mudarPosts={feed.mudarItens} />}
            onEndReached={feed.carregarMais}
            onEndReachedThreshold={0.3}
            initialNumToRender={3}
            maxToRenderPerBatch={1}
            windowSize={7}
            refreshControl={refreshControl}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ flexGrow: 1, paddingBottom: 80 }}
            ListHeaderComponent={<Topo recorte={recorte} mudar={mudar} atualizacoes={atualizacoes} />}
            ListEmptyComponent={<Carga carga={feed}>{() => <SemPosts aba={aba} aoCriar={criar} />}</Carga>}
            ListFooterComponent={
              feed.carregandoMais ? <ActivityIndicator color={marca} style={{ margin: spacing.lg }} /> : null
            }
          />
          <RedeOnboardingModal />
        </Tela>
      </View>
    </GestureDetector>
  );
}

type PropsDoTopo = { recorte: Recorte; mudar: (mudanca: Partial<Recorte>) => void; atualizacoes: number };

/** Not drawn again for a further page, which comes in the middle of a scroll. */
const Topo = memo(({ recorte, mudar, atualizacoes }: PropsDoTopo) => (
  <>
    <StoryBar refreshTrigger={atualizacoes} />
    {!recorte.tag && !recorte.salvos && <SugestoesCarrossel />}
    <FiltrosDoFeed recorte={recorte} mudar={mudar} />
  </>
));

const SemPosts = ({ aba, aoCriar }: { aba: Recorte['aba']; aoCriar: () => void }) =>
  aba === 'seguindo' ? (
    <EmptyState
      icon="account-group-outline"
      title="Você ainda não segue ninguém"
      description="Siga colegas para ver os posts deles aqui."
    />
  ) : (
    <EmptyState
      icon="earth"
      title="Seja o primeiro!"
      description="Nenhum post ainda. Compartilhe uma dica ou projeto para o BrovelaBook."
      actionLabel="Criar primeiro post"
      onAction={aoCriar}
    />
  );
