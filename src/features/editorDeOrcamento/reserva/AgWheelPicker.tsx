import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTom } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { CORES } from '../aspecto';

const ALTURA = 42;
const TAMANHOS = [26, 19, 14];
/** The browser tells neither that a finger lifts nor that the momentum ends: a wheel that is still has arrived. */
const PARADA_MS = 140;

type Props = {
  rotulo: string;
  valores: readonly string[];
  indice: number;
  aoEscolher: (indice: number) => void;
  ocupados?: ReadonlySet<number>;
};

/** Five rows, of which the middle one is chosen. */
export function AgWheelPicker({ rotulo, valores, indice, aoEscolher, ocupados }: Props) {
  const roda = useRef<ScrollView>(null);
  const espera = useRef<ReturnType<typeof setTimeout>>(undefined);
  const alinhar = () => roda.current?.scrollTo({ y: indice * ALTURA, animated: false });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it follows the chosen row alone
  useEffect(() => {
    const depois = setTimeout(alinhar, 80);
    return () => {
      clearTimeout(depois);
      clearTimeout(espera.current);
    };
  }, [indice]);
  const parar = (y: number) => {
    const alcancado = Math.min(valores.length - 1, Math.max(0, Math.round(y / ALTURA)));
    if (alcancado !== indice) aoEscolher(alcancado);
    else if (Math.abs(y - indice * ALTURA) > 1) alinhar();
  };
  return (
    <View role="radiogroup" aria-label={rotulo} style={estilos.roda}>
      <View style={[estilos.faixa, { backgroundColor: useTom('marca').fundo }]} />
      <ScrollView
        ref={roda}
        nestedScrollEnabled
        snapToInterval={ALTURA}
        decelerationRate={0.88}
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={32}
        contentContainerStyle={estilos.folga}
        onScroll={({ nativeEvent }) => {
          const { y } = nativeEvent.contentOffset;
          clearTimeout(espera.current);
          espera.current = setTimeout(() => parar(y), PARADA_MS);
        }}
      >
        {valores.map((valor, i) => {
          const distancia = Math.abs(i - indice);
          const ocupado = ocupados?.has(i) && distancia <= 1;
          return (
            <Toque
              key={valor}
              role="radio"
              aria-checked={i === indice}
              onPress={() => aoEscolher(i)}
              style={estilos.linha}
            >
              <Texto
                cor={ocupado ? CORES.produto : 'texto'}
                peso={distancia === 0 ? 'extrabold' : 'medium'}
                style={{ fontSize: TAMANHOS[distancia] ?? 11, opacity: Math.max(0.3, 1 - distancia * 0.3) }}
              >
                {valor}
              </Texto>
              {ocupado && distancia === 0 && <View style={estilos.ponto} />}
            </Toque>
          );
        })}
      </ScrollView>
    </View>
  );
}

const estilos = StyleSheet.create({
  roda: { width: 80, height: 5 * ALTURA },
  faixa: { position: 'absolute', top: 2 * ALTURA, left: 0, right: 0, height: ALTURA, borderRadius: radius.md },
  folga: { paddingVertical: 2 * ALTURA },
  linha: { height: ALTURA, alignItems: 'center', justifyContent: 'center' },
  ponto: { position: 'absolute', bottom: 2, width: 4, height: 4, borderRadius: 2, backgroundColor: CORES.produto },
});
