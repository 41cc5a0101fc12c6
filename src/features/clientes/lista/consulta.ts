/*
 * Turns the list's criteria into SQL and reads the matching clients, and also gathers the counts
 * and filters shown above the list. The option tables hold key, label and SQL together, so the
 * chips and the query draw on the same entries. listarClientes joins one condition per criterion
 * with AND; typed or chosen values travel as parameters. resumirClientes looks at the clients not
 * deleted, regardless of the current criteria.
 */
import type { Banco } from '@/core/db/banco';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';
import type { Cliente } from '../clientes';
import { parseTags } from '../regras';

export type ClienteDaLista = Pick<
  Cliente,
  | 'id'
  | 'nome'
  | 'nome_fantasia'
  | 'tipo'
  | 'telefone'
  | 'celular'
  | 'celular_whatsapp'
  | 'whatsapp_numero'
  | 'email'
  | 'cidade'
  | 'estado'
  | 'status'
  | 'tags'
>;

/**
 * Must name the same columns as ClienteDaLista: the type given to the query is not checked against
 * its text.
 */
const COLUNAS =
  'id, nome, nome_fantasia, tipo, telefone, celular, celular_whatsapp, whatsapp_numero, email, cidade, estado, status, tags';

/**
 * The sql goes into the query text as it stands, so it must stay a fixed fragment; values from the
 * user belong in params.
 */
type Opcao = { chave: string; rotulo: string; sql: string };

/**
 * The literal keys are kept by 'as const' and become the types in Criterios. A client without a
 * status is listed among the active.
 */
export const PILULAS = [
  { chave: 'all', rotulo: 'Total', sql: '1' },
  { chave: 'ativo', rotulo: 'Ativos', sql: "(status = 'ativo' OR status IS NULL)" },
  { chave: 'novo_lead', rotulo: 'Leads', sql: "status = 'novo_lead'" },
  { chave: 'inativo', rotulo: 'Inativos', sql: "status = 'inativo'" },
] as const satisfies Opcao[];

/**
 * VIP is a tag, not a type, yet shares this choice, so it cannot be combined with PF or PJ.
 */
export const TIPOS_DA_LISTA = [
  { chave: 'all', rotulo: 'Todos', sql: '1' },
  { chave: 'pf', rotulo: 'PF', sql: "tipo = 'pf'" },
  { chave: 'pj', rotulo: 'PJ', sql: "tipo = 'pj'" },
  { chave: 'vip', rotulo: 'VIP', sql: "tags LIKE '%vip%'" },
] as const satisfies Opcao[];

/**
 * NOCASE ignores case for the plain letters A to Z only, so accented initials sort after them.
 * Clients without a city come first in the city order, sorted by name.
 */
export const ORDENS = [
  { chave: 'nome', rotulo: 'Nome A→Z', sql: 'nome COLLATE NOCASE' },
  { chave: '-nome', rotulo: 'Nome Z→A', sql: 'nome COLLATE NOCASE DESC' },
  { chave: '-criado', rotulo: 'Mais recentes', sql: 'criado_em DESC' },
  { chave: 'cidade', rotulo: 'Cidade', sql: 'cidade COLLATE NOCASE, nome COLLATE NOCASE' },
] as const satisfies Opcao[];

const sqlDe = (opcoes: readonly Opcao[], escolhida: string) => opcoes.find(({ chave }) => chave === escolhida)?.sql;

export type Ordem = (typeof ORDENS)[number]['chave'];

/**
 * For 'periodo' the value is a key of PERIODOS; for the others it is a value taken from the
 * clients.
 */
type FiltroRapido = { campo: 'periodo' | 'origem' | 'uf' | 'tag'; valor: string };

export type Criterios = {
  busca: string;
  status: (typeof PILULAS)[number]['chave'];
  tipo: (typeof TIPOS_DA_LISTA)[number]['chave'];
  /**
   * A single quick filter at a time: a new one replaces the last.
   */
  rapido: FiltroRapido | null;
  ordem: Ordem;
};

/**
 * Leaves out the order, so clearing the filters does not change the sorting.
 */
