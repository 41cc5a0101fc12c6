import { temCoordenada } from '@/core/distancias';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { lerCoordenada } from '../marcadores';
import type { PedidoPlanejamento, PontoRota, RespostaPlanoRota } from './plano';

const DEMORADO = { timeout: 65_000 };

const SEM_PLANO = new Map<unknown, string>([
  ['selecione_tecnico', 'Selecione um técnico para separar as rotas.'],
  ['equipes_diferentes', 'As paradas pertencem a equipes diferentes. Selecione um técnico.'],
  ['sem_paradas', 'Não há paradas para esse dia.'],
  ['sem_chave', 'O serviço de mapas não está configurado.'],
  ['google_indisponivel', 'O serviço de mapas não respondeu.'],
]);

const mensagemDe = (erro: unknown) => (erro instanceof Error ? erro.message : '');

export async function planejarRota(pedido: PedidoPlanejamento) {
  const { data } = await api.post<RespostaPlanoRota>('/rota-dia/planejar', pedido, { ...DEMORADO, leOk: true });
  if (!data.ok) throw new Error(SEM_PLANO.get(data.erro) ?? (data.erro || 'Não foi possível calcular.'));
  return data;
}

export function porQueNaoCalculou(erro: unknown) {
  const { corpo } = lerRecusa<{ erros?: Record<string, string | string[]> }>(erro);
  const queixas = Object.values(corpo?.erros ?? {})
    .flat()
    .join('\n');
  return SEM_PLANO.get(corpo?.erro) ?? (queixas || mensagemDe(erro) || 'Confira sua conexão e tente novamente.');
}

/** Saves the suggested order, under the lunch and the rule with which it was shown. */
export async function aplicarPlano(pedido: PedidoPlanejamento, plano: RespostaPlanoRota, aceitos: readonly string[]) {
  const corpo = {
    ...pedido,
    rigor: plano.rigor?.efetivo,
    almoco: { ...pedido.almoco, inicio: plano.almoco?.inicio, duracao_min: plano.almoco?.duracao_min },
    otimizar: false,
    versao_paradas: plano.versao_paradas,
    ordem: plano.sugerida?.ordem,
    confirmar: true,
    confirmar_atrasos: aceitos,
  };
  const { data } = await api.post<{ ok?: boolean }>('/rota-dia/planejar/aplicar', corpo, { ...DEMORADO, leOk: true });
  if (!data.ok) throw new Error('Não foi possível aplicar.');
}

const NAO_APLICADO = new Map<unknown, string>([
  [
    'migracao_pendente',
    'O servidor precisa da atualização do banco para salvar sequências. A prévia não alterou seus atendimentos.',
  ],
  [
    'atrasos_nao_confirmados',
    'O recálculo encontrou atrasos que precisam de nova confirmação. Calcule uma nova prévia.',
  ],
  ['inviavel', 'A sequência não respeita a regra de horários escolhida.'],
]);

export function porQueNaoAplicou(erro: unknown) {
  const { status, corpo } = lerRecusa(erro);
  if (status === 409) return 'Os atendimentos mudaram. Calcule uma nova prévia.';
  const outra = status === 403 ? 'Você não tem permissão para alterar os horários.' : mensagemDe(erro);
  return NAO_APLICADO.get(corpo?.erro) ?? (outra || 'Confira a conexão e tente novamente.');
}

export type Sugestao = { place_id: string; texto: string; principal?: string; secundario?: string };

/** One token covers the suggestions of a search and the place that ends it. */
type Busca = { session_token: string | undefined; signal: AbortSignal };

export async function buscarSugestoes(q: string, { session_token, signal }: Busca) {
  const { data } = await api.get<{ ok?: boolean; sugestoes?: Sugestao[] }>('/geo/sugestoes', {
    params: { q, session_token },
    timeout: 8000,
    signal,
  });
  if (!data.ok) throw new Error('A busca não foi aceita.');
  return (data.sugestoes ?? []).slice(0, 5);
}

export async function buscarLugar({ place_id, texto }: Sugestao, { session_token, signal }: Busca): Promise<PontoRota> {
  const { data } = await api.get<{ ok?: boolean; detalhes?: { lat?: unknown; lng?: unknown; rotulo?: string } }>(
    '/geo/lugar',
    {
      params: { place_id, session_token },
      timeout: 8000,
      signal,
    },
  );
  const ponto = lerCoordenada(data.detalhes?.lat, data.detalhes?.lng);
  if (!data.ok || !temCoordenada(ponto)) throw new Error('O lugar não tem posição.');
  return { ...ponto, rotulo: data.detalhes?.rotulo || texto };
}
