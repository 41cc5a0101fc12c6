import type { ReactNode } from 'react';
import { PixelRatio, Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { useAcento } from './acento';

/** Four quantities that follow from each other, two by two. */
export const Grade = ({ children }: { children: ReactNode }) => <View style={estilos.grade}>{children}</View>;

type Props = {
  rotulo: string;
  unidade: string;
  value: string;
  onChange: (texto: string) => void;
  onBlur?: () => void;
  destacada: boolean;
  /** Worked out from the others. */
  calculada?: boolean;
};

export function GrandezaEditavel({ rotulo, unidade, value, onChange, onBlur, destacada, calculada = false }: Props) {
  const tema = useTheme();
  const { cor, texto } = useAcento();
  return (
    <View
      style={[
        estilos.caixa,
        { minWidth: 140 * PixelRatio.getFontScale() },
        destacada
          ? { backgroundColor: `${cor}12`, borderColor: cor }
          : { backgroundColor: tema.bgInput, borderColor: tema.border },
      ]}
    >
      <Text numberOfLines={1} style={[estilos.rotulo, { color: destacada ? texto : tema.textSecond }]}>
        {rotulo}
      </Text>
      <View style={estilos.linha}>
        <TextInput
          aria-label={rotulo}
          value={value}
          onChangeText={onChange}
          onBlur={onBlur}
          readOnly={calculada}
          selectTextOnFocus={value !== ''}
          keyboardType="decimal-pad"
          placeholder="0"
          placeholderTextColor={tema.textMuted}
          selectionColor={palette.brand}
          style={[
            estilos.valor,
            { color: destacada ? texto : tema.text },
            value.length > 7 && { fontSize: value.length > 10 ? fontSize.sm : fontSize.lg },
          ]}
        />
        <Text style={[estilos.unidade, { color: destacada ? texto : tema.textSecond }]}>{unidade}</Text>
      </View>
      {calculada && <Text style={[estilos.selo, { color: texto, backgroundColor: `${cor}22` }]}>calculado</Text>}
    </View>
  );
}

export function Limpar({ onPress }: { onPress: () => void }) {
  return (
    <Pressable role="button" hitSlop={14} onPress={onPress}>
      <Text style={estilos.limpar}>Limpar</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  grade: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  caixa: {
    flexBasis: '46%',
    flexGrow: 1,
    minHeight: 96,
    gap: 2,
    padding: spacing.md,
    borderWidth: 1.5,
    borderRadius: radius.lg,
  },
  rotulo: { lineHeight: 16, fontSize: 10, fontWeight: fontWeight.extrabold, letterSpacing: 0.5 },
  linha: { flexDirection: 'row', alignItems: 'baseline', gap: 4 },
  valor: {
    outlineStyle: 'solid',
    outlineWidth: 0,
    flex: 1,
    minWidth: 0,
    minHeight: 40,
    padding: 0,
    fontSize: fontSize['3xl'],
    fontWeight: fontWeight.extrabold,
  },
  unidade: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
  selo: {
    alignSelf: 'flex-start',
    fontSize: 10,
    fontWeight: fontWeight.bold,
    paddingHorizontal: spacing.sm,
    paddingVertical: 1,
    borderRadius: radius.sm,
  },
  limpar: { color: palette.red, fontSize: fontSize.base, fontWeight: fontWeight.bold },
});
