import type { Banco } from '@/core/db/banco';
import { api } from '@/core/session/api';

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
  return data.interacoes ?? [];
}

/** Gives the new record, or nothing when the service did not keep it. */
export async function enviarInteracao(orcamentoNoServico: number, tipo: string, descricao: string) {
  const { data } = await api.post<{ ok?: boolean; interacao?: Interacao }>(
    `/pipeline/${orcamentoNoServico}/interacoes`,
    {
      tipo,
      descricao: descricao.trim(),
    },
    { leOk: true },
  );
  return data.ok ? data.interacao : undefined;
}

/** The phone's copy goes too: no pull tells of it, and the client would count as contacted for good. */
export async function deletarInteracao(bd: Banco, id: number) {
  await api.delete(`/pipeline/interacoes/${id}`);
  await bd.runAsync('DELETE FROM pipeline_interacoes WHERE server_id = ?', [id]);
}
