import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, shadow, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from './Ico';

type Props = {
  titulo: string;
  icone?: NomeIcone;
  /** At the title's right: a count, a button. */
  direita?: ReactNode;
  children: ReactNode;
};

/** A titled part of a page or of a form. */
export function Cartao({ titulo, icone, direita, children }: Props) {
  const tema = useTheme();
  const marca = useMarca();
  return (
    <View style={[estilos.cartao, shadow.sm, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      <View style={estilos.topo}>
        {icone && <Ico name={icone} size={18} color={marca} />}
        <Text role="heading" style={[estilos.titulo, { color: marca }]}>
          {titulo}
        </Text>
        {direita}
      </View>
      {children}
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { gap: spacing.md, padding: spacing.lg, borderWidth: StyleSheet.hairlineWidth, borderRadius: radius.lg },
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  titulo: {
    flex: 1,
    fontSize: fontSize.sm,
    fontWeight: fontWeight.extrabold,
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
});
