/**
 * An address from the street on, as forms ask for it and documents print it. Each field is a text in a client's record,
 * in a column of this name; `nome` is what people call it, `naOs` the column of a service order that repeats it.
 */
const ENDERECO = {
  endereco: { nome: 'Logradouro', naOs: 'endereco' },
  numero: { nome: 'Número', naOs: 'exec_numero' },
  complemento: { nome: 'Complemento', naOs: 'exec_complemento' },
  bairro: { nome: 'Bairro', naOs: 'bairro' },
  cidade: { nome: 'Cidade', naOs: 'cidade' },
  estado: { nome: 'Estado', naOs: 'estado' },
} as const satisfies Record<string, { nome: string; naOs: string }>;

export type CampoDoEndereco = keyof typeof ENDERECO;
export type EnderecoNaOs = (typeof ENDERECO)[CampoDoEndereco]['naOs'];

function descrever<Coluna extends string>(colunaDe: (campo: CampoDoEndereco) => Coluna) {
  const campos = Object.keys(ENDERECO) as CampoDoEndereco[];
  /** A record with a value for each column; `campo` is what a client's record calls it. */
  const cada = <Valor>(valorDe: (coluna: Coluna, campo: CampoDoEndereco) => Valor) =>
    Object.fromEntries(campos.map((campo) => [colunaDe(campo), valorDe(colunaDe(campo), campo)])) as Record<
      Coluna,
      Valor
    >;
  return {
    lista: campos.map(colunaDe),
    cada,
    colunas: cada(() => 'TEXT' as const),
    nomes: cada((_, campo): string => ENDERECO[campo].nome),
  };
}

/** The address in a client's record. */
export const enderecoDoCliente = descrever((campo) => campo);

/** The address in a service order. */
export const enderecoDaOs = descrever((campo) => ENDERECO[campo].naOs);
