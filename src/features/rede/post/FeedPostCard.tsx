/*
 * Puts together a whole post: author, text, tags, video or pictures, poll, and the footer with its
 * buttons. The card does not own the post. Answers from the service pass through `mudar`, which
 * merges them into the latest copy and hands the full post to `onUpdate`; the parent then sends it
 * back down as a prop. `PostDaLista` connects this to a list by replacing or removing the post
 * with the same id. A video takes precedence over pictures when a post has both.
 */
import { memo, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAbrir } from '@/ui/navegacao/abrir';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import type { Cor } from '@/ui/tema/cores';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { flexao, juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { EM_SILENCIO, REACAO_CONFIG } from '../constantes';
import { idade } from '../idade';
import { CargoEEmpresa } from '../pessoas/CargoEEmpresa';
import { FotoAutor } from '../pessoas/FotoAutor';
import { Selo } from '../pessoas/Selo';
import { AcoesDoPost } from './AcoesDoPost';
import { EnqueteDoPost } from './EnqueteDoPost';
import { GradeDeMidias } from './GradeDeMidias';
import { type Post, votar } from './post';
import { RodapeDoPost } from './RodapeDoPost';
import { formatViews } from './visualizacoes';
import { YoutubeEmbed } from './YoutubeEmbed';

/**
 * Looked up by the post's `tipo`; a type that is not here gets no badge.
 */
const tipoBadge = new Map<string, { label: string; tom: Cor }>([
  ['dica', { label: 'Dica', tom: REACAO_CONFIG.dica.color }],
  ['poll', { label: 'Enquete', tom: 'marca' }],
  ['foto', { label: 'Foto', tom: palette.brandDark }],
  ['video', { label: 'Vídeo', tom: palette.orange }],
]);

/** No line begins with it. */
const PONTO = '\u00a0· ';

type Props = {
  post: Post;
  onPress: () => void;
  onUpdate: (post: Post) => void;
  /** The post must leave its list: it was deleted, or its author blocked. */
  onDelete: (id: number) => void;
  /** On the post's own screen, whose text is not cut: it could be read nowhere else. */
  inteiro?: boolean;
};

/** A post with all that can be done with it. It reaches from edge to edge: give its list no side margins. */
export function FeedPostCard({ post, onPress, onUpdate, onDelete, inteiro }: Props) {
  const tema = useTheme();
  // Three states: undefined until "Mais" is first pressed, so cards in a long list do not mount a
  // sheet; then true while open and false once closed. Closed is not unmounted, because the edit
  // dialog and the actions under way live inside `AcoesDoPost`.
  const [acoes, setAcoes] = useState<boolean>();

  // Answers overtake each other: each changes only its own fields, in the newest copy.
  const atual = useRef(post);
  // The prop is the authority: after each new post is committed the ref follows it, so changes
  // made by the parent are also the base of the next merge.
  useLayoutEffect(() => {
    atual.current = post;
  }, [post]);
  const mudar = useEstavel((campos: Partial<Post>) => {
    // Written at once, without waiting for the parent to render. If a reaction and a bookmark are
    // answered back to back, the second merge already contains the new `reacoes`; built on the
    // prop, it would put the old ones back.
    atual.current = { ...atual.current, ...campos };
    onUpdate(atual.current);
  });
  // `votar` is awaited before `mudar` is called, so a failed vote leaves the poll open to another
  // try.
  const votarPoll = useAcao(async (opcao: number) => mudar({ poll: await votar(post.id, opcao) }), EM_SILENCIO);

  // A missing count is shown as zero views.
  const views = post.youtube_views ?? 0;
  return (
    <View role="article" style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      <Cabecalho post={post} />
      {post.corpo ? (
        <Texto tamanho="md" linhas={inteiro ? undefined : 4} onPress={onPress} style={estilos.margem}>
          {post.corpo}
        </Texto>
      ) : null}
      {post.tags?.length ? (
        <Linha quebra gap={6} style={estilos.margem}>
          {post.tags.map((tag) => (
            <Badge key={tag} label={tag} tom="marca" />
          ))}
        </Linha>
      ) : null}
      {post.youtube_id ? (
        <>
          <YoutubeEmbed youtubeId={post.youtube_id} postId={post.id} />
          <Linha gap={6} style={estilos.margem}>
            <Ico name="youtube" size={18} color="perigo" />
            <Texto tipo="legenda">{`${formatViews(views)} ${flexao(views, 'visualização', 'visualizações')} no YouTube`}</Texto>
          </Linha>
        </>
      ) : post.midias?.length ? (
        <GradeDeMidias midias={post.midias} onPress={onPress} />
      ) : null}
      {post.poll ? <EnqueteDoPost enquete={post.poll} aoVotar={votarPoll.executar} /> : null}
      <RodapeDoPost post={post} mudar={mudar} aoComentar={onPress} aoPedirMais={() => setAcoes(true)} />
      {acoes !== undefined && (
        <AcoesDoPost post={post} visible={acoes} onClose={() => setAcoes(false)} mudar={mudar} onDelete={onDelete} />
      )}
    </View>
  );
}

/**
 * The whole author block opens the profile, while a company with a page is a link of its own
 * within it.
 */
function Cabecalho({ post }: { post: Post }) {
  const abrir = useAbrir();
  const tipo = tipoBadge.get(post.tipo);
  // State, age and the edit mark form the tail of the caption. `PONTO` goes in front of it only
  // when a title or company comes first: "Eletricista · Luz Forte" is followed by a dot, but a
  // caption with neither starts straight with the tail.
  const resto = juntar([post.empresa_estado, idade(post.criado_em, 'post'), post.editado && 'editado'], PONTO);
  return (
    <Linha topo style={estilos.margem}>
      <Toque onPress={() => abrir('PerfilUsuario', { userId: post.user_id })} style={estilos.autor}>
        <FotoAutor uri={post.user_foto_url} nome={post.user_nome} size={44} />
        <Coluna flex gap={0}>
          <Linha gap={6}>
            <Texto tipo="destaque" peso="bold" linhas={1} style={{ flexShrink: 1 }}>
              {post.user_nome}
            </Texto>
            <Selo selo={post.user_selo} />
          </Linha>
          <Texto tipo="legenda">
            <CargoEEmpresa cargo={post.user_cargo} empresa={post.empresa_nome} slug={post.empresa_slug} />
            {post.user_cargo || post.empresa_nome ? PONTO + resto : resto}
          </Texto>
        </Coluna>
      </Toque>
      {tipo && <Badge size="sm" {...tipo} />}
    </Linha>
  );
}

/**
 * `mudarPosts` takes a function from the old list to the new one, so a late answer works on the
 * list as it then is. Pass the same function on each render: `memo` compares both props by
 * identity, and a fresh one would redraw every card.
 */
type PropsDaLista = { post: Post; mudarPosts: (mudanca: (posts: Post[]) => Post[]) => void };

/** A card in a list: it opens its post, and is drawn again only when that post changes. */
export const PostDaLista = memo(({ post, mudarPosts }: PropsDaLista) => {
  const abrir = useAbrir();
  // The other posts keep their identity, which lets `memo` skip their cards. If the post has
  // meanwhile left the list, no id matches and it is not brought back.
  const onUpdatePost = (novo: Post) =>
    mudarPosts((posts) => posts.map((outro) => (outro.id === novo.id ? novo : outro)));
  const onDeletePost = (id: number) => mudarPosts((posts) => posts.filter((outro) => outro.id !== id));
  return (
    <FeedPostCard
      post={post}
      onPress={() => abrir('FeedPostDetail', { postId: post.id })}
      onUpdate={onUpdatePost}
      onDelete={onDeletePost}
    />
  );
});

const estilos = StyleSheet.create({
  cartao: {
    gap: 10,
    paddingTop: spacing.md,
    marginBottom: spacing.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  margem: { paddingHorizontal: spacing.lg },
  autor: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
});
