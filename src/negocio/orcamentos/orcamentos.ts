import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, type Registro } from '@/core/db/linhas';
import { numeroDefinitivo } from '@/registros/numeros';
import { ehAprovado } from '@/registros/status/orcamentos';
import type { Orcamento } from './tipos';

/** The row as it is now: a synchronisation may have named or approved it since a screen read it. */
export async function exigirOrcamento(bd: Banco, id: number): Promise<Orcamento> {
  const orcamento = await bd.getFirstAsync<Orcamento>('SELECT * FROM orcamentos WHERE id = ?', [id]);
  if (!orcamento) throw new Error('Orçamento não encontrado.');
  return orcamento;
}

/** The client's approval may have arrived while a question stood on the screen. */
async function exigirPorAprovar(bd: Banco, id: number): Promise<Orcamento> {
  const orcamento = await exigirOrcamento(bd, id);
  if (ehAprovado(orcamento.status)) throw new Error('Este orçamento já foi aprovado.');
  return orcamento;
}

/** Sent after the creation, a draft's number would take the place of the one that the service gave. */
export function numeroNaFila(orcamento: Pick<Orcamento, 'numero'>) {
  const numero = numeroDefinitivo(orcamento.numero);
  return numero ? { numero } : {};
}

const trocarStatus = (bd: Banco, id: number, status: string, mais: (orcamento: Orcamento) => Registro) =>
  bd.transacao(async (tx) => {
    const orcamento = await exigirPorAprovar(tx, id);
    await atualizar(tx, 'orcamentos', id, { status, _dirty: 1 });
    await enqueueSync(tx, 'orcamentos', id, 'update', { id: nomeNaFila(orcamento), ...mais(orcamento), status });
  });

export const gravarStatus = (bd: Banco, id: number, status: string) => trocarStatus(bd, id, status, numeroNaFila);

export const reprovarOrcamento = (bd: Banco, { id }: { id: number }) => trocarStatus(bd, id, 'reprovado', () => ({}));

/** The row stays as a mark until the service knows. */
export const excluirOrcamento = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    const { numero } = await exigirPorAprovar(tx, id);
    await atualizar(tx, 'orcamentos', id, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, 'orcamentos', id, 'delete', { id, numero });
  });

const RETRATO = /^cliente_\w+_snapshot$/;

/**
 * The row without the service's picture of its client, where that shows somebody else: the quote, or the one that it is a
 * copy of, was his before. Papers and screens then take the client's own record.
 */
export function comSeuCliente<Linha extends { cliente_nome?: string | null; cliente_nome_snapshot?: string | null }>(
  orcamento: Linha,
): Linha {
  const [nome, retratado] = [orcamento.cliente_nome?.trim(), orcamento.cliente_nome_snapshot?.trim()];
  if (!nome || !retratado || nome === retratado) return orcamento;
  return Object.fromEntries(
    Object.entries(orcamento).map(([c, valor]) => [c, RETRATO.test(c) ? null : valor]),
  ) as Linha;
}
