import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { numero, positivo, type Valor, vazio } from '@/engenharia/motores/numeros';
import type { AjustesSolar } from '@/engenharia/motores/projeto';
import { congelar } from '@/engenharia/motores/tabelas';
import type { Geracao } from './resultado';

/** Peak sun hours by state: internal reference values. A project always states its own, with the source. */
export const HSP_UF: Readonly<Record<string, number>> = congelar({
  AC: 4.5,
  AL: 5.5,
  AM: 4.5,
  AP: 4.7,
  BA: 5.5,
  CE: 5.8,
  DF: 5.4,
  ES: 5,
  GO: 5.5,
  MA: 5.7,
  MG: 5.2,
  MS: 5.2,
  MT: 5.4,
  PA: 4.8,
  PB: 5.8,
  PE: 5.6,
  PI: 5.9,
  PR: 4.7,
  RJ: 4.8,
  RN: 5.9,
  RO: 4.8,
  RR: 5.2,
  RS: 4.4,
  SC: 4.5,
  SE: 5.5,
  SP: 4.5,
  TO: 5.6,
});

/** Estimated energy of the plant; nothing while a datum is missing. */
export function estimarGeracao(
  kWp: number | null,
  ajustes: AjustesSolar,
): { geracao: Geracao | null; alertas: Alerta[] } {
  const alertas: Alerta[] = [];
  const hsp = positivo(ajustes.hsp);
  const fonte = ajustes.hspFonte;
  const perdasPct = numero(ajustes.perdasPct);
  const sombreamentoPct = numero(ajustes.sombreamentoPct) ?? 0;
  if (hsp === null) alertas.push(alerta('pendente', 'Informe a irradiação (HSP) do local'));
  else if (!fonte) alertas.push(alerta('pendente', 'Informe a fonte da irradiação'));
  // Losing more than everything would give a negative generation, or two such losses a positive one.
  if (perdasPct === null || perdasPct > 100) {
    alertas.push(alerta('pendente', 'Informe as perdas estimadas do sistema'));
  }
  if (sombreamentoPct > 100) alertas.push(alerta('invalido', 'Sombreamento acima de 100%: geração não calculada'));
  if (!kWp || hsp === null || !fonte || perdasPct === null || perdasPct > 100 || sombreamentoPct > 100) {
    return { geracao: null, alertas };
  }
  const fatorOrientacao = positivo(ajustes.fatorOrientacao);
  const porDia = kWp * hsp * (fatorOrientacao ?? 1) * (1 - sombreamentoPct / 100) * (1 - perdasPct / 100);
  const orientacao = fatorOrientacao === null ? ', sem correção de inclinação e orientação' : '';
  const sombra = vazio(ajustes.sombreamentoPct) ? ', sem sombreamento calculado' : ', com sombreamento informado';
  alertas.push(alerta('estimado', `Geração é uma estimativa${orientacao}${sombra}`));
  const kWhMes = porDia * 30;
  const kWhAno = porDia * 365;
  return { geracao: { kWhMes, kWhAno, fatorOrientacao, sombreamentoPct, perdasPct, hsp, fonte }, alertas };
}

export interface Estimativa {
  kwpNecessario: number;
  nPaineis: number;
  kwpInstalado: number;
  /** kWh */
  geracaoMes: number;
  areaM2: number;
  /** range of the inverter's power, kW */
  invMin: number;
  invMax: number;
  hsp: number;
  nota: string;
}

/** A first size for a system, from the monthly consumption in kWh. */
export function estimativa(o: {
  consumo: Valor;
  hsp: Valor;
  eficienciaPct: Valor;
  wp: Valor;
  areaModulo?: Valor;
}): Estimativa | null {
  const consumo = positivo(o.consumo);
  const hsp = positivo(o.hsp);
  const eficienciaPct = positivo(o.eficienciaPct);
  const wp = positivo(o.wp);
  if (consumo === null || hsp === null || eficienciaPct === null || wp === null) return null;
  const horasMes = hsp * 30 * (eficienciaPct / 100);
  const kwpNecessario = consumo / horasMes;
  // Rounding noise must not add a panel to an exact fit.
  const nPaineis = Math.ceil((kwpNecessario * 1000) / wp - 1e-9) || 1;
  const kwpInstalado = (nPaineis * wp) / 1000;
  return {
    kwpNecessario,
    nPaineis,
    kwpInstalado,
    geracaoMes: kwpInstalado * horasMes,
    areaM2: nPaineis * (positivo(o.areaModulo) ?? 1.8),
    invMin: 0.75 * kwpInstalado,
    invMax: 1.2 * kwpInstalado,
    hsp,
    nota: 'Estimativa inicial. HSP por estado e faixa de inversor são referências internas, sem fonte verificada: o projeto usa os dados informados e os do fabricante.',
  };
}
