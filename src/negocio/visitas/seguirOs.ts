import { ehDiaCivil } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { mesmoNaColuna } from '@/core/db/diferencas';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, ehRegistro, type Registro, recortar } from '@/core/db/linhas';
import { comoHora, horaMin, horaValida, ULTIMO_MINUTO } from '@/core/horas';
import { type ConflitoDeEdicao, type Escolha, prepararResolucaoEdicao } from '@/core/sync/espera/conflitos';
import { desfazerSeguidoras } from '@/core/sync/espera/descartar';
import { lerPayload } from '@/core/sync/nomes/referencias';
import { salvarEdicaoOs } from '@/negocio/ordens/edicao';
import type { Ordem } from '@/negocio/ordens/registros';
import { enderecoExecucaoOs, horaDaOs } from '@/negocio/ordens/regras';
import { fechada, hm, tituloDaOs, type Visita, visitasDaOs } from './visita';

// An order and its visits are one appointment: who changes the order, changes them. On this phone both change at once.
// The service hears of the visits once it has taken the order's change, about which its user may yet have to decide.

const desmarcada = (motivo_texto: string) => ({ status: 'cancelado', motivo_codigo: 'outro', motivo_texto });

/** What a visit repeats of its order. */
const repetidos = (os: Ordem): Registro => ({
  titulo: tituloDaOs(os),
  ...recortar(os, ['cliente_id', 'cliente_nome', 'cliente_telefone', 'latitude', 'longitude']),
  local: enderecoExecucaoOs(os) || null,
});

type Horario = { data: string | null; janela_inicio: string | null; duracao_prevista_min: number | null };

const quando = (os: Ordem): Horario => ({
  data: os.data_prevista?.slice(0, 10) || null,
  janela_inicio: horaDaOs(os),
  duracao_prevista_min: os.duracao_prevista_min || null,
});

const diferentes = <Campos extends Registro>(antes: Registro, agora: Campos) =>
  Object.fromEntries(
    Object.entries(agora).filter(([campo, valor]) => !mesmoNaColuna(antes[campo], valor)),
  ) as Partial<Campos>;

/** The visit at the order's new day, hour or length. It has one day and a clock time: anything else stays with the order. */
function mover(visita: Visita, horario: Partial<Horario>): Registro {
  if (horario.data === null) return desmarcada('OS sem data');
  const data = (horario.data ?? visita.data).slice(0, 10);
  const inicio = hm('janela_inicio' in horario ? horario.janela_inicio : visita.janela_inicio);
  if (!ehDiaCivil(data) || (inicio && !horaValida(inicio))) return {};
  const duracao_prevista_min = Number(horario.duracao_prevista_min) || visita.duracao_prevista_min || 60;
  // Without an hour nothing is promised, unless "any time" was. The service has to hear that again with the day.
  const dia_inteiro = visita.dia_inteiro || 0;
  if (!inicio)
    return { data, dia_inteiro, janela_inicio: null, janela_fim: null, chegada_ate: null, duracao_prevista_min };
  const depois = (minutos: number) => comoHora(Math.min(ULTIMO_MINUTO, horaMin(inicio) + minutos));
  const { chegada_ate, janela_inicio } = visita;
  const tolerancia = chegada_ate && janela_inicio && horaMin(hm(chegada_ate)) - horaMin(hm(janela_inicio));
  return {
    data,
    dia_inteiro: 0,
    janela_inicio: inicio,
    janela_fim: depois(duracao_prevista_min),
    chegada_ate: typeof tolerancia === 'number' ? depois(tolerancia) : null,
    duracao_prevista_min,
  };
}

/** With `depoisDe`, a queued change of the order, the visit's change waits for that one, and is given up with it. */
async function mudar(tx: Banco, visita: Visita, campos: Registro, depoisDe?: number) {
  const antes = recortar(visita, Object.keys(campos));
  if (Object.keys(diferentes(antes, campos)).length === 0) return;
  await atualizar(tx, 'agenda_visitas', visita.id, { ...campos, _dirty: 1 });
  const espera = depoisDe && { _segue: depoisDe, _base: antes };
  await enqueueSync(tx, 'agenda_visitas', visita.id, 'update', { id: nomeNaFila(visita), ...campos, ...espera });
}

