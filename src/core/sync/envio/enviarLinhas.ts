import type { Banco } from '@/core/db/banco';
import { demorouDemais, foiRecusado } from '@/core/session/api';
import type { Trabalho } from '@/core/sync/trabalho';
import { pararSeSemSessao } from './envios';
import { idDoAparelho } from './lote';

// Rows that reach the service without a queue entry: their own columns tell what is still to be sent.

export type Linha = Readonly<Record<string, string | number | null>> & { id: number };

/** File name and type of an image, by the extension of its address. */
export function imagem(uri: unknown, nome?: unknown) {
  const extensao = String(uri).split('.').pop()?.toLowerCase() ?? 'jpg';
  const tipo = extensao === 'png' ? 'image/png' : 'image/jpeg';
  return { campo: 'foto', uri: String(uri), nome: String(nome || `foto.${extensao}`), tipo };
}

/** The file is on this phone and nowhere else. */
export const NESTE_APARELHO = `coalesce(uri, '') <> '' AND uri NOT LIKE 'http%' AND uri NOT LIKE '/storage/%'`;

/** Where the last run over the rows of a query ended: the next one goes on from there. */
const ultimas = new Map<string, number>();

/**
 * Sends the rows that the query finds, so many in each push. One that fails stays as it is and goes again once the
 * others had their turn.
 */
export async function enviarLinhas(
  { bd }: Trabalho,
  consulta: string,
  enviar: (linha: Linha) => Promise<unknown>,
  { maximo = -1, aoRecusar }: { maximo?: number; aoRecusar?: (linha: Linha, erro: unknown) => Promise<unknown> } = {},
): Promise<void> {
  const linhas = await bd.getAllAsync<Linha>(`SELECT * FROM (${consulta}) ORDER BY id <= ?, id LIMIT ?`, [
    ultimas.get(consulta) ?? 0,
    maximo,
  ]);
  for (const linha of linhas) {
    try {
      await enviar(linha);
    } catch (erro) {
      pararSeSemSessao(erro);
      if (foiRecusado(erro)) await aoRecusar?.(linha, erro);
      if (!demorouDemais(erro)) continue;
      ultimas.set(consulta, linha.id); // the others have their turn before it goes again
      return; // what people typed comes after the files
    }
  }
  ultimas.set(consulta, linhas.at(-1)?.id ?? 0);
}

/** A key that stays the same however often the row is sent: a lost answer then doubles nothing. */
export const chaveDe = async (bd: Banco, tabela: string, id: number) => `${await idDoAparelho(bd)}:${tabela}:${id}`;
