import type { Banco } from '@/core/db/banco';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import { SQL_SEM_TRABALHO_DA_EQUIPE } from '@/registros/status/ordens';

export type Ordem = Record<'numero' | 'titulo' | 'cliente_nome' | 'data_prevista' | 'tecnico_nome', string | null> & {
  id: number;
  status: string;
  /** 0 for nobody. */
  tecnico_id: number;
};

/** By their date; those without one come last. */
export const lerOrdensDaEquipe = async (bd: Banco) => ({
  tecnicos: await lerTecnicos(bd),
  ordens: await bd.getAllAsync<Ordem>(
    `SELECT id, numero, titulo, cliente_nome, status, data_prevista, coalesce(tecnico_id, 0) AS tecnico_id, tecnico_nome
     FROM os WHERE _deleted = 0 AND status NOT IN ${SQL_SEM_TRABALHO_DA_EQUIPE}
     ORDER BY coalesce(data_prevista, '') = '', data_prevista`,
  ),
});
