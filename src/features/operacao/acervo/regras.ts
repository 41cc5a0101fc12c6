/*
 * Holds the rules that decide how service orders are named, coloured, grouped and listed, without
 * touching the database or the screen. Rows read by `carregarAcervo` go into `entradasDaLista`,
 * which in the default order groups them by day and flattens the groups into headings, rows and a
 * closing fold line. The tab, period and order tables give the screen its options, and their keys
 * are what the SQL in `acervo` looks up. Days are compared as ISO text throughout, so year, month
 * and day must stay zero-padded and in that order.
 */
import { diaCivilISO, meioDia, somarDias } from '@/core/datas';
import { DIAS_DA_SEMANA } from '@/negocio/agenda/horariosLivres';
import { rotuloDe } from '@/negocio/ordens/regras';
import { osEncerrada, SITUACOES_DA_OS, STATUS_OS } from '@/registros/status/ordens';
import { doStatus } from '@/registros/status/tabela';
import { comMaiuscula, juntar, MESES } from '@/ui/textos/formatos';

export { iniciais as iniciaisDe } from '@/ui/textos/nomes';

type Talvez = string | null | undefined;

/**
 * Mirrors the columns selected by `listar` in `acervo`; a field added here must be added to that
 * query too, since the type alone does not fetch it.
 */
export type OsDoAcervo = Record<
  | 'numero'
  | 'titulo'
  | 'status'
  | 'prioridade'
  | 'cliente_nome'
  | 'tecnico_nome'
  | 'cidade'
  | 'estado'
  | 'data_prevista',
  string | null
> &
  Record<'server_id' | 'tecnico_id' | 'valor' | 'retorno_necessario' | 'pend_ativa', number | null> & { id: number };

export const CORES = { ambar: '#b45309', vermelho: '#dc2626', ciano: '#0891b2' } as const;

/**
 * An empty status is shown as `aberta`. One that the table does not know keeps its raw text, in
 * grey, instead of vanishing from the row.
 */
export function situacaoDe({ status }: OsDoAcervo) {
  const situacao = doStatus(STATUS_OS, status || 'aberta');
  return { rotulo: situacao?.label ?? status ?? '', cor: situacao?.cor ?? '#64748b' };
}

/**
 * Each `key` is a filter in `acervo` and each `conta` a count there. The empty key matches no
 * filter and therefore lists everything.
 */
export const ABAS_DA_GESTAO = [
  { key: '', label: 'Todas', conta: 'total' },
  { key: 'hoje', label: 'Hoje', conta: 'hoje' },
  { key: 'atrasada', label: 'Atrasadas', conta: 'atrasada' },
  { key: 'sem_tecnico', label: 'Sem técnico', conta: 'sem_tecnico' },
  { key: 'sem_data', label: 'Sem agenda', conta: 'sem_data' },
  { key: 'aberta', label: 'Abertas', conta: 'aberta' },
  { key: 'agendada', label: 'Agendadas', conta: 'agendada' },
  { key: 'em_andamento', label: 'Em andamento', conta: 'em_andamento' },
  { key: 'concluida', label: 'Concluídas', conta: 'concluida' },
] as const;

export const ABAS_DO_TECNICO = [
  { key: 'meu_hoje', label: 'Hoje', conta: 'hoje' },
  { key: 'minhas_proximas', label: 'Próximas', conta: 'proximas' },
  { key: 'em_andamento', label: 'Em andamento', conta: 'em_andamento' },
  { key: 'concluidas_por_mim', label: 'Concluídas', conta: 'concluida' },
] as const;

export const PERIODOS = [
  { key: '', label: 'Qualquer período' },
  { key: 'mes', label: 'Este mês' },
  { key: '30d', label: 'Últimos 30 dias' },
  { key: 'ano', label: 'Este ano' },
] as const;

/**
 * `Ordenacao` is derived from these keys, and `ORDENACOES` is a record over it, so a new entry
 * does not compile until it has its SQL.
 */
