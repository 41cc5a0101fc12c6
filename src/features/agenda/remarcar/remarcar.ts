import { agoraISO, ehDiaCivil } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, type Registro, recortar } from '@/core/db/linhas';
import { comoHora, horaMin, horaValida, ULTIMO_MINUTO } from '@/core/horas';
import { enfileirarEdicao } from '@/core/sync/envio/criacoes';
import { agendarOsLocal } from '@/features/visitas/agendarOs';
import { copiarHorarioNaOs } from '@/features/visitas/horarioDaOs';
import { checarConflitoAgenda } from '@/negocio/agenda/conflito';
import type { ItemDaAgenda } from '@/negocio/agenda/reserva';
import { osDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { aQualquerHora, type EscolhaDeChegada, promessaParaSalvar } from '@/negocio/visitas/promessa';
import { fechada, hm, type Visita, visitasDaOs } from '@/negocio/visitas/visita';
import { agenda } from '@/registros/agenda';
import { depois } from '../depois';
import { type EventoAgenda, encerrado, type FonteDoEvento } from '../eventos';
import { acertarLembrete, acertarLembreteDaReserva } from '../lembretes';

// Moving scheduled work: to a day and a time by the sheet, to another day by dragging its card.

type Fonte = {
  tabela: string;
  recusa: string;
  /** Under this key, the service learns where the work stood before: it asks when a colleague has moved it as well. */
  base?: '_base' | '_os_base';
};

const FONTES: Readonly<Record<FonteDoEvento, Fonte>> = {
  compromisso: {
    tabela: 'agenda_compromissos',
    recusa: 'Este compromisso não pode mais ser remarcado.',
    base: '_base',
  },
  os: { tabela: 'os', recusa: 'Esta OS não pode ser remarcada.', base: '_os_base' },
  agenda_visita: { tabela: 'agenda_visitas', recusa: 'Esta visita não pode mais ser remarcada.' },
  contrato_visita: { tabela: 'contrato_visitas', recusa: 'Esta visita não pode mais ser remarcada.' },
  orcamento_agendamento: { tabela: 'orcamento_agendamentos', recusa: 'Este agendamento não pode mais ser remarcado.' },
};

type Linha = { id: number; server_id?: number | null; status: string | null };

/** Read within the write: a pull may have closed it since it was drawn. */
async function lerAberto<L extends Linha>(tx: Banco, fonte: FonteDoEvento, id: number): Promise<L> {
  const { tabela, recusa } = FONTES[fonte];
  const linha = await tx.getFirstAsync<L>(`SELECT * FROM ${tabela} WHERE id = ? AND coalesce(_deleted, 0) = 0`, [id]);
  if (!linha || encerrado({ fonte, status: linha.status })) throw new Error(recusa);
  return linha;
}

async function gravar(tx: Banco, fonte: FonteDoEvento, linha: Linha, campos: Registro, soEnviados: Registro = {}) {
  const { tabela, base } = FONTES[fonte];
  await atualizar(tx, tabela, linha.id, { ...campos, _dirty: 1 });
  await enqueueSync(tx, tabela, linha.id, 'update', {
    id: linha.server_id ?? linha.id,
    ...campos,
    ...soEnviados,
    ...(base && { [base]: recortar(linha, Object.keys(campos)) }),
  });
}

function conferirData(data: string) {
  if (!ehDiaCivil(data)) throw new Error('Informe uma data válida.');
}

export type NovoHorario = {
  data: string;
  hora: string;
  escolha: EscolhaDeChegada;
  chegadaAte: string;
  /** Somebody else is to lead the visit, or nobody. */
  tecnico?: { id: number | null; nome: string | null };
};

function janelaDe(visita: Visita, { hora, escolha, chegadaAte }: NovoHorario) {
  const promessa = promessaParaSalvar(escolha, hora, chegadaAte, 0, visita);
  const fim = horaMin(hora) + (visita.duracao_prevista_min || 60);
  if (fim > ULTIMO_MINUTO) throw new Error('O atendimento precisa terminar no mesmo dia.');
  return { ...promessa, janela_fim: promessa.dia_inteiro ? null : comoHora(fim) };
}

const [HORARIO] = agenda.agenda_visitas.juntos;

/** The service refused the visit's last change: there, it stands at another time than here. */
const foiRecusada = async (tx: Banco, { id }: Visita) =>
  (await tx.getFirstAsync(
    "SELECT 1 FROM sync_queue WHERE entidade = 'agenda_visitas' AND entidade_id = ? AND falha_permanente = 1 LIMIT 1",
    [id],
  )) !== null;

/** With a bare day the visit keeps its times. The client must confirm again, and the order's date follows. */
async function moverVisita(
  bd: Banco,
  id: number,
  para: NovoHorario | { data: string },
  { motivo, force, ficaOnde = false }: { motivo: string; force: boolean; ficaOnde?: boolean },
) {
  await bd.transacao(async (tx) => {
    const visita = await lerAberto<Visita>(tx, 'agenda_visita', id);
    const janela = 'hora' in para && janelaDe(visita, para);
    const tecnico = 'hora' in para && para.tecnico;
    conferirData(para.data);
    // Of an order's visit the service wants the whole appointment with a new technician: it gives both to the order.
    const inteira = (ficaOnde && visita.origem_tipo === 'os') || (await foiRecusada(tx, visita));
    const campos = {
      ...(inteira && recortar(visita, HORARIO)),
      ...(!ficaOnde && { data: para.data, ...janela }),
      ...(tecnico && { tecnico_id: tecnico.id }),
    };
    await gravar(tx, 'agenda_visita', visita, campos, { motivo_codigo: 'outro', motivo_texto: motivo, force });
    await atualizar(tx, 'agenda_visitas', id, {
      confirmado_cliente_em: null,
      confirmacao_cliente_json: null,
      status: visita.status === 'confirmado' ? 'agendado' : visita.status,
    });
    const osId = await osDaVisita(tx, id);
    const proxima = osId ? (await visitasDaOs(tx, osId)).find((outra) => !fechada(outra)) : undefined;
    if (!osId || !proxima) return;
    const naOs = {
      data_prevista: proxima.data,
      hora_prevista: proxima.janela_inicio,
      ...(tecnico && proxima.id === id && { tecnico_id: tecnico.id, tecnico_nome: tecnico.nome }),
    };
    await copiarHorarioNaOs(tx, osId, naOs, id);
  });
  await acertarLembrete(bd, 'agenda_visita', id);
}

async function moverCompromisso(bd: Banco, id: number, para: { data: string; hora?: string }, force: boolean) {
  await bd.transacao(async (tx) => {
    const compromisso = await lerAberto(tx, 'compromisso', id);
    conferirData(para.data);
    if (para.hora !== undefined && !horaValida(para.hora)) throw new Error('Informe um horário válido.');
    await gravar(tx, 'compromisso', compromisso, para, { force });
  });
  await acertarLembrete(bd, 'compromisso', id);
}

/** A quote's booking that the service does not know yet changes its waiting creation. */
async function moverReserva(bd: Banco, id: number, data_execucao: string) {
  await bd.transacao(async (tx) => {
    await lerAberto(tx, 'orcamento_agendamento', id);
    await atualizar(tx, 'orcamento_agendamentos', id, { data_execucao, _dirty: 1 });
    await enfileirarEdicao(tx, 'orcamento_agendamentos', id, { data_execucao });
  });
  await depois(() => acertarLembreteDaReserva(bd, id));
}

/** What the sheet moves. Without one of the three flags it is a visit. */
export type ARemarcar = ItemDaAgenda &
  Partial<
    Record<'data' | 'janela_inicio' | 'hora' | 'chegada_ate' | 'titulo' | 'tecnico_nome', string | null> &
      Record<'dia_inteiro' | 'tecnico_id' | 'duracao_prevista_min' | 'duracao_min', number | null>
  > & {
    id: number;
    /** An appointment. */
    comp_local?: boolean;
    /** An order that is changed itself, for a user without the agenda. */
    os_only?: boolean;
    /** An order that is moved by booking its visit. */
    os_fallback?: boolean;
  };

export function fonteDe({ comp_local, os_only, os_fallback }: ARemarcar) {
  if (comp_local) return 'agenda_compromisso';
  return os_only || os_fallback ? 'os' : 'agenda_visita';
}

/** Whether the client is told no hour: so it was agreed, or so it is chosen now. */
export const ficaSemHora = (item: ARemarcar, escolha: EscolhaDeChegada) =>
  escolha === 'qualquer' || (escolha === 'manter' && fonteDe(item) === 'agenda_visita' && aQualquerHora(item));

/** Whoever only chooses a technician leaves day and hour to the colleague who is moving them. */
const mesmoHorario = (item: ARemarcar, { data, hora, escolha }: NovoHorario) =>
  escolha === 'manter' &&
  data === item.data?.slice(0, 10) &&
  (ficaSemHora(item, escolha) || hora === hm(item.janela_inicio ?? null));

const quemVai = ({ tecnico_id, tecnico_nome }: ARemarcar, { tecnico }: NovoHorario) =>
  tecnico ?? { id: tecnico_id ?? null, nome: tecnico_nome ?? null };

export const conflitoAoRemarcar = (bd: Banco, item: ARemarcar, para: NovoHorario) =>
  checarConflitoAgenda(
    bd,
    quemVai(item, para),
    para.data,
    ficaSemHora(item, para.escolha) ? null : para.hora,
    item.duracao_prevista_min || item.duracao_min || 60,
    { fonte: fonteDe(item), id: item.id },
    item,
  );

export async function remarcar(bd: Banco, item: ARemarcar, para: NovoHorario, force: boolean) {
  const { data, hora } = para;
  if (item.comp_local) await moverCompromisso(bd, item.id, { data, hora }, force);
  else if (item.os_only)
    await bd.transacao(async (tx) => {
      const os = await lerAberto(tx, 'os', item.id);
      if (!horaValida(hora)) throw new Error('Informe um horário válido (HH:MM).');
      conferirData(data);
      await gravar(tx, 'os', os, { data_prevista: data, hora_prevista: hora });
      await atualizar(tx, 'os', os.id, { atualizado_em: agoraISO() });
    });
  else if (item.os_fallback) {
    const promessa = { escolha: para.escolha === 'manter' ? 'padrao' : para.escolha, fim: para.chegadaAte } as const;
    const quem = quemVai(item, para);
    const novaVisita = false;
    const auxiliares = null; // those whom it has
    const retornoDeVisitaId = null;
    const visitaId = await agendarOsLocal(
      bd,
      item.id,
      data,
      hora,
      item.duracao_prevista_min || 60,
      quem.id,
      quem.nome,
      force,
      novaVisita,
      auxiliares,
      retornoDeVisitaId,
      promessa,
    );
    await acertarLembrete(bd, 'agenda_visita', visitaId);
  } else {
    const ficaOnde = Boolean(para.tecnico) && mesmoHorario(item, para);
    await moverVisita(bd, item.id, para, { motivo: 'Remarcação pelo aplicativo', force, ficaOnde });
  }
}

/** Orders and contract visits take the whole day. */
export function conflitoAoArrastar(bd: Banco, evento: EventoAgenda, dia: string) {
  const { fonte, id } = evento;
  const comHora = fonte !== 'os' && fonte !== 'contrato_visita';
  return checarConflitoAgenda(
    bd,
    { id: evento.tecnico_id, nome: evento.tecnico_nome },
    dia,
    comHora ? evento.hora : null,
    comHora ? evento.duracao_min : null,
    { fonte: fonte === 'compromisso' ? 'agenda_compromisso' : fonte, id },
    { tipo: evento._tipo, presencial: evento._presencial },
  );
}

export async function reagendarPorDrag(bd: Banco, { fonte, id, hora }: EventoAgenda, data: string, force = false) {
  if (fonte === 'compromisso') return moverCompromisso(bd, id, { data }, force);
  if (fonte === 'agenda_visita')
    return moverVisita(bd, id, { data }, { motivo: 'Reagendado arrastando na agenda', force });
  if (fonte === 'orcamento_agendamento') return moverReserva(bd, id, data);
  const data_prevista = fonte === 'os' ? `${data}T${hora ?? '08:00'}:00` : data;
  await bd.transacao(async (tx) => gravar(tx, fonte, await lerAberto(tx, fonte, id), { data_prevista }));
}
