/*
 * Reads the list of service orders from the local database, together with the counts for its tabs.
 * Counts and list are built from the same SQL conditions, so a tab's number and its rows cannot
 * drift apart where both use the same key. `carregarAcervo` runs the count, the list and the
 * technicians' colours side by side, then decides whether closed orders must be read as well. Its
 * result feeds `entradasDaLista`, which turns the rows into what is drawn.
 */
import { somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { lerCoresDosTecnicos } from '@/features/ordens/equipe/equipe';
import { SQL_OS_ABERTA } from '@/negocio/operacao/leituraDoDia';
import { sqlPendenciaAtiva } from '@/negocio/ordens/regras';
import { osEncerrada, SQL_ENCERRADAS, SQL_FECHADAS } from '@/registros/status/ordens';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';
import { type Filtros, type Ordenacao, type OsDoAcervo, proximaVisita, today } from './regras';

/**
 * Without the `coalesce` a null status would make `NOT IN` null too, and the order would drop out
 * of the open ones.
 */
const STATUS = "lower(coalesce(status, ''))";
const ABERTA = `${STATUS} NOT IN ${SQL_ENCERRADAS}`;
/**
 * Empty text counts as no date. Left as '' it would compare as earlier than today and pass for
 * late.
 */
const PREVISTA = "nullif(data_prevista, '')";

/** A tab lists what it counts: both come from here. */
const CONDICOES = {
  total: '1',
  aberta: `${STATUS} = 'aberta'`,
  agendada: `${STATUS} = 'agendada'`,
  em_andamento: `${STATUS} = 'em_andamento'`,
  concluida: `${STATUS} = 'concluida'`,
  atrasada: `${ABERTA} AND ${PREVISTA} < $hoje`,
  hoje: `${ABERTA} AND substr(data_prevista, 1, 10) = $hoje`,
  proximas: `${ABERTA} AND substr(data_prevista, 1, 10) > $hoje`,
  sem_tecnico: `${ABERTA} AND coalesce(tecnico_nome, '') = ''`,
  sem_data: `${ABERTA} AND ${PREVISTA} IS NULL`,
  atencao: `${ABERTA} AND (coalesce(${PREVISTA} < $hoje, 1) OR coalesce(tecnico_nome, '') = '')`,
};

/**
 * The keys come from `CONDICOES`, so a new condition is counted at once. In `contar`, `total()`
 * gives 0 instead of null when no row matches.
 */
export type Contagens = Record<keyof typeof CONDICOES, number>;

/**
 * The technician's tabs have keys of their own, two of them sharing a condition with the general
 * ones. `listar` places the text after an `AND` without brackets, so a condition with `OR` must
 * bring its own, as `atencao` does.
 */
const FILTROS = new Map([
  ...Object.entries(CONDICOES),
  ['meu_hoje', CONDICOES.hoje],
  ['minhas_proximas', CONDICOES.proximas],
  ['concluidas_por_mim', `${STATUS} IN ${SQL_FECHADAS}`],
]);

/**
 * By default open orders come first (`NOT` yields 0 for them), by planned date, with '9999'
 * sending the undated to their end. For closed ones the `CASE` is null, so they are ordered by the
 * last term, latest first.
 */
const ORDENACOES: Record<Ordenacao, string> = {
  padrao: `NOT ${ABERTA}, CASE WHEN ${ABERTA} THEN coalesce(${PREVISTA}, '9999') END,
    coalesce(data_conclusao, criado_em) DESC`,
  data: `coalesce(${PREVISTA}, '9999')`,
  prioridade: "CASE prioridade WHEN 'emergencial' THEN 0 WHEN 'urgente' THEN 1 ELSE 2 END, criado_em DESC",
  valor: 'valor DESC',
  cliente: "coalesce(lower(cliente_nome), 'zzz')",
};

/** The first day of a period; none for any period. */
export function periodoFilter(periodo: string, hoje = today()) {
  if (periodo === 'mes') return `${hoje.slice(0, 8)}01`;
  if (periodo === 'ano') return `${hoje.slice(0, 4)}-01-01`;
  return periodo === '30d' ? somarDias(hoje, -30) : null;
}

/** A closed order counts by its status alone, so the years behind are one line each. */
const contar = async (bd: Banco, $hoje: string) =>
  (await bd.getFirstAsync<Contagens>(
    `SELECT ${Object.entries(CONDICOES).map(([nome, condicao]) => `total(n) FILTER (WHERE ${condicao}) AS ${nome}`)}
     FROM (SELECT status, data_prevista, tecnico_nome, 1 AS n FROM os WHERE ${SQL_OS_ABERTA}
       UNION ALL SELECT status, NULL, NULL, count(*) FROM os WHERE status IN ${SQL_ENCERRADAS} AND _deleted = 0 GROUP BY status)`,
    { $hoje },
  )) as Contagens;

type Lista = {
  filtros: Filtros;
  ordem: Ordenacao;
  hoje: string;
};

/**
 * A null `$desde` or `$busca` switches its condition off, and an empty or unknown filter lists
 * everything. `$hoje IS NOT NULL` keeps the parameter in the statement for filters that do not use
 * it, since it is bound regardless.
 */
function listar(bd: Banco, { filtros, ordem, hoje }: Lista, soAbertas: boolean) {
  const { filtro, busca, periodo } = filtros;
  return bd.getAllAsync<OsDoAcervo>(
    `SELECT id, server_id, numero, titulo, status, prioridade, cliente_nome, tecnico_id, tecnico_nome, cidade, estado,
       valor, data_prevista, retorno_necessario, ${sqlPendenciaAtiva()} AS pend_ativa
     FROM os WHERE ${soAbertas ? SQL_OS_ABERTA : '_deleted = 0'} AND $hoje IS NOT NULL AND ${FILTROS.get(filtro) ?? '1'}
       AND ($desde IS NULL OR criado_em >= $desde)
       AND ($busca IS NULL OR cliente_nome GLOB $busca OR numero GLOB $busca OR titulo GLOB $busca)
     ORDER BY ${ORDENACOES[ordem]}`,
    { $hoje: hoje, $desde: periodoFilter(periodo, hoje), $busca: busca.trim() ? padraoDeBusca(busca) : null },
  );
}

/**
 * Colours are an extra: if reading them fails, the lookup returns undefined and the list still
 * loads. The technician's id is tried before the name in lower case.
 */
async function lerCores(bd: Banco) {
  const cores = await lerCoresDosTecnicos(bd).catch(() => undefined);
  return ({ tecnico_id, tecnico_nome }: OsDoAcervo) =>
    cores?.get(tecnico_id ?? 0) ?? cores?.get((tecnico_nome ?? '').toLowerCase());
}

/**
 * The counts are of all orders on this phone, whatever the filters. Closed orders that the list keeps folded away are
 * not read: `porLer` says how many they are.
 */
export async function carregarAcervo(
  bd: Banco,
  { doTecnico, comEncerradas, ...lista }: Lista & { doTecnico: boolean; comEncerradas: boolean },
) {
  const { filtros, ordem, hoje } = lista;
  // Closed orders are skipped only in the default order and with no filter set; otherwise they
  // belong to the result.
  const recolhidas = !comEncerradas && ordem === 'padrao' && !Object.values(filtros).some(Boolean);
  const [contagens, lidas, corDe] = await Promise.all([contar(bd, hoje), listar(bd, lista, recolhidas), lerCores(bd)]);
  // With nothing open, the closed ones are the list.
  const soEncerradas = recolhidas && lidas.every(({ status }) => osEncerrada(status));
  // `every` is also true for an empty list, so having no open orders leads to the second, full
  // read.
  const linhas = soEncerradas ? await listar(bd, lista, false) : lidas;
  // The total leaves out deleted orders, as the list does. With 5 orders counted and 4 open ones
  // read, 1 remains; after a full read it is 0.
  const porLer = recolhidas ? contagens.total - linhas.length : 0;
  const proxima = doTecnico ? proximaVisita(linhas, hoje) : null;
  return { hoje, ordem, contagens, linhas, porLer, corDe, proxima };
}
