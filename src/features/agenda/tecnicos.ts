import type { Banco } from '@/core/db/banco';
import { tentarLer } from '@/negocio/agenda/ocupacao';
import { iniciais } from '@/ui/textos/nomes';

export type TecnicoAgenda = { id: number; nome: string; iniciais: string; cor: string };

export const CORES_TECNICO = [
  '#0891b2',
  '#16a34a',
  '#b45309',
  '#7c3aed',
  '#be185d',
  '#dc2626',
  '#0369a1',
  '#15803d',
] as const;

export const tecColor = (posicao: number) => CORES_TECNICO[posicao % CORES_TECNICO.length] ?? CORES_TECNICO[0];

/** The active technicians by name, each in the colour of his team member's record, else in that of his place. */
export async function carregarTecnicos(bd: Banco): Promise<TecnicoAgenda[]> {
  const tecnicos = await tentarLer<{ id: number; nome: string; cor: string | null }>(
    bd,
    `SELECT id, nome, (SELECT cor_agenda FROM equipe_membros m WHERE m.tecnico_id = t.id AND coalesce(m._deleted, 0) = 0) AS cor
     FROM tecnicos t WHERE ativo = 1 AND coalesce(_deleted, 0) = 0 ORDER BY nome`,
  );
  return tecnicos.map(({ id, nome, cor }, i) => ({ id, nome, iniciais: iniciais(nome), cor: cor || tecColor(i) }));
}

export const tecnicoDe = <T extends { id: number }>(tecnicos: readonly T[], id: number | null | undefined) =>
  tecnicos.find((tecnico) => tecnico.id === Number(id));
