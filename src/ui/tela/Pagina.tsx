import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { Formulario } from '@/ui/campos/Formulario';
import { spacing } from '@/ui/tema/tema';

/** What scrolls on a screen: cards one beneath the other. Fields on it behave as in a `Formulario`. */
export const Pagina = ({ children, ...rolagem }: ComponentProps<typeof Formulario>) => (
  <Formulario contentContainerStyle={{ flexGrow: 1 }} {...rolagem}>
    <View style={estilos.pagina}>{children}</View>
  </Formulario>
);

const estilos = StyleSheet.create({
  pagina: { flexGrow: 1, gap: spacing.md, padding: spacing.lg, paddingBottom: spacing['4xl'] },
  lista: { flexGrow: 1, gap: spacing.md, padding: spacing.lg, paddingBottom: 88 },
});

/** The `contentContainerStyle` of a list of cards: a page's margins, and room for a `Fab` beneath the last one. */
export const estiloDeLista = estilos.lista;
