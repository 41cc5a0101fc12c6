// The quote's row as it is at the moment of a write: a synchronisation may have named, merged or approved it.

import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, citar, type Registro } from '@/core/db/linhas';
import { ehAprovado } from '@/registros/status/orcamentos';
import type { Orcamento } from '../formulario';

/** A "no" that the user reads under a title of its own. */
export class Recusa extends Error {
  constructor(
    readonly titulo: string,
    texto = '',
  ) {
    super(texto);
  }
}

export const recusaDeAprovado = () =>
  new Recusa(
    'Orçamento aprovado',
    'Este orçamento já foi aprovado e não pode mais ser editado. Duplique-o se precisar fazer alterações.',
  );

export type Citado = { id: number; server_id?: number | null };

/** After a lost answer, a pull brings a copy of a row made here, which later merges into it: this finds the survivor. */
export const seguir = <Linha = Citado>(bd: Banco, tabela: string, { id, server_id }: Citado) =>
  bd.getFirstAsync<Linha>(`SELECT * FROM ${citar(tabela)} WHERE id = ? OR server_id = ? ORDER BY id <> ? LIMIT 1`, [
    id,
    server_id ?? (id > 0 ? id : null),
    id,
  ]);

/** The same for a reference. One to a record that this phone does not hold stays. */
export const seguirId = async (bd: Banco, tabela: string, id: number | null | undefined) =>
  id ? ((await seguir(bd, tabela, { id }))?.id ?? id) : null;

export async function lerOrcamento(bd: Banco, citado: Citado) {
  const orcamento = await seguir<Orcamento>(bd, 'orcamentos', citado);
  return orcamento?._deleted ? null : orcamento;
}

export async function exigirVivo(bd: Banco, citado: Citado): Promise<Orcamento> {
  const orcamento = await lerOrcamento(bd, citado);
  if (!orcamento) throw new Recusa('Orçamento excluído', 'Este orçamento foi excluído e não pode mais ser alterado.');
  return orcamento;
}

export async function exigirEditavel(bd: Banco, citado: Citado): Promise<Orcamento> {
  const orcamento = await exigirVivo(bd, citado);
  if (ehAprovado(orcamento.status)) throw recusaDeAprovado();
  return orcamento;
}

/** Changes some columns and queues just those, with `mais`. */
export async function mudarOrcamento(tx: Banco, id: number, campos: Registro, mais: Registro = {}) {
  await atualizar(tx, 'orcamentos', id, { ...campos, _dirty: 1 });
  await enqueueSync(tx, 'orcamentos', id, 'update', { id, ...campos, ...mais });
}
