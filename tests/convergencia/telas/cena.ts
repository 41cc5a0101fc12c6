import type { Banco } from '@/core/db/banco';
import { temColuna } from '@/core/db/esquema';
import type * as aplicativo from '../aplicativo';

/** Somebody at a phone. `a` and `b` choose what they touch and what they do to it. */
export type Cena = {
  bd: Banco;
  app: typeof aplicativo;
  eu: { id: number; nome: string; empresa_id: number };
  a: number;
  b: number;
  /** A text that nobody has typed before; `dono` is the text of the record that it belongs to. */
  digitar(dono?: unknown): string;
  /** The same for what travels outside the queue: nobody is asked about it once its record, or `parte`, is given up. */
  anexar(dono: unknown, parte?: string): string;
  /** The user gives up these texts, where they are his own. */
  esquecer(...textos: unknown[]): void;
  /** The user copies these texts into other records. */
  repetir(...textos: unknown[]): void;
  /** The screen has read its records and stays open for a while, in which the phone may synchronise. */
  demorar(): Promise<void>;
};

export type Fazer = (cena: Cena) => Promise<unknown>;

export const DIRETAS = new Set<Fazer>();

/** Marks a save that asks the service first, and queues only what gets no answer. */
export function direta(fazer: Fazer): Fazer {
  DIRETAS.add(fazer);
  return fazer;
}

export type Linha = Record<string, unknown> & { id: number; server_id: number | null };

export const vivo = 'coalesce(_deleted, 0) = 0';

/** One of the rows that the screen lists, if any. */
export async function escolher({ bd, a }: Cena, tabela: string, onde = vivo): Promise<Linha | undefined> {
  const linhas = await bd.getAllAsync<Linha>(
    `SELECT * FROM ${tabela} WHERE ${onde} ORDER BY ${temColuna(tabela, 'server_id') ? 'coalesce(server_id, id), ' : ''}id`,
  );
  return linhas[a % linhas.length];
}

export const umDe = <T>(lista: readonly T[], numero: number): T | undefined => lista[numero % lista.length];

/** By this a caption names its photo, of which the service knows the id and the key of its upload. */
export const marcaDaFoto = (nome: unknown) => `#f${String(nome).replaceAll('-', '')}`;

/** Everything that is written in these parts of a record. */
export async function textosDe({ bd }: Cena, coluna: string, id: number, ...tabelas: string[]) {
  const textos: unknown[] = [];
  for (const tabela of tabelas)
    for (const linha of await bd.getAllAsync<Linha>(`SELECT * FROM ${tabela} WHERE ${coluna} = ?`, [id]))
      textos.push(...Object.values(linha));
  return textos;
}

/** The file that the camera leaves. */
export async function fotografar({ app }: Cena) {
  const uri = `file:///camera/${crypto.randomUUID()}.jpg`;
  await app.escreverTexto(uri, 'foto');
  return uri;
}
