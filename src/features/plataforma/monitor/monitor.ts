import { ler, lerPagina } from '../consultas';

type Contagem = Record<'batches' | 'total' | 'ok' | 'erros', number>;
type Empresa = { empresa_id: number; empresa_nome: string; total_items: number };

export type EstatisticasDeSync = {
  hoje: Contagem;
  semana: Contagem;
  por_hora: { hora: string; items: number; erros: number }[];
  top_erros: (Empresa & { total_erros: number })[];
  top_ativas: (Empresa & { batches: number })[];
};

/** The changes that one phone sent at once. */
export type LoteDeSync = {
  id: number;
  created_at: string;
  ok_count: number;
  erro_count: number;
  erros?: { entity: string; operation: string; objeto_id?: number | string | null; erro: string }[] | null;
};

export type LogDeSync = LoteDeSync &
  Partial<Record<'empresa_nome' | 'usuario_nome' | 'app_version' | 'ip', string | null>> & { empresa_id: number };

export const buscarEstatisticasDeSync = () => ler<EstatisticasDeSync>('/dev/sync/stats');
export const buscarLogs = (apenasErros: boolean, pagina: number) =>
  lerPagina<LogDeSync>('/dev/sync/logs', pagina, { apenas_erros: apenasErros ? '1' : undefined });

/** Per cent with one decimal. Rounded in whole numbers, where a half is exactly a half. */
export const taxaDeErro = (erros: number, total: number) =>
  (total > 0 ? Math.floor((erros * 2000 + total) / (2 * total)) / 10 : 0).toFixed(1);

/** A gauge of eight cells. */
export const medidor = (valor: number, escala: number) =>
  '█'.repeat(Math.round((8 * valor) / Math.max(1, escala))).padEnd(8, '░');
