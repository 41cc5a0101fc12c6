import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { api, foiRecusado } from '@/core/session/api';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { lerPayload } from '@/core/sync/nomes/referencias';
import { fmt } from '@/ui/textos/formatos';
import {
  type Aprovacao,
  apagarAprovacaoLocal,
  lerAprovacaoLocal,
  type RespostaDoServidor,
  resolverAprovacao,
  salvarAprovacaoLocal,
} from './copias';

// Who approved a quote, when, and with which signature.

/** The kind of the queued change that carries an approval signed on this phone. */
export const APROVACAO_PRESENCIAL = 'orcamento_aprovacao_manual';

/** What the service has told this session; null for a quote without an approval. */
export const aprovacoesLembradas = new Map<number, Aprovacao | null>();

aoEncerrarSessao(() => aprovacoesLembradas.clear());

/** Too slow, too many requests: these say as little about the approval as a broken service does. */
const PASSAGEIROS = [408, 429];

async function doServidor(serverId: number): Promise<RespostaDoServidor> {
  try {
    const { data } = await api.get<{ ok?: boolean; data?: Aprovacao | null }>(`/orcamentos/${serverId}/aprovacao`);
    return data.ok ? { status: 'ok', data: data.data ?? null } : { status: 'negado' };
  } catch (erro) {
    const passageiro = isAxiosError(erro) && PASSAGEIROS.includes(erro.response?.status ?? 0);
    return { status: foiRecusado(erro) && !passageiro ? 'negado' : 'sem_rede' };
  }
}

async function naFila(bd: Banco, serverId: number): Promise<Aprovacao | null> {
  const entradas = await bd.getAllAsync<{ payload: string }>(
    'SELECT payload FROM sync_queue WHERE entidade = ? ORDER BY id DESC',
    [APROVACAO_PRESENCIAL],
  );
  const dados = entradas.map(({ payload }) => lerPayload(payload)).find((d) => Number(d.id_orcamento) === serverId);
  if (!dados) return null;
  const texto = (campo: string) => (dados[campo] ? String(dados[campo]) : null);
  return {
    nome_completo: texto('nome_assinante'),
    assinatura_img: texto('assinatura_img'),
    data: texto('data_local') ?? fmt.date(Date.now()),
  };
}

/** The quote's approval: the service's, one that waits to be sent, or this phone's copy. */
export async function consultarAprovacao(bd: Banco, serverId: number) {
  const resultado = await resolverAprovacao({
    doServidor: () => doServidor(serverId),
    naFila: () => naFila(bd, serverId),
    noAparelho: () => lerAprovacaoLocal(bd, serverId),
    salvar: (aprovacao) => salvarAprovacaoLocal(bd, serverId, aprovacao),
    apagar: () => apagarAprovacaoLocal(bd, serverId),
  });
  if (resultado.cachear) aprovacoesLembradas.set(serverId, resultado.data);
  return resultado;
}

/** A signature as the source of a picture. */
export const imagemDaAssinatura = (assinatura: string) =>
  assinatura.startsWith('data:') ? assinatura : `data:image/png;base64,${assinatura}`;
