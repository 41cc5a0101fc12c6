import type { Pessoa } from '@/negocio/operacao/equipe';
import { enderecoDoCliente } from '@/registros/endereco';
import {
  dataPendente,
  mascaraDocumento,
  maskCEP,
  soDigitos,
  type TipoPessoa,
  validateCNPJ,
  validateCPF,
} from '@/ui/textos/mascaras';
import type { Cliente } from './clientes';
import { parseTags } from './regras';

export const ENDERECO_VAZIO = { cep: '', ...enderecoDoCliente.cada(() => '') };

export type Endereco = typeof ENDERECO_VAZIO;

const TEXTOS_VAZIOS = {
  nome: '',
  nome_fantasia: '',
  cpf_cnpj: '',
  nascimento: '',
  ie: '',
  im: '',
  email: '',
  telefone: '',
  celular: '',
  whatsapp_numero: '',
  ...ENDERECO_VAZIO,
  observacoes: '',
  origem: '',
};

type Textos = typeof TEXTOS_VAZIOS;

/** What the forms hold of a client. */
export type DadosDoCliente = Textos & {
  tipo: TipoPessoa;
  status: string;
  tags: readonly string[];
  /** Whether the client takes WhatsApp. */
  whatsapp: boolean;
  vendedor_id: number | null;
};

export const CLIENTE_NOVO: DadosDoCliente = {
  ...TEXTOS_VAZIOS,
  tipo: 'pf',
  status: 'ativo',
  tags: [],
  whatsapp: true,
  vendedor_id: null,
};

/** The text fields of a record, each turned into something else. */
const converterTextos = <De, Para>(registro: Record<keyof Textos, De>, converter: (valor: De) => Para) =>
  Object.fromEntries(
    Object.keys(TEXTOS_VAZIOS).map((campo) => [campo, converter(registro[campo as keyof Textos])]),
  ) as Record<keyof Textos, Para>;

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
  const textos = converterTextos(cliente, (valor) => valor ?? '');
  return {
    ...textos,
    nome: (tipo === 'pj' && cliente.razao_social) || textos.nome,
    cpf_cnpj: documentoGuardado(textos.cpf_cnpj, tipo),
    cep: maskCEP(textos.cep),
    tipo,
    status: cliente.status || 'ativo',
    tags: parseTags(cliente.tags),
    whatsapp: Boolean(cliente.celular_whatsapp),
    vendedor_id: cliente.vendedor_id,
  };
}

type Numeros = Pick<DadosDoCliente, 'celular' | 'telefone'>;

const numeroPrincipal = ({ celular, telefone }: Numeros) => celular.trim() || telefone.trim();

/** A changed number. A WhatsApp number that only repeated it goes along, or messages would still reach the old one. */
export function trocarNumero(antes: DadosDoCliente, novo: Partial<Numeros>): Partial<DadosDoCliente> {
  const repetido = soDigitos(antes.whatsapp_numero);
  if (!repetido || repetido !== soDigitos(numeroPrincipal(antes))) return novo;
  return { ...novo, whatsapp_numero: numeroPrincipal({ ...antes, ...novo }) };
}

/** Whether the birth date is half typed: saved like this, it would be lost. A company's form does not show it. */
export const faltaNascimento = ({ tipo, nascimento }: DadosDoCliente) => tipo === 'pf' && dataPendente(nascimento);

/** The form as the service gets it. */
export function paraEnviar(form: DadosDoCliente) {
  const textos = converterTextos(form, (valor) => valor.trim() || null);
  return {
    razao_social: form.tipo === 'pj' ? textos.nome : null,
    ...textos,
    nascimento: dataPendente(form.nascimento) ? null : textos.nascimento,
    tipo: form.tipo,
    celular_whatsapp: form.whatsapp ? 1 : 0,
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
export function paraGuardar(form: DadosDoCliente, vendedores: readonly Pessoa[], antes?: Cliente) {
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
  tags: parseTags(cliente.tags).length > 0 ? cliente.tags : null,
});
