import type { Banco } from '@/core/db/banco';

export type Pessoa = { id: number; nome: string };

/** Everybody of the company who may sign in. */
export const usuariosAtivos = (bd: Banco) =>
  bd.getAllAsync<Pessoa>('SELECT id, nome FROM usuarios WHERE ativo = 1 ORDER BY nome');

/** The user's record as a professional, if any. */
export async function tecnicoDoUsuario(bd: Banco, usuarioId: number | null): Promise<number | null> {
  const tecnico = await bd.getFirstAsync<{ id: number }>(
    'SELECT id FROM tecnicos WHERE usuario_id = ? AND coalesce(_deleted, 0) = 0 LIMIT 1',
    [usuarioId],
  );
  return tecnico?.id ?? null;
}
