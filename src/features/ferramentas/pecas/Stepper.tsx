/*
 * Changes a number by fixed steps with a minus and a plus button, keeping it within `min` and
 * `max`. The number belongs to the parent: each press computes the next value from the current
 * prop and hands it to `onChange`. A held button repeats its press on a timer, so it depends on
 * the parent rendering again with the new value between ticks.
 */
import { useEffect, useRef } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { Rotulo } from './Cartao';

type Props = {
  label: string;
  value: number;
  min?: number;
  max?: number;
  step?: number;
  suffix?: string;
  onChange: (value: number) => void;
};

export function Stepper({ label, value, min = 0, max = 9999, step = 1, suffix, onChange }: Props) {
  const texto = suffix ? `${value} ${suffix}` : String(value);
  // With a value of 9, a step of 5 and a `max` of 10, plus gives 14, clamped to 10. A second press
  // yields 10 again and reports nothing, so a repeating button goes quiet at the limit.
  const mudar = (sinal: number) => {
    const novo = Math.min(max, Math.max(min, value + sinal * step));
    if (novo !== value) onChange(novo);
  };
  return (
    <View style={estilos.bloco}>
      <Rotulo texto={label} />
      <View style={estilos.linha}>
        <Botao sinal="−" rotulo={`Diminuir ${label}`} parado={value <= min} onPress={() => mudar(-1)} />
        <View aria-live="polite" collapsable={false} style={estilos.meio}>
          <Texto peso="bold" centro aria-label={`${label}: ${texto}`} style={estilos.valor}>
            {texto}
          </Texto>
        </View>
        <Botao sinal="+" rotulo={`Aumentar ${label}`} parado={value >= max} onPress={() => mudar(1)} />
      </View>
    </View>
  );
}

/** Held down, it goes on by itself. */
function Botao(props: { sinal: string; rotulo: string; parado: boolean; onPress: () => void }) {
  const { sinal, rotulo, parado, onPress } = props;
  const tema = useTheme();
  // Holds the handler of the latest render. The timer outlives renders, and with the `onPress` it
  // started with it would compute the same next value at every tick.
  const apertar = useRef(onPress);
  const repeticao = useRef<ReturnType<typeof setInterval>>(undefined);
  useEffect(() => {
    apertar.current = onPress;
  });
  // Stops the timer if the button unmounts while held, when no press-out may arrive.
  useEffect(() => () => clearInterval(repeticao.current), []);
  return (
    <Pressable
      role="button"
      aria-label={rotulo}
      aria-disabled={parado}
      hitSlop={4}
      onPress={onPress}
      onLongPress={() => {
        // Ticks every 90 ms until the finger lifts or leaves the button; `onPressOut` clears it.
        repeticao.current = setInterval(() => apertar.current(), 90);
      }}
      onPressOut={() => clearInterval(repeticao.current)}
      style={({ pressed }) => [
        estilos.botao,
        { backgroundColor: tema.bgMuted, borderColor: tema.border, opacity: parado ? 0.35 : pressed ? 0.7 : 1 },
      ]}
    >
      <Texto tamanho="3xl" peso="semibold" allowFontScaling={false}>
        {sinal}
      </Texto>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  bloco: { gap: spacing.sm, flexGrow: 1 },
  linha: { flexDirection: 'row', alignItems: 'center' },
  meio: { flex: 1, minWidth: 64 },
  valor: { fontSize: 22 },
  botao: {
    width: 44,
    height: 44,
    borderRadius: radius.full,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
