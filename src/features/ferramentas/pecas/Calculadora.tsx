import { type ReactNode, useRef, useState } from 'react';
import { Keyboard, type ScrollView, StyleSheet, View } from 'react-native';
import { Formulario } from '@/ui/campos/Formulario';
import { fontSize, palette, spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { Texto, Trecho } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import type { Categoria } from '../categorias';
import type { Resultado } from '../resultado';
import { useAcento } from './acento';
import { Aviso } from './Cartao';
import { ResultCard } from './ResultCard';
import { type Cabecalho, TelaDaFerramenta } from './TelaDaFerramenta';
import { Veredito } from './Veredito';

type Props = Cabecalho & {
  categoria: Categoria;
  /** The inputs. */
  children: ReactNode;
  /** The result, or a sentence that says what is missing. */
  resultado?: Resultado | string;
  /** What explains the result further. */
  depois?: ReactNode;
};

/** The frame of every calculator: inputs, result and, while typing above, the result in short at the foot. */
export function Calculadora({ categoria, children, resultado, depois, ...cabecalho }: Props) {
  const lista = useRef<ScrollView>(null);
  const [abaixo, medir, topo] = useAbaixoDaTela();
  const irAoResultado = () => {
    Keyboard.dismiss();
    lista.current?.scrollTo({ y: topo() });
  };
  return (
    <TelaDaFerramenta categoria={categoria} {...cabecalho}>
      <Formulario
        ref={lista}
        onLayout={({ nativeEvent }) => medir({ altura: nativeEvent.layout.height })}
        onScroll={({ nativeEvent }) => medir({ rolado: nativeEvent.contentOffset.y })}
        scrollEventThrottle={50}
        rodape={abaixo && typeof resultado === 'object' ? <Resumo {...resultado} onPress={irAoResultado} /> : undefined}
      >
        <View style={estilos.corpo}>
          {children}
          {resultado && (
            <View onLayout={({ nativeEvent }) => medir({ resultado: nativeEvent.layout.y })}>
              {typeof resultado === 'string' ? <Aviso texto={resultado} /> : <ResultCard {...resultado} />}
            </View>
          )}
          {depois}
        </View>
      </Formulario>
    </TelaDaFerramenta>
  );
}

/** From the top of the result to the end of its verdict: a figure alone does not say whether a circuit passes. */
const ATE_O_VEREDITO = 180;

/** Whether the result's figure or verdict lies below what is on screen. */
function useAbaixoDaTela() {
  const medidas = useRef({ rolado: 0, altura: Number.POSITIVE_INFINITY, resultado: 0 });
  const [abaixo, setAbaixo] = useState(false);
  const medir = (novas: Partial<typeof medidas.current>) => {
    const { rolado, altura, resultado } = Object.assign(medidas.current, novas);
    setAbaixo(resultado + ATE_O_VEREDITO > rolado + altura);
  };
  return [abaixo, medir, () => medidas.current.resultado - spacing.md] as const;
}

function Resumo({ valor, unidade, status, statusTexto, titulo, onPress }: Resultado & { onPress: () => void }) {
  const { cor } = useAcento();
  return (
    <Toque rotulo={`${titulo}: ${valor} ${unidade}. Ver o resultado`} onPress={onPress} style={estilos.resumo}>
      <Texto tipo="numero" cor={cor} exata>
        {valor}{' '}
        <Trecho peso="semibold" cor={palette.brandLight} exata style={estilos.unidade}>
          {unidade}
        </Trecho>
      </Texto>
      <View style={estilos.veredito}>
        {status ? (
          <Veredito resumido status={status} texto={statusTexto} />
        ) : (
          <Texto tipo="legenda" cor={palette.neutral200} exata>
            {titulo}
          </Texto>
        )}
      </View>
      <Ico name="chevron-down" size={22} color={palette.neutral300} />
    </Toque>
  );
}

const estilos = StyleSheet.create({
  corpo: {
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    padding: spacing.lg,
    paddingBottom: spacing.xxl,
    gap: spacing.md,
  },
  resumo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
    backgroundColor: palette.neutral900,
  },
  unidade: { fontSize: fontSize.base },
  veredito: { flex: 1 },
});
