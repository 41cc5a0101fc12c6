/*
 * Searches people, posts and tags from one text field and shows the three result lists under tabs.
 * The typed text is debounced and trimmed into q, and once q is long enough one call to
 * buscarNaRede fills all three lists, so a tab merely picks which part of the same answer is
 * drawn. Each answer carries the q it was made for, which tells results of an earlier text from
 * current ones. Changes made to a post inside the list are written back into that shared answer.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EntradaDeBusca } from '@/ui/campos/CampoDeBusca';
import { useDebounce } from '@/ui/campos/useDebounce';
import { type PropsTela, useNavegacao } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { Tela } from '@/ui/tela/Tela';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useLeitura } from '@/ui/tela/useLeitura';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { juntar, plural } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { Vazio } from '../listas/Vazio';
import { PessoaItem } from '../pessoas/PessoaItem';
import { PostDaLista } from '../post/FeedPostCard';
import type { Post } from '../post/post';
import { buscarNaRede, type Tag, valeBuscar } from './busca';

/**
 * Tab order on screen. The keys are also the field names of the result of buscarNaRede, because
 * the tab labels read dados[key].length for their counts; a key without such a list would break
 * them.
 */
const ORDEM = ['pessoas', 'posts', 'tags'] as const;
type Aba = (typeof ORDEM)[number];

/**
 * Texts of each tab: antes shows while the text is too short to search, depois when a search
 * brought nothing for that tab. Being a Record over Aba, it must gain an entry whenever ORDEM
 * gains a key.
 */
const ABAS: Record<Aba, { rotulo: string; icone: NomeIcone; antes: string; depois: string }> = {
  pessoas: {
    rotulo: 'Pessoas',
    icone: 'account-search-outline',
    antes: 'Digite o nome de uma pessoa, a área em que ela trabalha ou a cidade.',
    depois: 'Nenhuma pessoa encontrada.',
  },
  posts: {
    rotulo: 'Publicações',
    icone: 'post-outline',
    antes: 'Pesquise por um assunto para ver as publicações.',
    depois: 'Nenhuma publicação encontrada.',
  },
  tags: {
    rotulo: 'Tags',
    icone: 'pound',
    antes: 'Busque uma #tag para ver as publicações dela.',
    depois: 'Nenhuma tag encontrada.',
  },
};

export function RedeBuscaScreen({ navigation }: PropsTela<'RedeBusca'>) {
  const tema = useTheme();
  const { top } = useSafeAreaInsets();
  const [texto, setTexto] = useState('');
  const [aba, setAba] = useState<Aba>('pessoas');
  // Trimmed after the 350 ms wait, so the field keeps its spaces while "cftv" and "cftv " give the
  // same q and start no second search.
  const q = useDebounce(texto, 350).trim();
  const ativa = valeBuscar(q);

  // Only typing searches: coming back from a result leaves the lists as they are.
  const { leitura: busca } = useLeitura(async () => ({ ...(await buscarNaRede(q)), q }), {
    assunto: [ativa],
    filtros: [q],
  });
  const { dados, recarregar } = busca;
  // Short texts stop here: "#a" leaves ativa false and asks nothing, while "#ar" goes through.
  useEffect(() => {
    if (ativa) void recarregar();
  }, [ativa, recarregar]);
  // True while the lists still belong to an earlier text, for example results of "cft" on screen
  // with q already "cftv". It shows the spinner and holds back the "nothing found" message, which
  // would otherwise speak for the old text.
  const buscando = dados !== undefined && dados.q !== q;

  // Lets a post card change the list of posts alone. The spread keeps people, tags and above all
  // q; without q, buscando would take the answer for an outdated one.
  const mudarPosts = useEstavel((mudanca: (posts: Post[]) => Post[]) =>
    busca.mudar((antes) => ({ ...antes, posts: mudanca(antes.posts) })),
  );
  const { icone, antes, depois } = ABAS[aba];
  // Props shared by the three lists. Taps are "handled" so that a row reacts to the first tap
  // while the keyboard is open. Side padding is added for people alone, as a tag row brings its
  // own in estilos.tag.
  const lista = {
    keyboardShouldPersistTaps: 'handled' as const,
    contentContainerStyle: [estilos.lista, aba === 'pessoas' && { paddingHorizontal: spacing.lg }],
    ListEmptyComponent: buscando ? null : <Vazio icone={icone} texto={depois} />,
  };

  // The key on Carga remounts its content on a tab change, so each list starts at its top instead
  // of taking over the scroll position of the one before.
  return (
    <Tela>
      <Linha gap="xs" style={[estilos.barra, { paddingTop: top + spacing.sm, backgroundColor: tema.bgCard }]}>
        <BotaoDaBarra icone="arrow-left" rotulo="Voltar" onPress={() => navigation.goBack()} />
        <View style={{ flex: 1 }}>
          <EntradaDeBusca
            value={texto}
            onChangeText={setTexto}
            placeholder="Pessoas, áreas (CFTV, alarme) e publicações"
            maxLength={80}
            autoFocus
          />
        </View>
      </Linha>
      <Abas
        justas
        opcoes={ORDEM.map((key) => ({ key, label: ABAS[key].rotulo + (dados ? ` (${dados[key].length})` : '') }))}
        valor={aba}
        aoMudar={setAba}
      />
      {buscando && <ActivityIndicator color={palette.brand} style={{ margin: spacing.md }} />}
      {ativa ? (
        <Carga key={aba} carga={busca}>
          {({ pessoas, posts, tags }) =>
            aba === 'pessoas' ? (
              <FlatList
                {...lista}
                data={pessoas}
                keyExtractor={({ user_id }) => String(user_id)}
                renderItem={({ item }) => (
                  <PessoaItem pessoa={item} apoio={juntar([item.cargo, item.empresa_nome, item.local])} />
                )}
              />
            ) : aba === 'tags' ? (
              <FlatList
                {...lista}
                data={tags}
                keyExtractor={({ tag }) => tag}
                renderItem={({ item }) => <LinhaDaTag {...item} />}
              />
            ) : (
              <FlatList
                {...lista}
                data={posts}
                keyExtractor={({ id }) => String(id)}
                renderItem={({ item }) => <PostDaLista post={item} mudarPosts={mudarPosts} />}
              />
            )
          }
        </Carga>
      ) : (
        <Vazio icone={icone} texto={antes} />
      )}
    </Tela>
  );
}

function LinhaDaTag({ tag, total }: Tag) {
  const navegacao = useNavegacao();
  // popTo returns to the feed instead of stacking another one above the search. The tag travels as
  // it came in the result; the "#" is added for display.
  return (
    <Toque onPress={() => navegacao.popTo('FeedList', { tagInicial: tag })} style={estilos.tag}>
      <Avatar icone="pound" tom="marca" size={46} />
      <Coluna flex gap={0}>
        <Texto tamanho="md" peso="bold" linhas={1}>{`#${tag}`}</Texto>
        <Texto tipo="legenda">{plural(total, 'publicação', 'publicações')}</Texto>
      </Coluna>
      <Ico name="chevron-right" size={20} color="apagado" />
    </Toque>
  );
}

const estilos = StyleSheet.create({
  barra: { paddingLeft: 6, paddingRight: spacing.md },
  lista: { paddingTop: spacing.xs, paddingBottom: spacing.lg },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
});
