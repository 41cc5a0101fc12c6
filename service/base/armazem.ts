import { TABELAS } from '@service/sync/tabelas';
import Database from 'better-sqlite3';

/**
 * A record as it travels: named like the app's table, with the service's id. Fields that begin with "_" stay in the
 * service.
 */
export type Registro = { id: number } & Record<string, unknown>;

type Linha = { id: number; dados: string };

const FORMATO = 2;
const ESQUEMA = `
  CREATE TABLE IF NOT EXISTS registros (
    empresa INTEGER NOT NULL, tabela TEXT NOT NULL, id INTEGER NOT NULL, pai INTEGER, indice TEXT,
    dados TEXT NOT NULL, versao TEXT NOT NULL, excluido INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (tabela, id)
  ) WITHOUT ROWID;
  CREATE INDEX IF NOT EXISTS registros_versao ON registros (empresa, tabela, excluido, versao);
  CREATE INDEX IF NOT EXISTS registros_pai ON registros (tabela, pai) WHERE pai IS NOT NULL;
  CREATE INDEX IF NOT EXISTS registros_indice ON registros (tabela, indice) WHERE indice IS NOT NULL;
  CREATE TABLE IF NOT EXISTS contadores (nome TEXT PRIMARY KEY, valor INTEGER NOT NULL);
  CREATE TABLE IF NOT EXISTS chaves (empresa INTEGER NOT NULL, chave TEXT NOT NULL, valor TEXT NOT NULL, PRIMARY KEY (empresa, chave));
  CREATE TABLE IF NOT EXISTS contas (
    id INTEGER PRIMARY KEY, empresa INTEGER NOT NULL, email TEXT NOT NULL UNIQUE COLLATE NOCASE, senha TEXT NOT NULL, dados TEXT NOT NULL DEFAULT '{}'
  );
  CREATE TABLE IF NOT EXISTS sessoes (token TEXT PRIMARY KEY, usuario INTEGER NOT NULL, criada TEXT NOT NULL, dados TEXT NOT NULL DEFAULT '{}');
  CREATE TABLE IF NOT EXISTS ajustes (empresa INTEGER NOT NULL, chave TEXT NOT NULL, valor TEXT NOT NULL, versao TEXT NOT NULL, PRIMARY KEY (empresa, chave));
  CREATE TABLE IF NOT EXISTS arquivos (caminho TEXT PRIMARY KEY, tipo TEXT NOT NULL, dados BLOB NOT NULL);
`;

/** Data of an older format aren't brought up to date: they are a demonstration. */
function conferirFormato(db: Database.Database) {
  const vazio = !db.prepare("SELECT 1 FROM sqlite_master WHERE name = 'registros'").get();
  if (!vazio && db.pragma('user_version', { simple: true }) !== FORMATO)
    throw new Error('Its data are from an older version. Begin afresh: npm start -- --novo');
  db.pragma(`user_version = ${FORMATO}`);
}

/**
 * The service's memory: one SQLite file. Records of all kinds share one table, so that a new kind needs no schema;
 * sessions, accounts and files have their own.
 */
