/*
 * Takes the new-client form's data from its empty start to the stored client. The form keeps its
 * text as typed or masked, and only the save strips numbers to their digits and turns blanks into
 * null. The save checks nothing itself, so `queixaDoNovoCliente` has to be asked first.
 */
import type { Banco } from '@/core/db/banco';
import { enderecoDoCliente } from '@/registros/endereco';
import { documentoValido, soDigitos, type TipoPessoa } from '@/ui/textos/mascaras';
import { criarCliente } from '../clientes';
import { ENDERECO_VAZIO, type Endereco } from '../formulario';
import type { ClienteEscolhido } from './escolhido';

/** The three names are fields of their own: another type of person keeps them all. */
export type NovoCliente = Endereco & {
  tipo: TipoPessoa;
  nome: string;
  razao_social: string;
  nome_fantasia: string;
  cpf_cnpj: string;
  telefone: string;
  email: string;
};

export const novoCliente = (nome: string): NovoCliente => ({
  ...ENDERECO_VAZIO,
  tipo: 'pf',
  nome,
  razao_social: '',
  nome_fantasia: '',
  cpf_cnpj: '',
  telefone: '',
  email: '',
});

/** Why the client cannot be saved yet. */
export function queixaDoNovoCliente({ tipo, nome, razao_social, cpf_cnpj }: NovoCliente): string | undefined {
  const empresa = tipo === 'pj';
  // Only the name of the current type counts: a company with `nome` filled but no `razao_social`
  // is refused.
  if (!(empresa ? razao_social : nome).trim())
    return empresa ? 'Informe a razão social.' : 'Informe o nome do cliente.';
  if (!documentoValido(cpf_cnpj, empresa)) return `${empresa ? 'CNPJ' : 'CPF'} inválido. Confira os números.`;
  return undefined;
}

const texto = (valor: string) => valor.trim() || null;

/** Saves the client and gives it as the picker's choice, without its empty fields. */
export async function salvarNovoCliente(bd: Banco, form: NovoCliente): Promise<ClienteEscolhido> {
  const { tipo } = form;
  const razao_social = tipo === 'pj' ? texto(form.razao_social) : null;
  const nome_fantasia = texto(form.nome_fantasia);
  // A company without a trade name goes by its legal name, so a checked form gives a `nome` either
  // way.
  const nome = tipo === 'pj' ? nome_fantasia || razao_social : texto(form.nome);
  const documento = texto(soDigitos(form.cpf_cnpj));
  // `estado` has to follow the spread, which sets the same key without the capitals.
  const contato = {
    email: texto(form.email),
    telefone: texto(soDigitos(form.telefone)),
    cep: texto(soDigitos(form.cep)),
    ...enderecoDoCliente.cada((campo) => texto(form[campo])),
    estado: texto(form.estado.toUpperCase()),
  };
  const identificacao = { razao_social, nome, nome_fantasia, tipo, cpf_cnpj: documento };
  const id = await criarCliente(bd, { ...identificacao, ...contato, status: 'ativo' });
  // The insert gets the nulls, but the choice leaves those keys out.
  const preenchidos = Object.entries({ documento, ...contato }).filter(([, valor]) => valor !== null);
  return { id, nome, tipo, ...Object.fromEntries(preenchidos) };
}
