// How the electrical documents write the engine's values.
import { comVirgula } from '@/core/numeros';
import { type Estado, ROT_ESTADO } from '@/engenharia/motores/alertas';
import { type Valor, vazio } from '@/engenharia/motores/numeros';

type Dimensionado = { semDim?: boolean; sec?: string | null };

const COR_DO_ESTADO: Record<Estado, string> = {
  valido: '#15803d',
  estimado: '#b45309',
  revisar: '#b91c1c',
  pendente: '#b45309',
  invalido: '#b91c1c',
};

/** A state that this version does not know shows as one to review. */
export function estadoDe(estado: Estado) {
  const conhecido = estado in COR_DO_ESTADO ? estado : 'revisar';
  return { rotulo: ROT_ESTADO[conhecido], cor: COR_DO_ESTADO[conhecido] };
}

export const rotuloDaIsolacao = (isolacao: string) => (isolacao === 'epr' ? 'EPR/XLPE 90 °C' : 'PVC 70 °C');
export const rotuloDoMaterial = (material: string) => (material === 'aluminio' ? 'alumínio' : material);

/** A stored value with a decimal comma and its unit. */
export const com = (valor: Valor, unidade = '', ausente = '—') =>
  vazio(valor) ? ausente : comVirgula(valor) + unidade;

/** The phase section, or another one, of something that may not have been sized. */
export const bitola = (linha: Dimensionado, sec: Valor = linha.sec) => (linha.semDim ? '—' : com(sec));
export const emMm2 = (linha: Dimensionado, ausente = '') => (linha.semDim ? ausente : com(linha.sec, ' mm²', ausente));
