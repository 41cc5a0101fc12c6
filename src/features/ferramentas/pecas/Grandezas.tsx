import type { ReactNode } from 'react';
import { PixelRatio, StyleSheet, TextInput, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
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
      <Texto peso="extrabold" cor={destacada ? texto : 'secundario'} linhas={1} style={estilos.rotulo}>
        {rotulo}
      </Texto>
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
        <Texto peso="bold" cor={destacada ? texto : 'secundario'}>
          {unidade}
        </Texto>
      </View>
      {calculada && (
        <Texto peso="bold" cor={texto} style={[estilos.selo, { backgroundColor: `${cor}22` }]}>
          calculado
        </Texto>
      )}
    </View>
  );
}

export function Limpar({ onPress }: { onPress: () => void }) {
  return (
    <Toque onPress={onPress}>
      <Texto peso="bold" cor="perigo">
        Limpar
      </Texto>
    </Toque>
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
  rotulo: { lineHeight: 16, fontSize: 10, letterSpacing: 0.5 },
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
  selo: {
    alignSelf: 'flex-start',
    fontSize: 10,
    paddingHorizontal: spacing.sm,
    paddingVertical: 1,
    borderRadius: radius.sm,
  },
});
