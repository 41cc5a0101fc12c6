import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from './Texto';

type Props = {
  titulo: string;
  subtitulo?: string;
  /** Each text on one line only. */
  compacta?: boolean;
  /** Before the texts: an icon, a picture. */
  esquerda?: ReactNode;
  /** After the texts: a badge, an amount, a switch. */
  direita?: ReactNode;
  onPress?: () => void;
  onLongPress?: () => void;
};

/** One row of a list. */
export function ItemDeLista({ titulo, subtitulo, compacta, esquerda, direita, onPress, onLongPress }: Props) {
  const tema = useTheme();
  return (
    <Pressable
      role={onPress && 'button'}
      disabled={!onPress}
      onPress={onPress}
      onLongPress={onLongPress}
      style={({ pressed }) => [
        estilos.linha,
        { backgroundColor: pressed ? tema.bgMuted : tema.bgCard, borderBottomColor: tema.border },
      ]}
    >
      {esquerda}
      <View style={estilos.textos}>
        <Texto tipo="destaque" linhas={compacta ? 1 : 2}>
          {titulo}
        </Texto>
        {subtitulo ? (
          <Texto tipo="legenda" linhas={compacta ? 1 : 2}>
            {subtitulo}
          </Texto>
        ) : null}
      </View>
      {direita ? <View style={estilos.direita}>{direita}</View> : null}
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    columnGap: spacing.md,
    rowGap: spacing.xs,
    minHeight: 60,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  // With a large system font, what stands on the right moves below the texts.
  textos: { flexGrow: 1, flexShrink: 1, flexBasis: '40%', gap: 2 },
  direita: { marginLeft: 'auto' },
});
