import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { PickerModal } from '../pecas/PickerModal';
import { Stepper } from '../pecas/Stepper';
import { useValoresSalvos } from '../useValoresSalvos';
import { distanciaMaxima, PADRAO } from './distancia';
import { OPCOES_DE_MARGEM, OPCOES_DE_SPLITTER, opcoesDeFibra } from './enlace';

const EQUIPAMENTOS = [
  { label: 'GPON padrão  (28 dB)', value: 28 },
  { label: 'GPON XGS-PON  (29 dB)', value: 29 },
  { label: 'GPON B+  (25 dB)', value: 25 },
  { label: 'SFP FastEthernet  (16 dB)', value: 16 },
  { label: 'SFP Gigabit  (20 dB)', value: 20 },
  { label: 'SFP+ 10G  (22 dB)', value: 22 },
  { label: 'Personalizado', value: 0 },
];
const FIBRAS = opcoesDeFibra({ comNota: false });

export function FibraMaxDistanciaScreen() {
  const { valores, campo } = useValoresSalvos('fibra-distancia', PADRAO);
  return (
    <Calculadora
      categoria="fibra"
      icone="ruler"
      titulo="Distância Máxima"
      subtitulo="Alcance máximo do enlace por power budget"
      resultado={distanciaMaxima(valores)}
    >
      <Cartao titulo="EQUIPAMENTO">
        <PickerModal label="Power budget do equipamento" options={EQUIPAMENTOS} {...campo('budgetEquip')} />
        <PickerModal label="Tipo de fibra" options={FIBRAS} {...campo('tipoFibra')} />
      </Cartao>
      <Cartao titulo="COMPONENTES">
        <Stepper label="Conectores (par)" max={50} {...campo('conectores')} />
        <Stepper label="Emendas de fusão" max={100} {...campo('emendas')} />
        <PickerModal label="Splitter passivo" options={OPCOES_DE_SPLITTER} {...campo('splitter')} />
        <PickerModal label="Margem de segurança" options={OPCOES_DE_MARGEM} {...campo('margem')} />
      </Cartao>
    </Calculadora>
  );
}
