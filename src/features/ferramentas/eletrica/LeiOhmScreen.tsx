/*
 * Calculates the missing electrical quantities from two that the user types, in the same four
 * fields. A keystroke first updates the pair of quantities that counts as given, then recalculates
 * the texts from that pair, and the new texts are saved. Which fields are results is derived on
 * each render from the texts and the pair. The screen passes no result to the calculator frame and
 * draws its own panel once something has been calculated.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fontSize, palette, radius, spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { useAcento } from '../pecas/acento';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Grade, GrandezaEditavel, Limpar } from '../pecas/Grandezas';
import { useValoresSalvos } from '../useValoresSalvos';
import { calculadas, calcularPar, exibir, type Grandeza, parDepoisDe, type Textos } from './ohm';

/**
 * One list drives both the input grid and the result panel, so they share their order. `chave`
 * also indexes the saved texts, and its type keeps the two in step.
 */
const GRANDEZAS: { chave: Grandeza; rotulo: string; unidade: string; nome: string }[] = [
  { chave: 'v', rotulo: 'TENSÃO', unidade: 'V', nome: 'Volts' },
  { chave: 'i', rotulo: 'CORRENTE', unidade: 'A', nome: 'Ampères' },
  { chave: 'r', rotulo: 'RESISTÊNCIA', unidade: 'Ω', nome: 'Ohms' },
  { chave: 'p', rotulo: 'POTÊNCIA', unidade: 'W', nome: 'Watts' },
];
/**
 * Serves as both the first value and the reset value. Edits spread the texts into a new object, so
 * this one stays empty.
 */
const VAZIOS: Textos = { v: '', i: '', r: '', p: '' };

export function LeiOhmScreen() {
  // The texts sit one level down under `vals`, so an edit replaces the four of them together and
  // typed and calculated values can't be saved apart.
  const { valores, mudar } = useValoresSalvos('eletrica-ohm', { vals: VAZIOS });
  // The pair lives in component state and not with the saved texts, so it starts empty each time
  // the screen mounts, even when saved texts come back.
  const [par, setPar] = useState<Grandeza[]>([]);
  const { vals } = valores;
  // Derived and not stored, so there is no third piece of state to keep in line with the texts and
  // the pair.
  const prontas = calculadas(vals, par);
  return (
    <Calculadora
      categoria="eletrica"
      icone="lightning-bolt"
      titulo="Lei de Ohm"
      subtitulo="Preencha 2 campos — os outros são calculados"
    >
      <Triangulo />
      <Cartao
        titulo="INSIRA 2 VALORES"
        acao={
          <Limpar
            onPress={() => {
              // Texts and pair are cleared together. Were the pair kept, the next keystroke would
              // build on quantities whose fields are now empty.
              mudar({ vals: VAZIOS });
              setPar([]);
            }}
          />
        }
      >
        <Grade>
          {GRANDEZAS.map(({ chave, rotulo, unidade }) => {
            // A calculated field stays editable: typing in it runs the same handler and puts its
            // quantity through `parDepoisDe`.
            const calculada = prontas.includes(chave);
            return (
              <GrandezaEditavel
                key={chave}
                rotulo={rotulo}
                unidade={unidade}
                value={vals[chave]}
                destacada={calculada}
                calculada={calculada}
                onChange={(texto) => {
                  // Kept in a local because `setPar` doesn't change `par` until the next render;
                  // calculating with `par` here would use the pair from before this keystroke.
                  const novo = parDepoisDe(par, chave);
                  setPar(novo);
                  // The typed text is laid over the old ones before the calculation, so
                  // `calcularPar` sees the new value and not the one it replaces.
                  mudar({ vals: calcularPar({ ...vals, [chave]: texto }, novo) });
                }}
              />
            );
          })}
        </Grade>
      </Cartao>
      {prontas.length > 0 && <Painel vals={vals} />}
      <Texto tipo="legenda" centro style={estilos.nota}>
        ℹ️ Válido para corrente contínua (CC) e corrente alternada (CA) com carga puramente resistiva (fator de potência
        = 1).
      </Texto>
    </Calculadora>
  );
}

/**
 * A memory aid for the formulas, with voltage above current times resistance. It is decoration and
 * hidden from screen readers, which would otherwise read loose letters before reaching the fields.
 */
function Triangulo() {
  return (
    <View aria-hidden style={estilos.triangulo}>
      <Caixa letra="V" nome="Tensão" />
      <View style={estilos.base}>
        <Caixa letra="I" nome="Corrente" />
        <Ico name="close" size={18} color="secundario" />
        <Caixa letra="R" nome="Resistência" />
      </View>
      <Texto tipo="legenda" centro style={estilos.nota}>
        {'V = I × R  ·  P = V × I'}
      </Texto>
    </View>
  );
}

/**
 * The digits appended to `cor` are hex alpha, 18 for the fill and a stronger 60 for the border, so
 * the accent has to be a six-digit hex colour.
 */
function Caixa({ letra, nome }: { letra: string; nome: string }) {
  const { cor, texto } = useAcento();
  return (
    <View style={[estilos.caixa, { backgroundColor: `${cor}18`, borderColor: `${cor}60` }]}>
      <Texto tipo="numero" cor={texto}>
        {letra}
      </Texto>
      <Texto tamanho="xs" cor="secundario">
        {nome}
      </Texto>
    </View>
  );
}

/**
 * Repeats the four quantities, typed ones included. The background is a fixed dark one, so the
 * text colours are fixed too. Items are half the width, which makes two rows of two.
 */
function Painel({ vals }: { vals: Textos }) {
  const { cor } = useAcento();
  return (
    <View role="region" aria-label="Resultado" style={estilos.painel}>
      <Texto tipo="rotulo" tamanho="sm" cor={palette.neutral300} exata>
        RESULTADO
      </Texto>
      <View style={estilos.colunas}>
        {GRANDEZAS.map(({ chave, unidade, nome }) => {
          // Formatted for display while the field keeps its own text. More than 8 characters drops
          // to a smaller font so that it fits half the panel: "1234.567" keeps the large size,
          // "12345.678" doesn't.
          const valor = exibir(chave, vals[chave]);
          return (
            <View key={chave} style={estilos.item}>
              <Texto tamanho="xl" peso="black" cor={cor} exata style={estilos.unidade}>
                {unidade}
              </Texto>
              <View style={estilos.medida}>
                <Texto
                  tamanho="2xl"
                  peso="extrabold"
                  cor="branco"
                  style={valor.length > 8 && { fontSize: fontSize.base }}
                >
                  {valor}
                </Texto>
                <Texto tamanho="xs" cor={palette.neutral300} exata>
                  {nome}
                </Texto>
              </View>
            </View>
          );
        })}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  nota: { fontStyle: 'italic' },
  triangulo: { alignItems: 'center', gap: spacing.sm },
  base: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  caixa: { width: 104, alignItems: 'center', paddingVertical: 6, borderWidth: 1.5, borderRadius: radius.md },
  painel: { backgroundColor: palette.neutral900, borderRadius: radius.xl, padding: spacing.xl, gap: spacing.md },
  colunas: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.lg },
  item: { width: '50%', flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  unidade: { width: 24 },
  medida: { flex: 1 },
});
