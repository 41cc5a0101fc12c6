/*
 * Collects the data of a circuit and shows the voltage drop along its cable. The user gives either
 * power or current, and the choice decides which of the two fields is on screen. Values are saved
 * under "eletrica-queda" and go whole to `quedaDeTensao` on each render, so the calculation has to
 * look at `entradaTipo` itself to know which one counts.
 */
import { comVirgula } from '@/core/numeros';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao, Grupo } from '../pecas/Cartao';
import { Field } from '../pecas/Field';
import { PickerModal } from '../pecas/PickerModal';
import { Seg } from '../pecas/Seg';
import { useValoresSalvos } from '../useValoresSalvos';
import { MATERIAIS } from './opcoes';
import { PADRAO, quedaDeTensao } from './queda';

/**
 * Voltages are text and wire sizes below are numbers; the defaults must use the same types or no
 * option shows as chosen.
 */
const TENSOES = ['127', '220', '380'].map((value) => ({ label: `${value} V`, value }));
const CIRCUITOS = [
  { label: 'Monofásico', value: 'monofasico' },
  { label: 'Bifásico', value: 'bifasico' },
  { label: 'Trifásico', value: 'trifasico' },
];
/**
 * The value "potencia" is compared by name in the screen below; any other shows the current field.
 */
const CONHECIDOS = [
  { label: 'Potência (W)', value: 'potencia' },
  { label: 'Corrente (A)', value: 'corrente' },
];
const BITOLAS = [1.5, 2.5, 4, 6, 10, 16, 25, 35, 50, 70, 95].map((value) => ({
  label: `${comVirgula(value)} mm²`,
  value,
}));

/**
 * The power and current fields have different keys, so React mounts a new field on a switch and
 * doesn't carry one's inner state over to the other. Each writes to its own saved value, so
 * switching back finds what was typed before. The power factor stays on screen in both modes.
 */
export function QuedaTensaoScreen() {
  const { valores, campo } = useValoresSalvos('eletrica-queda', PADRAO);
  return (
    <Calculadora
      categoria="eletrica"
      icone="trending-down"
      titulo="Queda de Tensão"
      subtitulo="Limite de 4% no circuito terminal e 5% no total"
      resultado={quedaDeTensao(valores)}
    >
      <Cartao titulo="DADOS DE ENTRADA">
        <Seg label="TENSÃO DO SISTEMA" opts={TENSOES} {...campo('tensao')} />
        <Seg label="TIPO DE CIRCUITO" opts={CIRCUITOS} {...campo('circuito')} />
        <Grupo>
          <Seg label="DADOS CONHECIDOS" opts={CONHECIDOS} {...campo('entradaTipo')} />
          {valores.entradaTipo === 'potencia' ? (
            <Field key="potencia" label="POTÊNCIA TOTAL (W)" dica="Ex: 2000" {...campo('potencia')} />
          ) : (
            <Field key="corrente" label="CORRENTE (A)" dica="Ex: 10" {...campo('corrente')} />
          )}
          <Field label="FATOR DE POTÊNCIA" dica="1" {...campo('fp')} />
          <Field label="COMPRIMENTO DO CABO (m)" dica="Ex: 30" {...campo('comprimento')} />
        </Grupo>
        <PickerModal label="Bitola do condutor" options={BITOLAS} {...campo('bitola')} />
        <Seg label="MATERIAL DO CONDUTOR" opts={MATERIAIS} {...campo('material')} />
      </Cartao>
    </Calculadora>
  );
}
