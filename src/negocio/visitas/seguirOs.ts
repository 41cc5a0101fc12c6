import { diaCivilISO, ehDiaCivil } from '@/core/datas';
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
import { fechaAtendimento } from '@/registros/status/ordens';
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

const quando = (os: Ordem): Registro => ({
  data: os.data_prevista?.slice(0, 10) || null,
  janela_inicio: horaDaOs(os),
  duracao_prevista_min: os.duracao_prevista_min || null,
});

const diferentes = (antes: Registro, agora: Registro) =>
  recortar(
    agora,
    Object.keys(agora).filter((campo) => !mesmoNaColuna(antes[campo], agora[campo])),
  );

/** The visit at the order's new day, hour or length. It has one day and a clock time: anything else stays with the order. */
function mover(visita: Visita, horario: Registro): Registro {
  if (horario.data === null) return desmarcada('OS sem data');
  const { data, janela_inicio } = { ...recortar(visita, ['data', 'janela_inicio']), ...horario };
  const [dia, inicio] = [String(data).slice(0, 10), hm(janela_inicio as string | null)];
  if (!ehDiaCivil(dia) || (inicio && !horaValida(inicio))) return {};
  const duracao = Number(horario.duracao_prevista_min) || visita.duracao_prevista_min || 60;
  const depois = (minutos: number) => comoHora(Math.min(ULTIMO_MINUTO, horaMin(inicio) + minutos));
  const janela = visita.chegada_ate && visita.janela_inicio;
  return {
    data: dia,
    dia_inteiro: inicio ? 0 : 1,
    janela_inicio: inicio || null,
    janela_fim: inicio ? depois(duracao) : null,
    chegada_ate: inicio && janela ? depois(horaMin(hm(visita.chegada_ate)) - horaMin(hm(janela))) : null,
    duracao_prevista_min: duracao,
  };
}

/** With `depoisDe`, a queued change of the order, the visit's change waits for that one, and is given up with it. */
async function mudar(tx: Banco, visita: Visita, campos: Registro, depoisDe?: number) {
  const antes = recortar(visita, Object.keys(campos));
  if (Object.keys(diferentes(antes, campos)).length === 0) return;
  await atualizar(tx, 'agenda_visitas', visita.id, { ...campos, _dirty: 1 });
  await enqueueSync(tx, 'agenda_visitas', visita.id, 'update', {
    id: nomeNaFila(visita),
    ...campos,
    ...('data' in campos && { force: true }), // whoever moved the order was asked, or did not want to be
    ...(depoisDe && { _depois_de: depoisDe, _base: antes }),
  });
}

const abertasDaOs = async (tx: Banco, osId: number) =>
  (await visitasDaOs(tx, osId)).filter((visita) => !fechada(visita));

/** Nobody goes to an order that is deleted. Its visits go first: the service may know none of a deleted order. */
export async function desmarcarVisitas(tx: Banco, osId: number) {
  for (const visita of await abertasDaOs(tx, osId)) await mudar(tx, visita, desmarcada('OS excluída'));
}

/** The order's open visits follow its change `depoisDe`. What one of them says of its own stays. */
async function levar(
  tx: Banco,
  antes: Ordem,
  agora: Ordem,
  depoisDe?: number,
  horario = diferentes(quando(antes), quando(agora)),
) {
  const velhos = repetidos(antes);
  const textos = diferentes(velhos, repetidos(agora));
  const { tecnico_id } = agora;
  const outroTecnico = antes.tecnico_id !== tecnico_id;
  const novo = antes.status === agora.status ? null : agora.status;
  const acabou = novo === 'cancelada' || fechaAtendimento(novo);
  if (!acabou && !outroTecnico && Object.keys({ ...textos, ...horario }).length === 0) return;

  const abertas = await abertasDaOs(tx, agora.id);
  const proxima = abertas.find(({ status }) => status === 'agendado' || status === 'confirmado');
  for (const visita of abertas) {
    const dela: Registro = visita;
    // Work may be concluded on the order alone: a visit that was due, and at which nobody has arrived, is over too.
    const feita = fechaAtendimento(novo) && !visita.check_in_em && visita.data.slice(0, 10) <= diaCivilISO();
    const campos = {
      ...recortar(
        textos,
        Object.keys(textos).filter((campo) => mesmoNaColuna(dela[campo], velhos[campo])),
      ),
      ...(visita === proxima && outroTecnico && { tecnico_id }),
      ...(visita === proxima && Object.keys(horario).length > 0 && mover(visita, horario)),
      ...(novo === 'cancelada' && desmarcada('OS cancelada')),
      ...(feita && { status: 'concluido' }),
    };
    await mudar(tx, visita, campos, depoisDe);
  }
}

/** Call it in the transaction that has changed and queued the order, with its row before and after. */
export async function levarAsVisitas(tx: Banco, antes: Ordem, agora: Ordem) {
  const fila = "SELECT max(id) AS id FROM sync_queue WHERE entidade = 'os' AND entidade_id = ?";
  const mudanca = await tx.getFirstAsync<{ id: number | null }>(fila, [agora.id]);
  await levar(tx, antes, agora, mudanca?.id ?? undefined);
}

const lerOs = (tx: Banco, id: number) => tx.getFirstAsync<Ordem>('SELECT * FROM os WHERE id = ?', [id]);

/** Saves an edit of an order (see `salvarEdicaoOs`), and its visits follow. */
export const salvarComVisitas = (bd: Banco, antes: Ordem, depois: Registro, formulario: Registro = antes) =>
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
    const ler = () =>
      tx.getFirstAsync<{ os: number; payload: string }>(
        "SELECT entidade_id AS os, payload FROM sync_queue WHERE id = ? AND entidade = 'os'",
        [id],
      );
    const edicao = await ler();
    await prepararResolucaoEdicao(tx, id, conflito, escolhas);
    const base = edicao && lerPayload(edicao.payload)._os_base;
    const agora = edicao && (await lerOs(tx, edicao.os));
    if (!agora || !ehRegistro(base)) return;
    await desfazerSeguidoras(tx, id);
    const outroHorario = ['data_prevista', 'hora_prevista', 'duracao_prevista_min'].some((campo) => campo in base);
    await levar(tx, { ...agora, ...base }, agora, (await ler()) ? id : undefined, outroHorario ? quando(agora) : {});
  });
