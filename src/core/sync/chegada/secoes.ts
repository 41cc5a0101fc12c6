import { citar, type Registro, registros } from '@/core/db/linhas';
import type { ContextoFotos, MapaIds } from '@/core/sync/ganchos';
import { _upsertComServerId, type Recebimento } from './aplicar';
import { _removerFilhosOrfaos, _removerSumidosDoServidor } from './remover';

export type Contexto = Recebimento & {
  fotos: ContextoFotos;
  /** Where the answer's service orders and quotes are on this phone. */
  mapaOs: MapaIds;
  mapaOrcamentos: MapaIds;
  /** The user regained a module, whose older records this answer lacks. */
  faltamAntigos: boolean;
};

export type Passo = (c: Contexto) => Promise<unknown>;

export const lista = (valor: unknown): readonly unknown[] => (Array.isArray(valor) ? valor : []);

/** Stores these sections as they come. */
export const secoes =
  (...tabelas: string[]): Passo =>
  async (c) => {
    for (const tabela of tabelas) await _upsertComServerId(c, tabela);
  };

/** Stores these sections, of which the service sends all rows. */
export const secoesInteiras =
  (...tabelas: string[]): Passo =>
  async (c) => {
    for (const tabela of tabelas) {
      await _upsertComServerId(c, tabela);
      await _removerSumidosDoServidor(c, tabela);
    }
  };

/** Stores the parts of records, and removes those that a record no longer has. */
export const partes =
  (tabelas: readonly string[], pais?: (resposta: Registro) => unknown, pouparEditados?: boolean): Passo =>
  async (c) => {
    const enviados = pais?.(c.resposta);
    for (const tabela of tabelas) {
      if (lista(enviados).length === 0 && lista(c.resposta[tabela]).length === 0) continue;
      // In a first pull nothing can be left over, and looking for it would read all that has just come.
      const tinhaLinhas = await c.bd.getFirstAsync(`SELECT 1 FROM ${citar(tabela)} LIMIT 1`);
      await _upsertComServerId(c, tabela);
      if (tinhaLinhas) await _removerFilhosOrfaos(c, tabela, enviados, pouparEditados);
    }
  };

/**
 * The records of a section that the service says it sent whole: an order without a checklist then has none. A service
 * that does not say so takes parts away only by sending the others.
 */
export const inteiros = (secao: string, chave: string) => (resposta: Registro) => {
  const ids = new Set(lista(resposta[chave]));
  return registros(resposta[secao]).filter(({ id }) => ids.has(id));
};
