import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { api } from '@/core/session/api';
import { push } from '@/core/sync/envio/push';
import { type Citado, lerOrcamento, Recusa } from '../estado/orcamento';
import { CATEGORIA_PADRAO } from '../opcoes';
import type { ComCategoria } from './banco';
import type { Clausula } from './modelos';

type Resposta<T> = { ok?: boolean; data?: T; erro?: string };

/** "ia" as its origin: written for this quote; else taken from the library. */
export type Sugestao = Clausula & { origem?: string };
export type Sugestoes = { lista: Sugestao[]; erro?: undefined } | { lista?: undefined; erro: string };

/** Never fails: it gives a sentence instead. */
export async function carregarSugestoesIa(bd: Banco, orcamento: Citado): Promise<Sugestoes> {
  await push().catch(() => undefined); // the service suggests from the lines that it has
  const orcamento_id = (await lerOrcamento(bd, orcamento).catch(() => null))?.server_id;
  if (!orcamento_id) return { erro: 'Salve e sincronize o orçamento antes de usar a IA.' };
  try {
    const pedido = { orcamento_id, ramo: (await configGet(bd, 'empresa_ramo')) ?? '' };
    const { ok, data, erro } = (await api.post<Resposta<Sugestao[]>>('/clausulas/sugerir', pedido, { leOk: true }))
      .data;
    if (ok && Array.isArray(data) && data.length > 0) return { lista: data };
    return { erro: erro || 'Não foi possível sugerir cláusulas agora.' };
  } catch {
    return { erro: 'Falha ao consultar a IA. Verifique a conexão.' };
  }
}

export async function redigirClausula(pedido: string): Promise<ComCategoria> {
  const descricao = pedido.trim();
  if (descricao.length < 5) throw new Recusa('IA', 'Descreva o que a cláusula deve cobrir.');
  const { ok, data, erro } = (
    await api.post<Resposta<Partial<ComCategoria>>>('/clausulas/redigir', { descricao }, { leOk: true })
  ).data;
  if (!ok || !data) throw new Recusa('IA', erro || 'Não foi possível criar a cláusula agora.');
  return { titulo: data.titulo ?? '', texto: data.texto ?? '', categoria: data.categoria || CATEGORIA_PADRAO };
}
