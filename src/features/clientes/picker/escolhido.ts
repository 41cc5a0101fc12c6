import type { Banco } from '@/core/db/banco';
import { type CampoDoEndereco, enderecoDoCliente } from '@/registros/endereco';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';
import { soDigitos } from '@/ui/textos/mascaras';
import { contem } from '@/ui/textos/semAcento';

type Texto = string | null;

/**
 * What a record takes from its client. A name that was only typed has the `id` 0: a record that keeps it links no
 * client (`cliente.id || null`).
 */
export type ClienteEscolhido = {
  id: number;
  nome: Texto;
  tipo: Texto;
  documento?: Texto;
  email?: Texto;
  telefone?: Texto;
  celular?: Texto;
  cep?: Texto;
} & Partial<Record<CampoDoEndereco, Texto>>;

const SELECT = `SELECT id, nome, tipo, cpf_cnpj AS documento, email, telefone, celular,
  ${enderecoDoCliente.lista.join(', ')}, cep FROM clientes WHERE _deleted = 0`;

/** The first clients whose name, telephone or document contains the text. */
export const procurarClientes = (bd: Banco, texto: string) =>
  bd.getAllAsync<ClienteEscolhido>(
    `${SELECT} AND (nome GLOB $texto OR telefone GLOB $texto OR cpf_cnpj GLOB $texto) ORDER BY nome LIMIT 8`,
    { $texto: padraoDeBusca(texto) },
  );

export const todosOsClientes = (bd: Banco) =>
  bd.getAllAsync<ClienteEscolhido>(`${SELECT} ORDER BY nome COLLATE NOCASE`);

/** Whether a client of the whole list passes its filter; letters never match a document. */
export function passaNoFiltro({ nome, telefone, documento }: ClienteEscolhido, filtro: string): boolean {
  const procurado = filtro.trim();
  const digitos = soDigitos(procurado);
  return (
    contem(nome, procurado) ||
    (telefone ?? '').includes(procurado) ||
    (digitos !== '' && soDigitos(documento).includes(digitos))
  );
}
