/*
 * Turns a list of loads into monthly energy, current, breaker and cost. The typed power is read in
 * one place, and both the total power and the energy build on that reading. Loads are treated as
 * immutable: the screen replaces them and tells them apart by identity and id.
 */
import { numOuNull } from '@/core/numeros';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { soma } from '@/engenharia/motores/numeros';
import { lerMilhares } from '../digitado';
import type { Resultado } from '../resultado';

/**
 * `potencia` is the text as typed, so it may be empty or unreadable.
 */
export type Carga = { id: number; nome: string; potencia: string; qtd: number; horas: number };

const nova = (id: number, nome: string, potencia: string): Carga => ({ id, nome, potencia, qtd: 1, horas: 4 });

/**
 * Begins with one blank load, and the list has to keep at least one: the largest id of an empty
 * list is -Infinity, which gives no usable next id.
 */
export const PADRAO = { cargas: [nova(1, '', '')], tarifa: '0.90' };

/** The list with one more load, whose id no other one has. */
export const acrescentar = (cargas: Carga[], nome = '', potencia = '') => [
  ...cargas,
  nova(Math.max(...cargas.map(({ id }) => id)) + 1, nome, potencia),
];

/**
 * Watts of all units of a load. "7.500" with two units is 15000, and an unreadable or negative
 * power counts as 0.
 */
const potenciaDe = (carga: Carga) => Math.max(lerMilhares(carga.potencia) ?? 0, 0) * carga.qtd;

/** kWh; a month has 30 days. */
export const consumoMes = (carga: Carga) => (potenciaDe(carga) * carga.horas * 30) / 1000;

/** The service entrance that the installed power alone can tell. */
function faixaDeEntrada(ciW: number) {
  // A missing profile and a power outside its ranges end in the same text.
  const faixa = MotorEletrico.perfis.obter('cemig_nd51_2026_03')?.entrada({ ciW, fn: 127, ff: 220 });
  if (!faixa || faixa.fora) return 'Depende da demanda';
  return `${faixa.faixa}: ${faixa.fases} fase(s), ${faixa.In} A`;
}

export function consumoMensal({ cargas, tarifa }: typeof PADRAO): Resultado {
  const potenciaW = soma(cargas, potenciaDe);
  const kwMes = soma(cargas, consumoMes);
  // An unreadable tariff counts as 0, and the cost row is then left out.
  const custoMes = kwMes * (numOuNull(tarifa) ?? 0);
  // The whole power is taken at one voltage: 6000 W is 27.3 A at 220 V and 47.2 A at 127 V.
  const i220 = potenciaW / 220;
  const i127 = potenciaW / 127;
  const disj = MotorEletrico.disjuntorPara(i220);
  return {
    titulo: 'Consumo mensal estimado',
    valor: kwMes.toFixed(0),
    unidade: 'kWh/mês',
    secundarios: [
      { label: 'Potência instalada', valor: `${(potenciaW / 1000).toFixed(2)} kW` },
      { label: 'Corrente a 220V', valor: `${i220.toFixed(1)} A` },
      { label: 'Corrente a 127V', valor: `${i127.toFixed(1)} A` },
      { label: 'Disjuntor pela corrente a 220V', valor: disj ? `${disj} A` : 'Acima de 125 A' },
      ...(potenciaW > 0 ? [{ label: 'Faixa Cemig ND 5.1 (127/220 V)', valor: faixaDeEntrada(potenciaW) }] : []),
      ...(custoMes > 0 ? [{ label: 'Custo estimado', valor: `R$ ${custoMes.toFixed(2)}/mês` }] : []),
    ],
    nota: 'Soma das potências, sem fator de demanda nem de potência. Cálculo de apoio, sem validação profissional.',
  };
}
