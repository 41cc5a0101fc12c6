/*
 * Collects the inputs for sizing a solar system and shows the result that `potenciaDoSistema`
 * derives from them at each render. The values live in `useValoresSalvos`, starting from `PADRAO`,
 * and `campo` binds most inputs to one of them by name. The state and the manual HSP are wired by
 * hand, because each of them also decides which of the two sources is used.
 */
import { SolarFV } from '@/engenharia/motores/solarFV';
import { Trecho } from '@/ui/widgets/Texto';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao, Grupo } from '../pecas/Cartao';
import { Dica } from '../pecas/Dica';
import { Field } from '../pecas/Field';
import { PickerModal } from '../pecas/PickerModal';
import { Seg } from '../pecas/Seg';
import { Slider } from '../pecas/Slider';
import { useValoresSalvos } from '../useValoresSalvos';
import { PADRAO, potenciaDoSistema } from './dimensionamento';

/**
 * The key of `HSP_UF` becomes the option's value, which `potenciaDoSistema` later uses to look up
 * the hours again.
 */
const ESTADOS = Object.entries(SolarFV.HSP_UF).map(([value, hsp]) => ({ label: `${value} — ${hsp} h/dia`, value }));
/**
 * The values are numbers, as `painelWp` is in `PADRAO`; the picker compares strictly, so strings
 * would never match.
 */
const PAINEIS = [300, 330, 350, 375, 400, 450, 500, 550, 600].map((value) => ({ label: `${value} Wp`, value }));
const SISTEMAS = [
  { label: 'On-Grid', value: 'on-grid' },
  { label: 'Off-Grid', value: 'off-grid' },
];

export function SolarDimensionamentoScreen() {
  // Picking a state clears `usarHspManual` but leaves the typed text alone. Typing a manual HSP
  // sets the flag, and emptying that field clears it, which brings the state's figure back.
  const { valores, campo, mudar } = useValoresSalvos('solar-dimensionamento', PADRAO);
  return (
    <Calculadora
      categoria="solar"
      icone="white-balance-sunny"
      titulo="Dimensionamento Solar"
      subtitulo="kWp, painéis e inversor para sua instalação"
      resultado={potenciaDoSistema(valores)}
      depois={
        <Dica>
          <Trecho peso="extrabold">Quer calcular o payback?</Trecho> Após dimensionar o sistema, use a calculadora de
          Payback Solar para estimar o retorno do investimento.
        </Dica>
      }
    >
      <Cartao titulo="DADOS DE ENTRADA">
        <Field label="Consumo mensal (kWh)" helper="Veja na fatura de energia elétrica" {...campo('consumo')} />
        <Grupo>
          <PickerModal
            label="Estado (HSP automático)"
            options={ESTADOS}
            value={valores.estado}
            onChange={(estado) => mudar({ estado, usarHspManual: false })}
          />
          <Field
            label="HSP manual (opcional)"
            value={valores.hspManual}
            onChange={(hspManual) => mudar({ hspManual, usarHspManual: hspManual !== '' })}
          />
        </Grupo>
        <PickerModal label="Potência do painel" options={PAINEIS} {...campo('painelWp')} />
        <Slider
          label="EFICIÊNCIA DO SISTEMA"
          min={75}
          max={95}
          step={5}
          fmt={(valor) => `${valor}%`}
          {...campo('eficiencia')}
        />
        <Seg label="TIPO DE SISTEMA" opts={SISTEMAS} {...campo('sistema')} />
      </Cartao>
    </Calculadora>
  );
}
