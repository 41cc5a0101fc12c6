import { mascaraDocumento, maskCEP, soDigitos, type TipoPessoa, validateCNPJ, validateCPF } from '../../ui/mascaras';
import type { Cliente, Vendedor } from './clientes';
import { lerTags } from './regras';

export const ENDERECO_VAZIO = {
  cep: '',
  endereco: '',
  numero: '',
  complemento: '',
  bairro: '',
  cidade: '',
  estado: '',
};

export type Endereco = typeof ENDERECO_VAZIO;

/** What the forms hold of a client. */
export type DadosDoCliente = Endereco & {
  tipo: TipoPessoa;
  nome: string;
  nome_fantasia: string;
  cpf_cnpj: string;
  nascimento: string;
  ie: string;
  im: string;
  email: string;
  telefone: string;
  celular: string;
  /** Whether the client takes WhatsApp. */
  whatsapp: boolean;
  whatsapp_numero: string;
  observacoes: string;
  origem: string;
  status: string;
  tags: readonly string[];
  vendedor_id: number | null;
};

export const CLIENTE_NOVO: DadosDoCliente = {
  ...ENDERECO_VAZIO,
  tipo: 'pf',
  nome: '',
  nome_fantasia: '',
  cpf_cnpj: '',
  nascimento: '',
  ie: '',
  im: '',
  email: '',
  telefone: '',
  celular: '',
  whatsapp: true,
  whatsapp_numero: '',
  observacoes: '',
  origem: '',
  status: 'ativo',
  tags: [],
  vendedor_id: null,
};

const DIGITOS: Readonly<Record<TipoPessoa, number>> = { pf: 11, pj: 14 };

/** A person's record may hold a CNPJ: what the mask has no place for stays as it is stored. */
const documentoGuardado = (documento: string, tipo: TipoPessoa) =>
  soDigitos(documento).length === DIGITOS[tipo] ? mascaraDocumento(documento, tipo) : documento;

/** The document after a change of its field. One that was too long for the mask loses only what the user takes away. */
export function digitarDocumento(texto: string, antes: string, tipo: TipoPessoa): string {
  const maximo = DIGITOS[tipo];
  const sobra = soDigitos(antes).length > maximo && soDigitos(texto).length > maximo;
  return sobra ? texto : mascaraDocumento(texto, tipo);
}

/** What is wrong with a complete document. */
export function queixaDoDocumento(documento: string, tipo: TipoPessoa): string | undefined {
  if (soDigitos(documento).length !== DIGITOS[tipo]) return undefined;
  if (tipo === 'pj') return validateCNPJ(documento) ? undefined : 'CNPJ inválido';
  return validateCPF(documento) ? undefined : 'CPF inválido';
}

/** The form over a stored client. */
export function abrirFormulario(cliente: Cliente): DadosDoCliente {
  const tipo = cliente.tipo === 'pj' ? 'pj' : 'pf';
  return {
    tipo,
    nome: (tipo === 'pj' && cliente.razao_social) || cliente.nome || '',
    nome_fantasia: cliente.nome_fantasia ?? '',
    cpf_cnpj: documentoGuardado(cliente.cpf_cnpj ?? '', tipo),
    nascimento: cliente.nascimento ?? '',
    ie: cliente.ie ?? '',
    im: cliente.im ?? '',
    email: cliente.email ?? '',
    telefone: cliente.telefone ?? '',
    celular: cliente.celular ?? '',
    whatsapp: Boolean(cliente.celular_whatsapp),
    whatsapp_numero: cliente.whatsapp_numero ?? '',
    cep: maskCEP(cliente.cep ?? ''),
    endereco: cliente.endereco ?? '',
    numero: cliente.numero ?? '',
    complemento: cliente.complemento ?? '',
    bairro: cliente.bairro ?? '',
    cidade: cliente.cidade ?? '',
    estado: cliente.estado ?? '',
    observacoes: cliente.observacoes ?? '',
    origem: cliente.origem ?? '',
    status: cliente.status || 'ativo',
    tags: lerTags(cliente.tags),
    vendedor_id: cliente.vendedor_id,
  };
}

const texto = (valor: string) => valor.trim() || null;

/** The form as the service gets it. */
export function paraEnviar(form: DadosDoCliente) {
  const nome = texto(form.nome);
  return {
    razao_social: form.tipo === 'pj' ? nome : null,
    nome,
    nome_fantasia: texto(form.nome_fantasia),
    tipo: form.tipo,
    cpf_cnpj: texto(form.cpf_cnpj),
    nascimento: texto(form.nascimento),
    ie: texto(form.ie),
    im: texto(form.im),
    email: texto(form.email),
    telefone: texto(form.telefone),
    celular: texto(form.celular),
    whatsapp_numero: texto(form.whatsapp_numero),
    celular_whatsapp: form.whatsapp ? 1 : 0,
    cep: texto(form.cep),
    endereco: texto(form.endereco),
    numero: texto(form.numero),
    complemento: texto(form.complemento),
    bairro: texto(form.bairro),
    cidade: texto(form.cidade),
    estado: texto(form.estado),
    observacoes: texto(form.observacoes),
    origem: texto(form.origem),
    status: form.status,
    tags: form.tags.length > 0 ? JSON.stringify(form.tags) : null,
    vendedor_id: form.vendedor_id,
  };
}

/**
 * The form as the phone keeps it. The service works out the two further values by itself.
 *
 * @param antes The stored client: an unchanged seller keeps the name, also one who left the company.
 */
export function paraGuardar(form: DadosDoCliente, vendedores: readonly Vendedor[], antes?: Cliente) {
  const enviado = paraEnviar(form);
  const { whatsapp_numero, celular, telefone, vendedor_id } = enviado;
  const mesmoVendedor = antes !== undefined && antes.vendedor_id === vendedor_id;
  return {
    ...enviado,
    whatsapp_numero: form.whatsapp ? whatsapp_numero || celular || telefone : null,
    vendedor_nome: mesmoVendedor
      ? antes.vendedor_nome
      : (vendedores.find(({ id }) => id === vendedor_id)?.nome ?? null),
  };
}

/** The stored client with the values that an untouched form gives back, so that only what the user changes counts. */
export const baseDaEdicao = (cliente: Cliente) => ({
  ...cliente,
  nome: abrirFormulario(cliente).nome,
  celular_whatsapp: cliente.celular_whatsapp ? 1 : 0,
  tags: lerTags(cliente.tags).length > 0 ? cliente.tags : null,
});
