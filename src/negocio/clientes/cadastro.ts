import type { Banco } from '@/core/db/banco';
import { mesmoNaColuna } from '@/core/db/diferencas';
import { COLUNAS } from '@/core/db/esquema';
import type { Registro } from '@/core/db/linhas';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { SQL_SEM_PRAZO } from '@/registros/status/orcamentos';
import { SQL_ENCERRADAS } from '@/registros/status/ordens';

// Orders, quotes and visits repeat their client's name, and orders his telephone. While the work is open, people read
// both from his own record: a correction stands everywhere at once, and nothing but the record has to be sent for it.

const doCadastro = (dona: string, valor: string) => `(SELECT ${valor} FROM clientes c WHERE c.id = ${dona}.cliente_id)`;

/** Somebody may have typed another name or telephone into an order: then it repeats none of his (`nome_de`). */
const naOrdem = (coluna: string, valor: string) =>
  `CASE WHEN os.status IN ${SQL_ENCERRADAS} AND os.${coluna} <> '' THEN os.${coluna}
     ELSE coalesce(${doCadastro('os', valor)}, os.${coluna}) END`;

const NA_ORDEM = {
  cliente_nome: naOrdem(
    'cliente_nome',
    "CASE os.nome_de WHEN 'nome' THEN c.nome WHEN 'nome_fantasia' THEN c.nome_fantasia END",
  ),
  cliente_telefone: naOrdem(
    'cliente_telefone',
    `CASE os.telefone_de WHEN 'telefone' THEN coalesce(nullif(c.telefone, ''), c.celular, '')
       WHEN 'celular' THEN coalesce(nullif(c.celular, ''), c.telefone, '') END`,
  ),
};

/** Elsewhere a client is chosen, or his name is typed, never both. */
const escolhido = (tabela: string) =>
  `coalesce(${doCadastro(tabela, `CASE WHEN ${tabela}.cliente_nome = c.nome_fantasia THEN c.nome_fantasia ELSE c.nome END`)},
     ${tabela}.cliente_nome)`;

/** A visit to an order's client calls him as the order does. */
const naVisita = (coluna: keyof typeof NA_ORDEM, senao: string) =>
  `CASE agenda_visitas.origem_tipo WHEN 'os' THEN coalesce((SELECT ${NA_ORDEM[coluna]} FROM os
       WHERE os.id = ${sqlOsDaVisita('agenda_visitas')} AND os.cliente_id IS coalesce(agenda_visitas.cliente_id, os.cliente_id)),
     agenda_visitas.${coluna}) ELSE ${senao} END`;

/** Titles may hold the name, as a word of its own. */
const comNome = (tabela: string, nome: string) => ({
  cliente_nome: nome,
  titulo: `coalesce(trim(replace(' ' || ${tabela}.titulo || ' ', ' ' || nullif(${tabela}.cliente_nome, '') || ' ',
    ' ' || ${nome} || ' ')), ${tabela}.titulo)`,
});

const ORCAMENTO_DECIDIDO = `coalesce(orcamentos.status, '') IN ${SQL_SEM_PRAZO}`;

/** The service's picture of the client is for the day on which the quote is decided; without one, its name stands for it. */
const RETRATO = Object.fromEntries(
  [...(COLUNAS.get('orcamentos')?.keys() ?? [])]
    .filter((coluna) => /^cliente_\w+_snapshot$/.test(coluna))
    .map((coluna) => {
      const retratado =
        coluna === 'cliente_nome_snapshot' ? `coalesce(nullif(${coluna}, ''), orcamentos.cliente_nome)` : coluna;
      return [
        coluna,
        `CASE WHEN ${ORCAMENTO_DECIDIDO} THEN ${retratado} WHEN ${doCadastro('orcamentos', '1')} THEN NULL ELSE ${coluna} END`,
      ];
    }),
);

const LIDAS = {
  os: NA_ORDEM,
  orcamentos: {
    ...RETRATO,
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
  const colunas = [...(COLUNAS.get(tabela)?.keys() ?? [])];
  return `(SELECT ${colunas.map((c) => (lidas[c] ? `${lidas[c]} AS ${c}` : c))} FROM ${tabela}) ${apelido}`;
}

/**
 * What a row repeats of its client, where his record says something else by now. An order that is closed and a quote that
 * is decided say for good what people read in them that day: send this along.
 */
export async function dizeresDoCliente(tx: Banco, tabela: 'os' | 'orcamentos', id: number): Promise<Registro> {
  const colunas = tabela === 'os' ? Object.keys(NA_ORDEM) : ['cliente_nome'];
  const ler = (de: string) => tx.getFirstAsync<Registro>(`SELECT ${colunas} FROM ${de} WHERE id = ?`, [id]);
  const [guardados, lidos] = [await ler(tabela), await ler(comCadastro(tabela))];
  return Object.fromEntries(
    Object.entries(lidos ?? {}).filter(
      ([coluna, valor]) => guardados?.[coluna] && !mesmoNaColuna(valor, guardados[coluna]),
    ),
  );
}
