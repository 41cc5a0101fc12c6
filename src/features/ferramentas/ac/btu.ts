import { numOuNull } from '@/core/numeros';
import { comMilhares } from '@/ui/textos/formatos';
import type { Resultado } from '../resultado';

export const PADRAO = {
  area: '',
  peDireito: 2.8,
  solar: 'moderado',
  pessoas: 2,
  pcs: 0,
  tvs: 0,
  uso: 'residencial',
  andar: 'inter',
};
type Entradas = typeof PADRAO;

export type Modelo = { btu: number; kw: number; i220: number; disj: number };

const MAIOR: Modelo = { btu: 60000, kw: 5.86, i220: 26.6, disj: 32 };
export const MODELOS: Modelo[] = [
  { btu: 7000, kw: 0.7, i220: 3.2, disj: 10 },
  { btu: 9000, kw: 0.89, i220: 4.1, disj: 10 },
  { btu: 12000, kw: 1.16, i220: 5.3, disj: 10 },
  { btu: 18000, kw: 1.76, i220: 8, disj: 16 },
  { btu: 24000, kw: 2.35, i220: 10.7, disj: 16 },
  { btu: 30000, kw: 2.93, i220: 13.3, disj: 20 },
  { btu: 36000, kw: 3.52, i220: 16, disj: 20 },
  { btu: 48000, kw: 4.69, i220: 21.3, disj: 25 },
  MAIOR,
];

const FATORES: Record<string, number> = { sombra: 0.85, intenso: 1.15, comercial: 1.15, cobertura: 1.15 };
const fator = (escolha: string) => FATORES[escolha] ?? 1;

/** The cooling load of the room, BTU/h; nothing without a usable area. */
export function cargaTermica(e: Entradas): number | null {
  const area = numOuNull(e.area) ?? 0;
  if (area <= 0) return null;
  const ambiente = area * e.peDireito * 60 * fator(e.solar) * fator(e.uso) * fator(e.andar);
  return Math.max(ambiente + 600 * Math.max(e.pessoas - 2, 0) + 400 * e.pcs + 300 * e.tvs, 7000);
}

export const modeloPara = (carga: number) => MODELOS.find(({ btu }) => btu >= carga) ?? MAIOR;

export const emBtu = (btu: number) => comMilhares(String(Math.round(btu)));

export function modeloRecomendado(carga: number | null): Resultado | string {
  if (carga === null) return 'Informe a área do ambiente para calcular o BTU';
  const { btu, kw, i220, disj } = modeloPara(carga);
  const calculado = `BTU calculado: ${emBtu(carga)} BTU/h`;
  return {
    titulo: 'Modelo recomendado',
    valor: emBtu(btu),
    unidade: 'BTU/h',
    ...(carga > btu
      ? { status: 'atencao', statusTexto: `${calculado}, acima do maior modelo` }
      : { status: 'ok', statusTexto: calculado }),
    secundarios: [
      { label: 'Potência elétrica', valor: `${kw.toFixed(2)} kW` },
      { label: 'Corrente a 220V', valor: `${i220.toFixed(1)} A` },
      { label: 'Disjuntor', valor: `${disj} A (Curva C)` },
      { label: 'Refrigeração', valor: `${(btu / 12000).toFixed(2)} TR` },
    ],
    nota: 'Valores estimados. A capacidade real pode variar ±10% entre marcas e modelos. Considere sempre o modelo imediatamente acima.',
  };
}