type Mudanca = { antes: Ordem; agora: Ordem; horario: Partial<Horario> };

/** What the order's change means for an open visit. Only the next one moves, or gets another technician. */
function acompanhar(visita: Visita, { antes, agora, horario }: Mudanca, ehAProxima: boolean): Registro {
  const campos: Record<string, unknown> = {};
  const dela: Registro = visita;
  const velhos = repetidos(antes);
  for (const [campo, texto] of Object.entries(diferentes(velhos, repetidos(agora))))
    if (mesmoNaColuna(dela[campo], velhos[campo])) campos[campo] = texto; // what it says of its own stays
  if (ehAProxima && antes.tecnico_id !== agora.tecnico_id) campos.tecnico_id = agora.tecnico_id;
  if (ehAProxima && Object.keys(horario).length > 0) Object.assign(campos, mover(visita, horario));
  const cancelada = antes.status !== agora.status && agora.status === 'cancelada';
  return cancelada ? { ...campos, ...desmarcada('OS cancelada') } : campos;
}

/** The order's open visits follow its change `depoisDe`. */
async function levar(tx: Banco, mudanca: Mudanca, depoisDe?: number) {
  const abertas = (await visitasDaOs(tx, mudanca.agora.id)).filter((visita) => !fechada(visita));
  const proxima = abertas.find(({ status }) => status === 'agendado' || status === 'confirmado');
  for (const visita of abertas) await mudar(tx, visita, acompanhar(visita, mudanca, visita === proxima), depoisDe);
}

/** Call it in the transaction that has changed and queued the order, with its row before and after. */
export async function levarAsVisitas(tx: Banco, antes: Ordem, agora: Ordem) {
  const fila = "SELECT max(id) AS id FROM sync_queue WHERE entidade = 'os' AND entidade_id = ?";
  const mudanca = await tx.getFirstAsync<{ id: number | null }>(fila, [agora.id]);
  await levar(tx, { antes, agora, horario: diferentes(quando(antes), quando(agora)) }, mudanca?.id ?? undefined);
}

const lerOs = (tx: Banco, id: number) => tx.getFirstAsync<Ordem>('SELECT * FROM os WHERE id = ?', [id]);

/** Saves an edit of an order (see `salvarEdicaoOs`), and its visits follow. */
export const salvarComVisitas = (bd: Banco, antes: Ordem, depois: Registro, formulario: Registro) =>
  bd.transacao(async (tx) => {
    const guardada = await lerOs(tx, antes.id);
    await salvarEdicaoOs(tx, antes.id, antes, depois, formulario);
    const agora = await lerOs(tx, antes.id);
    if (guardada && agora) await levarAsVisitas(tx, guardada, agora);
  });

/** Settles two people's edits of one record (see `prepararResolucaoEdicao`). An order's visits follow the decision. */
export const decidirEdicao = (
  bd: Banco,
  id: number,
  conflito: ConflitoDeEdicao,
  escolhas: Readonly<Record<string, Escolha>>,
) =>
  bd.transacao(async (tx) => {
    const naFila = () =>
      tx.getFirstAsync<{ os: number; payload: string }>(
        "SELECT entidade_id AS os, payload FROM sync_queue WHERE id = ? AND entidade = 'os'",
        [id],
      );
    const edicao = await naFila();
    await prepararResolucaoEdicao(tx, id, conflito, escolhas);
    const base = edicao && lerPayload(edicao.payload)._os_base;
    const agora = edicao && (await lerOs(tx, edicao.os));
    if (!agora || !ehRegistro(base)) return;
    await desfazerSeguidoras(tx, id);
    // Where the colleague's values were chosen, nothing of the edit is left to wait for.
    const depoisDe = (await naFila()) ? id : undefined;
    const outroHorario = ['data_prevista', 'hora_prevista', 'duracao_prevista_min'].some((campo) => campo in base);
    const horario = outroHorario ? quando(agora) : {};
    await levar(tx, { antes: { ...agora, ...base }, agora, horario }, depoisDe);
  });
