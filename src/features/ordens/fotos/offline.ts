import type { AxiosInstance } from 'axios';
import { ehArquivoLocal } from '@/core/arquivoLocal';
import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { resolveMediaUrl, SERVER_URL } from '@/core/session/api';
import { baixarImagem } from '@/core/session/midia';
import { epocaAtual } from '@/core/session/sessao';
import { apagar, existe, tamanho } from '@/platform/arquivos';
import { novaChave } from '@/platform/chave';
import { SQL_ENCERRADOS_NA_AGENDA } from '@/registros/status/agenda';
import { limparCopiaFoto } from './arquivos';
import { criarCorrida } from './corrida';
import type { FotoOs } from './registros';

// Technicians work where there is no signal: the photos of the next days' orders are fetched ahead, a few at a time.

const MIB = 1024 * 1024;
const LIMITES = { foto: 8 * MIB, porVez: 16 * MIB, total: 100 * MIB, folga: 80 * MIB, tentativas: 3 };
const DIAS = 7;
const PAUSA_MS = 15 * 60_000;
const PRAZO_MS = 15_000;

/** SQL: whether an order (`o`) is due from day $de to day $ate, by its own date or by a visit, or has one going on. */
const DEVIDA = `(coalesce(o._deleted, 0) = 0 AND (o.data_prevista BETWEEN $de AND $ate OR EXISTS (
  SELECT 1 FROM agenda_visitas v
  WHERE v.origem_tipo = 'os' AND v.origem_id = o.server_id AND coalesce(v._deleted, 0) = 0
    AND coalesce(v.status, '') NOT IN ${SQL_ENCERRADOS_NA_AGENDA}
    AND (v.data BETWEEN $de AND $ate OR v.check_in_em IS NOT NULL AND v.check_out_em IS NULL))))`;

const INTOCADA = 'f._dirty = 0 AND f._deleted = 0 AND f.uri_remota IS NOT NULL';

export const fotosParaPreparar = (bd: Banco, de: string, ate: string, agora: number) =>
  bd.getAllAsync<FotoOs>(
    `SELECT f.* FROM os_fotos f JOIN os o ON o.id = f.os_id
     WHERE ${INTOCADA} AND f.enviada = 1 AND ${DEVIDA}
       AND f.cache_tentar_depois NOT BETWEEN $agora + 1 AND $agora + ${PAUSA_MS}
     ORDER BY f.uri NOT LIKE 'http%', f.cache_bytes = 0, o.data_prevista, f.id LIMIT 40`,
    { $de: de, $ate: ate, $agora: agora },
  );

/** Copies of orders that are not due. */
export const cacheForaDoPeriodo = (bd: Banco, de: string, ate: string) =>
  bd.getAllAsync<FotoOs>(
    `SELECT f.* FROM os_fotos f JOIN os o ON o.id = f.os_id
     WHERE ${INTOCADA} AND f.cache_bytes > 0 AND NOT coalesce(${DEVIDA}, 0) ORDER BY f.id LIMIT 40`,
    { $de: de, $ate: ate },
  );

/** Writes only while the photo is as it was read: what the user or a pull changed since then wins. */
async function apontar(bd: Banco, foto: FotoOs, uri: string, bytes: number): Promise<boolean> {
  const { changes } = await bd.runAsync(
    `UPDATE os_fotos SET uri = ?, cache_bytes = ?
     WHERE id = ? AND revision = ? AND uri = ? AND uri_remota = ? AND _dirty = 0 AND _deleted = 0`,
    [uri, bytes, foto.id, foto.revision, foto.uri, foto.uri_remota],
  );
  return changes > 0;
}

const ACEITA = /^\/storage\/(os_fotos|banco_fotos|orcamento_fotos)\//;

/** The photo's full address, when it is one of the service's pictures. */
function enderecoDaFoto({ uri_remota }: FotoOs): string | null {
  try {
    const { href, origin, pathname } = new URL(resolveMediaUrl(uri_remota) ?? '');
    return origin === new URL(SERVER_URL).origin && ACEITA.test(pathname) ? href : null;
  } catch {
    return null;
  }
}

/** Downloads a picture of at most `limite` bytes and gives its size. */
async function baixarAte(limite: number, endereco: string, arquivo: string): Promise<number> {
  const epoca = epocaAtual();
  const corte = new AbortController();
  const prazo = setTimeout(() => corte.abort(), PRAZO_MS);
  const aoProgredir = (recebidos: number) => {
    if (recebidos > limite || epoca !== epocaAtual()) corte.abort();
  };
  try {
    await baixarImagem(endereco, arquivo, { sinal: corte.signal, aoProgredir });
    const bytes = await tamanho(arquivo);
    if (bytes === 0 || bytes > limite) throw new Error('A foto veio com outro tamanho.');
    return bytes;
  } finally {
    clearTimeout(prazo);
  }
}

