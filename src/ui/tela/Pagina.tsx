import { Children, type ComponentProps, useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { Formulario } from '@/ui/campos/Formulario';
import { spacing } from '@/ui/tema/tema';

/** How many parts of a page are drawn at once. A cheap phone would answer the tap late if it drew a long form whole. */
const PRIMEIRAS = 3;

/** What scrolls on a screen: cards one beneath the other. Fields on it behave as in a `Formulario`. */
export function Pagina({ children, ...rolagem }: ComponentProps<typeof Formulario>) {
  const inteira = useDeferredValue(true, false);
  const partes = Children.toArray(children);
  return (
    <Formulario contentContainerStyle={{ flexGrow: 1 }} {...rolagem}>
      <View style={estilos.pagina}>{inteira ? partes : partes.slice(0, PRIMEIRAS)}</View>
    </Formulario>
  );
}

const estilos = StyleSheet.create({
  pagina: { flexGrow: 1, gap: spacing.md, padding: spacing.lg, paddingBottom: spacing['4xl'] },
  lista: { flexGrow: 1, gap: spacing.md, padding: spacing.lg, paddingBottom: 88 },
});

/** The `contentContainerStyle` of a list of cards: a page's margins, and room for a `Fab` beneath the last one. */
export const estiloDeLista = estilos.lista;

/**
 * For a list that may grow long: it draws a few rows at a time, and lets go those that are far from the screen. More
 * would stall a cheap phone at each key of a search.
 */
export const LISTA_LONGA = { initialNumToRender: 6, maxToRenderPerBatch: 4, windowSize: 7 };