export function abrirArmazem(arquivo = ':memory:') {
  const db = new Database(arquivo);
  db.pragma('journal_mode = WAL');
  conferirFormato(db);
  db.exec(ESQUEMA);

  const sql = {
    ler: db.prepare<[string, number, number], Linha>(
      'SELECT id, dados FROM registros WHERE tabela = ? AND id = ? AND empresa = ? AND excluido = 0',
    ),
    situacao: db.prepare<[string, number, number], { excluido: number; versao: string }>(
      'SELECT excluido, versao FROM registros WHERE tabela = ? AND id = ? AND empresa = ?',
    ),
    listar: db.prepare<[number, string, string], Linha>(
      'SELECT id, dados FROM registros WHERE empresa = ? AND tabela = ? AND excluido = 0 AND versao > ? ORDER BY id',
    ),
    filhos: db.prepare<[string, string, number], Linha>(
      `SELECT id, dados FROM registros
       WHERE tabela = ? AND pai IN (SELECT value FROM json_each(?)) AND empresa = ? AND excluido = 0 ORDER BY id`,
    ),
    excluidos: db.prepare<[number, string, string], { id: number }>(
      'SELECT id FROM registros WHERE empresa = ? AND tabela = ? AND excluido = 1 AND versao > ? ORDER BY id',
    ),
    mudou: db.prepare<[number, string, string]>(
      'SELECT 1 FROM registros WHERE empresa = ? AND tabela = ? AND excluido IN (0, 1) AND versao > ? LIMIT 1',
    ),
    buscar: db.prepare<[string, string, number], Linha>(
      `SELECT id, dados FROM registros
       WHERE tabela = ? AND indice = ? AND empresa = ? AND excluido = 0 ORDER BY id`,
    ),
    gravar: db.prepare(
      `INSERT INTO registros (empresa, tabela, id, pai, indice, dados, versao) VALUES (?, ?, ?, ?, ?, ?, ?)
       ON CONFLICT (tabela, id) DO UPDATE SET pai = excluded.pai, indice = excluded.indice, dados = excluded.dados,
         versao = excluded.versao, excluido = 0
       WHERE empresa = excluded.empresa`,
    ),
    tocar: db.prepare('UPDATE registros SET versao = ? WHERE tabela = ? AND id = ? AND empresa = ?'),
    excluir: db.prepare(
      'UPDATE registros SET excluido = 1, versao = ? WHERE tabela = ? AND id = ? AND empresa = ? AND excluido = 0',
    ),
    excluirFilhos: db.prepare(
      'UPDATE registros SET excluido = 1, versao = ? WHERE tabela = ? AND pai = ? AND empresa = ? AND excluido = 0',
    ),
    ultimoId: db.prepare<[string], { id: number | null }>('SELECT max(id) AS id FROM registros WHERE tabela = ?'),
    ultimaVersao: db.prepare<[], { versao: string | null }>('SELECT max(versao) AS versao FROM registros'),
    contar: db.prepare<[string, number], { valor: number }>(
      `INSERT INTO contadores VALUES (?, ?) ON CONFLICT (nome) DO UPDATE SET valor = valor + excluded.valor
       RETURNING valor`,
    ),
    lerChave: db.prepare<[number, string], { valor: string }>(
      'SELECT valor FROM chaves WHERE empresa = ? AND chave = ?',
    ),
    gravarChave: db.prepare('INSERT OR REPLACE INTO chaves VALUES (?, ?, ?)'),
    lerAjuste: db.prepare<[number, string], { valor: string }>(
      'SELECT valor FROM ajustes WHERE empresa = ? AND chave = ?',
    ),
    ajustes: db.prepare<[number, string], { chave: string; valor: string }>(
      'SELECT chave, valor FROM ajustes WHERE empresa = ? AND versao > ?',
    ),
    gravarAjuste: db.prepare('INSERT OR REPLACE INTO ajustes VALUES (?, ?, ?, ?)'),
  };

  let ultima = Date.parse(sql.ultimaVersao.get()?.versao ?? '') || 0;
  /** A time that never repeats, so that "changed since" misses nothing written within the same millisecond. */
  const agora = () => {
    ultima = Math.max(Date.now(), ultima + 1);
    return new Date(ultima).toISOString();
  };
  /** What one transaction writes appears at one time. */
  let daTransacao: string | undefined;
  const versao = () => daTransacao ?? agora();
  const abrirLinha = ({ id, dados }: Linha): Registro => ({ ...JSON.parse(dados), id });

  /** A whole whose part changed is sent again, with all its parts. */
  const tocarPai = (empresa: number, tabela: string, registro: Record<string, unknown> | undefined) => {
    const pai = TABELAS[tabela]?.pai;
    if (pai?.completo && registro) sql.tocar.run(versao(), pai.tabela, registro[pai.coluna], empresa);
  };

  return {
    db,
    agora,
    /** The next number of a named series, such as receipt numbers; with `quantos`, the last one of so many. */
    proximo: (nome: string, quantos = 1) => (sql.contar.get(nome, quantos) as { valor: number }).valor,
    ler(empresa: number, tabela: string, id: number): Registro | undefined {
      const linha = sql.ler.get(tabela, id, empresa);
      return linha && abrirLinha(linha);
    },
    /** Whether the company has or had the record, and when it changed last. */
    situacao: (empresa: number, tabela: string, id: number) => sql.situacao.get(tabela, id, empresa),
    /** Records of a table, changed since a time. */
    listar: (empresa: number, tabela: string, desde = ''): Registro[] =>
      sql.listar.all(empresa, tabela, desde).map(abrirLinha),
    /** The parts of the given wholes. */
    filhos: (empresa: number, tabela: string, pais: readonly number[]): Registro[] =>
      sql.filhos.all(tabela, JSON.stringify(pais), empresa).map(abrirLinha),
    /** Records with this value in the column by which their table is looked up. */
    buscar: (empresa: number, tabela: string, valor: string): Registro[] =>
      sql.buscar.all(tabela, valor, empresa).map(abrirLinha),
    /** Ids deleted since a time. */
    excluidos: (empresa: number, tabela: string, desde = ''): number[] =>
      sql.excluidos.all(empresa, tabela, desde).map(({ id }) => id),
    /** Whether any record of a table changed or was deleted since a time. */
    mudou: (empresa: number, tabela: string, desde: string) => sql.mudou.get(empresa, tabela, desde) !== undefined,
    /** Stores a new record under the next id of its table, or one that carries its id. */
    gravar(empresa: number, tabela: string, { id = 0, ...dados }: Partial<Registro>): Registro {
      const definitivo = id > 0 ? id : (sql.ultimoId.get(tabela)?.id ?? 0) + 1;
      const { pai, busca } = TABELAS[tabela] ?? {};
      const todo = pai ? Number(dados[pai.coluna]) : null;
      const indice = busca && dados[busca] ? String(dados[busca]) : null;
      sql.gravar.run(empresa, tabela, definitivo, todo, indice, JSON.stringify(dados), versao());
      tocarPai(empresa, tabela, dados);
      return { ...dados, id: definitivo };
    },
    /** Deletes a record with its parts. */
    excluir(empresa: number, tabela: string, id: number): boolean {
      const registro = this.ler(empresa, tabela, id);
      if (!registro) return false;
      sql.excluir.run(versao(), tabela, id, empresa);
      for (const [filho, { pai }] of Object.entries(TABELAS))
        if (pai?.tabela === tabela) sql.excluirFilhos.run(versao(), filho, id, empresa);
      tocarPai(empresa, tabela, registro);
      return true;
    },
    /** What was remembered under a key: an idempotency key's record, a phone's own id … */
    lembrar<T>(empresa: number, chave: string): T | undefined {
      const linha = sql.lerChave.get(empresa, chave);
      return linha && (JSON.parse(linha.valor) as T);
    },
    anotar: (empresa: number, chave: string, valor: unknown) =>
      void sql.gravarChave.run(empresa, chave, JSON.stringify(valor)),
    /** Does something once per key: later calls get the first one's answer. Without a key, it is done each time. */
    umaVez<T>(empresa: number, chave: unknown, tarefa: () => T): T {
      const feito = chave ? this.lembrar<T>(empresa, `feito:${chave}`) : undefined;
      if (feito !== undefined) return feito;
      const resultado = tarefa();
      if (chave) this.anotar(empresa, `feito:${chave}`, resultado);
      return resultado;
    },
    lerAjuste<T>(empresa: number, chave: string): T | undefined {
      const linha = sql.lerAjuste.get(empresa, chave);
      return linha && (JSON.parse(linha.valor) as T);
    },
    /** The settings changed since a time, by name. */
    ajustes: (empresa: number, desde = ''): Record<string, unknown> =>
      Object.fromEntries(sql.ajustes.all(empresa, desde).map(({ chave, valor }) => [chave, JSON.parse(valor)])),
    gravarAjuste: (empresa: number, chave: string, valor: unknown) =>
      void sql.gravarAjuste.run(empresa, chave, JSON.stringify(valor), versao()),
    /** All or nothing. Inside another transaction, only its own part is undone. */
    transacao<T>(tarefa: () => T): T {
      const anterior = daTransacao;
      daTransacao ??= agora();
      try {
        return db.transaction(tarefa).immediate();
      } finally {
        daTransacao = anterior;
      }
    },
  };
}

export type Armazem = ReturnType<typeof abrirArmazem>;
