import { StyleSheet, View } from 'react-native';
import { radius } from '@/ui/tema/tema';

type Props = {
  /** For screen readers. */
  rotulo: string;
  /** In percent. */
  parte: number;
  cor: string;
  fundo: string;
};

/** How much of a warranty's time is over. */
export const Progresso = ({ rotulo, parte, cor, fundo }: Props) => (
  <View
    role="progressbar"
    aria-label={rotulo}
    aria-valuemin={0}
    aria-valuemax={100}
    aria-valuenow={parte}
    style={[estilos.trilho, { backgroundColor: fundo }]}
  >
    <View style={{ width: `${parte}%`, height: '100%', backgroundColor: cor }} />
  </View>
);

const estilos = StyleSheet.create({ trilho: { height: 6, borderRadius: radius.full, overflow: 'hidden' } });
