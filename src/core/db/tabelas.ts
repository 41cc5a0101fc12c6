/** Every statement of the schema, in its order. */
export const COMANDOS: readonly string[] = [
  'CREATE TABLE IF NOT EXISTS app_config (chave TEXT PRIMARY KEY, valor TEXT)',
  `CREATE TABLE IF NOT EXISTS sync_queue (id INTEGER PRIMARY KEY AUTOINCREMENT, entidade TEXT, entidade_id INTEGER,
    operacao TEXT, payload TEXT, tentativas INTEGER DEFAULT 0, criado_em TEXT DEFAULT (datetime('now')),
    falha_permanente INTEGER DEFAULT 0, erro_msg TEXT, erro_msg_anterior TEXT, tentativas_anteriores INTEGER,
    enviado INTEGER DEFAULT 0)`,
];
