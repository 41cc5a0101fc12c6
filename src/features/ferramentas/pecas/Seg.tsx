import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { useAcento } from './acento';
import { Rotulo } from './Cartao';

type Props<T> = { label?: string; value: T; opts: { label: string; value: T }[]; onChange: (value: T) => void };

/** One of a few, all in sight. */
export function Seg<T extends string | number>({ label, value, opts, onChange }: Props<T>) {
  const tema = useTheme();
  const { fundo } = useAcento();
  return (
    <View style={estilos.bloco}>
      {label ? <Rotulo texto={label} /> : null}
      <View role="radiogroup" aria-label={label} style={estilos.linha}>
        {opts.map((opcao) => {
          const escolhida = opcao.value === value;
          return (
            <Pressable
              key={opcao.value}
              role="radio"
              aria-checked={escolhida}
              onPress={() => onChange(opcao.value)}
              style={[estilos.opcao, { backgroundColor: escolhida ? fundo : tema.bgMuted }]}
            >
              <Text style={[estilos.texto, { color: escolhida ? palette.white : tema.textSecond }]}>{opcao.label}</Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.sm },
  linha: { flexDirection: 'row', gap: 4 },
  opcao: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 6,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texto: { fontSize: fontSize.sm, fontWeight: fontWeight.bold, textAlign: 'center' },
});
