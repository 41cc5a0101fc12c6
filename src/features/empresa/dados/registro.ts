import type { Registro } from '@/core/db/linhas';
import { SERVER_URL } from '@/core/session/api';
import { maskCEP, maskCNPJ } from '@/ui/textos/mascaras';

/** What a save sends. The person type and its document change through a request of their own. */
export const CAMPOS_EDITAVEIS = [
  'nome_fantasia',
  'razao_social',
  'cnpj',
  'cep',
  'endereco_rua',
  'endereco_numero',
  'endereco_bairro',
  'endereco_cidade',
  'endereco_uf',
  'telefone',
  'email',
  'whatsapp',
  'instagram',
  'facebook',
  'youtube',
  'slogan',
  'nome_exibicao',
  'pdf_nome_cabecalho',
  'assinatura_nome',
  'assinatura_cargo',
] as const;
const TEXTOS = ['tipo_pessoa', 'documento', ...CAMPOS_EDITAVEIS] as const;
const IMAGENS = ['assinatura_imagem_url', 'logo_url'] as const;

export type CampoDeTexto = (typeof TEXTOS)[number];
export type CampoDeImagem = (typeof IMAGENS)[number];
export type Empresa = Record<CampoDeTexto, string> & Record<CampoDeImagem, string | null>;
export type Edicoes = Partial<Record<CampoDeTexto, string>>;

export const EMPRESA_VAZIA = {
  ...Object.fromEntries(TEXTOS.map((campo) => [campo, ''])),
  tipo_pessoa: 'pj',
  assinatura_imagem_url: null,
  logo_url: null,
} as Empresa;

/** The record's fields that the source holds; those that it lacks are left out. */
export function normalizeEmpresa(origem: Registro): Partial<Empresa> {
  const empresa: Partial<Empresa> = {};
  for (const campo of TEXTOS) if (campo in origem) empresa[campo] = String(origem[campo] ?? '');
  for (const campo of IMAGENS) if (campo in origem) empresa[campo] = origem[campo] ? String(origem[campo]) : null;
  // Sign-up sends bare digits.
  if (empresa.cnpj) empresa.cnpj = maskCNPJ(empresa.cnpj);
  if (empresa.cep) empresa.cep = maskCEP(empresa.cep);
  return empresa;
}

export function toAbsoluteUrl(endereco: string | null | undefined) {
  if (!endereco) return null;
  return endereco.startsWith('http') ? endereco : SERVER_URL + endereco;
}

/** A new picture may come under its old address. */
export const withCacheBust = (endereco: string | null | undefined) =>
  endereco ? `${endereco}${endereco.includes('?') ? '&' : '?'}v=${Date.now()}` : null;

export const enderecoNovo = (endereco: string | null | undefined) => withCacheBust(toAbsoluteUrl(endereco));

export type AchadoDoCnpj = { razao_social?: string; nome_fantasia?: string; cidade?: string };
export type AchadoDoCep = { rua?: string; bairro?: string; cidade?: string; uf?: string };

const preenchidos = (campos: Edicoes): Edicoes =>
  Object.fromEntries(Object.entries(campos).filter(([, valor]) => valor));

/** The registry's legal name replaces the typed one; the rest only fills blanks. */
export function camposDoCnpj(achado: AchadoDoCnpj, atual: Empresa): Edicoes {
  const [cidade, uf] = (achado.cidade ?? '').split('-').map((parte) => parte.trim());
  const seVazio = (campo: CampoDeTexto, valor?: string) => (atual[campo].trim() ? {} : { [campo]: valor });
  return preenchidos({
    razao_social: achado.razao_social,
    ...seVazio('nome_fantasia', achado.nome_fantasia),
    ...seVazio('endereco_cidade', cidade),
    ...seVazio('endereco_uf', uf?.toUpperCase()),
  });
}

export const camposDoCep = ({ rua, bairro, cidade, uf }: AchadoDoCep) =>
  preenchidos({ endereco_rua: rua, endereco_bairro: bairro, endereco_cidade: cidade, endereco_uf: uf });
