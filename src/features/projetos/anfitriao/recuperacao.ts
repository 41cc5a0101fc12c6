/** The page has no storage of its own: its copy of unsaved work is kept here, one for each account and project. */
import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { ehRegistro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import type { CopiaDeRecuperacao } from '@/engenharia/protocolo';

const MAXIMO = 15_000_000;

export const chaveDaCopia = (usuario: { id?: number; empresa_id?: number | null } | null, projeto: number) =>
  `editor-recuperacao:${usuario?.empresa_id ?? 0}:${usuario?.id ?? 0}:${projeto}`;

const ehCopia = (copia: unknown): copia is CopiaDeRecuperacao =>
  ehRegistro(copia) &&
  copia.formato === 1 &&
  typeof copia.token === 'string' &&
  typeof copia.dados === 'string' &&
  copia.dados.length <= MAXIMO;

type Pedido = { op: string; registro?: unknown; token?: unknown };

/** The copy for "ler", null after the other two; undefined for a request that gets no answer. */
export async function atenderRecuperacao(bd: Banco, chave: string, { op, registro, token }: Pedido) {
  if (op === 'gravar') {
    if (!ehCopia(registro)) throw new Error('Cópia inválida');
    await configSet(bd, chave, JSON.stringify(registro));
    return null;
  }
  if (op !== 'ler' && (op !== 'limpar' || typeof token !== 'string')) return undefined;
  const texto = await configGet(bd, chave);
  const lida = lerJson(texto);
  const copia = ehCopia(lida) ? lida : null;
  // Only the value that was read: another page may have written its own meanwhile.
  if (op === 'ler' ? !copia : copia?.token === token)
    await bd.runAsync('DELETE FROM app_config WHERE chave = ? AND valor = ?', [chave, texto]);
  return op === 'ler' ? copia : null;
}
