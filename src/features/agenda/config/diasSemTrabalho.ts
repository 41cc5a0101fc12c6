import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { tentarLer } from '@/negocio/agenda/ocupacao';
import { excluirLinha } from '../excluirLinha';

const TABELA = 'agenda_dias_nao_uteis';

type Dia = { id: number; data: string; descricao: string | null; tecnico_id: number | null };

/** From a month ago on. */
export const listarDias = (bd: Banco) =>
  tentarLer<Dia>(
    bd,
    `SELECT * FROM ${TABELA} WHERE coalesce(_deleted, 0) = 0 AND data >= date('now', '-1 month') ORDER BY data`,
  );

/** Without a technician, the whole company is off. */
export const adicionarDia = (bd: Banco, data: string, descricao: string, tecnicoId: number | null) =>
  bd.transacao(async (tx) => {
    const dia = {
      data,
      descricao: descricao.trim() || null,
      tipo: tecnicoId ? 'folga' : 'recesso',
      tecnico_id: tecnicoId,
    };
    const id = await inserir(tx, TABELA, { ...dia, _deleted: 0, _dirty: 1, atualizado_em: agoraISO() });
    await enqueueSync(tx, TABELA, id, 'create', dia);
  });

export const removerDia = (bd: Banco, id: number) => excluirLinha(bd, TABELA, id);
