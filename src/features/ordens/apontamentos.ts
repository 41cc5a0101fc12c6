import { agoraISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { nomeNaFila } from '@/core/db/fila';
import { ajustarCreatePendente } from '@/core/sync/envio/criacoes';
import { tecnicoDoUsuario } from '@/negocio/operacao/equipe';
import type { Apontamento, Autor } from '@/negocio/ordens/registros';
import { ehDeslocamento } from '@/negocio/ordens/regras';
import { listarEquipe } from './equipe/equipe';
import { alterarFilho, criarFilho, exigirOs } from './linhas';

export type Posicao = { lat: number; lng: number };

export const listarApontamentos = (bd: Banco, osId: number) =>
  bd.getAllAsync<Apontamento>('SELECT * FROM os_apontamentos WHERE os_id = ? ORDER BY inicio DESC, id DESC', [osId]);

const listarAbertos = async (bd: Banco, osId: number) => (await listarApontamentos(bd, osId)).filter(({ fim }) => !fim);

/** Opens a time record and gives its id; null while the order has an open one, whoever made it. */
export const iniciarApontamento = (
  bd: Banco,
  osId: number,
  tipo: 'trabalho' | 'deslocamento',
  autor: Autor,
  posicao?: Posicao,
) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, osId);
    if ((await listarAbertos(tx, osId)).length > 0) return null;
    const tecnico_nome = autor.nome || (await listarEquipe(tx, osId))[0]?.usuario_nome || os.tecnico_nome || 'Técnico';
    return criarFilho(
      tx,
      'os_apontamentos',
      osId,
      { tipo, tecnico_nome, inicio: agoraISO(), lat_inicio: posicao?.lat ?? null, lng_inicio: posicao?.lng ?? null },
      { daLinha: { origem: 'app', id_usuario: autor.id, id_tecnico: await tecnicoDoUsuario(tx, autor.id) } },
    );
  });

/** A clock that was set back gives no hours, never negative ones. */
export const horasEntre = (inicio: string, agora: number) =>
  Math.round(Math.max(0, agora - (paraMs(inicio) ?? agora)) / 36_000) / 100;

/** Closes a time record, unless it is closed already. A travel that ends without `chegada` is no arrival. */
export const encerrarApontamento = (bd: Banco, id: number, chegada?: { posicao?: Posicao }) =>
  bd.transacao(async (tx) => {
    const trecho = await tx.getFirstAsync<Apontamento>('SELECT * FROM os_apontamentos WHERE id = ?', [id]);
    if (!trecho || trecho.fim) return;
    const agora = new Date();
    const fecho = {
      fim: agora.toISOString(),
      horas_calc: horasEntre(trecho.inicio, agora.getTime()),
      lat_fim: chegada?.posicao?.lat ?? null,
      lng_fim: chegada?.posicao?.lng ?? null,
    };
    const semChegada = ehDeslocamento(trecho) && !chegada ? { sem_chegada: true } : {};
    if (!trecho.server_id) await ajustarCreatePendente(tx, 'os_apontamentos', id, { ...fecho, ...semChegada });
    const os_id = nomeNaFila(await exigirOs(tx, trecho.os_id));
    await alterarFilho(tx, 'os_apontamentos', id, fecho, {
      doEnvio: { chegada_origem: 'manual', os_id, ...semChegada },
    });
  });

/** Closes whatever runs on the order: two phones without signal may each have opened a record. */
export const encerrarAbertos = (bd: Banco, osId: number) =>
  bd.transacao(async (tx) => {
    for (const { id } of await listarAbertos(tx, osId)) await encerrarApontamento(tx, id);
  });
