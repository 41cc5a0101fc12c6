import type Database from 'better-sqlite3';

/** What a phone keeps while it is switched off. */
export interface Memoria {
  bancos: Map<string, Database.Database>;
  arquivos: Map<string, Buffer>;
  chaves: Map<string, string>;
  segredos: Map<string, string>;
}

export const novaMemoria = (): Memoria => ({
  bancos: new Map(),
  arquivos: new Map(),
  chaves: new Map(),
  segredos: new Map(),
});

declare global {
  var memoriaDoAparelho: Memoria | undefined;
}

globalThis.memoriaDoAparelho ??= novaMemoria();

/** That of the phone that was on when this module was loaded. */
export const memoria = globalThis.memoriaDoAparelho;
