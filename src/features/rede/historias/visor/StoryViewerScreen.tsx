/*
 * Plays stories full screen, one at a time, from the groups given in the route params. One
 * `sequencia` value holds both the groups and the position; taps, the end of a medium or bar, and
 * a deletion replace it through the pure functions imported from `./sequencia`, and the group,
 * story and id are derived from it on every render. Four flags and the screen's focus combine into
 * `pausado`, which stops media and bars together. Once the position holds no story there is
 * nothing left to play, and every way out goes through `fechar`.
 */
import { useIsFocused } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useRef, useState } from 'react';
import { KeyboardAvoidingView, Pressable, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EM_SILENCIO } from '@/features/rede/constantes';
import { idade } from '@/features/rede/idade';
import { alertar } from '@/platform/alertas';
import { confirmar } from '@/ui/folhas/confirmar';
import { Folha } from '@/ui/folhas/Folha';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useRodapeSeguro } from '@/ui/tela/useRodapeSeguro';
import { comOpacidade } from '@/ui/tema/cores';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { BarraDeResposta } from './BarraDeResposta';
import { Barras } from './Barras';
import { Midia } from './Midia';
import { denunciarStory, excluirStory, marcarVisto } from './pedidos';
import { QuemViu } from './QuemViu';
import { avancar, type Sequencia, semStory, storyDe, voltar } from './sequencia';
import { useArrastarParaFechar } from './useArrastarParaFechar';

/**
 * Each text is both the option the viewer reads and the `motivo` sent to the service, so rewording
 * one changes the data of a report too.
 */
const MOTIVOS = ['Conteúdo inapropriado', 'Spam'];
const SOMBRA = comOpacidade(palette.black, 0.55);

