import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import {
  PixelRatio,
  Platform,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { useJanelaMostrada } from '@/ui/folhas/Janela';
import { tomDe } from '@/ui/tema/cores';
import { fontSize, palette, radius, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { useCampo } from './percurso';

const VIDRO = {
  bgInput: 'rgba(255,255,255,.05)',
  border: 'rgba(255,255,255,.10)',
  borderFocus: palette.brand,
  text: palette.white,
  textSecond: 'rgba(255,255,255,.50)',
  textMuted: 'rgba(255,255,255,.50)',
};

export type InputProps = TextInputProps & {
  ref?: Ref<TextInput>;
  /** Rests inside the empty field and rises above the text. */
  label?: string;
  error?: string;
  helper?: string;
  /** Shown inside a labelled field while it is focused and empty. */
  dica?: string;
  leftIcon?: ReactNode;
  rightIcon?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  rowStyle?: StyleProp<ViewStyle>;
  /** For the dark glass screens. */
  escuro?: boolean;
};

export function Input({
  ref,
  label,
  error,
  helper,
  dica,
  leftIcon,
  rightIcon,
  containerStyle,
  rowStyle,
  escuro,
  style,
  placeholder,
  onChangeText,
  onFocus,
  onBlur,
  autoFocus,
  ...campo
}: InputProps) {
  const tema = useTheme();
  const cores = escuro ? VIDRO : tema;
  const noEscuro = useEscuro() || escuro === true;
  const [focado, setFocado] = useState(false);
  const [proprio, setProprio] = useState(campo.defaultValue ?? '');
  const texto = campo.value ?? proprio;
  const erguido = focado || texto !== '';
  const { multiline } = campo;
  const noFormulario = useCampo(!!error);
  const entrada = useRef<TextInput>(null);
  useImperativeHandle<TextInput | null, TextInput | null>(ref, () => entrada.current);
  useEffect(() => {
    noFormulario.campo.entrada = campo.editable === false ? null : entrada.current;
  });
  const janela = useJanelaMostrada();
  const esperaJanela = Platform.OS !== 'web' && janela !== undefined && autoFocus;
  useEffect(() => {
    if (!esperaJanela || !janela) return;
    const espera = setTimeout(() => entrada.current?.focus(), ATE_O_TECLADO_MS);
    return () => clearTimeout(espera);
  }, [esperaJanela, janela]);
  const avanca = noFormulario.avancar && !multiline && !campo.onSubmitEditing && !campo.returnKeyType;
  // The field grows with the system font: the raised label's line, the text's line, and the room around them.
  const escala = PixelRatio.getFontScale();
  const altura = Math.max(56, 16 + 35 * escala);
  const dicaVisivel = focado && texto === '' ? dica : undefined;

  return (
    <View ref={noFormulario.bloco} collapsable={false} style={containerStyle}>
      <View
        style={[
          estilos.linha,
          { backgroundColor: cores.bgInput, borderColor: focado ? cores.borderFocus : cores.border },
          error ? estilos.comErro : null,
          rowStyle,
        ]}
      >
        {leftIcon}
        <View style={estilos.meio}>
          <TextInput
            aria-label={campo.accessibilityLabel ?? label}
            placeholder={label ? dicaVisivel : placeholder}
            placeholderTextColor={cores.textMuted}
            selectionColor={palette.brand}
            ref={entrada}
            autoFocus={autoFocus && !esperaJanela}
            {...(avanca && { ...ENTER_AVANCA, onSubmitEditing: noFormulario.avancar })}
            {...campo}
            onChangeText={(novo) => {
              setProprio(novo);
              onChangeText?.(novo);
            }}
            onFocus={(evento) => {
              setFocado(true);
              onFocus?.(evento);
            }}
            onBlur={(evento) => {
              setFocado(false);
              onBlur?.(evento);
            }}
            style={[
              estilos.texto,
              { color: cores.text, minHeight: multiline ? Math.max(92, altura) : label ? altura : 48 },
              label ? { paddingTop: 8 + 15 * escala, paddingBottom: 8 } : null,
              multiline ? [estilos.variasLinhas, CRESCE] : null,
              style,
            ]}
          />
          {label ? (
            <View style={estilos.sobre}>
              <Animated.Text
                aria-hidden
                numberOfLines={1}
                style={[
                  animados.rotulo,
                  { color: error ? palette.red : cores.textSecond },
                  // Drawn smaller, the raised label has room for more letters.
                  erguido ? LARGURA_ERGUIDO : null,
                  { transform: erguido ? ERGUIDO : [{ translateY: altura / 2 - TOPO - 10 * escala }, { scale: 1 }] },
                ]}
              >
                {label}
              </Animated.Text>
            </View>
          ) : null}
        </View>
        {rightIcon}
      </View>
      {error || helper ? (
        <Texto
          tipo="legenda"
          cor={tomDe(error ? 'perigo' : 'apagado', noEscuro).texto}
          exata
          anuncia
          style={estilos.mensagem}
        >
          {error || helper}
        </Texto>
      ) : null}
    </View>
  );
}

/** A field that has the focus before Android gives its window the keyboard stays without one. */
const ATE_O_TECLADO_MS = 100;

// The browser knows only `blurOnSubmit`.
const ENTER_AVANCA = { returnKeyType: 'next', submitBehavior: 'submit', blurOnSubmit: false } as const;

/** As on a phone, a browser's field grows with its lines: scrolled, they would run through the label. */
const CRESCE = (Platform.OS === 'web' ? { fieldSizing: 'content' } : null) as TextStyle | null;

const TOPO = 6;
const REDUCAO = 11.5 / 15;
const ERGUIDO = [{ translateY: 0 }, { scale: REDUCAO }];
const LARGURA_ERGUIDO = { width: `${100 / REDUCAO}%`, maxWidth: `${100 / REDUCAO}%` } as const;

const animados = css.create({
  rotulo: {
    position: 'absolute',
    top: TOPO,
    left: 0,
    width: '100%',
    fontSize: fontSize.md,
    lineHeight: 20,
    transformOrigin: 'left top',
    transitionProperty: 'transform',
    transitionDuration: '140ms',
  },
});

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
    paddingHorizontal: spacing.md,
    gap: spacing.sm,
  },
  comErro: { borderColor: palette.red },
  meio: { flex: 1 },
  // On Android a text cannot let touches through; a view can.
  sobre: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  texto: {
    outlineStyle: 'solid',
    outlineWidth: 0,
    fontSize: fontSize.md,
    paddingHorizontal: 0,
    paddingVertical: spacing.md,
  },
  variasLinhas: { textAlignVertical: 'top' },
  mensagem: { marginTop: spacing.xs, marginLeft: spacing.md },
});
