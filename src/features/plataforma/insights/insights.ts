import { plural } from '@/ui/textos/formatos';
import { ler } from '../consultas';

export type Insight = { tipo: string; icone: string; titulo: string; descricao: string; categoria: string };

export const buscarInsights = () =>
  ler<{ insights: Insight[]; total: number; gerado_em: string } | null>('/dev/insights');

export const TIPOS = {
  critico: { label: 'Crítico', tom: '#ef4444' },
  aviso: { label: 'Atenção', tom: '#f59e0b' },
  sucesso: { label: 'Bom', tom: '#22c55e' },
  info: { label: 'Info', tom: '#3b82f6' },
};

export const AREAS = {
  plataforma: 'Plataforma',
  financeiro: 'Financeiro',
  orcamentos: 'Orçamentos',
  usuarios: 'Usuários',
  sync: 'Sync',
};

export const contar = (insights: Insight[], qual: string) => insights.filter(({ tipo }) => tipo === qual).length;

/** The gravest kind decides. */
export function resumir(insights: Insight[]) {
  const criticos = contar(insights, 'critico');
  const avisos = contar(insights, 'aviso');
  if (criticos > 0)
    return { sinal: '🚨', titulo: plural(criticos, 'alerta crítico', 'alertas críticos'), cor: TIPOS.critico.tom };
  if (avisos > 0)
    return { sinal: '⚠️', titulo: plural(avisos, 'aviso encontrado', 'avisos encontrados'), cor: TIPOS.aviso.tom };
  return { sinal: '✅', titulo: 'Plataforma sem problemas críticos', cor: TIPOS.sucesso.tom };
}
