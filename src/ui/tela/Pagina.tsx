import type { ComponentProps } from 'react';
import { RefreshControl, StyleSheet, View } from 'react-native';
import { Formulario } from '@/ui/campos/Formulario';
import { palette, spacing } from '@/ui/tema/tema';

type Props = ComponentProps<typeof Formulario> & { refreshing?: boolean; onRefresh?: () => void };

/** What scrolls on a screen: cards one beneath the other. Fields on it behave as in a `Formulario`. */
export const Pagina = ({ refreshing = false, onRefresh, children, ...rolagem }: Props) => (
  <Formulario
    refreshControl={
      onRefresh && <RefreshControl refreshing={refreshing} onRefresh={onRefresh} colors={[palette.brand]} />
    }
    contentContainerStyle={{ flexGrow: 1 }}
    {...rolagem}
  >
    <View style={estilos.pagina}>{children}</View>
  </Formulario>
);

const estilos = StyleSheet.create({
  pagina: { flexGrow: 1, gap: spacing.md, padding: spacing.lg, paddingBottom: spacing['4xl'] },
  lista: { flexGrow: 1, gap: spacing.md, padding: spacing.lg, paddingBottom: 88 },
});

/** The `contentContainerStyle` of a list of cards: a page's margins, and room for a `Fab` beneath the last one. */
export const estiloDeLista = estilos.lista;
