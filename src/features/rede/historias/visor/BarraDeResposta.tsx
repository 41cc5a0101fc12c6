import { useEffect, useState } from 'react';
import { Keyboard, StyleSheet, TextInput } from 'react-native';
import { lerRecusa } from '@/core/session/recusa';
import { alertar } from '@/platform/alertas';
import { useAcao } from '@/ui/tela/useAcao';
import { comOpacidade } from '@/ui/tema/cores';
import { fontSize, palette, radius, spacing } from '@/ui/tema/tema';
import { primeiroNome } from '@/ui/textos/nomes';
import { Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { responderStory } from './pedidos';

const REACOES = ['❤', '🔥', '👏'];

type Props = { storyId: number; autor: string | null | undefined; aoEscrever: (escrevendo: boolean) => void };

export function BarraDeResposta({ storyId, autor, aoEscrever }: Props) {
  const [texto, setTexto] = useState('');
  const [focado, setFocado] = useState(false);
  // The next story would take what was typed to somebody else, and the last one away with it.
  const escrevendo = focado || texto.trim() !== '';
  useEffect(() => {
    aoEscrever(escrevendo);
    return () => aoEscrever(false);
  }, [escrevendo, aoEscrever]);
  const enviarResposta = useAcao(
    async (resposta: string) => {
      const corpo = resposta.trim();
      if (!corpo) return;
      await responderStory(storyId, corpo);
      setTexto('');
      Keyboard.dismiss();
      alertar('Enviado', `Sua mensagem foi para ${primeiroNome(autor) || 'o autor'}.`);
    },
    { titulo: 'Story', mensagem: (erro) => lerRecusa(erro).corpo?.erro || 'Não foi possível enviar agora.' },
  );
  return (
    <Linha gap={0}>
      <TextInput
        value={texto}
        onChangeText={setTexto}
        placeholder="Enviar mensagem"
        placeholderTextColor={comOpacidade(palette.white, 0.8)}
        aria-label="Enviar mensagem"
        maxLength={400}
        returnKeyType="send"
        onSubmitEditing={() => enviarResposta.executar(texto)}
        onFocus={() => setFocado(true)}
        onBlur={() => setFocado(false)}
        style={estilos.campo}
      />
      {REACOES.map((emoji) => (
        <Toque
          key={emoji}
          rotulo={`Reagir com ${emoji}`}
          onPress={() => enviarResposta.executar(emoji)}
          style={estilos.botao}
        >
          <Texto tamanho="3xl" cor={palette.red} exata>
            {emoji}
          </Texto>
        </Toque>
      ))}
      <BotaoDeIcone
        icone="send"
        rotulo="Enviar"
        cor="branco"
        disabled={!texto.trim() || enviarResposta.ocupada}
        onPress={() => enviarResposta.executar(texto)}
        style={estilos.botao}
      />
    </Linha>
  );
}

const estilos = StyleSheet.create({
  campo: {
    flex: 1,
    minWidth: 0,
    height: ALVO,
    marginRight: spacing.xs,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.full,
    borderColor: comOpacidade(palette.white, 0.6),
    backgroundColor: comOpacidade(palette.black, 0.3),
    color: palette.white,
    fontSize: fontSize.base,
  },
  botao: { width: 36, height: ALVO, alignItems: 'center', justifyContent: 'center' },
});