export const SEM_FILTROS = { busca: '', status: 'all', tipo: 'all', rapido: null } satisfies Partial<Criterios>;

export const temFiltro = ({ busca, status, tipo, rapido }: Criterios) =>
  busca.trim() !== '' || status !== 'all' || tipo !== 'all' || rapido !== null;

/** Days are the user's own; the ends of a past period leave out its last fraction of a second. */
const PERIODOS: Readonly<Record<string, { rotulo: string; limites: (agora: Date) => [Date, Date] } | undefined>> = {
  hoje: { rotulo: 'Hoje', limites: (agora) => [inicioDoDia(agora, 0), agora] },
  ontem: { rotulo: 'Ontem', limites: (agora) => [inicioDoDia(agora, -1), umSegundoAntes(inicioDoDia(agora, 0))] },
  mes: { rotulo: 'Mês atual', limites: (agora) => [inicioDoMes(agora, 0), agora] },
  mes_passado: {
    rotulo: 'Mês passado',
    // On 10 May this runs from 1 April 00:00:00 to 30 April 23:59:59. BETWEEN includes both ends,
    // hence the step back from 1 May.
    limites: (agora) => [inicioDoMes(agora, -1), umSegundoAntes(inicioDoMes(agora, 0))],
  },
};
/**
 * Date carries over: day 0 becomes the last day of the month before, so yesterday works on the 1st
 * too.
 */
const inicioDoDia = (data: Date, dias: number) => new Date(data.getFullYear(), data.getMonth(), data.getDate() + dias);
/**
 * Month -1 becomes December of the year before.
 */
const inicioDoMes = (data: Date, meses: number) => new Date(data.getFullYear(), data.getMonth() + meses, 1);
const umSegundoAntes = (data: Date) => new Date(data.getTime() - 1000);

export function rotuloDoFiltro({ campo, valor }: FiltroRapido): string {
  if (campo === 'periodo') return PERIODOS[valor]?.rotulo ?? valor;
  if (campo === 'origem') return `origem: ${valor}`;
  return campo === 'uf' ? valor.toUpperCase() : `#${valor}`;
}

/**
 * params must have one value for each ? in sql, in the same order.
 */
type Condicao = { sql: string; params: string[] };

/**
 * A condition that is always true, so that an unused filter can still be joined with AND.
 */
const SEMPRE: Condicao = { sql: '1', params: [] };

function condicaoRapida(filtro: FiltroRapido | null, agora: Date): Condicao {
  if (!filtro) return SEMPRE;
  const { campo, valor } = filtro;
  if (campo === 'periodo') {
    const limites = PERIODOS[valor]?.limites(agora) ?? [];
    // ISO texts in UTC sort by time, so BETWEEN can compare them as strings as long as criado_em
    // is stored in that form.
    return { sql: 'criado_em BETWEEN ? AND ?', params: limites.map((limite) => limite.toISOString()) };
  }
  // Looks for the tag anywhere in the stored text, which serves a JSON list and plain text alike.
  if (campo === 'tag') return { sql: 'tags LIKE ?', params: [`%${valor}%`] };
  return { sql: `${campo === 'uf' ? 'estado' : 'origem'} = ?`, params: [valor] };
}

/**
 * The trade name is not searched. cpf_cnpj is, though the list does not read it.
 */
const BUSCADAS = ['nome', 'cpf_cnpj', 'telefone', 'celular', 'email'];

function condicaoDaBusca(busca: string): Condicao {
  const texto = busca.trim();
  if (!texto) return SEMPRE;
  // The parentheses keep the ORs together, so the other filters apply whichever column matches.
  // The pattern is repeated once per column.
  return {
    sql: `(${BUSCADAS.map((coluna) => `${coluna} GLOB ?`).join(' OR ')})`,
    params: BUSCADAS.map(() => padraoDeBusca(texto)),
  };
}

/** No list holds more. */
export const MAXIMO = 300;

/** Enough for the first two screens. After a start each further client costs a read from the phone's storage. */
export const PRIMEIROS = 20;

