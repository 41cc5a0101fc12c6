/*
 * Shows a value on a filled track and lets it be set in two ways: by tapping the lowest, middle or
 * highest mark, or by picking a step from a `Seg` beneath. It keeps no state, so both ways only
 * call `onChange` and the track moves when the parent passes the new `value`. `max` must be
 * greater than `min`, because the fill divides by their difference.
 */
import { StyleSheet, View } from 'react-native';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { useAcento } from './acento';
import { Seg } from './Seg';

type Props = {
  label: string;
  value: number;
  min: number;
  max: number;
  step: number;
  fmt?: (valor: number) => string;
  onChange: (value: number) => void;
};

/** A value on a scale, chosen by taps: a drag would fight with the scrolling form. */
export function Slider({ label, value, min, max, step, fmt = String, onChange }: Props) {
  const tema = useTheme();
  const { cor, texto } = useAcento();
  // From 75 to 95 in steps of 5 the length is 20 / 5 + 1 = 5, giving 75, 80, 85, 90 and 95. A
  // value of 85 fills (85 - 75) / 20 = 50% of the track.
  const passos = Array.from({ length: (max - min) / step + 1 }, (_, i) => min + i * step);
  return (
    <View style={estilos.bloco}>
      <View style={estilos.linha}>
        <Texto tipo="rotulo">{label}</Texto>
        <Texto tipo="titulo" cor={texto}>
          {fmt(value)}
        </Texto>
      </View>
      <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
        <View style={[estilos.cheio, { width: `${((value - min) / (max - min)) * 100}%`, backgroundColor: cor }]} />
      </View>
      <View style={estilos.linha}>
        {[min, Math.round((min + max) / 2), max].map((marca) => (
          <Toque key={marca} onPress={() => onChange(marca)}>
            <Texto tamanho="xs" cor="secundario">
              {fmt(marca)}
            </Texto>
          </Toque>
        ))}
      </View>
      <Seg
        value={Math.round(value / step) * step}
        opts={passos.map((passo) => ({ label: fmt(passo), value: passo }))}
        onChange={onChange}
      />
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.sm },
  linha: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  trilho: { height: 6, borderRadius: radius.full, overflow: 'hidden' },
  cheio: { height: 6, borderRadius: radius.full },
});
