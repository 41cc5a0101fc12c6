import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, spacing, useMarca, useTheme } from '@/ui/tema/tema';

type Props = {
  label: string;
  selected: boolean;
  onPress: () => void;
  /** One of a group, chosen by itself, or the door to more choices. */
  role?: 'radio' | 'checkbox' | 'button';
};

/** A small choice: a filter above a list, an option of a form. */
export function Chip({ label, selected, onPress, role = 'radio' }: Props) {
  const tema = useTheme();
  const marca = useMarca();
  return (
    <Pressable
      role={role}
      aria-checked={role === 'button' ? undefined : selected}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [
        estilos.chip,
        selected
          ? { backgroundColor: `${marca}1f`, borderColor: marca }
          : { backgroundColor: tema.bgCard, borderColor: tema.border },
        pressed && { opacity: 0.7 },
      ]}
    >
      <Text style={[estilos.texto, selected ? { color: marca, fontWeight: fontWeight.bold } : { color: tema.text }]}>
        {label}
      </Text>
    </Pressable>
  );
}

type PropsDoGrupo = { rotulo?: string; dica?: string; children: ReactNode };

/** Chips that belong together, in as many lines as they need. */
export function GrupoDeChips({ rotulo, dica, children }: PropsDoGrupo) {
  const tema = useTheme();
  return (
    <View role="group" aria-label={rotulo} style={{ gap: spacing.sm }}>
      {rotulo ? <Text style={[estilos.rotulo, { color: tema.textSecond }]}>{rotulo}</Text> : null}
      {dica ? <Text style={{ color: tema.textSecond, fontSize: fontSize.base }}>{dica}</Text> : null}
      <View style={estilos.linhas}>{children}</View>
    </View>
  );
}

const estilos = StyleSheet.create({
  chip: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  texto: { fontSize: fontSize.base, fontWeight: fontWeight.medium },
  rotulo: { fontSize: fontSize.xs, fontWeight: fontWeight.extrabold, letterSpacing: 1 },
  linhas: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
