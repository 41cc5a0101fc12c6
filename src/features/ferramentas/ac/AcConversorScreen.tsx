import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fontWeight, spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { useAcento } from '../pecas/acento';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Grade, GrandezaEditavel, Limpar } from '../pecas/Grandezas';
import { useValoresSalvos } from '../useValoresSalvos';
import { emBtu } from './btu';
import { converter, formatar, type Unidade, VAZIOS } from './conversor';

const CAMPOS: { chave: Unidade; unidade: string; rotulo: string }[] = [
  { chave: 'btu', unidade: 'BTU/h', rotulo: 'BRITISH THERMAL UNIT' },
  { chave: 'kw', unidade: 'kW', rotulo: 'QUILOWATTS' },
  { chave: 'tr', unidade: 'TR', rotulo: 'TONELADA DE REFRIG.' },
  { chave: 'hp', unidade: 'HP', rotulo: 'HORSE POWER (AC BR)' },
];

/** The common split models: BTU/h, kW, TR, HP. */
const MODELOS: [btu: number, kw: number, tr: number, hp: number][] = [
  [9000, 2.637, 0.75, 1],
  [12000, 3.517, 1, 1.33],
  [18000, 5.275, 1.5, 2],
  [24000, 7.034, 2, 2.67],
  [30000, 8.792, 2.5, 3.33],
  [36000, 10.55, 3, 4],
  [48000, 14.07, 4, 5.33],
  [60000, 17.58, 5, 6.67],
];

export function AcConversorScreen() {
  const { valores, mudar } = useValoresSalvos('ac-conversor', { vals: VAZIOS });
  const [ativa, setAtiva] = useState<Unidade>();
  const { vals } = valores;
  return (
    <Calculadora
      categoria="ac"
      icone="refresh"
      titulo="Conversor BTU / kW / TR"
      subtitulo="Conversão entre unidades de refrigeração"
    >
      <Cartao
        titulo="DIGITE QUALQUER VALOR"
        acao={
          <Limpar
            onPress={() => {
              mudar({ vals: VAZIOS });
              setAtiva(undefined);
            }}
          />
        }
      >
        <Grade>
          {CAMPOS.map(({ chave, ...campo }) => (
            <GrandezaEditavel
              key={chave}
              {...campo}
              value={vals[chave]}
              destacada={chave === ativa}
              onChange={(texto) => {
                setAtiva(chave);
                mudar({ vals: converter(chave, texto) });
              }}
              onBlur={() => mudar({ vals: { ...vals, [chave]: formatar(chave, vals[chave]) } })}
            />
          ))}
        </Grade>
        <Texto tipo="legenda" style={estilos.nota}>
          {'1 TR = 12.000 BTU/h = 3,517 kW  ·  1 HP (AC) = 9.000 BTU/h (convenção BR)'}
        </Texto>
      </Cartao>
      <Referencia />
    </Calculadora>
  );
}

const COLUNAS = ['Modelo', 'BTU/h', 'kW', 'TR', 'HP'];

function Referencia() {
  return (
    <Cartao titulo="TABELA DE REFERÊNCIA — MODELOS BTU">
      <View>
        <Linha celulas={COLUNAS} titulo />
        {MODELOS.map(([btu, kw, tr, hp]) => (
          <Linha key={btu} celulas={[emBtu(btu), emBtu(btu), kw.toFixed(2), tr.toFixed(1), hp.toFixed(2)]} />
        ))}
      </View>
    </Cartao>
  );
}

function Linha({ celulas, titulo = false }: { celulas: string[]; titulo?: boolean }) {
  const tema = useTheme();
  const { texto } = useAcento();
  return (
    <View style={[estilos.linha, { borderTopColor: titulo ? 'transparent' : tema.border }]}>
      {celulas.map((celula, i) => (
        <Texto
          cor={titulo ? 'secundario' : 'texto'}
          flex
          key={COLUNAS[i]}
          style={[estilos.celula, i === 0 && !titulo && { color: texto, fontWeight: fontWeight.bold }]}
        >
          {celula}
        </Texto>
      ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  nota: { fontStyle: 'italic' },
  linha: {
    flexDirection: 'row',
    minHeight: 36,
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    gap: spacing.xs,
  },
  celula: { fontVariant: ['tabular-nums'], textAlign: 'right' },
});
