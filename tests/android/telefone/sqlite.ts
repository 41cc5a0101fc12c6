import type Database from 'better-sqlite3';
import { idCortado } from '../../node/expo-sqlite';
import type { Solto } from './motor';

/** The native half of expo-sqlite: its own JavaScript runs above this. */
export function sqlite(db: Database.Database) {
  class NativeStatement {
    comando!: Database.Statement;
    linhas: unknown[] = [];
    async runAsync(_banco: unknown, simples: Solto, binarios: Solto, emLista: boolean) {
      const ligar = (valor: Solto) => (Number.isInteger(valor) ? BigInt(valor) : valor);
      const pares = Object.entries({ ...simples, ...binarios }).map(([nome, valor]) => [nome.slice(1), ligar(valor)]);
      const valores = emLista ? pares.map(([, valor]) => valor) : [Object.fromEntries(pares)];
      const { reader } = this.comando;
      this.linhas = reader ? this.comando.raw().all(...valores) : [];
      const { changes = 0, lastInsertRowid = 0 } = reader ? {} : this.comando.run(...valores);
      return { changes, lastInsertRowId: idCortado(lastInsertRowid), firstRowValues: this.linhas.shift() ?? [] };
    }
    stepAsync = async () => this.linhas.shift();
    getAllAsync = async () => this.linhas.splice(0);
    getColumnNamesAsync = async () => (this.comando.reader ? this.comando.columns().map(({ name }) => name) : []);
    async finalizeAsync() {}
  }
  class NativeDatabase {
    async initAsync() {}
    isInTransactionAsync = async () => db.inTransaction;
    execAsync = async (sql: string) => void db.exec(sql);
    prepareAsync = async (alvo: NativeStatement, sql: string) => Object.assign(alvo, { comando: db.prepare(sql) });
  }
  return { NativeDatabase, NativeStatement, defaultDatabaseDirectory: '/data/SQLite' };
}