export function StoryViewerScreen({ navigation, route }: PropsTela<'StoryViewer'>) {
  const { grupos, indexInicial } = route.params;
  const { top } = useSafeAreaInsets();
  const rodape = useRodapeSeguro();
  const focada = useIsFocused();
  // The params give only the starting point; later changes live in this state and leave
  // `route.params` as it was. With `indexInicial` 2, play starts at the first story of the third
  // group.
  const [sequencia, setSequencia] = useState<Sequencia>({ grupos, grupo: indexInicial, story: 0 });
  const grupo = sequencia.grupos[sequencia.grupo];
  const story = storyDe(sequencia);
  // Undefined when the position points at no story, which both effects below have to allow for.
  const id = story?.id;

  const [segurando, setSegurando] = useState(false);
  const [arrastando, setArrastando] = useState(false);
  const [escrevendo, setEscrevendo] = useState(false);
  const [quemViu, setQuemViu] = useState(false);
  // Each cause has its own flag, so the end of one cannot resume play while another still holds.
  // If a drag ends while a reply is being written, `arrastando` turns false but `escrevendo` keeps
  // the story paused.
  const pausado = segurando || arrastando || escrevendo || quemViu || !focada;

  // A ref and not state, because a second call in the same moment must see the change at once,
  // before any render.
  const fechada = useRef(false);
  const fechar = useEstavel(() => {
    // The drag, the close button, the end of the sequence and the effect below can all ask to
    // close. Without this guard a second `goBack` could also take away the screen underneath.
    // Focus is asked of `navigation` at the time of the call, as `focada` only tells how it stood
    // at the last render.
    if (fechada.current || !navigation.isFocused()) return;
    fechada.current = true;
    navigation.goBack();
  });

  // Ids already marked while this screen is mounted. They are added before the request is sent, so
  // going back to a story does not post its mark again, even if the first attempt failed.
  const vistos = useRef(new Set<number>()).current;
  useEffect(() => {
    if (id === undefined || vistos.has(id)) return;
    vistos.add(id);
    marcarVisto(id);
  }, [id, vistos]);
  // Catches a sequence that runs empty without `seguir`, as when the last remaining story is
  // deleted. It waits for focus because `fechar` ignores calls made while another screen is in
  // front; when focus returns, `focada` changes and the effect runs again.
  useEffect(() => {
    if (id === undefined && focada) fechar();
  }, [id, focada, fechar]);

  /** The clock, a video's end and a tap may meet: only the first moves on from this story. */
  function seguir() {
    // Looks one step ahead before moving, so the last story stays in view while the screen closes.
    // In groups [[1, 2], [3]] with 3 shown, `avancar` points at a third group that does not exist,
    // `storyDe` gives undefined, and the viewer closes.
    if (!storyDe(avancar(sequencia))) return fechar();
    // `id` belongs to the render that made this function, `atual` is the state as it stands now.
    // If two signals arrive for story 1, the first moves on to 2 and the second finds 2 instead of
    // 1 and changes nothing.
    setSequencia((atual) => (storyDe(atual)?.id === id ? avancar(atual) : atual));
  }

  // A browser ends a drag with a click on what lies under the mouse.
  const arrastou = useRef(false);
  // Runs at the start and at the end of a drag, and sets the ref both times. The ref goes back to
  // false only at the next press-in, so a click arriving just after the drag still finds it true.
  const aoArrastar = useEstavel((agora: boolean) => {
    arrastou.current = true;
    setArrastando(agora);
  });
  const { gesto, estilo } = useArrastarParaFechar(aoArrastar, fechar);
  // Press handlers for the two side zones: a press-in starts afresh, and the press acts only if no
  // drag came between the two.
  const zona = (aoTocar: () => void) => ({
    onPressIn: () => {
      arrastou.current = false;
    },
    onPress: () => arrastou.current || aoTocar(),
  });

  const excluir = useAcao(
    async (storyId: number) => {
      // `storyId` is fixed at the tap, since another story may be on screen by the time the
      // question is answered.
      if (!(await confirmar('Excluir story', 'Tem certeza?', { sim: 'Excluir', destrutivo: true }))) return;
      await excluirStory(storyId);
      // Reached only when the service has accepted the deletion; a failure skips it and the story
      // stays. `semStory` keeps the story now shown, or picks a neighbour if that was the one
      // deleted.
      setSequencia((atual) => semStory(atual, storyId));
    },
    { mensagem: 'Não foi possível excluir o story.' },
  );

  const denunciar = useAcao(async (storyId: number, motivo: string) => {
    await denunciarStory(storyId, motivo);
    alertar('Obrigado', 'Denúncia enviada.');
  }, EM_SILENCIO);
  // Binds the story at the moment the flag is pressed, so the report concerns that one whatever is
  // shown when a reason is chosen.
  const perguntarMotivo = (storyId: number) =>
    alertar('Denunciar story', 'Motivo?', [
      ...MOTIVOS.map((texto) => ({ texto, aoPressionar: () => denunciar.executar(storyId, texto) })),
      { texto: 'Cancelar', estilo: 'cancelar' },
    ]);

  // Drawn for the short while between a sequence running empty and the effect above closing the
  // screen. It must stay below all the hooks, which have to run in the same order on every render.
  if (!grupo || !story) return <View style={estilos.tela} />;
  return (
    <View style={estilos.tela}>
      {focada && <StatusBar style="light" />}
      <GestureDetector gesture={gesto}>
        <Animated.View style={[estilos.tela, estilo]}>
          <Midia key={story.id} story={story} pausado={pausado} aoTerminar={seguir} />
          <LinearGradient
            colors={[SOMBRA, 'transparent', 'transparent', SOMBRA]}
            locations={[0, 0.18, 0.82, 1]}
            style={estilos.veu}
          />
          <View style={estilos.zonas}>
            <Pressable
              role="button"
              aria-label="Story anterior"
              style={{ flex: 1 }}
              {...zona(() => setSequencia(voltar))}
            />
            <Pressable
              aria-label="Segure para pausar"
              style={{ flex: 2 }}
              onPressIn={() => setSegurando(true)}
              onPressOut={() => setSegurando(false)}
            />
            <Pressable role="button" aria-label="Próximo story" style={{ flex: 1 }} {...zona(seguir)} />
          </View>

          <KeyboardAvoidingView behavior="padding" style={estilos.frente}>
            <Coluna gap={2} style={[estilos.faixa, { paddingTop: top + spacing.sm }]}>
              <Barras stories={grupo.stories} atual={sequencia.story} pausado={pausado} aoTerminar={seguir} />
              <Linha gap={0} style={estilos.cabecalho}>
                <Linha flex>
                  <Texto role="heading" cor="branco" tamanho="md" peso="bold" linhas={1} style={{ flexShrink: 1 }}>
                    {grupo.user_nome}
                  </Texto>
                  <Texto cor={comOpacidade(palette.white, 0.8)}>{idade(story.criado_em, 'story')}</Texto>
                </Linha>
                {story.meu ? (
                  <BotaoDeIcone
                    icone="trash-can-outline"
                    rotulo="Excluir story"
                    cor="branco"
                    onPress={() => excluir.executar(story.id)}
                  />
                ) : (
                  <BotaoDeIcone
                    icone="flag-outline"
                    rotulo="Denunciar story"
                    cor="branco"
                    onPress={() => perguntarMotivo(story.id)}
                  />
                )}
                <BotaoDeIcone icone="close" rotulo="Fechar" cor="branco" tamanho={26} onPress={fechar} />
              </Linha>
            </Coluna>

            <Coluna gap="md" style={[estilos.faixa, { paddingBottom: rodape + spacing.xl }]}>
              {story.meu && (
                <Toque rotulo="Ver quem viu este story" onPress={() => setQuemViu(true)} style={estilos.vistas}>
                  <Ico name="eye-outline" size={18} color="branco" />
                  <Texto cor="branco" peso="bold">
                    {story.visualizacoes ?? 0}
                  </Texto>
                </Toque>
              )}
              {story.legenda ? (
                <View style={estilos.legenda}>
                  <Texto cor="branco" tamanho="md" centro>
                    {story.legenda}
                  </Texto>
                </View>
              ) : null}
              {!story.meu && <BarraDeResposta storyId={story.id} autor={grupo.user_nome} aoEscrever={setEscrevendo} />}
            </Coluna>
          </KeyboardAvoidingView>
        </Animated.View>
      </GestureDetector>

      <Folha visible={quemViu} onClose={() => setQuemViu(false)}>
        <QuemViu
          storyId={story.id}
          aoFechar={() => setQuemViu(false)}
          aoAbrirPerfil={(userId) => {
            // Closed before leaving, or the sheet would still be open, and the story paused by it,
            // when the viewer comes back from the profile.
            setQuemViu(false);
            navigation.navigate('PerfilUsuario', { userId });
          }}
        />
      </Folha>
    </View>
  );
}

/**
 * `pointerEvents` decides what a touch reaches. `frente` and `faixa` lie over the tap zones, and
 * `box-none` lets touches on their empty parts fall through to them; `legenda` takes none, so a
 * tap on the caption still changes or pauses the story.
 */
const estilos = StyleSheet.create({
  tela: { flex: 1, overflow: 'hidden', backgroundColor: palette.black },
  veu: { ...StyleSheet.absoluteFill, backgroundColor: comOpacidade(palette.black, 0.15), pointerEvents: 'none' },
  zonas: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  frente: { flex: 1, justifyContent: 'space-between', pointerEvents: 'box-none' },
  faixa: { paddingHorizontal: spacing.md, pointerEvents: 'box-none' },
  cabecalho: { marginLeft: spacing.xs, marginRight: -spacing.sm },
  vistas: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    paddingVertical: spacing.sm,
    borderRadius: radius.full,
    backgroundColor: SOMBRA,
  },
  legenda: { padding: spacing.md, borderRadius: radius.md, backgroundColor: SOMBRA, pointerEvents: 'none' },
});
