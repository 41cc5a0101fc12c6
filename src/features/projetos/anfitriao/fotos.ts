/** Photos of a project's equipment: taken here and uploaded by the push, or downloaded from the service. */
import type { Banco } from '@/core/db/banco';
import { scheduleAutoPush } from '@/core/db/fila';
import { idNoServico } from '@/core/db/ids';
import { inserir, type Registro } from '@/core/db/linhas';
import { api, resolveMediaUrl } from '@/core/session/api';
import { baixarImagem } from '@/core/session/midia';
import { apagar, copiar, mover } from '@/platform/arquivos';
import { buscarProjeto, letrasAoAcaso } from '../projetos';
import { PASTA_DE_FOTOS } from './arquivos';

export const TIPOS_DE_FOTO = new Map([
  ['antes', 'Antes'],
  ['durante', 'Durante'],
  ['instalada', 'Instalada'],
]);

export type Foto = { id: number; equip_uid: string; tipo: string; uri: string; _dirty: number };

const DOWNLOADS_POR_VEZ = 30;
const LIMITE_DO_DOWNLOAD_MS = 20_000;

/** The oldest first. */
export const listarFotos = (bd: Banco, projeto: number) =>
  bd.getAllAsync<Foto>(
    "SELECT id, equip_uid, tipo, uri, _dirty FROM projeto_equip_fotos WHERE projeto_id = ? AND uri <> '' ORDER BY criado_em, id",
    [projeto],
  );

export const equipamentosComFoto = async (bd: Banco, projeto: number) => [
  ...new Set((await listarFotos(bd, projeto)).map(({ equip_uid }) => equip_uid)),
];

/** The database numbers them upwards: that orders the photos of one second. */
const guardar = (bd: Banco, foto: Registro) => inserir(bd, 'projeto_equip_fotos', { ...foto, id: null });

export async function addFoto(bd: Banco, projeto_id: number, equip_uid: string, tipo: string, origem: string) {
  const chave = `foto-${Date.now()}-${letrasAoAcaso(8)}`;
  const uri = `${PASTA_DE_FOTOS}${chave}.jpg`;
  await copiar(origem, uri);
  await guardar(bd, { projeto_id, equip_uid, tipo, uri, chave, _dirty: 1 });
  scheduleAutoPush();
}

type Listada = { id: number; url: string; equip_uid: string; tipo?: string };
type Trabalho = { cancelado: boolean; tarefa?: AbortController };

async function baixarFoto(bd: Banco, projeto_id: number, { id, url, equip_uid, tipo }: Listada, trabalho: Trabalho) {
  const uri = `${PASTA_DE_FOTOS}srv-${Number(id)}.jpg`;
  const provisorio = `${uri}.${Date.now()}${letrasAoAcaso(5)}.tmp`;
  const tarefa = new AbortController();
  trabalho.tarefa = tarefa;
  const limite = setTimeout(() => tarefa.abort(), LIMITE_DO_DOWNLOAD_MS);
  try {
    const endereco = /^(http|file:|content:|data:)/.test(url) ? url : (resolveMediaUrl(url) ?? url);
    await baixarImagem(endereco, provisorio, { sinal: tarefa.signal });
    if (trabalho.cancelado) return;
    await mover(provisorio, uri);
    await bd.transacao(async (tx) => {
      // A row that became a "(conflito)" copy keeps its pictures, but they are the original's at the service.
      await tx.runAsync('UPDATE projeto_equip_fotos SET server_id = NULL WHERE server_id = ? AND projeto_id <> ?', [
        id,
        projeto_id,
      ]);
      const foto = { server_id: id, projeto_id, equip_uid, tipo: tipo || 'instalada', uri, path: url };
      await guardar(tx, foto);
    });
  } finally {
    clearTimeout(limite);
    await apagar(provisorio);
  }
}

async function esquecerFoto(bd: Banco, { id, uri }: { id: number; uri: string }) {
  await bd.runAsync('DELETE FROM projeto_equip_fotos WHERE id = ?', [id]);
  if (!(await bd.getFirstAsync('SELECT 1 FROM projeto_equip_fotos WHERE uri = ? LIMIT 1', [uri])))
    await apagar(uri).catch(() => undefined); // a file that stays harms nothing
}

async function sincronizarFotosProjeto(bd: Banco, projeto: number, trabalho: Trabalho): Promise<void> {
  const remoto = idNoServico(await buscarProjeto(bd, projeto));
  if (!remoto) return;
  const baixadas = await bd.getAllAsync<{ id: number; server_id: number; uri: string }>(
    `SELECT id, server_id, uri FROM projeto_equip_fotos
     WHERE projeto_id = ? AND server_id IS NOT NULL AND chave IS NULL AND _dirty = 0`,
    [projeto],
  );
  const { data } = await api.get<{ ok?: boolean; fotos?: Listada[] }>(`/projetos/${remoto}/fotos`, { timeout: 10_000 });
  if (!data.ok || !Array.isArray(data.fotos)) return;

  let comecados = 0;
  for (const foto of data.fotos) {
    if (trabalho.cancelado || comecados === DOWNLOADS_POR_VEZ) break;
    const presente = 'SELECT 1 FROM projeto_equip_fotos WHERE server_id = ? AND projeto_id = ?';
    if (await bd.getFirstAsync(presente, [foto.id, projeto])) continue;
    comecados += 1;
    await baixarFoto(bd, projeto, foto, trabalho).catch(() => undefined); // the next run tries again
  }
  if (trabalho.cancelado) return;
  const listadas = new Set(data.fotos.map(({ id }) => Number(id)));
  for (const foto of baixadas) if (!listadas.has(foto.server_id)) await esquecerFoto(bd, foto);
}

const trabalhos = new Map<number, { trabalho: Trabalho; fim: Promise<void> }>();

/** Starts the project's download, or joins the one that runs. Never fails. */
export function prepararFotos(bd: Banco, projeto: number): Promise<void> {
  const emCurso = trabalhos.get(projeto);
  if (emCurso) return emCurso.fim;
  const trabalho: Trabalho = { cancelado: false };
  const fim = sincronizarFotosProjeto(bd, projeto, trabalho)
    .catch(() => undefined) // the photos on this phone still show
    .finally(() => {
      if (trabalhos.get(projeto)?.trabalho === trabalho) trabalhos.delete(projeto);
    });
  trabalhos.set(projeto, { trabalho, fim });
  return fim;
}

export function cancelarFotos(projeto: number): void {
  const { trabalho } = trabalhos.get(projeto) ?? {};
  if (!trabalho) return;
  trabalho.cancelado = true;
  trabalho.tarefa?.abort();
  trabalhos.delete(projeto);
}
