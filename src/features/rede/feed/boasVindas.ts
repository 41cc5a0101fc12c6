import { api } from '@/core/session/api';
import { posicaoAtual } from '@/platform/localizacao';
import type { Pessoa } from '../pessoas/pessoas';

export const MAXIMO_DE_AREAS = 8;

export type Regiao = { cidade?: string | null; estado?: string | null };

export type BoasVindas = Regiao & {
  sugerir?: boolean;
  nome: string;
  foto_url?: string | null;
  especialidades?: (string | number)[] | null;
  opcoes?: { id: string | number; rotulo: string }[];
  sugestoes?: Pessoa[];
};

export const buscarBoasVindas = async () => (await api.get<BoasVindas>('/rede/onboarding')).data;

const SEM_LOCALIZACAO = 'Não foi possível obter a localização agora. Confira se o GPS está ligado.';
const SEM_PERMISSAO = 'Sem permissão de localização. Você pode informar a cidade depois, em Editar perfil.';

/** The phone's town, or why it is not known. Two decimals of the position leave the phone: about a kilometre. */
export async function localizarRegiao(): Promise<Regiao | string> {
  const posicao = await posicaoAtual();
  if (!posicao.ok) return posicao.motivo === 'permissao' ? SEM_PERMISSAO : SEM_LOCALIZACAO;
  try {
    const params = { lat: posicao.lat.toFixed(2), lng: posicao.lng.toFixed(2) };
    const { ok, endereco } = (await api.get<{ ok?: boolean; endereco?: Regiao }>('/geo/reverso', { params })).data;
    if (!ok || !endereco?.cidade) return 'Não foi possível identificar a cidade. Tente de novo.';
    return { cidade: endereco.cidade, estado: endereco.estado };
  } catch {
    return SEM_LOCALIZACAO;
  }
}

export function concluirBoasVindas({ cidade, estado, especialidades }: BoasVindas) {
  const uf = estado?.trim().toUpperCase();
  return api.post('/rede/onboarding', {
    cidade: cidade?.trim() || undefined,
    estado: uf?.length === 2 ? uf : undefined,
    especialidades: especialidades?.length ? especialidades : undefined,
  });
}
