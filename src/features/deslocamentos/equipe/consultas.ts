import { api } from '@/core/session/api';

type Texto = string | null;
type Grau = number | string | null;

/** Ids are the service's. */
export type Viajante = { id_apontamento: number; id_os: number; rumo?: number | null } & Partial<
  Record<'os_numero' | 'tecnico_nome' | 'cliente_nome' | 'inicio' | 'ultima_em', Texto> &
    Record<'ultima_lat' | 'ultima_lng' | 'destino_lat' | 'destino_lng', Grau>
>;

export type Membro = {
  id_tecnico: number;
  nome: string;
  estado: string;
  estado_txt: string;
  os_id?: number | null;
  idade_min?: number | null;
  /** There is a position, too old to be shown. */
  desatualizada?: boolean;
} & Partial<Record<'os_numero' | 'cliente_nome', Texto> & Record<'lat' | 'lng', Grau>>;

export async function buscarEquipe() {
  const { data } = await api.get<{ ok?: boolean; ativos?: Viajante[]; equipe?: Membro[] }>('/deslocamentos/equipe');
  if (!data.ok) throw new Error('O servidor não informou a equipe.');
  return { ativos: data.ativos ?? [], equipe: data.equipe ?? [] };
}
