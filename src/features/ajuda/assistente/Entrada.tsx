import { useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { Input } from '@/ui/campos/Input';
import { useTom } from '@/ui/tema/cores';
import { palette, radius } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { ZOVU_NOME } from './ia';
import type { Ditado } from './useDitado';

type Props = {
  texto: string;
  aoDigitar: (texto: string) => void;
  aoEnviar: () => void;
  enviando: boolean;
  ditado: Ditado;
};

/** The row in which one speaks or types. */
export function Entrada({ texto, aoDigitar, aoEnviar, enviando, ditado }: Props) {
  const { gravando, transcrevendo } = ditado;
  const [altura, setAltura] = useState(44);
  const livre = useTom(texto ? 'neutro' : 'marca').fundo;
  return (
    <Linha style={{ alignItems: 'flex-end' }}>
      <Animated.View style={gravando && animados.pulso}>
        <Toque
          rotulo={gravando ? 'Parar gravação' : 'Gravar áudio'}
          disabled={transcrevendo || (enviando && !gravando)}
          onPress={ditado.alternar}
          style={[estilos.redondo, { backgroundColor: transcrevendo ? palette.brand : gravando ? palette.red : livre }]}
        >
          {transcrevendo ? (
            <ActivityIndicator color={palette.white} />
          ) : (
            <Texto tamanho="xl" cor={gravando ? 'branco' : 'texto'}>
              {gravando ? '⏹' : '🎙'}
            </Texto>
          )}
        </Toque>
      </Animated.View>
      <Input
        aria-label={`Mensagem para ${ZOVU_NOME}`}
        placeholder={gravando ? 'Gravando áudio…' : `Mensagem para ${ZOVU_NOME}…`}
        value={texto}
        onChangeText={aoDigitar}
        editable={!gravando && !transcrevendo}
        multiline
        numberOfLines={1}
        maxLength={2000}
        returnKeyType="send"
        submitBehavior="submit"
        blurOnSubmit
        onSubmitEditing={aoEnviar}
        onContentSizeChange={({ nativeEvent }) => setAltura(nativeEvent.contentSize.height)}
        containerStyle={{ flex: 1 }}
        style={[estilos.campo, texto ? { height: altura } : estilos.vazio]}
      />
      <BotaoDeIcone
        icone="chevron-right"
        rotulo="Enviar"
        cor="branco"
        tamanho={28}
        disabled={!texto.trim() || enviando || gravando}
        onPress={aoEnviar}
        style={[estilos.redondo, { backgroundColor: palette.brand }]}
      />
    </Linha>
  );
}

const estilos = StyleSheet.create({
  redondo: { width: 44, height: 44, borderRadius: radius.full, alignItems: 'center', justifyContent: 'center' },
  vazio: { height: 44, fontSize: 12 }, // the hint keeps to one line on a narrow phone
  campo: { minHeight: 44, maxHeight: 120, paddingTop: 12, paddingBottom: 12 },
});

const animados = css.create({
  pulso: {
    animationName: { from: { transform: [{ scale: 1 }] }, to: { transform: [{ scale: 1.3 }] } },
    animationDuration: '500ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
  },
});
