import { agoraISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { lerCompleto, lerRegistro, tirarNulos } from '@/core/json';
import { agrupar } from '@/core/listas';
import type { MapaIds } from '@/core/sync/ganchos';
import { emFila } from '@/core/umaVez';
import type { ContinuidadeAtivos, InteracaoAtendimento, RoteiroPublicado, SnapshotAtendimento } from './tipos';

const AUTORIZACAO = 'atendimento_autorizacao_snapshot';
const ROTEIROS = 'atendimento_roteiros_cache';
export const chaveDosVinculos = (uuid: string) => `atendimento_vinculos:${uuid}`;

/** The orders whose visits the user may see; `aparada` once nothing else of theirs is left on this phone. */
type Autorizacao = { em: string; ids: ReadonlySet<number | null>; aparada: boolean };
type Roteiros = { em: string; roteiros: RoteiroPublicado[] };

const lerAutorizacao = async (bd: Banco) =>
  lerCompleto<{ em: string; ids: unknown[]; aparada?: boolean }>(await configGet(bd, AUTORIZACAO), 'em', 'ids');
const lerRoteiros = async (bd: Banco) => lerCompleto<Roteiros>(await configGet(bd, ROTEIROS), 'em', 'roteiros');

const maisNovo = (um: string | undefined, outro: string) => (paraMs(um) ?? 0) > (paraMs(outro) ?? 0);

/** What this phone keeps of an order's visit; empty lists where it was never told. */
export async function lerConteudo(bd: Banco, osId: number): Promise<SnapshotAtendimento> {
  const linha = await bd.getFirstAsync<{ conteudo: string }>(
    'SELECT conteudo FROM atendimento_cache WHERE os_local_id = ?',
    [osId],
  );
  if (linha) return lerRegistro<SnapshotAtendimento>(linha.conteudo);
  return { atendimento_interacoes: [], biblioteca_atendimento: [], atendimento_os_ids: [] };
}

/** The company's procedures, where this order may use them. */
export async function lerRoteirosPreparados(bd: Banco, conteudo: SnapshotAtendimento): Promise<RoteiroPublicado[]> {
  if (conteudo.roteiros_disponiveis === false) return [];
  return (await lerRoteiros(bd))?.roteiros ?? conteudo.roteiros_publicados ?? [];
}

const gravarAutorizacao = (bd: Banco, { ids, ...resto }: Autorizacao) =>
  configSet(bd, AUTORIZACAO, JSON.stringify({ ...resto, ids: [...ids] }));

async function atualizarAutorizacao(bd: Banco, ids: unknown, em: string): Promise<Autorizacao | null> {
  const guardada = await lerAutorizacao(bd);
  const anteriores = new Set(guardada?.ids.map(Number));
  const aparada = guardada?.aparada === true;
  if (!Array.isArray(ids) || maisNovo(guardada?.em, em))
    return guardada && { em: guardada.em, ids: anteriores, aparada };
  const novos = new Set(ids.map(Number));
  const mesmos = anteriores.size === novos.size && [...novos].every((id) => anteriores.has(id));
  const vigente = { em, ids: novos, aparada: aparada && mesmos };
  await gravarAutorizacao(bd, vigente);
  return vigente;
}

async function atualizarRoteiros(bd: Banco, roteiros: unknown, em: string, autorizacao: Autorizacao | null) {
  if (autorizacao?.ids.size === 0) await configSet(bd, ROTEIROS, JSON.stringify({ em: autorizacao.em, roteiros: [] }));
  else if (Array.isArray(roteiros) && !maisNovo((await lerRoteiros(bd))?.em, em))
    await configSet(bd, ROTEIROS, JSON.stringify({ em, roteiros }));
}

const soAutorizado = (lista: readonly ContinuidadeAtivos[], autorizacao: Autorizacao | null) =>
  lista.map((entrada) => ({
    ...entrada,
    historico: Array.isArray(entrada.historico)
      ? entrada.historico.filter(({ id_os }) => autorizacao?.ids.has(Number(id_os)) ?? true)
      : [],
  }));

const guardar = (bd: Banco, conteudos: [osId: number, conteudo: SnapshotAtendimento][], em: string) =>
  bd.runAsync(
    `INSERT OR REPLACE INTO atendimento_cache (os_local_id, conteudo, atualizado_em)
     SELECT value ->> 0, value -> 1, ? FROM json_each(?)`,
    [em, JSON.stringify(conteudos)],
  );

/** What the user may no longer see leaves the phone, also from the history within other orders. */
async function aparar(bd: Banco, autorizacao: Autorizacao) {
  const linhas = await bd.getAllAsync<{ id: number; server_id: number | null; conteudo: string; em: string }>(
    `SELECT c.os_local_id AS id, os.server_id, c.conteudo, c.atualizado_em AS em
     FROM atendimento_cache c JOIN os ON os.id = c.os_local_id
     WHERE instr(c.conteudo, '"historico":[{') OR coalesce(os.server_id NOT IN (SELECT value FROM json_each(?)), true)`,
    [JSON.stringify([...autorizacao.ids])],
  );
  let aparada = true;
  for (const { id, server_id, conteudo, em } of linhas) {
    if (maisNovo(em, autorizacao.em)) {
      aparada = false;
      continue;
    }
    if (!autorizacao.ids.has(server_id)) {
      await bd.runAsync('DELETE FROM atendimento_cache WHERE os_local_id = ?', [id]);
      continue;
    }
    const guardado = lerRegistro<SnapshotAtendimento>(conteudo);
    const antes = guardado.continuidade_ativos ?? [];
    const continuidade_ativos = soAutorizado(antes, autorizacao);
    if (continuidade_ativos.some(({ historico }, i) => historico.length !== antes[i]?.historico.length))
      await guardar(bd, [[id, { ...guardado, continuidade_ativos }]], autorizacao.em);
  }
  if (aparada) await gravarAutorizacao(bd, { ...autorizacao, aparada });
}

/** An answer that the service shows as its own waits here no more. */
async function darPorRegistradas(bd: Banco, osId: number, interacoes: readonly InteracaoAtendimento[]) {
  for (const { origem, tipo, client_uuid } of interacoes) {
    if (origem !== 'equipe' || typeof client_uuid !== 'string') continue;
    await bd.runAsync('DELETE FROM atendimento_pendentes WHERE uuid = ? AND os_local_id = ?', [client_uuid, osId]);
    if (tipo === 'diagnostico')
      await bd.runAsync("DELETE FROM app_config WHERE chave = ? AND valor ->> 'os_local_id' = ?", [
        chaveDosVinculos(client_uuid),
        osId,
      ]);
  }
}

const porOs = <T extends { id_os: number }>(lista: readonly T[]) => agrupar(lista, ({ id_os }) => Number(id_os));

async function aplicarSnapshotAtendimento(bd: Banco, snapshot: SnapshotAtendimento, mapaOs: MapaIds): Promise<void> {
  const dito = snapshot.atendimento_snapshot_em;
  const em = typeof dito === 'string' && paraMs(dito) !== null ? dito : agoraISO();
  const autorizacao = await atualizarAutorizacao(bd, snapshot.atendimento_autorizados_ids, em);
  await atualizarRoteiros(bd, snapshot.roteiros_publicados, em, autorizacao);
  if (autorizacao) await bd.runAsync('DELETE FROM atendimento_cache WHERE os_local_id NOT IN (SELECT id FROM os)');
  if (autorizacao?.aparada === false) await aparar(bd, autorizacao);

  const { atendimento_os_ids: ids, atendimento_interacoes, biblioteca_atendimento, continuidade_ativos } = snapshot;
  if (!Array.isArray(ids) || !Array.isArray(atendimento_interacoes) || !Array.isArray(biblioteca_atendimento)) return;
  for (const lista of [atendimento_interacoes, biblioteca_atendimento, continuidade_ativos]) tirarNulos(lista);
  const interacoes = porOs(atendimento_interacoes);
  const documentos = porOs(biblioteca_atendimento);
  const ativos = Array.isArray(continuidade_ativos) ? porOs(soAutorizado(continuidade_ativos, autorizacao)) : undefined;
  const guardados = await bd.getAllAsync<{ id: number; em: string }>(
    `SELECT os_local_id AS id, atualizado_em AS em FROM atendimento_cache
     WHERE os_local_id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(ids.map((id) => mapaOs.get(Number(id))))],
  );
  const maisNovos = new Set(guardados.filter((linha) => maisNovo(linha.em, em)).map(({ id }) => id));

  const conteudos = ids.map(Number).flatMap((id): [number, SnapshotAtendimento][] => {
    const local = mapaOs.get(id);
    if (local === undefined || autorizacao?.ids.has(id) === false || maisNovos.has(local)) return [];
    const conteudo = {
      atendimento_interacoes: interacoes.get(id) ?? [],
      biblioteca_atendimento: documentos.get(id) ?? [],
      atendimento_os_ids: [id],
      atendimento_snapshot_em: em,
      roteiros_disponiveis: snapshot.roteiros_disponiveis === true,
      continuidade_ativos: ativos && (ativos.get(id) ?? []),
    };
    return [[local, conteudo]];
  });
  if (conteudos.length > 0) await guardar(bd, conteudos, em);
  for (const [osId, conteudo] of conteudos) await darPorRegistradas(bd, osId, conteudo.atendimento_interacoes ?? []);
}

/** Keeps what the service tells of visits. An older answer never replaces a newer one. */
export const aplicarAtendimentoPull = emFila(aplicarSnapshotAtendimento);
