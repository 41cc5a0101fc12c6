/*
 * Shows one post with its comments and a field to write a new comment or a reply. The screen loads
 * the conversation and owns it; the inner component changes it through mudar, passing functions
 * that work on the latest state, so a late answer does not undo changes made meanwhile. The field
 * text and the comment being answered are local and are cleared after a successful send.
 */
import { useRef, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, type TextInput } from 'react-native';
import { Input } from '@/ui/campos/Input';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Rodape, Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { FeedPostCard } from '../post/FeedPostCard';
import { ComentarioItem } from './ComentarioItem';
import { buscarConversa, type Comentario, type Conversa, comentar, comNovo } from './comentarios';

export function FeedPostDetailScreen({ navigation, route }: PropsTela<'FeedPostDetail'>) {
  const { postId } = route.params;
  const consulta = useConsulta(() => buscarConversa(postId), { assunto: [postId] });
  // Goes back if this screen is still in front. After a deletion finishes late, the user may
  // already be elsewhere, and an unconditional goBack would close the wrong screen.
  const sair = () => navigation.isFocused() && navigation.goBack();
  return (
    <Tela titulo="Publicação" voltar>
      <Carga carga={consulta}>
        {(conversa) => <Comentarios {...conversa} mudar={consulta.mudar} aoSumir={sair} />}
      </Carga>
    </Tela>
  );
}

type Props = Conversa & { mudar: (mudanca: (antes: Conversa) => Conversa) => void; aoSumir: () => void };

function Comentarios({ post, comentarios, mudar, aoSumir }: Props) {
  const campo = useRef<TextInput>(null);
  const lista = useRef<FlatList>(null);
  const [texto, setTexto] = useState('');
  const [alvo, setAlvo] = useState<Comentario>();

  function handleReply(comentario?: Comentario) {
    setAlvo(comentario);
    setTexto(comentario ? `@${comentario.user_nome} ` : '');
    if (comentario) campo.current?.focus();
  }
  const enviarComentario = useAcao(
    async () => {
      // Null makes a top-level comment. The id is taken before the request, so cancelling or
      // choosing another target while it runs does not move the new comment elsewhere.
      const pai = alvo?.id ?? null;
      // Blank text is not checked here; the send button is disabled for it.
      const novo = await comentar(post.id, texto.trim(), pai);
      mudar((antes) => comNovo(antes, novo, pai));
      // What was begun meanwhile stays.
      setTexto((agora) => (agora === texto ? '' : agora));
      // alvo is the target from the render that started the send, so a comment picked during the
      // request differs from it and is kept.
      setAlvo((agora) => (agora === alvo ? undefined : agora));
      // A top-level comment lands at the end of the list, while a reply appears inside an existing
      // row and needs no scrolling. The 100 ms give the list time to draw the new row first, and
      // the optional call covers a list that is gone by then.
      if (!alvo) setTimeout(() => lista.current?.scrollToEnd(), 100);
    },
    { mensagem: 'Não foi possível comentar.' },
  );
  // Replaces the comment with this id by whatever por returns: one element swaps it, an empty
  // array removes it. With ids 4, 7 and 9, trocar(7, () => []) leaves 4 and 9. It looks at
  // top-level comments, the ones that have actions.
  const trocar = (id: number, por: (antigo: Comentario) => Comentario[]) =>
    mudar((antes) => ({
      ...antes,
      comentarios: antes.comentarios.flatMap((outro) => (outro.id === id ? por(outro) : outro)),
    }));
  // Sets editado locally so that the mark appears without loading the conversation again.
  const handleEdit = (id: number, corpo: string) => trocar(id, (antigo) => [{ ...antigo, corpo, editado: true }]);

  return (
    <>
      <FlatList
        ref={lista}
        data={comentarios}
        keyExtractor={({ id }) => String(id)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={estilos.lista}
        ListHeaderComponent={
          <>
            <FeedPostCard
              inteiro
              post={post}
              onPress={() => undefined}
              onUpdate={(novo) => mudar((antes) => ({ ...antes, post: novo }))}
              onDelete={aoSumir}
            />
            <Texto role="heading" tipo="rotulo" style={estilos.contagem}>
              {plural(comentarios.length, 'comentário')}
            </Texto>
          </>
        }
        ListEmptyComponent={<EmptyState icon="comment-outline" title="Seja o primeiro a comentar!" />}
        renderItem={({ item }) => (
          <ComentarioItem
            comentario={item}
            aoResponder={() => handleReply(item)}
            aoEditar={(corpo) => handleEdit(item.id, corpo)}
            aoExcluir={() => {
              trocar(item.id, () => []);
              // If the deleted comment was being answered, the reply is dropped too; otherwise the
              // next send would name a parent that no longer exists. The typed text stays.
              setAlvo((agora) => (agora?.id === item.id ? undefined : agora));
            }}
          />
        )}
      />
      <Rodape>
        {alvo && (
          <Linha>
            <Texto
              tipo="legenda"
              cor="marca"
              peso="semibold"
              linhas={1}
              flex
            >{`Respondendo a @${alvo.user_nome}`}</Texto>
            <BotaoDeIcone
              icone="close"
              rotulo="Cancelar resposta"
              tamanho={18}
              onPress={() => handleReply()}
              style={estilos.fechar}
            />
          </Linha>
        )}
        <Linha>
          <Input
            ref={campo}
            accessibilityLabel="Comentário"
            placeholder="Escreva um comentário..."
            multiline
            maxLength={1000}
            value={texto}
            onChangeText={setTexto}
            containerStyle={{ flex: 1 }}
            rowStyle={{ borderRadius: radius.xxl }}
            style={estilos.campo}
          />
          <Toque
            rotulo="Enviar comentário"
            disabled={!texto.trim() || enviarComentario.ocupada}
            onPress={enviarComentario.executar}
            style={estilos.enviar}
          >
            {enviarComentario.ocupada ? (
              <ActivityIndicator color={palette.white} />
            ) : (
              <Ico name="arrow-up" size={22} color="branco" />
            )}
          </Toque>
        </Linha>
      </Rodape>
    </>
  );
}

/**
 * flexGrow lets the content fill the screen when there are few comments. The field grows with its
 * text from ALVO up to 120 and scrolls beyond that.
 */
const estilos = StyleSheet.create({
  lista: { flexGrow: 1, paddingBottom: spacing.lg },
  contagem: { paddingHorizontal: spacing.lg, paddingVertical: spacing.sm },
  fechar: { height: 24 },
  campo: { minHeight: ALVO, maxHeight: 120 },
  enviar: {
    width: ALVO,
    height: ALVO,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: palette.brand,
  },
});
