import type { ComponentProps, ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Folha } from './Folha';

type Props = {
  titulo: string;
  botao: ComponentProps<typeof Button>;
  aoFechar: () => void;
  /** Whether a tap outside closes it too: only where nothing long is typed. */
  veuFecha?: boolean;
  children: ReactNode;
};

/** A few fields over the screen and above the keyboard, with "Cancelar" and the button that confirms them. */
export const Dialogo = ({ titulo, botao, aoFechar, veuFecha = false, children }: Props) => (
  <Folha visible titulo={titulo} onClose={aoFechar} veuFecha={veuFecha}>
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={estilos.campos}>
      {children}
    </ScrollView>
    <Linha>
      <Button title="Cancelar" variant="secondary" onPress={aoFechar} style={estilos.botao} />
      <Button {...botao} style={estilos.botao} />
    </Linha>
  </Folha>
);

const estilos = StyleSheet.create({
  campos: { gap: spacing.md, paddingTop: spacing.xs, paddingBottom: spacing.lg },
  botao: { flex: 1 },
});
