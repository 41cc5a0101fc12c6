/*
 * Shows a member's page as one scrolling list: the profile card and the post count form its
 * header, the posts its rows. A single query loads it all, and its mudar function is passed down
 * so that the card and the posts can update the loaded data in place. The bar's action depends on
 * whose profile it is: the owner gets a link to the editor, others get a menu to report or block.
 * Both of these run as actions with their own failure message.
 */
import { useCallback } from 'react';
import { FlatList } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useAcao } from '@/ui/tela/useAcao';
import { useConsulta } from '@/ui/tela/useConsulta';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { Texto } from '@/ui/widgets/Texto';
import { bloquear } from '../pessoas/pessoas';
import { PostDaLista } from '../post/FeedPostCard';
import type { Post } from '../post/post';
import { CartaoDoPerfil } from './CartaoDoPerfil';
import { MeusOcultos } from './MeusOcultos';
import { denunciarPerfil, visitarPerfil } from './perfil';

const MOTIVOS = ['Spam ou propaganda', 'Conteúdo ofensivo', 'Perfil falso'];

/** Lets the back action and a tap outside close an alert. */
const dispensar = () => undefined;

export function PerfilUsuarioScreen({ navigation, route }: PropsTela<'PerfilUsuario'>) {
  // The id is also the subject of the query below, so that the loaded data belongs to the member
  // on the route.
  const { userId } = route.params;
  const consulta = useConsulta(() => visitarPerfil(userId), { assunto: [userId] });
  const { mudar } = consulta;
  const perfil = consulta.dados?.perfil;
  // Narrows mudar to the posts, leaving the rest of the visit as it was. It is memoised so that
  // rows receive the same function on each render as long as mudar itself does not change.
  const mudarPosts = useCallback(
    (mudanca: (posts: Post[]) => Post[]) => mudar((antes) => ({ ...antes, posts: mudanca(antes.posts) })),
    [mudar],
  );

  // A refusal from the service may carry its own explanation in erro, which is shown in preference
  // to the general text.
  const denuncia = useAcao(
    async (motivo: string) => {
      await denunciarPerfil(userId, motivo);
      alertar('Obrigado', 'Denúncia enviada. Vamos analisar em breve.');
    },
    { titulo: 'Denúncia', mensagem: (erro) => lerRecusa(erro).corpo?.erro ?? 'Não foi possível enviar agora.' },
  );
  const confirmarBloqueio = useAcao(
    async () => {
      // The name may be empty or not loaded, and a neutral phrase then opens the sentence.
      const texto = `${perfil?.nome || 'Este usuário'} não verá o seu perfil, os seus posts nem poderá enviar mensagens. Vocês deixam de se seguir.`;
      // Declining ends the action here without an error, so no failure message appears.
      if (!(await confirmar('Bloquear', texto, { sim: 'Bloquear', destrutivo: true }))) return;
      await bloquear(userId);
      // Leaves the blocked member's page, but only if it is still the one in front after the wait.
      if (navigation.isFocused()) navigation.goBack();
    },
    { mensagem: 'Não foi possível bloquear agora.' },
  );
  // Each reason becomes a button of the second alert, and pressing it sends that same text as the
  // motive.
  const motivos = MOTIVOS.map((texto) => ({ texto, aoPressionar: () => denuncia.executar(texto) }));
  const abrirMenuPerfil = () =>
    alertar(
      perfil?.nome || 'este usuário',
      '',
      [
        { texto: 'Cancelar', estilo: 'cancelar' },
        {
          texto: 'Denunciar perfil',
          // Reporting takes two steps: this choice opens a second alert with the reasons, and
          // nothing is sent before one of them is pressed.
          aoPressionar: () => alertar('Denunciar perfil', 'Qual o motivo?', motivos, dispensar),
        },
        { texto: 'Bloquear', estilo: 'destrutivo', aoPressionar: confirmarBloqueio.executar },
      ],
      dispensar,
    );

  // While no profile has loaded there is no action at all. A profile without sou_eu is treated as
  // someone else's and gets the menu.
  const acoes = perfil?.sou_eu ? (
    <BotaoDaBarra
      icone="pencil-outline"
      rotulo="Editar meu perfil"
      onPress={() => navigation.navigate('PerfilEditar')}
    />
  ) : (
    perfil && <BotaoDaBarra icone="dots-horizontal" rotulo="Mais opções" onPress={abrirMenuPerfil} />
  );
  return (
    <Tela titulo="Perfil" voltar acoes={acoes}>
      <Carga carga={consulta}>
        {(visita) => (
          <FlatList
            data={visita.posts}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => <PostDaLista post={item} mudarPosts={mudarPosts} />}
            initialNumToRender={3}
            keyboardShouldPersistTaps="handled"
            ListHeaderComponent={
              <>
                <CartaoDoPerfil userId={userId} visita={visita} mudar={mudar} />
                {visita.perfil.sou_eu ? <MeusOcultos /> : null}
                <Texto role="heading" tipo="rotulo" style={{ padding: spacing.lg, paddingBottom: spacing.sm }}>
                  {plural(visita.perfil.total_posts, 'publicação', 'publicações')}
                </Texto>
              </>
            }
            ListEmptyComponent={<EmptyState icon="post-outline" title="Nenhuma publicação ainda." />}
          />
        )}
      </Carga>
    </Tela>
  );
}
