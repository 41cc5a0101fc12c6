import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Field } from '../pecas/Field';
import { PickerModal } from '../pecas/PickerModal';
import { Seg } from '../pecas/Seg';
import { Stepper } from '../pecas/Stepper';
import { Tabela } from '../pecas/Tabela';
import { useValoresSalvos } from '../useValoresSalvos';
import { cargaTermica, emBtu, MODELOS, modeloPara, modeloRecomendado, PADRAO } from './btu';

const ALTURAS = [2.4, 2.6, 2.8, 3, 3.5, 4].map((value) => ({ label: `${value.toFixed(1)} m`, value }));
const SOL = [
  { label: 'Sombra', value: 'sombra' },
  { label: 'Sol moderado', value: 'moderado' },
  { label: 'Sol intenso', value: 'intenso' },
];
const USOS = [
  { label: 'Residencial', value: 'residencial' },
  { label: 'Comercial (+15%)', value: 'comercial' },
];
const ANDARES = [
  { label: 'Intermediário', value: 'inter' },
  { label: 'Cobertura / Ático', value: 'cobertura' },
  { label: 'Térreo sem laje', value: 'terreo' },
];

export function AcBtuScreen() {
  const { valores, campo } = useValoresSalvos('ac-btu', PADRAO);
  const carga = cargaTermica(valores);
  return (
    <Calculadora
      categoria="ac"
      icone="snowflake"
      titulo="Cálculo de BTU"
      subtitulo="Dimensionamento de ar condicionado por ambiente"
      resultado={modeloRecomendado(carga)}
      depois={carga !== null && <Modelos carga={carga} />}
    >
      <Cartao titulo="DADOS DO AMBIENTE">
        <Field label="Área do ambiente (m²)" {...campo('area')} />
        <PickerModal label="Pé-direito" options={ALTURAS} {...campo('peDireito')} />
        <Seg label="EXPOSIÇÃO AO SOL" opts={SOL} {...campo('solar')} />
        <Stepper label="Número de pessoas" min={1} max={30} {...campo('pessoas')} />
        <Stepper label="Computadores / Notebooks" max={20} {...campo('pcs')} />
        <Stepper label={'TVs acima de 40"'} max={10} {...campo('tvs')} />
        <Seg label="TIPO DE USO" opts={USOS} {...campo('uso')} />
        <PickerModal label="Posição no imóvel" options={ANDARES} {...campo('andar')} />
      </Cartao>
    </Calculadora>
  );
}

function Modelos({ carga }: { carga: number }) {
  const recomendado = modeloPara(carga);
  const linhas = MODELOS.map((modelo) => ({
    texto: `${emBtu(modelo.btu)} BTU`,
    valor: `${modelo.kw.toFixed(2)} kW · ${modelo.i220.toFixed(1)} A · ${modelo.disj}A`,
    escolhida: modelo === recomendado,
    apagada: modelo.btu < Math.round(carga),
  }));
  return <Tabela titulo="TABELA DE MODELOS" linhas={linhas} />;
}