/** The clients that meet the criteria, up to a limit, and how many the whole list holds. */
export async function listarClientes(
  bd: Banco,
  { busca, status, tipo, rapido, ordem }: Criterios,
  limite = MAXIMO,
  agora = new Date(),
): Promise<{ clientes: ClienteDaLista[]; total: number }> {
  const doFiltro = condicaoRapida(rapido, agora);
  const daBusca = condicaoDaBusca(busca);
  // The quick filter's condition must stay ahead of the search's, because params are bound by
  // position in that same order.
  const condicoes = ['_deleted = 0', sqlDe(PILULAS, status), doFiltro.sql, sqlDe(TIPOS_DA_LISTA, tipo), daBusca.sql];
  const origem = `FROM clientes WHERE ${condicoes.join(' AND ')}`;
  const params = [...doFiltro.params, ...daBusca.params];
  const clientes = await bd.getAllAsync<ClienteDaLista>(
    `SELECT ${COLUNAS} ${origem} ORDER BY ${sqlDe(ORDENS, ordem)} LIMIT ${limite}`,
    params,
  );
  // A list shorter than its limit is complete, and so is its own total: 12 found with a limit of
  // 20 means 12. At MAXIMO the total is by definition what was read.
  if (clientes.length < limite || limite === MAXIMO) return { clientes, total: clientes.length };
  // The inner LIMIT caps the count: 1000 matches give 300, the number the full list would show.
  const todos = await bd.getFirstAsync<{ total: number }>(
    `SELECT count(*) AS total FROM (SELECT 1 ${origem} LIMIT ${MAXIMO})`,
    params,
  );
  return { clientes, total: todos?.total ?? clientes.length };
}

/** What clients can be told apart by. */
type Marcas = Pick<Cliente, 'tipo' | 'origem' | 'estado' | 'tags'>;

/** What stands above the list: how many clients there are, and what they can be filtered by. */
export async function resumirClientes(bd: Banco) {
  // The status serves as both value and column name, so it must be a valid SQL name. CASE gives
  // NULL for the other statuses, and count skips those.
  const contar = (status: string) => `count(CASE status WHEN '${status}' THEN 1 END) AS ${status}`;
  const contagem = await bd.getFirstAsync<Record<(typeof PILULAS)[number]['chave'], number>>(
    `SELECT count(*) AS 'all', ${['ativo', 'novo_lead', 'inativo'].map(contar)} FROM clientes WHERE _deleted = 0`,
  );
  // DISTINCT returns each combination once, so clients with the same marks are handled together.
  const marcas = await bd.getAllAsync<Marcas>(
    'SELECT DISTINCT tipo, origem, estado, tags FROM clientes WHERE _deleted = 0',
  );
  // Keyed by field and value: repeats collapse into their first position, while an origin and a
  // state with the same text stay apart.
  const proprios = new Map<string, FiltroRapido>();
  for (const { origem, estado, tags } of marcas) {
    const filtros: { campo: FiltroRapido['campo']; valor: string | null }[] = [
      { campo: 'origem', valor: origem },
      { campo: 'uf', valor: estado },
      ...parseTags(tags).map((valor) => ({ campo: 'tag' as const, valor })),
    ];
    // Null and empty values offer no filter.
    for (const { campo, valor } of filtros) if (valor) proprios.set(`${campo} ${valor}`, { campo, valor });
  }
  const periodos = Object.keys(PERIODOS).map((valor): FiltroRapido => ({ campo: 'periodo', valor }));
  // variosTipos ignores clients without a type, so 'pf' beside null still counts as one.
  return {
    contagem: contagem ?? { all: 0, ativo: 0, novo_lead: 0, inativo: 0 },
    variosTipos: new Set(marcas.map(({ tipo }) => tipo).filter(Boolean)).size > 1,
    /** Without anything of the clients' own there is nothing to filter by. */
    rapidos: proprios.size > 0 ? [...periodos, ...proprios.values()] : [],
  };
}

export type Resumo = Awaited<ReturnType<typeof resumirClientes>>;
