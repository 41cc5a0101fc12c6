import { paraData, paraDiaCivil } from '@/core/datas';
import { arredondar, doisDigitos } from '@/core/numeros';
import { digitosDoTelefone, maskCNPJ, maskCPF, maskPhone, soDigitos } from './mascaras';

type Momento = string | number | null | undefined;

const dia = (data: Date) => `${doisDigitos(data.getDate())}/${doisDigitos(data.getMonth() + 1)}/${data.getFullYear()}`;
const hora = (data: Date) => `${doisDigitos(data.getHours())}:${doisDigitos(data.getMinutes())}`;

/** A point after every three digits of a whole number: "1234567" becomes "1.234.567". */
export const comMilhares = (inteiro: string) => inteiro.replace(/\B(?=(\d{3})+$)/g, '.');

/** The parts that are there, in one line. */
export const juntar = (partes: readonly (string | null | undefined | false)[], separador = ' · ') =>
  partes.filter(Boolean).join(separador);

/** The word for so many: `flexao(2, 'item', 'itens')` is "itens". Without `varios`, an "s" is added. */
export const flexao = (n: number, um: string, varios = `${um}s`) => (n === 1 ? um : varios);

/** "1 garantia", "3 garantias", "2 itens". */
export const plural = (n: number, um: string, varios?: string) => `${n} ${flexao(n, um, varios)}`;

/** A stored unit as people write it. */
export const comoUnidade = (unidade: string | null | undefined) =>
  (unidade ?? '').replace(/^m2$/, 'm²').replace(/^m3$/, 'm³');

/**
 * Values as people read them. Written out by hand, because lists format hundreds of them and the phone's own
 * formatters are slow.
 */
export const fmt = {
  /** "R$ 1.234,56", with a no-break space. */
  brl(valor: number) {
    const redondo = arredondar(valor);
    const [reais = '', centavos] = Math.abs(redondo).toFixed(2).split('.');
    return `${redondo < 0 ? '-' : ''}R$\u00a0${comMilhares(reais)},${centavos}`;
  },

  /** DD/MM/YYYY of a civil day or of a moment, and "—" for none. */
  date(valor: Momento) {
    const data = valor ? paraDiaCivil(valor) : null;
    return data ? dia(data) : '—';
  },

  /** "DD/MM/YYYY, HH:MM" in local time, and "—" for none. */
  datetime(valor: Momento) {
    const data = valor ? paraData(valor) : null;
    return data ? `${dia(data)}, ${hora(data)}` : '—';
  },

  /** HH:MM of a moment in local time, and "—" for none. */
  hora(valor: Momento) {
    const data = valor ? paraData(valor) : null;
    return data ? hora(data) : '—';
  },

  /** "(31) 99999-8888"; a number of another length stays as it is, and so does "0800 123 4567". */
  phone(texto: string) {
    const digitos = digitosDoTelefone(texto);
    return /^[1-9]\d{9,10}$/.test(digitos) ? maskPhone(digitos) : texto;
  },

  /** Punctuates a CPF or a CNPJ, valid or not; a text of another length stays as it is. */
  cpfCnpj(texto: string) {
    const { length } = soDigitos(texto);
    if (length === 11) return maskCPF(texto);
    return length === 14 ? maskCNPJ(texto) : texto;
  },
};

/** "R$ 1.235", where the cents would only be in the way. */
export const reaisInteiros = (valor: number) => `R$ ${comMilhares(String(Math.round(valor)))}`;

/** Punctuates what was stored as bare digits; what somebody wrote in a form of their own stays so. */
export const pontuar = (texto: string | null | undefined, como: 'phone' | 'cpfCnpj') =>
  texto && /^\d+$/.test(texto) ? fmt[como](texto) : texto;

export const MESES = [
  'janeiro',
  'fevereiro',
  'março',
  'abril',
  'maio',
  'junho',
  'julho',
  'agosto',
  'setembro',
  'outubro',
  'novembro',
  'dezembro',
] as const;

export const comMaiuscula = (texto: string) => texto.charAt(0).toUpperCase() + texto.slice(1);
/** A stored code that has no label: "em_revisao" reads "Em revisao". */
export const porExtenso = (codigo: string) => comMaiuscula(codigo).replaceAll('_', ' ');

/** A civil day as "5 de março de 2025". */
export function formatDatePT(dia: string) {
  const data = paraData(dia);
  return data ? `${data.getDate()} de ${MESES[data.getMonth()]} de ${data.getFullYear()}` : '';
}

/** "05 de mar." */
export const diaAbreviado = (data: Date) => `${doisDigitos(data.getDate())} de ${MESES[data.getMonth()]?.slice(0, 3)}.`;

/** DD/MM of a civil day; empty for none. */
export const diaEMes = (data: string | null) => (data ? `${data.slice(8, 10)}/${data.slice(5, 7)}` : '');
