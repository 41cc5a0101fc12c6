/*
 * Finds the smallest wire size for a design current and shows it above a table of the sizes
 * considered. The form values go through `dimensionar` once per render, and its answer feeds both
 * the headline result and the table. With no answer the table is left out, while the result is
 * still built and can tell the user so.
 */
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { palette } from '@/ui/tema/tema';
import { useAcento, useLegivel } from '../pecas/acento';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Field } from '../pecas/Field';
import { PickerModal } from '../pecas/PickerModal';
import { Seg } from '../pecas/Seg';
import { Tabela } from '../pecas/Tabela';
import { useValoresSalvos } from '../useValoresSalvos';
import { bitolaMinima, dimensionar, emMm2, PADRAO } from './fio';
import { MATERIAIS } from './opcoes';

/**
 * A method without a display text falls back to its own code, so it can still be picked.
 */
const METODOS = MotorEletrico.METODOS.map((value) => ({ label: MotorEletrico.ROT_METODOS[value] ?? value, value }));
const TEMPERATURAS = [25, 30, 35, 40, 45].map((value) => ({ label: `${value} °C`, value }));
/**
 * Starts at 1, a circuit on its own, which is also the one label in the singular.
 */
const GRUPOS = [1, 2, 3, 4, 5, 6, 7, 8, 9].map((value) => ({
  label: value === 1 ? '1 circuito' : `${value} circuitos`,
  value,
}));
const ISOLACOES = [
  { label: 'PVC 70 °C', value: 'pvc' },
  { label: 'EPR/XLPE 90 °C', value: 'epr' },
];
/**
 * These values are text, unlike the temperatures and groups above, so the saved field has to be
 * text as well for the choice to match.
 */
const CARREGADOS = ['2', '3'].map((value) => ({ label: value, value }));

export function DimensionamentoFioScreen() {
  const { valores, campo } = useValoresSalvos('eletrica-fio', PADRAO);
  // Worked out once and passed on, so the headline and the table can't disagree.
  const resposta = dimensionar(valores);
  return (
    <Calculadora
      categoria="eletrica"
      icone="power-plug-outline"
      titulo="Dimensionamento de Fio"
      subtitulo="Bitola mínima pela corrente e instalação"
      resultado={bitolaMinima(valores, resposta)}
      depois={resposta && <Bitolas {...resposta} />}
    >
      <Cartao titulo="DADOS DE ENTRADA">
        <Field label="Corrente de projeto (A)" {...campo('corrente')} />
        <PickerModal label="Método de instalação" options={METODOS} {...campo('metodo')} />
        <PickerModal label="Temperatura ambiente" options={TEMPERATURAS} {...campo('temp')} />
        <PickerModal label="Circuitos agrupados" options={GRUPOS} {...campo('grupo')} />
        <Seg label="MATERIAL DO CONDUTOR" opts={MATERIAIS} {...campo('material')} />
        <Seg label="ISOLAÇÃO" opts={ISOLACOES} {...campo('isolacao')} />
        <Seg label="CONDUTORES CARREGADOS" opts={CARREGADOS} {...campo('carregados')} />
      </Cartao>
    </Calculadora>
  );
}

/**
 * The type follows whatever `dimensionar` returns, less the empty answer, which the screen has
 * already ruled out before rendering this.
 */
function Bitolas({ tabela, recomendada }: NonNullable<ReturnType<typeof dimensionar>>) {
  const legivel = useLegivel();
  const { texto: acento } = useAcento();
  const linhas = tabela.map((linha) => {
    // Compares identity, so `recomendada` must be the very row from `tabela`; an equal copy would
    // highlight nothing. The chosen row takes the accent colour, other sizes that carry the
    // current are green with a tick, and those that don't are dimmed and red with a cross.
    const escolhida = linha === recomendada;
    return {
      texto: `${emMm2(linha.bitola)} mm²`,
      valor: `${linha.imax.toFixed(1)} A  ${linha.ok ? '✓' : '✗'}`,
      escolhida,
      apagada: !linha.ok,
      corValor: escolhida ? acento : legivel(linha.ok ? palette.green : palette.red),
    };
  });
  return <Tabela titulo="TABELA DE BITOLAS" linhas={linhas} />;
}
