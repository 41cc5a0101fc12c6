import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { temColuna } from '@/core/sync/entidades';
import { enfileirarEdicao, enfileirarExclusao } from '@/sync-rules/criacoes';

/** Somebody at a phone. `a` and `b` choose what they touch and what they do to it. */
export type Cena = {
  bd: Banco;
  a: number;
  b: number;
  /** A text that nobody has typed before; `dono` is the text of the record that it belongs to. */
  digitar(dono?: unknown): string;
  /** The user gives up these texts, where they are his own. */
  esquecer(...textos: unknown[]): void;
};

export type Linha = Record<string, unknown> & { id: number; server_id: number | null };

export const vivo = 'coalesce(_deleted, 0) = 0';

/** One of the rows that the screen lists, if any. */
export async function escolher({ bd, a }: Cena, tabela: string, onde = vivo): Promise<Linha | undefined> {
  const linhas = await bd.getAllAsync<Linha>(
    `SELECT * FROM ${tabela} WHERE ${onde} ORDER BY ${temColuna(tabela, 'server_id') ? 'coalesce(server_id, id), ' : ''}id`,
  );
  return linhas[a % linhas.length];
}

/** Inserts a row and queues it; `enviado` is what the change calls otherwise. */
export async function criar({ bd }: Cena, tabela: string, registro: Registro, enviado: Registro = {}) {
  await bd.transacao(async (tx) => {
    const id = await inserir(tx, tabela, { ...registro, _dirty: 1 });
    await enqueueSync(tx, tabela, id, 'create', { ...registro, ...enviado });
  });
}

/** Types over a text. */
export async function editar(c: Cena, tabela: string, linha: Linha | undefined, campo: string) {
  if (!linha) return;
  const [, dono] = String(linha[campo] ?? '').split(' de ');
  c.esquecer(linha[campo]);
  const texto = { [campo]: c.digitar(dono) };
  await c.bd.transacao(async (tx) => {
    await atualizar(tx, tabela, linha.id, { ...texto, _dirty: 1 });
    await enfileirarEdicao(tx, tabela, linha.id, texto);
  });
}

/** Deletes a record, which stays as a mark until the service knows. */
export async function excluir(c: Cena, tabela: string) {
  const linha = await escolher(c, tabela);
  if (!linha) return;
  c.esquecer(...Object.values(linha));
  await c.bd.transacao(async (tx) => {
    await atualizar(tx, tabela, linha.id, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, tabela, linha.id, 'delete', { id: linha.server_id ?? linha.id, numero: linha.numero });
  });
}

/** Takes a part out of its record at once. */
export async function removerParte({ bd, esquecer }: Cena, tabela: string, linha: Linha | undefined) {
  if (!linha) return;
  esquecer(...Object.values(linha));
  await bd.transacao(async (tx) => {
    await enfileirarExclusao(tx, tabela, linha.id);
    await tx.runAsync(`DELETE FROM ${tabela} WHERE id = ?`, [linha.id]);
  });
}
