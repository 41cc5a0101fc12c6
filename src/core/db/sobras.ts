import { lerRegistro } from '@/core/json';
import { apagar, listar, pastaCache } from '@/platform/arquivos';
import type { Banco } from './banco';
import { configGet, configSet } from './config';

// Android empties the cache folder only when the phone is nearly full: a year's photos and documents would stay twice.

/** Deletes a copy that has served its purpose; a file outside the cache is somebody else's. */
export async function descartarDoCache(uri: string): Promise<void> {
  if (uri.startsWith(pastaCache)) await apagar(uri).catch(() => undefined);
}

const PASTA_DE_PDF = /\/pdf-\d+\/$/;
/** Other libraries' folders, the app's own fonts and pictures, and its update. */
const ALHEIO_A_CONTA = /\/(ExponentAsset-[^/]*|[^/]*\.apk(\.parte)?)?$/;
/** Where libraries leave what they make for the app. */
const DEIXADOS = ['Print/', 'ImagePicker/', 'ImageManipulator/', 'DocumentPicker/'];

/** What the app has made, fetched or been handed in the cache folder: it names the account's clients and prices. */
export async function listarSobras(): Promise<string[]> {
  const soltas = (await listar(pastaCache)).filter((uri) => PASTA_DE_PDF.test(uri) || !ALHEIO_A_CONTA.test(uri));
  const deixadas = await Promise.all(DEIXADOS.map((pasta) => listar(pastaCache + pasta)));
  return [...soltas, ...deixadas.flat()];
}

const CHAVE = 'sobras_do_cache';
const UM_DIA_MS = 86_400_000;

/**
 * Once a day, deletes what already lay in the cache a day ago. Until then another app may still read a shared document,
 * and the next start may recover a picture.
 */
export async function limparSobras(bd: Banco, agora = Date.now()): Promise<void> {
  const { em, vistas } = lerRegistro<{ em: number; vistas: string[] }>(await configGet(bd, CHAVE));
  if (Math.abs(agora - Number(em)) < UM_DIA_MS) return;
  const antigas = new Set(vistas);
  const novas: string[] = [];
  for (const uri of await listarSobras())
    if (antigas.has(uri)) await apagar(uri).catch(() => undefined);
    else novas.push(uri);
  await configSet(bd, CHAVE, JSON.stringify({ em: agora, vistas: novas }));
}
