import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';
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
  const passos = Array.from({ length: (max - min) / step + 1 }, (_, i) => min + i * step);
  return (
    <View style={estilos.bloco}>
      <View style={estilos.linha}>
        <Text style={[estilos.rotulo, { color: tema.textSecond }]}>{label}</Text>
        <Text style={[estilos.valor, { color: texto }]}>{fmt(value)}</Text>
      </View>
      <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
        <View style={[estilos.cheio, { width: `${((value - min) / (max - min)) * 100}%`, backgroundColor: cor }]} />
      </View>
      <View style={estilos.linha}>
        {[min, Math.round((min + max) / 2), max].map((marca) => (
          <Pressable key={marca} role="button" hitSlop={10} onPress={() => onChange(marca)}>
            <Text style={{ color: tema.textSecond, fontSize: fontSize.xs }}>{fmt(marca)}</Text>
          </Pressable>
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
  rotulo: { fontSize: 11, fontWeight: fontWeight.black, letterSpacing: 1.2 },
  valor: { fontSize: fontSize.xl, fontWeight: fontWeight.bold },
  trilho: { height: 6, borderRadius: radius.full, overflow: 'hidden' },
  cheio: { height: 6, borderRadius: radius.full },
});
