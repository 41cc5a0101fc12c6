import { getErrorMessage } from '@/core/session/api';
import { alertar } from '@/platform/alertas';
import { fmt } from '@/ui/textos/formatos';

export const CORES = {
  produto: '#f97316',
  servico: '#0ea5e9',
  /** The section of services in a quote, and the kits that enter it. */
  secaoDeServicos: '#0891b2',
  ajuste: '#0891b2',
  alerta: '#b45309',
} as const;

const PRODUTO = { rotulo: 'Produto', icone: 'package-variant-closed', cor: CORES.produto } as const;
const SERVICO = { rotulo: 'Serviço', icone: 'wrench-outline', cor: CORES.servico } as const;

export const aspectoDoTipo = (tipo: string | null) => (tipo === 'servico' ? SERVICO : PRODUTO);

export const aspectoDoKit = (tipo: string) =>
  tipo === 'servico' ? { ...SERVICO, cor: CORES.secaoDeServicos } : PRODUTO;

/** The seals of the site's showcase. */
export const SELOS = [
  { chave: 'pronta_entrega', rotulo: 'Pronta entrega', cor: '#15803d' },
  { chave: 'sob_encomenda', rotulo: 'Sob encomenda', cor: '#b45309' },
  { chave: 'novidade', rotulo: 'Novidade', cor: '#0369a1' },
  { chave: 'linha_pro', rotulo: 'Linha profissional', cor: '#334155' },
] as const;

/** Between the parts of a line. */
export const ENTRE = '  ·  ';

/** A missing price is not a price of 0. */
export function textoDoPreco(preco: number | null | undefined, podeVerValores: boolean): string {
  if (!podeVerValores) return 'Valor restrito';
  return typeof preco === 'number' ? fmt.brl(preco) : '—';
}

/** A copy carries the prices. */
export const recusarDuplicacao = () => alertar('Acesso restrito', 'Duplicar preços exige acesso aos valores.');

/** For `useAcao`: a failure is told by its own sentence, else by this one. */
export const senao = (padrao: string) => ({ mensagem: (erro: unknown) => getErrorMessage(erro) || padrao });
