/*
 * The writing bar of a conversation: it sends text, photos, videos and documents, optionally as an
 * answer to another message. Drafts live in a store outside the component, keyed by conversation,
 * so they survive leaving the screen and are wiped when the session ends. Sending clears the field
 * and the answered message at once, and a failure puts them back if nothing new was begun. The
 * message returned by the server goes to the parent through aoEnviar.
 */
import type { Dispatch, SetStateAction } from 'react';
import { ActivityIndicator, StyleSheet, TextInput, View } from 'react-native';
import { create } from 'zustand';
import { aoEncerrarSessao, epocaAtual, pararSeSessaoMudou } from '@/core/session/sessao';
import { escolherArquivo } from '@/platform/escolherArquivo';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import { fontSize, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { type ArquivoDoChat, enviarAnexo, enviarTexto, type Mensagem } from './chat';
import { autorDe, previaDe } from './formatos';

/**
 * Zip stands under two names because systems report different MIME types for it.
 */
const DOCUMENTOS = [
  'application/pdf',
  'application/zip',
  'application/x-rar-compressed',
  'text/plain',
  'application/x-zip-compressed',
];

async function escolherMidia(): Promise<ArquivoDoChat | undefined> {
  const midia = await escolherImagem({ videos: true, qualidade: 0.8 });
  if (!midia) return;
  const { uri, video } = midia;
  // Name and type follow from the video flag alone; the picked file's own name is not used.
  return video ? { uri, nome: 'video.mp4', tipo: 'video/mp4' } : { uri, nome: 'foto.jpg', tipo: 'image/jpeg' };
}

async function escolherDocumento(): Promise<ArquivoDoChat | undefined> {
  const arquivo = await escolherArquivo(DOCUMENTOS);
  if (!arquivo) return;
  // The fallback uses || so that an empty type is covered as well as a missing one.
  return { uri: arquivo.uri, nome: arquivo.nome, tipo: arquivo.tipo || 'application/octet-stream' };
}

/** What was typed and not sent yet, by conversation: without signal, people leave it and come back. */
const useDigitados = create<Record<number, string | undefined>>(() => ({}));
// The second argument replaces the whole state. Without it zustand would merge the empty object,
// change nothing, and leave the drafts to the next account.
aoEncerrarSessao(() => useDigitados.setState({}, true));

type Props = {
  conversaId: number;
  outroNome: string;
  /** The message that is being answered. */
  alvo: Mensagem | null;
  /**
   * A full state setter, because devolver has to look at the current target before restoring one.
   */
  setAlvo: Dispatch<SetStateAction<Mensagem | null>>;
  aoEnviar: (mensagem: Mensagem) => void;
};

export function BarraDeEscrita({ conversaId, outroNome, alvo, setAlvo, aoEnviar }: Props) {
  const tema = useTheme();
  const texto = useDigitados((todos) => todos[conversaId]) ?? '';
  // setState merges, so the drafts of other conversations stay.
  const escrever = (novo: string) => useDigitados.setState({ [conversaId]: novo });
  const vazio = texto.trim() === '';

  /** What could not be sent comes back, unless the user has begun something new, maybe after leaving and returning. */
  const devolver = (digitado: string, respondida: Mensagem | null) => {
    // Read from the store and not from texto, which is still the value at the time of sending. The
    // store also answers after this component has been unmounted.
    if (useDigitados.getState()[conversaId]?.trim()) return;
    escrever(digitado);
    // A target chosen during the request wins over the one being restored.
    setAlvo((atual) => atual ?? respondida);
  };

  const enviar = useAcao(
    async () => {
      if (vazio) return;
      // Noted before the request, to be compared if it fails after the user has signed out.
      const epoca = epocaAtual();
      // Cleared before the request so that the next message can be typed while this one travels.
      // texto and alvo below still hold the values of the render in which send was tapped.
      escrever('');
      setAlvo(null);
      try {
        aoEnviar(await enviarTexto(conversaId, texto.trim(), alvo?.id ?? null));
      } catch (erro) {
        pararSeSessaoMudou(epoca); // it is not for whoever signs in next
        devolver(texto, alvo);
        // Thrown again so that useAcao still sees the failure and can show the message.
        throw erro;
      }
    },
    { mensagem: 'Não foi possível enviar. Tente novamente.' },
  );

  // Both attachment buttons pass their own picker to this one action, so they share its busy
  // state.
  const anexar = useAcao(
    async (escolher: () => Promise<ArquivoDoChat | undefined>) => {
      const arquivo = await escolher();
      // Closing the picker without a file leaves the answered message selected, as it is cleared
      // further down.
      if (!arquivo) return;
      setAlvo(null);
      try {
        aoEnviar(await enviarAnexo(conversaId, arquivo, alvo?.id ?? null));
      } catch (erro) {
        // There is no text to give back, since the draft was never cleared. The answered message
        // returns if the field is blank.
        devolver('', alvo);
        throw erro;
      }
    },
    { mensagem: 'Não foi possível enviar o anexo.' },
  );

  // Blocks the send button during either kind of sending; the attachment buttons wait for anexar
  // alone.
  const ocupada = enviar.ocupada || anexar.ocupada;
  return (
    <View style={[estilos.barra, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      {alvo && (
        <Linha style={estilos.resposta}>
          <Coluna flex gap={0}>
            <Texto tipo="legenda" peso="bold" cor="marca" linhas={1}>
              {autorDe(alvo, outroNome)}
            </Texto>
            <Texto cor="secundario" linhas={1}>
              {previaDe(alvo)}
            </Texto>
          </Coluna>
          <BotaoDeIcone icone="close" rotulo="Cancelar resposta" onPress={() => setAlvo(null)} />
        </Linha>
      )}
      <Linha gap={0} style={estilos.entrada}>
        <BotaoDeIcone
          icone="image-outline"
          rotulo="Enviar foto ou vídeo"
          disabled={anexar.ocupada}
          onPress={() => anexar.executar(escolherMidia)}
          style={estilos.anexo}
        />
        <BotaoDeIcone
          icone="paperclip"
          rotulo="Enviar documento"
          disabled={anexar.ocupada}
          onPress={() => anexar.executar(escolherDocumento)}
          style={estilos.anexo}
        />
        <View style={[estilos.campo, { backgroundColor: tema.bgMuted }]}>
          {/* An unseen copy gives the field its height: a browser's field does not grow by itself. */}
          <Texto aria-hidden tamanho="md" style={[estilos.letras, estilos.molde]}>
            {`${texto} `}
          </Texto>
          <TextInput
            value={texto}
            onChangeText={escrever}
            placeholder="Mensagem..."
            placeholderTextColor={tema.textSecond}
            aria-label="Mensagem"
            multiline
            maxLength={4000}
            style={[StyleSheet.absoluteFill, estilos.letras, { color: tema.text }]}
          />
        </View>
        <Toque rotulo="Enviar" disabled={vazio || ocupada} onPress={enviar.executar} style={estilos.enviar}>
          {ocupada ? (
            <ActivityIndicator size="small" color={palette.white} />
          ) : (
            <Ico name="send" size={20} color="branco" />
          )}
        </Toque>
      </Linha>
    </View>
  );
}

/**
 * letras serves both the hidden copy and the real field: with different padding or line height
 * they would wrap differently and the measured height would be wrong. One line takes 21 + 2 × 11 =
 * 43, so minHeight 44 applies; two lines take 64, and four would take 106, so the field stops at
 * 100 and scrolls.
 */
const estilos = StyleSheet.create({
  barra: { gap: spacing.sm, padding: spacing.sm, borderTopWidth: StyleSheet.hairlineWidth },
  resposta: { marginLeft: spacing.sm, paddingLeft: spacing.sm, borderLeftWidth: 3, borderLeftColor: palette.brand },
  entrada: { alignItems: 'flex-end' },
  anexo: { width: 38 },
  campo: {
    flex: 1,
    minHeight: 44,
    maxHeight: 100,
    marginLeft: spacing.xs,
    marginRight: spacing.sm,
    borderRadius: 22,
    overflow: 'hidden',
  },
  letras: {
    paddingHorizontal: 14,
    paddingVertical: 11,
    fontSize: fontSize.md,
    lineHeight: 21,
    textAlignVertical: 'top',
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
  molde: { opacity: 0 },
  enviar: {
    width: 44,
    height: 44,
    borderRadius: radius.full,
    backgroundColor: palette.brand,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