export const ORDENS = [
  { key: 'padrao', label: 'O que fazer primeiro' },
  { key: 'data', label: 'Data do atendimento' },
  { key: 'prioridade', label: 'Prioridade' },
  { key: 'valor', label: 'Valor' },
  { key: 'cliente', label: 'Cliente (A–Z)' },
] as const;

export type Filtros = { filtro: string; busca: string; periodo: string };
export type Ordenacao = (typeof ORDENS)[number]['key'];

export const today = () => diaCivilISO();

/** The planned date is local and compared as text: any hour of today is not yet late. */
export const isAtrasada = ({ data_prevista, status }: Pick<OsDoAcervo, 'data_prevista' | 'status'>, hoje = today()) =>
  !!data_prevista && data_prevista < hoje && !osEncerrada(status);

/**
 * Cuts "2025-03-12T14:00:00" to "2025-03-12"; without a date the result is '', which callers must
 * tell apart from a day.
 */
export const diaPrevisto = ({ data_prevista }: Pick<OsDoAcervo, 'data_prevista'>) => (data_prevista ?? '').slice(0, 10);

/** The first one from today on, else the oldest of the late ones. */
export function proximaVisita(linhas: readonly OsDoAcervo[], hoje: string) {
  // `filter` returns a new array, so the sort leaves the caller's list in its order.
  const marcadas = linhas
    .filter(({ data_prevista, status }) => data_prevista && !osEncerrada(status))
    .sort((a, b) => String(a.data_prevista).localeCompare(String(b.data_prevista)));
  // The list runs from oldest to newest, so the first match is the nearest visit and `marcadas[0]`
  // the one longest overdue. With no dated open order the result is null.
  return marcadas.find((os) => diaPrevisto(os) >= hoje) ?? marcadas[0] ?? null;
}

export type GrupoDoDia = {
  chave: string;
  titulo: string;
  sub: string;
  tom: 'alerta' | 'neutro' | 'normal';
  num?: string;
  itens: OsDoAcervo[];
};

/**
 * `chave` is 'sem', 'atr' or an ISO day; the first two must return before the key is parsed as a
 * date.
 */
function novoGrupo(chave: string, hoje: string): GrupoDoDia {
  if (chave === 'sem') return { chave, titulo: 'Sem data', sub: 'Ainda sem agendamento', tom: 'neutro', itens: [] };
  if (chave === 'atr')
    return { chave, titulo: 'Atrasadas', sub: 'A data prevista já passou', tom: 'alerta', itens: [] };
  const data = meioDia(chave);
  const semana = DIAS_DA_SEMANA[data.getDay()] ?? '';
  const ano = chave.slice(0, 4);
  // The year appears only when it is not the current one: on 2025-03-12, the key 2026-01-05 gives
  // "janeiro de 2026", while a day of this month gives "março".
  const mes = juntar([MESES[data.getMonth()], !hoje.startsWith(ano) && ano], ' de ');
  const perto = chave === hoje ? 'Hoje' : chave === somarDias(hoje, 1) ? 'Amanhã' : null;
  return {
    chave,
    titulo: perto ?? comMaiuscula(semana),
    sub: perto ? `${semana}, ${mes}` : mes,
    tom: 'normal',
    num: String(data.getDate()),
    itens: [],
  };
}

/** The late orders, each day's, and those without a date; the closed ones apart. */
export function agruparPorDia(linhas: readonly OsDoAcervo[], hoje: string) {
  const grupos = new Map<string, GrupoDoDia>();
  for (const os of linhas.filter(({ status }) => !osEncerrada(status))) {
    const dia = diaPrevisto(os);
    // The empty day has to be tested first, because '' is less than any date and would land among
    // the late ones.
    const chave = !dia ? 'sem' : dia < hoje ? 'atr' : dia;
    const grupo = grupos.get(chave) ?? novoGrupo(chave, hoje);
    grupo.itens.push(os);
    grupos.set(chave, grupo);
  }
  // As text, '0' sorts before any day that starts with "2", and 'sem' after the digits, which puts
  // late orders on top and undated ones last.
  const lugar = ({ chave }: GrupoDoDia) => (chave === 'atr' ? '0' : chave);
  return {
    grupos: [...grupos.values()].sort((a, b) => lugar(a).localeCompare(lugar(b))),
    encerradas: linhas.filter(({ status }) => osEncerrada(status)),
  };
}

