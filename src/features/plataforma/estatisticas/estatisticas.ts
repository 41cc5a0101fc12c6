/*
 * Describes the statistics the service returns, loads them, and turns raw codes into what the
 * screen shows. The rows of each breakdown share one shape with a `total`, so the same chart
 * helpers can draw different lists.
 */
import { MESES } from '@/ui/textos/formatos';
import { ler } from '../consultas';
import { daTabela } from '../formatos';

type Totais<Campos> = (Campos & { total: number })[];

/**
 * Some amounts may come as text or null, so convert them before doing arithmetic, as the screen
 * does with `valor_total`.
 */
export type Estatisticas = {
  empresas: { ativas: number; total: number };
  usuarios: {
    ativos_7d: number;
    ativos_30d: number;
    por_plataforma: Totais<{ device_platform: string | null }>;
    por_versao: Totais<{ app_version: string }>;
    por_dispositivo: Totais<{ device_model: string }>;
  };
  orcamentos: {
    total: number;
    media_por_empresa: number | string;
    por_status: Totais<{ status: string }>;
    por_mes: Totais<{ mes: string; valor_total: number | string | null }>;
    top_empresas: Totais<{ id_empresa: number; nome: string }>;
  };
  sync: { total: number; taxa_sucesso: number | null; media_itens: number | null };
  atividade: { por_hora: Totais<{ hora: number }> };
};

export const buscarEstatisticas = () => ler<Estatisticas | null>('/dev/stats');

export const CORES = { verde: '#22c55e', amarelo: '#f59e0b', azul: '#3b82f6', vermelho: '#ef4444', cinza: '#6b7280' };

const STATUS = {
  aprovado: { rotulo: 'Aprovado', cor: CORES.verde },
  aguardando_aprovacao: { rotulo: 'Ag. aprovação', cor: CORES.amarelo },
  rascunho: { rotulo: 'Rascunho', cor: CORES.cinza },
  pendente: { rotulo: 'Pendente', cor: CORES.azul },
  recusado: { rotulo: 'Recusado', cor: CORES.vermelho },
  excluido: { rotulo: 'Excluído', cor: CORES.vermelho },
  cancelado: { rotulo: 'Cancelado', cor: CORES.vermelho },
};
/**
 * An unknown status keeps its raw code as the label and gets a grey bar.
 */
export const barraDoStatus = (status: string) => daTabela(STATUS, status) ?? { rotulo: status, cor: CORES.cinza };

/** "2025-03" is "Mar/25". */
export function mesLabel(mes: string) {
  // Months count from 1 and the array from 0: "2025-03" gives 3 - 1 = 2. An index outside the
  // array yields an empty name, leaving only "/25".
  const nome = MESES[Number(mes.slice(5, 7)) - 1] ?? '';
  return `${nome.slice(0, 1).toUpperCase()}${nome.slice(1, 3)}/${mes.slice(2, 4)}`;
}

/**
 * `sistema` must be in lower case, since only the service's value is lowered. The first matching
 * row counts, and rows with a null platform are skipped.
 */
export const usuariosDe = ({ por_plataforma }: Estatisticas['usuarios'], sistema: string) =>
  por_plataforma.find(({ device_platform }) => device_platform?.toLowerCase().includes(sistema))?.total ?? 0;
