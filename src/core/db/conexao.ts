import { reservarBanco } from '@/platform/abaUnica';
import { apagar, listar, pastaDocumentos } from '@/platform/arquivos';
import { abrirBanco } from './abrir';
import type { Banco } from './banco';
import { initSchema } from './esquema';
import { citar } from './linhas';
import { listarSobras } from './sobras';

/** Phones have their data in a file of this name: under another one, the app would start empty. */
const NOME = 'kolvimart.db';

let reserva: Promise<void> | undefined;
let aberto: Promise<Banco> | undefined;

/** Ends when no other tab has the database and it begins to open: at once on a phone, perhaps never in a browser. */
export function esperarAVez(): Promise<void> {
  reserva ??= reservarBanco(NOME);
  return reserva;
}

async function abrir(): Promise<Banco> {
  // A failed opening cannot be repeated on the same page, so the reservation comes first.
  await esperarAVez();
  const bd = await abrirBanco(NOME);
  await initSchema(bd);
  return bd;
}

let conferencia: Promise<unknown> | undefined;

/** The one database of this phone, with its schema up to date. A failed opening fails until the app starts again. */
export async function getDb(): Promise<Banco> {
  aberto ??= abrir();
  await conferencia;
  const bd = await aberto;
  await conferencia; // it may have begun meanwhile
  return bd;
}

/**
 * For screens that stand before their database is open: nobody gets it until `conferir` has found that it is theirs. When
 * `conferir` fails, so does everybody who waits or asks, until `despedir` has sent them away.
 */
export async function entregarSe(
  conferir: (abertura: Promise<Banco>) => Promise<void>,
  despedir: (erro: unknown) => Promise<void>,
): Promise<void> {
  aberto ??= abrir();
  conferencia = conferir(aberto);
  try {
    await conferencia;
  } catch (erro) {
    await despedir(erro);
  } finally {
    conferencia = undefined;
  }
}

type Limpeza = (bd: Banco) => Promise<unknown>;

const COPIA_DE_IMAGEM = /\/(empresa_logo|empresa_assinatura|(banco|orcamento)_foto_\d+)\.[^/]*$/;

/** Where picked pictures wait for their upload. */
export const PASTA_DE_IMAGENS = `${pastaDocumentos}imagens/`;

/** The next company's documents would carry them. */
async function apagarCopiasDeImagens(): Promise<void> {
  for (const uri of await listar(pastaDocumentos)) if (COPIA_DE_IMAGEM.test(uri)) await apagar(uri);
  await apagar(PASTA_DE_IMAGENS);
}

async function apagarDocumentosGerados(): Promise<void> {
  for (const uri of await listarSobras()) await apagar(uri);
}

const limpezas = new Set<Limpeza>([apagarCopiasDeImagens, apagarDocumentosGerados]);

/** Registers what must go together with the data but lies outside the database. It runs before the tables are emptied. */
export function aoLimparDados(limpeza: Limpeza): void {
  limpezas.add(limpeza);
}

/** Deletes all rows of these tables; returns the tables that refuse. */
async function esvaziar(bd: Banco, tabelas: readonly string[]): Promise<readonly string[]> {
  const restantes: string[] = [];
  const limpeza = bd.transacao(async (tx) => {
    for (const tabela of tabelas)
      await tx.execAsync(`DELETE FROM ${citar(tabela)}`).catch(() => restantes.push(tabela));
  });
  return limpeza.then(
    () => restantes,
    () => tabelas,
  );
}

const PASSADAS = 3;

/** Empties every table, settings and change queue included. The schema stays, and ids keep rising. */
export async function clearAllData(): Promise<void> {
  const bd = await getDb();
  const resultados = await Promise.allSettled([...limpezas].map((limpeza) => limpeza(bd)));
  const tabelas = await bd.getAllAsync<{ name: string }>(
    "SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'",
  );
  let restantes: readonly string[] = tabelas.map(({ name }) => name);
  for (let passada = 0; passada < PASSADAS && restantes.length > 0; passada++) {
    if (passada > 0) await new Promise((pronto) => setTimeout(pronto, 400));
    restantes = await esvaziar(bd, restantes);
  }
  await initSchema(bd).catch(() => undefined);
  if (restantes.length > 0) throw new Error(`Não foi possível limpar: ${restantes.join(', ')}`);
  for (const resultado of resultados) if (resultado.status === 'rejected') throw resultado.reason;
}
