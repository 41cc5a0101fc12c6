import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { useAcento } from '../pecas/acento';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Grade, GrandezaEditavel, Limpar } from '../pecas/Grandezas';
import { useValoresSalvos } from '../useValoresSalvos';
import { calculadas, calcularPar, exibir, type Grandeza, parDepoisDe, type Textos } from './ohm';

const GRANDEZAS: { chave: Grandeza; rotulo: string; unidade: string; nome: string }[] = [
  { chave: 'v', rotulo: 'TENSÃO', unidade: 'V', nome: 'Volts' },
  { chave: 'i', rotulo: 'CORRENTE', unidade: 'A', nome: 'Ampères' },
  { chave: 'r', rotulo: 'RESISTÊNCIA', unidade: 'Ω', nome: 'Ohms' },
  { chave: 'p', rotulo: 'POTÊNCIA', unidade: 'W', nome: 'Watts' },
];
const VAZIOS: Textos = { v: '', i: '', r: '', p: '' };

export function LeiOhmScreen() {
  const tema = useTheme();
  const { valores, mudar } = useValoresSalvos('eletrica-ohm', { vals: VAZIOS });
  const [par, setPar] = useState<Grandeza[]>([]);
  const { vals } = valores;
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
              mudar({ vals: VAZIOS });
              setPar([]);
            }}
          />
        }
      >
        <Grade>
          {GRANDEZAS.map(({ chave, rotulo, unidade }) => {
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
                  const novo = parDepoisDe(par, chave);
                  setPar(novo);
                  mudar({ vals: calcularPar({ ...vals, [chave]: texto }, novo) });
                }}
              />
            );
          })}
        </Grade>
      </Cartao>
      {prontas.length > 0 && <Painel vals={vals} />}
      <Text style={[estilos.nota, { color: tema.textSecond }]}>
        ℹ️ Válido para corrente contínua (CC) e corrente alternada (CA) com carga puramente resistiva (fator de potência
        = 1).
      </Text>
    </Calculadora>
  );
}

function Triangulo() {
  const tema = useTheme();
  return (
    <View aria-hidden style={estilos.triangulo}>
      <Caixa letra="V" nome="Tensão" />
      <View style={estilos.base}>
        <Caixa letra="I" nome="Corrente" />
        <Ico name="close" size={18} color={tema.textSecond} />
        <Caixa letra="R" nome="Resistência" />
      </View>
      <Text style={[estilos.nota, { color: tema.textSecond }]}>{'V = I × R  ·  P = V × I'}</Text>
    </View>
  );
}

function Caixa({ letra, nome }: { letra: string; nome: string }) {
  const tema = useTheme();
  const { cor, texto } = useAcento();
  return (
    <View style={[estilos.caixa, { backgroundColor: `${cor}18`, borderColor: `${cor}60` }]}>
      <Text style={[estilos.letra, { color: texto }]}>{letra}</Text>
      <Text style={{ color: tema.textSecond, fontSize: fontSize.xs }}>{nome}</Text>
    </View>
  );
}

function Painel({ vals }: { vals: Textos }) {
  const { cor } = useAcento();
  return (
    <View role="region" aria-label="Resultado" style={estilos.painel}>
      <Text style={estilos.titulo}>RESULTADO</Text>
      <View style={estilos.colunas}>
        {GRANDEZAS.map(({ chave, unidade, nome }) => {
          const valor = exibir(vals[chave]);
          return (
            <View key={chave} style={estilos.item}>
              <Text style={[estilos.unidade, { color: cor }]}>{unidade}</Text>
              <View style={estilos.medida}>
                <Text style={[estilos.valor, valor.length > 8 && { fontSize: fontSize.base }]}>{valor}</Text>
                <Text style={estilos.nome}>{nome}</Text>
              </View>
            </View>
          );
        })}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  nota: { fontSize: fontSize.sm, lineHeight: 18, fontStyle: 'italic', textAlign: 'center' },
  triangulo: { alignItems: 'center', gap: spacing.sm },
  base: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  caixa: { width: 104, alignItems: 'center', paddingVertical: 6, borderWidth: 1.5, borderRadius: radius.md },
  letra: { fontSize: fontSize['3xl'], fontWeight: fontWeight.black },
  painel: { backgroundColor: palette.neutral900, borderRadius: radius.xl, padding: spacing.xl, gap: spacing.md },
  titulo: { color: palette.neutral300, fontSize: fontSize.sm, fontWeight: fontWeight.semibold, letterSpacing: 0.8 },
  colunas: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.lg },
  item: { width: '50%', flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  unidade: { width: 24, fontSize: fontSize.xl, fontWeight: fontWeight.black },
  medida: { flex: 1 },
  valor: { color: palette.white, fontSize: fontSize['2xl'], fontWeight: fontWeight.extrabold },
  nome: { color: palette.neutral300, fontSize: fontSize.xs },
});
