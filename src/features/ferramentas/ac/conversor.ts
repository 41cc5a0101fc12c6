import { numOuNull } from '@/core/numeros';
import { lerMilhares } from '../digitado';

/** Each unit in BTU/h, and the decimals it is written with. */
const UNIDADES = {
  btu: { btus: 1, casas: 0 },
  kw: { btus: 12000 / 3.517, casas: 3 },
  tr: { btus: 12000, casas: 3 },
  hp: { btus: 9000, casas: 2 },
};
export type Unidade = keyof typeof UNIDADES;
export type Textos = Record<Unidade, string>;

export const VAZIOS: Textos = { btu: '', kw: '', tr: '', hp: '' };

const ler = (unidade: Unidade, texto: string) => (unidade === 'btu' ? lerMilhares(texto) : numOuNull(texto));

const escrever = (btus: number): Textos => {
  const em = (unidade: Unidade) => (btus / UNIDADES[unidade].btus).toFixed(UNIDADES[unidade].casas);
  return { btu: em('btu'), kw: em('kw'), tr: em('tr'), hp: em('hp') };
};

/** The four texts after typing in one of them, which stays as it was typed. */
export function converter(unidade: Unidade, texto: string): Textos {
  const valor = ler(unidade, texto);
  const outros = valor === null || valor < 0 ? VAZIOS : escrever(valor * UNIDADES[unidade].btus);
  return { ...outros, [unidade]: texto };
}

/** The typed text in its final form, once its field is left. */
export function formatar(unidade: Unidade, texto: string): string {
  const valor = ler(unidade, texto);
  return valor === null || valor < 0 ? texto : valor.toFixed(UNIDADES[unidade].casas);
}
