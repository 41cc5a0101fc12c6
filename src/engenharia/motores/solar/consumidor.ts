/*
 * Finds the phases, the main breaker and the power available to the consumer unit, then compares
 * that power with the generation. `lerConsumidor` produces the record that both checks read.
 * Unknown values stay null and are requested by an alert, not assumed.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { fixo, positivo } from '@/engenharia/motores/numeros';
import type { UnidadeConsumidora } from '@/engenharia/motores/projeto';
import type { BaseEletrica, ConsumidorResultado } from './resultado';

/** Power made available by the main breaker, kW. */
function potenciaDisponivel(fases: number | null, disjuntor: number | null, { fn, ff }: BaseEletrica): number | null {
  if (disjuntor === null) return null;
  if (fases === 1) return (fn * disjuntor) / 1000;
  // With 127/220 V and 50 A, two phases give 2 × 127 × 50 = 12.7 kW and three give √3 × 220 × 50 =
  // 19.05 kW.
  if (fases === 2) return (2 * fn * disjuntor) / 1000;
  return fases === 3 ? (Math.sqrt(3) * ff * disjuntor) / 1000 : null;
}

/** The consumer unit as informed, else as its service entrance says. */
export function lerConsumidor(uc: UnidadeConsumidora, el: BaseEletrica): ConsumidorResultado {
  // An entrance outside the profile's bands is ignored.
  const entrada = el.entradaPerfil?.fora ? null : el.entradaPerfil;
  const informado = positivo(uc.disjuntor);
  // Phases and breaker are resolved separately, so one may be typed while the other comes from the
  // entrance. `fonte` describes the breaker alone.
  const fases = positivo(uc.fases) ?? entrada?.fases ?? el.fasesEntrada;
  const disjuntor = informado ?? entrada?.In ?? null;
  const fonte = informado !== null ? 'informado' : entrada ? `faixa ${entrada.faixa}` : null;
  return { fases, disjuntor, fonte, pd: potenciaDisponivel(fases, disjuntor, el) };
}

export function dadosDoConsumidor({ fases, disjuntor }: ConsumidorResultado): Alerta[] {
  const alertas: Alerta[] = [];
  if (fases === null) alertas.push(alerta('pendente', 'Informe as fases da unidade consumidora'));
  if (disjuntor === null) alertas.push(alerta('pendente', 'Informe o disjuntor geral do padrão de entrada'));
  return alertas;
}

export function conferirPotencia(kWCA: number, { pd }: ConsumidorResultado): Alerta[] {
  // The margin of 0.001 kW keeps rounding noise from raising an alert when both powers are equal.
  if (pd === null || kWCA <= pd + 0.001) return [];
  return [
    alerta(
      'revisar',
      `Potência instalada de ${fixo(kWCA, 1)} kW acima da disponibilizada de ${fixo(pd, 1)} kW pelo disjuntor geral: é preciso solicitar aumento`,
    ),
  ];
}
