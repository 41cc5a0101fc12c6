import Database from 'better-sqlite3';

/** A record as it travels: named like the app's table, with the service's id. */
export type Registro = { id: number } & Record<string, unknown>;

type Linha = { id: number; dados: string; versao: string; excluido: number };

const ESQUEMA = `
  CREATE TABLE IF NOT EXISTS registros (
    empresa INTEGER NOT NULL, tabela TEXT NOT NULL, id INTEGER NOT NULL, dados TEXT NOT NULL,
    versao TEXT NOT NULL, excluido INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (tabela, id)
  ) WITHOUT ROWID;
  CREATE INDEX IF NOT EXISTS registros_versao ON registros (empresa, tabela, versao);
  CREATE TABLE IF NOT EXISTS contadores (nome TEXT PRIMARY KEY, valor INTEGER NOT NULL);
  CREATE TABLE IF NOT EXISTS operacoes (op_id TEXT NOT NULL, empresa INTEGER NOT NULL, resultado TEXT NOT NULL, PRIMARY KEY (empresa, op_id));
  CREATE TABLE IF NOT EXISTS contas (
    id INTEGER PRIMARY KEY, empresa INTEGER NOT NULL, email TEXT NOT NULL UNIQUE COLLATE NOCASE, senha TEXT NOT NULL, dados TEXT NOT NULL DEFAULT '{}'
  );
  CREATE TABLE IF NOT EXISTS sessoes (token TEXT PRIMARY KEY, usuario INTEGER NOT NULL, criada TEXT NOT NULL, dados TEXT NOT NULL DEFAULT '{}');
  CREATE TABLE IF NOT EXISTS ajustes (empresa INTEGER NOT NULL, chave TEXT NOT NULL, valor TEXT NOT NULL, PRIMARY KEY (empresa, chave));
  CREATE TABLE IF NOT EXISTS arquivos (caminho TEXT PRIMARY KEY, tipo TEXT NOT NULL, dados BLOB NOT NULL);
`;

/**
 * The service's memory: one SQLite file. Records of all kinds share one table, so that a new kind needs no schema;
 * sessions, accounts and files have their own.
 */
export function abrirArmazem(arquivo = ':memory:') {
  const db = new Database(arquivo);
  db.pragma('journal_mode = WAL');
  db.exec(ESQUEMA);

  const sql = {
    ler: db.prepare<[string, number, number], Linha>(
      'SELECT * FROM registros WHERE tabela = ? AND id = ? AND empresa = ?',
    ),
    listar: db.prepare<[number, string, string, number], Linha>(
      'SELECT * FROM registros WHERE empresa = ? AND tabela = ? AND versao >= ? AND excluido = ? ORDER BY id',
    ),
    gravar: db.prepare(
      `INSERT INTO registros (empresa, tabela, id, dados, versao) VALUES (?, ?, ?, ?, ?)
       ON CONFLICT (tabela, id) DO UPDATE SET dados = excluded.dados, versao = excluded.versao, excluido = 0`,
    ),
    excluir: db.prepare(
      'UPDATE registros SET excluido = 1, versao = ? WHERE tabela = ? AND id = ? AND empresa = ? AND excluido = 0',
    ),
    ultimoId: db.prepare<[string], { id: number | null }>('SELECT max(id) AS id FROM registros WHERE tabela = ?'),
    contar: db.prepare<[string], { valor: number }>(
      `INSERT INTO contadores VALUES (?, 1) ON CONFLICT (nome) DO UPDATE SET valor = valor + 1 RETURNING valor`,
    ),
    lerAjuste: db.prepare<[number, string], { valor: string }>(
      'SELECT valor FROM ajustes WHERE empresa = ? AND chave = ?',
    ),
    gravarAjuste: db.prepare('INSERT OR REPLACE INTO ajustes VALUES (?, ?, ?)'),
  };

  let ultima = 0;
  /** A time that never repeats, so that "changed since" misses nothing written within the same millisecond. */
  const agora = () => {
    ultima = Math.max(Date.now(), ultima + 1);
    return new Date(ultima).toISOString();
  };
  const abrirLinha = (linha: Linha): Registro => ({ ...JSON.parse(linha.dados), id: linha.id });

  return {
    db,
    agora,
    /** The next number of a named series, such as receipt numbers. */
    proximo: (nome: string) => (sql.contar.get(nome) as { valor: number }).valor,
    ler(empresa: number, tabela: string, id: number): Registro | undefined {
      const linha = sql.ler.get(tabela, id, empresa);
      return linha && !linha.excluido ? abrirLinha(linha) : undefined;
    },
    /** Records of a table, changed since a time. */
    listar: (empresa: number, tabela: string, desde = ''): Registro[] =>
      sql.listar.all(empresa, tabela, desde, 0).map(abrirLinha),
    /** Ids deleted since a time. */
    excluidos: (empresa: number, tabela: string, desde = ''): number[] =>
      sql.listar.all(empresa, tabela, desde, 1).map(({ id }) => id),
    /** Stores a new record under the next id of its table, or one that carries its id. */
    gravar(empresa: number, tabela: string, { id = 0, ...dados }: Partial<Registro>): Registro {
      const definitivo = id > 0 ? id : (sql.ultimoId.get(tabela)?.id ?? 0) + 1;
      sql.gravar.run(empresa, tabela, definitivo, JSON.stringify(dados), agora());
      return { ...dados, id: definitivo };
    },
    excluir: (empresa: number, tabela: string, id: number) => sql.excluir.run(agora(), tabela, id, empresa).changes > 0,
    lerAjuste<T>(empresa: number, chave: string): T | undefined {
      const linha = sql.lerAjuste.get(empresa, chave);
      return linha && (JSON.parse(linha.valor) as T);
    },
    gravarAjuste: (empresa: number, chave: string, valor: unknown) =>
      void sql.gravarAjuste.run(empresa, chave, JSON.stringify(valor)),
    transacao: <T>(tarefa: () => T): T => db.transaction(tarefa).immediate(),
  };
}

export type Armazem = ReturnType<typeof abrirArmazem>;
