import { fracao } from '@/engenharia/motores/numeros';
import type { Equipamento } from '@/engenharia/motores/projeto';
import { congelar, type Faixas, naFaixa } from '@/engenharia/motores/tabelas';

/** Demand categories of the internal rule, in the order of the demand lines. */
export const CAT_DEMANDA = congelar({
  ilum: 'Iluminação e tomadas de uso geral',
  chuveiro: 'Chuveiros e aquecimento',
  ar: 'Ar-condicionado',
  tue: 'Tomadas de uso específico',
  motor: 'Motores',
});
export type Categoria = keyof typeof CAT_DEMANDA;
export const CATEGORIAS = congelar(Object.keys(CAT_DEMANDA) as Categoria[]);

/** Factor of each successive 1000 W of lighting and general sockets; the last one takes all the rest. */
const FAIXAS_ILUM = congelar([0.86, 0.75, 0.66, 0.59, 0.52, 0.45, 0.4, 0.35, 0.31, 0.27, 0.24]);

const FD_CHUV: Faixas = congelar([
  [1, 1],
  [2, 0.68],
  [3, 0.56],
  [4, 0.48],
  [5, 0.43],
  [6, 0.39],
  [7, 0.36],
  [8, 0.33],
  [9, 0.31],
  [Number.POSITIVE_INFINITY, 0.3],
]);

export function catPonto(e: Equipamento): Categoria {
  if (e.tipo === 'motor') return 'motor';
  if (e.tipo !== 'ponto_forca') return 'ilum';
  return e.sub === 'chuveiro' || e.sub === 'ar' ? e.sub : 'tue';
}

function demandaIluminacao(P: number): number {
  const ultima = FAIXAS_ILUM.length - 1;
  return FAIXAS_ILUM.reduce((D, fator, i) => {
    const resto = Math.max(0, P - i * 1000);
    return D + fator * (i === ultima ? resto : Math.min(resto, 1000));
  }, 0);
}

/** Demand in W of a category with P watts in n points; a typed factor replaces the automatic one. */
export function demandaCat(cat: string, P: number, n: number, CE: Readonly<Record<string, unknown>>): number {
  const digitado = fracao(CE[`fd_${cat}`]);
  if (digitado !== null) return P * digitado;
  if (cat === 'ilum') return demandaIluminacao(P);
  if (cat === 'chuveiro') return P * naFaixa(FD_CHUV, n);
  if (cat === 'ar') return n <= 10 ? P : P * 0.9;
  if (cat === 'tue') return n <= 2 ? P : P * (n <= 5 ? 0.8 : 0.7);
  return P;
}
