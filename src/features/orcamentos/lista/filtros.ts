import { paraMs, somarDias } from '@/core/datas';
import { EXCLUIDO, type FaseDoOrcamento } from '@/registros/status/orcamentos';
import { juntar } from '@/ui/textos/formatos';
import { contem } from '@/ui/textos/semAcento';
import type { LinhaDaLista } from './consulta';
import { CORES, estaAberto, faseNaLista, isVencido, tipoInfo } from './situacao';

export const SEGMENTOS = [
  { key: 'all', label: 'Todos', contador: 'total' },
  { key: 'abertos', label: 'Abertos', contador: 'abertos' },
  { key: 'aprovado', label: 'Aprovados', contador: 'aprovado' },
] as const;

export const STATUS = [
  { key: 'rascunho', label: 'Rascunho', cor: CORES.rascunho },
  { key: 'aguardando_aprovacao', label: 'Aguardando', cor: CORES.aguardando },
  { key: 'aprovado', label: 'Aprovado', cor: CORES.aprovado },
  { key: 'reprovado', label: 'Reprovado', cor: CORES.reprovado },
  { key: 'vencido', label: 'Vencidos', cor: CORES.vencido },
  { key: 'cancelado', label: 'Cancelado', cor: CORES.reprovado },
] as const;

export const PERIODOS = [
  { key: 'todos', label: 'Todos os períodos' },
  { key: 'mes', label: 'Este mês' },
  { key: '30dias', label: 'Últimos 30 dias' },
  { key: 'ano', label: 'Este ano' },
] as const;

export type Filtros = {
  busca: string;
  status: (typeof SEGMENTOS | typeof STATUS)[number]['key'];
  periodo: (typeof PERIODOS)[number]['key'];
  categoria: string;
  tipo: string;
};

export const SEM_FILTROS: Filtros = { busca: '', status: 'all', periodo: 'todos', categoria: '', tipo: '' };

type Teste = (linha: LinhaDaLista, hoje: string) => boolean;

const em =
  (...fases: FaseDoOrcamento[]): Teste =>
  ({ status }) =>
    fases.some((fase) => fase === faseNaLista(status));

const DO_STATUS: Readonly<Record<Filtros['status'], Teste>> = {
  all: () => true,
  abertos: ({ status }) => status !== EXCLUIDO && estaAberto({ status }),
  rascunho: em('rascunho', 'enviado'),
  aguardando_aprovacao: em('aguardando'),
  aprovado: em('aprovado'),
  reprovado: em('reprovado'),
  vencido: isVencido,
  cancelado: em('cancelado'),
};

/** Local midnight of the period's first day. */
function inicioDoPeriodo(periodo: Filtros['periodo'], hoje: string) {
  const dias = {
    todos: null,
    mes: `${hoje.slice(0, 7)}-01`,
    ano: `${hoje.slice(0, 4)}-01-01`,
    '30dias': somarDias(hoje, -30),
  };
  return paraMs(dias[periodo]) ?? Number.NEGATIVE_INFINITY;
}

export function filtrar(linhas: readonly LinhaDaLista[], filtros: Filtros, hoje: string): LinhaDaLista[] {
  const { status, categoria, tipo } = filtros;
  const desde = inicioDoPeriodo(filtros.periodo, hoje);
  const busca = filtros.busca.trim() && filtros.busca;
  const acha = (texto: string | null) => contem(texto, busca);
  return linhas.filter(
    (linha) =>
      DO_STATUS[status](linha, hoje) &&
      linha.criadoMs >= desde &&
      (!categoria || linha.categoria === categoria) &&
      (!tipo || linha.tipo_servico === tipo) &&
      (!busca || acha(linha.cliente_nome) || acha(linha.numero) || acha(linha.referencia)),
  );
}

/** Those that only the sheet shows. */
export const quantosNaFolha = ({ status, tipo, categoria, periodo }: Filtros) =>
  [!SEGMENTOS.some(({ key }) => key === status), tipo, categoria, periodo !== 'todos'].filter(Boolean).length;

export const haFiltro = (filtros: Filtros) =>
  Boolean(filtros.busca.trim()) || filtros.status !== 'all' || quantosNaFolha(filtros) > 0;

export const resumoDosFiltros = ({ status, tipo, categoria, periodo }: Filtros) =>
  juntar([
    status !== 'all' && [...SEGMENTOS, ...STATUS].find(({ key }) => key === status)?.label,
    tipoInfo(tipo)?.label,
    categoria,
    periodo !== 'todos' && PERIODOS.find(({ key }) => key === periodo)?.label,
  ]);
