/** Checking the schema at each start must cost little more than reading once which tables and columns there are. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { abrirBanco } from '@/core/db/abrir';
import type { Banco } from '@/core/db/banco';
import { initSchema } from '@/core/db/esquema';
import { conferirRazao, cronometrar, medianas } from './apoio/medida';

const REGISTROS = 50_000;
const TABELAS = ['clientes', 'catalogo', 'os', 'orcamentos', 'orcamento_itens'];
const REPETICOES = 60;

const pasta = mkdtempSync(path.join(tmpdir(), 'brovela-esquema-'));
const arquivo = path.join(pasta, 'teste.db');

const lerCatalogo = (bd: Banco) =>
  bd.getAllAsync(`SELECT name, NULL AS coluna FROM sqlite_master
    UNION ALL SELECT t.name, c.name FROM sqlite_master t JOIN pragma_table_info(t.name) c WHERE t.type = 'table'`);

const abrirCom = (preparar: (bd: Banco) => Promise<unknown>) => async () => preparar(await abrirBanco(arquivo));

const instalacao = await cronometrar(abrirCom(initSchema));
const bd = await abrirBanco(arquivo);
const numeros = `WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ${REGISTROS / TABELAS.length})`;
for (const tabela of TABELAS) await bd.execAsync(`${numeros} INSERT INTO ${tabela} (id) SELECT i FROM n`);

const { cheia, leitura } = await medianas({ leitura: abrirCom(lerCatalogo), cheia: abrirCom(initSchema) }, REPETICOES);
rmSync(pasta, { recursive: true });

conferirRazao(`opening with ${REGISTROS} records`, cheia, { nome: 'only reading the catalogue', ms: leitura }, 1.5);
console.log(`first installation: ${instalacao.toFixed(0)} ms`);
