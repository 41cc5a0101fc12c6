/*
 * Reads configuration entries and their history from the service, saves single values, and sorts a
 * loaded list into titled groups. `grupoDe` picks a group by the start of the key, and `agrupar`
 * builds the display list from that choice.
 */
import { api, exigirLista } from '@/core/session/api';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { ler } from '../consultas';

export type Config = { chave: string; valor: string | null; tipo: string; descricao?: string | null };

type Historico = {
  valor_atual: string | null;
  descricao?: string | null;
  historico: { id: number; descricao: string; usuario_nome?: string | null; ip?: string | null; created_at: string }[];
};

export const buscarConfigs = async () => exigirLista((await ler<{ configs?: Config[] }>('/dev/config')).configs);
export const salvarConfig = (chave: string, valor: string | null) => api.post('/dev/config', { chave, valor });
/**
 * Encoding keeps a key with a slash or a question mark inside its one path segment.
 */
export const buscarHistorico = (chave: string) =>
  ler<Historico | null>(`/dev/config/${encodeURIComponent(chave)}/historico`);

/**
 * Order matters: the first group with a matching prefix wins. The empty prefix of 'Outros' matches
 * every key, so that group must stay last.
 */
const GRUPOS: { titulo: string; icone: NomeIcone; prefixos: string[] }[] = [
  { titulo: 'App', icone: 'cellphone', prefixos: ['app_'] },
  { titulo: 'Manutenção', icone: 'wrench-outline', prefixos: ['modo_manutencao', 'manutencao_'] },
  { titulo: 'Features', icone: 'cog-outline', prefixos: ['feature_'] },
  { titulo: 'Limites', icone: 'chart-bar', prefixos: ['limite_'] },
  { titulo: 'Suporte', icone: 'headset', prefixos: ['suporte_'] },
  { titulo: 'Outros', icone: 'lightning-bolt', prefixos: [''] },
];

const grupoDe = ({ chave }: Config) =>
  GRUPOS.find(({ prefixos }) => prefixos.some((inicio) => chave.startsWith(inicio)));

/**
 * Groups are compared by identity, which works because `grupoDe` returns the very objects of
 * `GRUPOS`. Groups left without entries are dropped.
 */
export const agrupar = (todas: Config[]) =>
  GRUPOS.map((grupo) => ({ ...grupo, configs: todas.filter((config) => grupoDe(config) === grupo) })).filter(
    ({ configs }) => configs.length > 0,
  );
