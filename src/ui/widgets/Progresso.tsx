import { StyleSheet, View } from 'react-native';
import { type Cor, useContorno, useTom } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';

type Props = {
  /** For screen readers. */
  rotulo: string;
  /** In percent. */
  parte: number;
  cor?: Cor;
  altura?: number;
};

/** How much of something is done. */
export function Progresso({ rotulo, parte, cor, altura = 6 }: Props) {
  const feito = Math.min(100, Math.max(0, Math.round(parte) || 0));
  return (
    <View
      role="progressbar"
      aria-label={rotulo}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={feito}
      style={[estilos.trilho, { height: altura, backgroundColor: useContorno() }]}
    >
      <View style={[estilos.feito, { width: `${feito}%`, backgroundColor: useTom(cor).cor }]} />
    </View>
  );
}

const estilos = StyleSheet.create({
  trilho: { alignSelf: 'stretch', borderRadius: radius.full, overflow: 'hidden' },
  feito: { height: '100%', borderRadius: radius.full },
});
