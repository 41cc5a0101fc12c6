import { type ReactNode, useRef, useState } from 'react';
import { Keyboard, Pressable, type ScrollView, StyleSheet, Text, View } from 'react-native';
import { Formulario } from '@/ui/campos/Formulario';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useRodapeSeguro } from '@/ui/tela/useRodapeSeguro';
import { fontSize, fontWeight, palette, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import type { Categoria } from '../categorias';
import type { Resultado } from '../resultado';
import { CategoriaAtual, useAcento } from './acento';
import { Aviso } from './Cartao';
import { type Cabecalho, FerramentaHeader } from './FerramentaHeader';
import { ResultCard } from './ResultCard';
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
  const tema = useTheme();
  const { goBack } = useNavegacao();
  const margem = useRodapeSeguro() + spacing.xxl;
  const lista = useRef<ScrollView>(null);
  const [abaixo, medir, topo] = useAbaixoDaTela();
  const irAoResultado = () => {
    Keyboard.dismiss();
    lista.current?.scrollTo({ y: topo() });
  };
  return (
    <CategoriaAtual value={categoria}>
      <View style={[estilos.tela, { backgroundColor: tema.bg }]}>
        <FerramentaHeader {...cabecalho} onBack={goBack} />
        <Formulario
          ref={lista}
          onLayout={({ nativeEvent }) => medir({ altura: nativeEvent.layout.height })}
          onScroll={({ nativeEvent }) => medir({ rolado: nativeEvent.contentOffset.y })}
          scrollEventThrottle={50}
          rodape={
            abaixo && typeof resultado === 'object' ? <Resumo {...resultado} onPress={irAoResultado} /> : undefined
          }
        >
          <View style={[estilos.corpo, { paddingBottom: margem }]}>
            {children}
            {resultado && (
              <View onLayout={({ nativeEvent }) => medir({ resultado: nativeEvent.layout.y })}>
                {typeof resultado === 'string' ? <Aviso texto={resultado} /> : <ResultCard {...resultado} />}
              </View>
            )}
            {depois}
          </View>
        </Formulario>
      </View>
    </CategoriaAtual>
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
  const paddingBottom = useRodapeSeguro() + 10;
  return (
    <Pressable
      role="button"
      aria-label={`${titulo}: ${valor} ${unidade}. Ver o resultado`}
      onPress={onPress}
      style={[estilos.resumo, { paddingBottom }]}
    >
      <Text style={[estilos.valor, { color: cor }]}>
        {valor} <Text style={estilos.unidade}>{unidade}</Text>
      </Text>
      <View style={estilos.veredito}>
        {status ? (
          <Veredito resumido status={status} texto={statusTexto} />
        ) : (
          <Text style={estilos.titulo}>{titulo}</Text>
        )}
      </View>
      <Ico name="chevron-down" size={22} color={palette.neutral300} />
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  corpo: { width: '100%', maxWidth: 560, alignSelf: 'center', padding: spacing.lg, gap: spacing.lg },
  resumo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingTop: 10,
    backgroundColor: palette.neutral900,
  },
  valor: { fontSize: fontSize['3xl'], fontWeight: fontWeight.black },
  unidade: { color: palette.brandLight, fontSize: fontSize.base, fontWeight: fontWeight.semibold },
  veredito: { flex: 1 },
  titulo: { color: palette.neutral200, fontSize: fontSize.sm, lineHeight: 16 },
});
