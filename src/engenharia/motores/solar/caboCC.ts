/*
 * Adds the DC cable's voltage drop and design current to strings that are already calculated.
 * `lerCabo` reads the cable once for the project, `dadosDoCabo` reports what is missing from it,
 * and `comCabo` applies it to one string at a time. A missing value leaves the dependent result
 * null instead of stopping the calculation.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { resistencia } from '@/engenharia/motores/eletrico/circuito';
import { fixo, positivo } from '@/engenharia/motores/numeros';
import type { AjustesSolar } from '@/engenharia/motores/projeto';
import type { ResultadoSolar, StringResultado } from './resultado';

type Cabo = ResultadoSolar['cabo'];

export const lerCabo = ({ caboCC }: AjustesSolar): Cabo => ({
  sec: positivo(caboCC?.sec),
  iz: positivo(caboCC?.iz),
  fator: positivo(caboCC?.fator),
});

export function dadosDoCabo({ sec, iz, fator }: Cabo): Alerta[] {
  const alertas: Alerta[] = [];
  if (sec === null) alertas.push(alerta('pendente', 'Informe a seção do cabo CC'));
  if (iz === null) {
    alertas.push(alerta('pendente', 'Informe a capacidade de corrente do cabo CC, pelo datasheet'));
  }
  if (fator === null) {
    alertas.push(alerta('pendente', 'Informe o fator da corrente de cálculo CC, conforme a NBR 16690'));
  }
  return alertas;
}

/** The string with the drop and the design current of its DC cable. */
export function comCabo(s: StringResultado, { sec, iz, fator }: Cabo): StringResultado {
  const { id, imp, L, vmpQuente } = s;
  // Copied so that the new alerts do not reach the string passed in.
  const alertas = [...s.alertas];
  let dV: number | null = null;
  if (sec !== null && imp !== null) {
    if (L === null) alertas.push(alerta('pendente', `String ${id}: informe o comprimento do cabo CC`));
    else {
      const R = resistencia(sec, 'cobre', 'epr');
      // The factor 2 counts the outgoing and return conductors, and L / 1000 turns metres into
      // kilometres to match R. With 10 A, 50 m and 5 Ω/km the drop is 2 × 10 × 0.05 × 5 = 5 V.
      if (R !== null) dV = 2 * imp * (L / 1000) * R;
    }
  }
  // The hot short-circuit current comes first, and the plain one stands in when it is null.
  const isc = s.iscQuente ?? s.isc;
  const iCalculo = iz !== null && fator !== null && isc !== null ? fator * isc : null;
  if (iz !== null && iCalculo !== null && iCalculo > iz) {
    const corrente = `corrente de cálculo de ${fixo(iCalculo, 1)} A`;
    alertas.push(alerta('invalido', `String ${id}: ${corrente} acima da capacidade do cabo (${iz} A)`));
  }
  // The percentage is taken over the hot operating voltage, and a null or zero voltage gives null
  // rather than a division by zero.
  return { ...s, dV, dVpct: dV !== null && vmpQuente ? (dV / vmpQuente) * 100 : null, iCalculo, alertas };
}
