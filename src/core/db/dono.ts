import { lerRegistro } from '@/core/json';
import type { Banco } from './banco';
import { configGet, configSet } from './config';

/** The account that the data on this phone belongs to. */
export interface Dono {
  usuarioId: number;
  empresaId: number;
  nome: string;
}

/** Reads the stored text; what does not name both ids is no owner. */
export function lerDonoSalvo(texto: string | null): Dono | null {
  const { usuarioId, empresaId, nome } = lerRegistro<Dono>(texto);
  const dono = { usuarioId: Number(usuarioId), empresaId: Number(empresaId), nome: String(nome ?? '') };
  return dono.usuarioId > 0 && dono.empresaId > 0 ? dono : null;
}

export const lerDonoBanco = async (bd: Banco) => lerDonoSalvo(await configGet(bd, 'dono_banco').catch(() => null));

export const gravarDonoBanco = (bd: Banco, { usuarioId, empresaId, nome }: Dono) =>
  configSet(bd, 'dono_banco', JSON.stringify({ usuarioId, empresaId, nome }));

/** Data without an owner counts as anybody's. */
export const bancoEhDe = (dono: Dono | null, usuarioId: number, empresaId: number) =>
  !dono || (dono.usuarioId === Number(usuarioId) && dono.empresaId === Number(empresaId));
