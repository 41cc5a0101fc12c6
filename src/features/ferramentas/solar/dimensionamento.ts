/*
 * Turns the sizing form's values into a displayable result: it parses the typed text, lets
 * `SolarFV.estimativa` do the calculation and formats the figures.
 */
import { numOuNull } from '@/core/numeros';
import { SolarFV } from '@/engenharia/motores/solarFV';
import { lerMilhares } from '../digitado';
import type { Resultado } from '../resultado';

/**
 * Starting values of the form, and through `typeof` also the type of the input below.
 */
export const PADRAO = {
  consumo: '',
  estado: 'SP',
  hspManual: '',
  usarHspManual: false,
  painelWp: 450,
  eficiencia: 85,
  sistema: 'on-grid',
};

export function potenciaDoSistema(e: typeof PADRAO): Resultado | string {
  // Leftover text is ignored while the flag is off. Both null and 0 fall through the `||` below to
  // the state's figure.
  const hspManual = e.usarHspManual ? numOuNull(e.hspManual) : null;
  const r = SolarFV.estimativa({
    consumo: lerMilhares(e.consumo),
    hsp: hspManual || SolarFV.HSP_UF[e.estado],
    wp: e.painelWp,
    eficienciaPct: e.eficiencia,
  });
  // A plain string in place of a `Resultado` tells the user what is still needed.
  if (!r) return 'Informe o consumo mensal para calcular o sistema';
  const instalado = `${r.kwpInstalado.toFixed(2)} kWp`;
  return {
    titulo: 'Potência do sistema',
    valor: r.kwpNecessario.toFixed(2),
    unidade: 'kWp',
    status: 'ok',
    statusTexto: `${r.nPaineis} painéis de ${e.painelWp} Wp = ${instalado} instalado`,
    secundarios: [
      { label: 'Painéis necessários', valor: `${r.nPaineis} un.` },
      { label: 'kWp instalado real', valor: instalado },
      { label: 'Geração estimada', valor: `${r.geracaoMes.toFixed(0)} kWh/mês` },
      { label: 'Área de telhado', valor: `${r.areaM2.toFixed(1)} m²` },
      { label: 'Inversor (mín–máx)', valor: `${r.invMin.toFixed(1)}–${r.invMax.toFixed(1)} kW` },
      { label: 'HSP utilizado', valor: `${r.hsp} h/dia (${e.usarHspManual ? 'manual' : e.estado})` },
    ],
    nota: r.nota,
  };
}