/** Makes a local copy of the photo and gives its size, or 0 when there is none. */
async function copiarFoto(
  bd: Banco,
  cliente: AxiosInstance,
  foto: FotoOs,
  { pasta, limite }: { pasta: string; limite: number },
): Promise<number> {
  const endereco = enderecoDaFoto(foto);
  if (!endereco) return 0;
  const anunciado = Number((await cliente.head(endereco)).headers['content-length']);
  if (!(anunciado > 0 && anunciado <= limite)) return 0;
  const extensao = /\.png$/i.test(new URL(endereco).pathname) ? 'png' : 'jpg';
  const arquivo = `${pasta}remota-${foto.server_id}-${novaChave()}.${extensao}`;
  let usada = false;
  try {
    const bytes = await baixarAte(limite, endereco, arquivo);
    usada = await apontar(bd, foto, arquivo, bytes);
    return usada ? bytes : 0;
  } finally {
    if (!usada) await apagar(arquivo).catch(() => undefined);
  }
}

/** The service's picture is shown in place of the copy, unless the photo has changed since it was read. */
async function ceder(bd: Banco, foto: FotoOs): Promise<boolean> {
  const cedida = await apontar(bd, foto, foto.uri_remota ?? '', 0);
  if (cedida) await limparCopiaFoto(foto.uri);
  return cedida;
}

/** So many of the photos taken here stay on the phone once the service has them: some 1.5 GB, weeks of work. */
const DAQUI = 2000;

/** The oldest photos that were taken here are shown from the service, so that they don't fill the phone. */
async function cederAsDaqui(bd: Banco): Promise<void> {
  const antigas = await bd.getAllAsync<FotoOs>(
    `SELECT f.* FROM os_fotos f WHERE ${INTOCADA} AND f.enviada = 1 AND f.cache_bytes = 0 AND f.uri NOT LIKE 'http%'
     ORDER BY f.id DESC LIMIT 40 OFFSET ${DAQUI}`,
  );
  for (const foto of antigas) await ceder(bd, foto);
}

/** Gives up copies of orders that are not due until the rest takes less room; returns how much that is. */
async function cederEspaco(bd: Banco, de: string, ate: string): Promise<number> {
  const soma = await bd.getFirstAsync<{ bytes: number }>('SELECT total(cache_bytes) AS bytes FROM os_fotos');
  let total = soma?.bytes ?? 0;
  if (total < LIMITES.folga) return total;
  for (const foto of await cacheForaDoPeriodo(bd, de, ate)) {
    if (total < LIMITES.folga) break;
    if (await ceder(bd, foto)) total -= foto.cache_bytes;
  }
  return total;
}

/** Fetches the photos of the orders that are due soon, a few at each run. */
export const prepararFotosOsOffline = criarCorrida(8000, async ({ bd, cliente, pasta }) => {
  const agora = Date.now();
  const ultimoDia = new Date(agora);
  ultimoDia.setDate(ultimoDia.getDate() + DIAS);
  const [de, ate] = [diaCivilISO(new Date(agora)), diaCivilISO(ultimoDia)];
  await cederAsDaqui(bd);
  let total = await cederEspaco(bd, de, ate);
  let tentativas = 0;
  let baixados = 0;
  for (const foto of await fotosParaPreparar(bd, de, ate, agora)) {
    if (tentativas === LIMITES.tentativas || baixados >= LIMITES.porVez || total >= LIMITES.total) break;
    if (!ehArquivoLocal(foto.uri) || !(await existe(foto.uri))) {
      tentativas += 1;
      const limite = Math.min(LIMITES.foto, LIMITES.porVez - baixados, LIMITES.total - total);
      const bytes = await copiarFoto(bd, cliente, foto, { pasta, limite }).catch(() => 0);
      baixados += bytes;
      total += bytes;
    }
    // Whatever came of it, the photo's next turn comes after a pause.
    await bd.runAsync(
      'UPDATE os_fotos SET cache_tentar_depois = ? WHERE id = ? AND revision = ? AND _dirty = 0 AND _deleted = 0',
      [agora + PAUSA_MS, foto.id, foto.revision],
    );
  }
  return baixados > 0;
});
