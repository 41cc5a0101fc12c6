import type { Banco } from '@/core/db/banco';
import { mesmoNaColuna } from '@/core/db/diferencas';
import { COLUNAS } from '@/core/db/esquema';
import { type Registro, recortar } from '@/core/db/linhas';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { SQL_SEM_PRAZO } from '@/registros/status/orcamentos';
import { SQL_ENCERRADAS } from '@/registros/status/ordens';

// Orders, quotes and visits repeat their client's name, and orders his telephone. While the work is open, people read
// both from his own record: a correction stands everywhere at once, and nothing but the record has to be sent for it.

const colunasDe = (tabela: string) => [...(COLUNAS.get(tabela)?.keys() ?? [])];

/** SQL for a value from the record of a row's client; NULL where it has none. */
const doCadastro = (tabela: string, valor: string) =>
  `(SELECT ${valor} FROM clientes c WHERE c.id = ${tabela}.cliente_id)`;

const NOME_DA_ORDEM = "CASE os.nome_de WHEN 'nome' THEN c.nome WHEN 'nome_fantasia' THEN c.nome_fantasia END";
const TELEFONE_DA_ORDEM = `CASE os.telefone_de
  WHEN 'telefone' THEN coalesce(nullif(c.telefone, ''), c.celular, '')
  WHEN 'celular' THEN coalesce(nullif(c.celular, ''), c.telefone, '') END`;

/** Somebody may have typed another name or telephone into an order: then it repeats none of his (`nome_de`). */
const naOrdem = (coluna: string, valor: string) => `coalesce(${doCadastro('os', valor)}, os.${coluna})`;

const NA_ORDEM = {
  /** A closed order keeps the name that its papers have. */
  cliente_nome: `CASE WHEN os.status IN ${SQL_ENCERRADAS} AND os.cliente_nome <> '' THEN os.cliente_nome
     ELSE ${naOrdem('cliente_nome', NOME_DA_ORDEM)} END`,
  /** People also call, or ask for a rating, once the work is done: never at a number that he no longer has. */
  cliente_telefone: naOrdem('cliente_telefone', TELEFONE_DA_ORDEM),
};

/** Elsewhere a client is chosen, or his name is typed, never both. */
function escolhido(tabela: string) {
  const nome = `CASE WHEN ${tabela}.cliente_nome = c.nome_fantasia THEN c.nome_fantasia ELSE c.nome END`;
  return `coalesce(${doCadastro(tabela, nome)}, ${tabela}.cliente_nome)`;
}

/** A visit to an order's client calls him as the order does. */
function naVisita(coluna: keyof typeof NA_ORDEM, senao: string) {
  const daOrdem = `SELECT ${NA_ORDEM[coluna]} FROM os WHERE os.id = ${sqlOsDaVisita('agenda_visitas')}
    AND os.cliente_id IS coalesce(agenda_visitas.cliente_id, os.cliente_id)`;
  return `CASE agenda_visitas.origem_tipo WHEN 'os' THEN coalesce((${daOrdem}), agenda_visitas.${coluna}) ELSE ${senao} END`;
}

/** Titles may hold the name, as a word of its own. */
function comNome(tabela: string, nome: string) {
  const entreEspacos = (texto: string) => `' ' || ${texto} || ' '`;
  const antigo = entreEspacos(`nullif(${tabela}.cliente_nome, '')`);
  const titulo = `trim(replace(${entreEspacos(`${tabela}.titulo`)}, ${antigo}, ${entreEspacos(nome)}))`;
  return { cliente_nome: nome, titulo: `coalesce(${titulo}, ${tabela}.titulo)` };
}

const ORCAMENTO_DECIDIDO = `coalesce(orcamentos.status, '') IN ${SQL_SEM_PRAZO}`;

/** The service's picture of the client is for the day on which the quote is decided; without one, its name stands for it. */
function noRetrato(coluna: string) {
  const retratado =
    coluna === 'cliente_nome_snapshot' ? `coalesce(nullif(${coluna}, ''), orcamentos.cliente_nome)` : coluna;
  return `CASE WHEN ${ORCAMENTO_DECIDIDO} THEN ${retratado}
    WHEN ${doCadastro('orcamentos', '1')} THEN NULL ELSE ${coluna} END`;
}

const RETRATO = colunasDe('orcamentos').filter((coluna) => /^cliente_\w+_snapshot$/.test(coluna));

/** By table, the columns that are read otherwise than they are stored, as SQL. */
const LIDAS = {
  os: NA_ORDEM,
  orcamentos: {
    ...Object.fromEntries(RETRATO.map((coluna) => [coluna, noRetrato(coluna)])),
    cliente_nome: `CASE WHEN ${ORCAMENTO_DECIDIDO} THEN orcamentos.cliente_nome ELSE ${escolhido('orcamentos')} END`,
  },
  agenda_visitas: {
    ...comNome('agenda_visitas', naVisita('cliente_nome', escolhido('agenda_visitas'))),
    cliente_telefone: naVisita('cliente_telefone', 'agenda_visitas.cliente_telefone'),
  },
  agenda_compromissos: comNome('agenda_compromissos', escolhido('agenda_compromissos')),
} as const satisfies Readonly<Record<string, Readonly<Record<string, string>>>>;

type Tabela = keyof typeof LIDAS;

export const temCadastro = (tabela: string): tabela is Tabela => tabela in LIDAS;

/**
 * A table as people read it, for a query's FROM: its rows with what their clients' records say today. Whoever writes a
 * row, or compares it with what the service has, reads the table itself.
 *
 *   `SELECT * FROM ${comCadastro('os')} WHERE id = ?`
 */
export function comCadastro(tabela: Tabela, apelido: string = tabela): string {
  const lidas: Readonly<Record<string, string>> = LIDAS[tabela];
  const colunas = colunasDe(tabela).map((coluna) => (lidas[coluna] ? `${lidas[coluna]} AS ${coluna}` : coluna));
  return `(SELECT ${colunas} FROM ${tabela}) ${apelido}`;
}

/**
 * What a row repeats of its client, where his record says something else by now. An order that is closed and a quote that
 * is decided say for good what people read in them that day: send this along.
 */
export async function dizeresDoCliente(tx: Banco, tabela: 'os' | 'orcamentos', id: number): Promise<Registro> {
  const colunas = tabela === 'os' ? Object.keys(NA_ORDEM) : ['cliente_nome'];
  const ler = (de: string) => tx.getFirstAsync<Registro>(`SELECT ${colunas} FROM ${de} WHERE id = ?`, [id]);
  const guardados = await ler(tabela);
  const lidos = await ler(comCadastro(tabela));
  if (!guardados || !lidos) return {};
  const mudaram = colunas.filter((coluna) => guardados[coluna] && !mesmoNaColuna(lidos[coluna], guardados[coluna]));
  return recortar(lidos, mudaram);
}
