/** Checking the schema at each start must cost little more than reading once which tables and columns there are. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { abrirBanco } from '@/core/db/abrir';
import type { Banco } from '@/core/db/banco';
import { atualizarEsquema } from '@/core/db/esquema';

const REGISTROS = 50_000;
const TABELAS = ['clientes', 'catalogo', 'os', 'orcamentos', 'orcamento_itens'];
const REPETICOES = 60;

const pasta = mkdtempSync(path.join(tmpdir(), 'brovela-esquema-'));
const arquivo = path.join(pasta, 'teste.db');

const lerCatalogo = (bd: Banco) =>
  bd.getAllAsync(`SELECT name, NULL AS coluna FROM sqlite_master
    UNION ALL SELECT t.name, c.name FROM sqlite_master t JOIN pragma_table_info(t.name) c WHERE t.type = 'table'`);

async function medirAbertura(preparar: (bd: Banco) => Promise<unknown>): Promise<number> {
  const inicio = performance.now();
  await preparar(await abrirBanco(arquivo));
  return performance.now() - inicio;
}

const mediana = (tempos: number[]) => tempos.sort((a, b) => a - b)[Math.floor(tempos.length / 2)] ?? 0;

const instalacao = await medirAbertura(atualizarEsquema);
const bd = await abrirBanco(arquivo);
const numeros = `WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ${REGISTROS / TABELAS.length})`;
for (const tabela of TABELAS) await bd.execAsync(`${numeros} INSERT INTO ${tabela} (id) SELECT i FROM n`);

const comEsquema: number[] = [];
const soLeitura: number[] = [];
for (let i = 0; i < REPETICOES; i++) {
  soLeitura.push(await medirAbertura(lerCatalogo));
  comEsquema.push(await medirAbertura(atualizarEsquema));
}
rmSync(pasta, { recursive: true });

const [cheia, leitura] = [mediana(comEsquema), mediana(soLeitura)];
console.log(
  `opening with ${REGISTROS} records: ${cheia.toFixed(1)} ms, ${(cheia / leitura).toFixed(2)} times an opening that only ` +
    `reads the catalogue (at most 1.5); first installation ${instalacao.toFixed(0)} ms`,
);