/**
 * The variants have no tag: a reader tells them apart by which of `os`, `dia` or `encerradas` is
 * present. `key` identifies the entry in the list.
 */
export type Entrada = { key: string } & (
  | { os: OsDoAcervo; primeiro: boolean }
  | { dia: GrupoDoDia }
  | { encerradas: number }
);

type ListaLida = {
  linhas: readonly OsDoAcervo[];
  ordem: Ordenacao;
  hoje: string;
  /** Closed orders that were counted and not read. */
  porLer: number;
};

/** What the list draws. Closed orders fold away only where there are open ones. */
export function entradasDaLista({ linhas, ordem, hoje, porLer }: ListaLida, comEncerradas: boolean) {
  // `primeiro` restarts with each block, so the row under a day heading has no line above it.
  const bloco = (ordens: readonly OsDoAcervo[]) =>
    ordens.map((os, i): Entrada => ({ key: `os-${os.id}`, os, primeiro: i === 0 }));
  // In any other order day headings would break the sorting, so the rows stay flat and closed
  // orders remain among them.
  if (ordem !== 'padrao') return bloco(linhas);
  const { grupos, encerradas } = agruparPorDia(linhas, hoje);
  if (grupos.length === 0) return bloco(encerradas);
  const abertas = grupos.flatMap((dia): Entrada[] => [{ key: `dia-${dia.chave}`, dia }, ...bloco(dia.itens)]);
  // Adds the closed orders at hand to those only counted. With 4 open rows read and `porLer` 1,
  // the fold line says 1 even though there is nothing to unfold yet.
  const quantas = encerradas.length + porLer;
  if (quantas === 0) return abertas;
  return abertas.concat({ key: 'encerradas', encerradas: quantas }, comEncerradas ? bloco(encerradas) : []);
}

/**
 * Filter keys are looked up in the statuses and both sets of tabs, as either kind can be active.
 * Parts that are not set are empty and drop out of the sentence.
 */
export const filtrosAtivosTexto = ({ filtro, periodo, busca }: Filtros) =>
  `Você está vendo só: ${juntar([
    filtro && rotuloDe([...SITUACOES_DA_OS, ...ABAS_DA_GESTAO, ...ABAS_DO_TECNICO], filtro),
    periodo && rotuloDe(PERIODOS, periodo).toLowerCase(),
    busca.trim() && `busca "${busca.trim()}"`,
  ])}.`;

const PARTICULAS = ['de', 'da', 'do', 'das', 'dos', 'e'];

/** "JOÃO DA SILVA" reads "João da Silva"; a name typed in both cases stays as it is. */
export function nomeProprio(texto: Talvez) {
  const nome = (texto ?? '').trim();
  // Differing from both its lower and its upper case means the name has mixed letters and was
  // typed with care for them.
  if (nome !== nome.toLowerCase() && nome !== nome.toUpperCase()) return nome;
  // Splitting on runs of blanks also removes doubled spaces inside the name.
  const palavras = nome.toLowerCase().split(/\s+/);
  return palavras
    .map((palavra, i) => (i > 0 && PARTICULAS.includes(palavra) ? palavra : comMaiuscula(palavra)))
    .join(' ');
}

/**
 * The dash is required, so a title such as "OS 12" is not stripped to its number.
 */
export const tituloServico = (texto: Talvez) => (texto ?? '').replace(/^\s*OS\s*[-–—]\s*/i, '').trim() || 'Sem título';

/**
 * Gives at most one mark for priority and one for an active pending matter, where a needed return
 * replaces the general word. A return without an active pending matter shows nothing.
 */
export const marcasDe = ({ prioridade, pend_ativa, retorno_necessario }: OsDoAcervo) =>
  juntar(
    [
      prioridade === 'emergencial' ? 'emergência' : prioridade === 'urgente' && 'urgente',
      !!pend_ativa && (retorno_necessario ? 'retorno' : 'pendência'),
    ],
    ', ',
  );
