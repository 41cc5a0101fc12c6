import { paraData } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { api, exigirLista } from '@/core/session/api';
import { semResposta } from '@/core/session/recusa';
import { aoEncerrarSessao } from '@/core/session/sessao';

// A quote's log lives at the service; the phone gets a copy with each pull.

export type Interacao = {
  id: number;
  tipo: string;
  descricao: string;
  usuario_nome: string | null;
  created_at: string | null;
};

export const TIPOS_DE_INTERACAO = [
  { key: 'nota', label: 'Nota', marca: '📝' },
  { key: 'ligacao', label: 'Ligação', marca: '📞' },
  { key: 'whatsapp', label: 'WhatsApp', marca: '💬' },
  { key: 'email', label: 'E-mail', marca: '📧' },
  { key: 'visita', label: 'Visita', marca: '🚗' },
  { key: 'reuniao', label: 'Reunião', marca: '🤝' },
];

/** The phone's copy, the newest first. */
export const interacoesGuardadas = (bd: Banco, orcamento: number) =>
  bd.getAllAsync<Interacao>(
    `SELECT server_id AS id, tipo, descricao, usuario_nome, criado_em AS created_at FROM pipeline_interacoes
     WHERE orcamento_id = ? AND server_id IS NOT NULL ORDER BY criado_em DESC, server_id DESC`,
    [orcamento],
  );

export async function buscarInteracoes(orcamentoNoServico: number) {
  const { data } = await api.get<{ ok?: boolean; interacoes?: Interacao[] }>(
    `/pipeline/${orcamentoNoServico}/interacoes`,
  );
  if (!data.ok) throw new Error('O servidor não informou as interações.');
  return exigirLista(data.interacoes);
}

type Tentativa = { em: number; vistas: readonly Interacao[] };

/** The last attempt that had no answer, by quote. */
const tentativas = new Map<number, Tentativa>();
aoEncerrarSessao(() => tentativas.clear());

/** Between the phone's clock and the service's. */
const DIFERENCA_DE_RELOGIOS_MS = 5 * 60_000;

/**
 * Gives the new record, or nothing when the service did not keep it. One that arrived although its answer was lost is
 * not sent again, or it would stand in the log twice.
 *
 * @param vistas What the log shows: the same words may have been written before.
 */
export async function enviarInteracao(orcamento: number, tipo: string, texto: string, vistas: readonly Interacao[]) {
  const descricao = texto.trim();
  const tentativa = tentativas.get(orcamento);
  const chegou = (uma: Interacao) =>
    tentativa &&
    uma.tipo === tipo &&
    uma.descricao === descricao &&
    !tentativa.vistas.some(({ id }) => id === uma.id) &&
    Number(paraData(uma.created_at)) > tentativa.em - DIFERENCA_DE_RELOGIOS_MS;
  let interacao = tentativa && (await buscarInteracoes(orcamento)).find(chegou);
  if (!interacao) {
    const em = Date.now();
    const { data } = await api
      .post<{ ok?: boolean; interacao?: Interacao }>(
        `/pipeline/${orcamento}/interacoes`,
        { tipo, descricao },
        { leOk: true },
      )
      .catch((erro) => {
        if (semResposta(erro)) tentativas.set(orcamento, tentativa ?? { em, vistas });
        throw erro;
      });
    interacao = data.ok ? data.interacao : undefined;
  }
  tentativas.delete(orcamento);
  return interacao;
}

/** The phone's copy goes too: no pull tells of it, and the client would count as contacted for good. */
export async function deletarInteracao(bd: Banco, id: number) {
  await api.delete(`/pipeline/interacoes/${id}`);
  await bd.runAsync('DELETE FROM pipeline_interacoes WHERE server_id = ?', [id]);
}
