import { lerLista } from '@/core/json';
import { STATUS_CLIENTE, type StatusDoCliente } from '@/registros/status/clientes';
import type { TipoPessoa } from '@/ui/textos/mascaras';
import { comeco, iniciais as iniciaisDoNome, primeirasLetras, soLetras } from '@/ui/textos/nomes';

export const TIPOS: Readonly<Record<TipoPessoa, string>> = { pf: 'Pessoa Física', pj: 'Pessoa Jurídica' };

export const rotulosDeStatus = (...chaves: StatusDoCliente[]) =>
  Object.fromEntries(chaves.map((status) => [status, STATUS_CLIENTE[status].rotulo]));

/** How a client came to the company. */
export const ORIGENS: Readonly<Record<string, string | undefined>> = {
  indicacao: 'Indicação',
  instagram: 'Instagram',
  google: 'Google',
  facebook: 'Facebook',
  outros: 'Outros',
};

/** The new-client form offers one more. */
const { outros, ...primeiras } = ORIGENS;
export const ORIGENS_DO_CADASTRO = { ...primeiras, whatsapp: 'WhatsApp', outros };

export const TAGS: Readonly<Record<string, string | undefined>> = {
  vip: 'VIP',
  residencial: 'Residencial',
  comercial: 'Comercial',
  corporativo: 'Corporativo',
  parceiro: 'Parceiro',
};

type Texto = string | null | undefined;
type ComNome = { tipo: Texto; nome: Texto; nome_fantasia: Texto };

/** A company is known by its trade name. */
export const nomeExibido = ({ tipo, nome, nome_fantasia }: ComNome) =>
  (tipo === 'pj' ? nome_fantasia || nome : nome) ?? '';

/** A company's other name, where it has one. */
export const nomeSecundario = ({ tipo, nome, nome_fantasia }: ComNome) =>
  tipo === 'pj' && nome_fantasia && nome !== nome_fantasia ? nome : null;

export const iniciais = (nome: string) => iniciaisDoNome(nome, 2);

/** The letters beside a name that is being typed: a company's first two, a person's first and last. */
export function iniciaisDoCadastro(nome: string, tipo: TipoPessoa): string {
  if (tipo === 'pj') return primeirasLetras(nome, 2);
  const [primeira = '', ...outras] = soLetras(nome).split(/\s+/);
  return (comeco(primeira) + comeco(outras.at(-1) ?? '')).toUpperCase() || '?';
}

/** The stored list of tags; a text that is no list has none. */
export const parseTags = (texto: Texto): string[] =>
  lerLista(texto)
    .map((tag) => String(tag).trim())
    .filter(Boolean);

type ComNumeros = { celular: Texto; celular_whatsapp: number | null; whatsapp_numero: Texto };

/** The number of a client's WhatsApp, when the client takes it. */
export const whatsappDe = ({ celular, celular_whatsapp, whatsapp_numero }: ComNumeros) =>
  celular_whatsapp ? whatsapp_numero || celular : null;

/** Quotes that became work, in percent. */
export const taxaDeConversao = (convertidos: number, total: number) =>
  total > 0 ? Math.round((100 * convertidos) / total) : 0;
