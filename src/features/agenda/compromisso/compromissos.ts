import type { Banco } from '@/core/db/banco';
import { mesmoValor, semPropostas, soAlterados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro, recortar } from '@/core/db/linhas';
import { comoHora, horaMin } from '@/core/horas';
import { type AgendaConfig, lerAgendaConfig } from '@/negocio/agenda/configuracao';
import { checarConflitoAgenda } from '@/negocio/agenda/conflito';
import { ehVerdadeiro } from '@/negocio/agenda/reserva';
import { promessaParaSalvar } from '@/negocio/visitas/promessa';
import type { Compromisso } from '../eventos';
import { type Aviso, acertarLembrete, lembreteDaAvaliacao } from '../lembretes';
import { AVALIACAO } from '../tipos';
import { abrirFormulario, type Dados, type Nomes, paraGuardar } from './formulario';

const TABELA = 'agenda_compromissos';

/** Fields that mean something only together. */
const HORARIO = ['data', 'hora', 'duracao_min', 'tecnico_id', 'tecnico_nome', 'tipo', 'presencial'];

export const lerCompromisso = (bd: Banco, id: number) =>
  bd.getFirstAsync<Compromisso>(`SELECT * FROM ${TABELA} WHERE id = ? AND coalesce(_deleted, 0) = 0`, [id]);

/** What the editor shows where the row holds nothing. */
const PROPOSTOS = ['tipo', 'hora', 'duracao_min', 'notificacao_min', 'status'];

/** `base` is the row as the editor opened it; a new appointment has none. */
export type Edicao = { dados: Dados; tecnicos: Nomes; base?: Compromisso | null };
type Campos = ReturnType<typeof paraGuardar>;

const viraVisita = ({ dados, base }: Edicao) => !base && dados.tipo === AVALIACAO;
const camposDe = (edicao: Edicao, config: AgendaConfig) =>
  paraGuardar(edicao.dados, config, edicao.tecnicos, viraVisita(edicao));

export async function conflitoDoCompromisso(bd: Banco, edicao: Edicao) {
  const campos = camposDe(edicao, await lerAgendaConfig(bd));
  const proprio = edicao.base && ({ fonte: 'agenda_compromisso', id: edicao.base.id } as const);
  const quem = { id: campos.tecnico_id, nome: campos.tecnico_nome };
  return checarConflitoAgenda(bd, quem, campos.data, campos.hora, campos.duracao_min, proprio, campos);
}

async function criarAvaliacao(tx: Banco, campos: Campos, diaTodo: boolean, config: AgendaConfig, force: boolean) {
  const visita = {
    origem_tipo: 'avaliacao',
    ...recortar(campos, ['titulo', 'cliente_id', 'cliente_nome', 'local', 'descricao']),
    status: campos.status === 'pendente' ? 'agendado' : campos.status,
    data: campos.data,
    ...promessaParaSalvar(diaTodo ? 'qualquer' : 'padrao', campos.hora, '', config.janela_chegada_padrao_min),
    janela_fim: comoHora((horaMin(campos.hora) + campos.duracao_min) % (24 * 60)),
    duracao_prevista_min: campos.duracao_min,
    ...recortar(campos, ['tecnico_id', 'latitude', 'longitude']),
  };
  const id = await inserir(tx, 'agenda_visitas', { ...visita, _dirty: 1 });
  await enqueueSync(tx, 'agenda_visitas', id, 'create', { force, ...visita });
  if (campos.notificacao_min > 0)
    await atualizar(tx, 'agenda_visitas', id, { notif_local_id: lembreteDaAvaliacao(id, campos.notificacao_min) });
  return id;
}

async function criar(tx: Banco, campos: Campos, force: boolean) {
  const id = await inserir(tx, TABELA, { ...campos, _dirty: 1 });
  await enqueueSync(tx, TABELA, id, 'create', {
    force,
    id,
    ...campos,
    notif_id: null,
    presencial: Boolean(campos.presencial),
  });
  return id;
}

/** Writes only what the user changed: a pull may have changed the rest while the form was open. */
async function editar(tx: Banco, base: Compromisso, campos: Registro, aoAbrir: Registro, force: boolean) {
  const atual = await lerCompromisso(tx, base.id);
  if (!atual) throw new Error('Este compromisso foi removido.');
  const comparavel = (linha: Compromisso) => ({ ...linha, presencial: Number(ehVerdadeiro(linha.presencial)) });
  const partida = semPropostas(campos, aoAbrir, PROPOSTOS, base, atual);
  const mudados = Object.keys(campos).filter((campo) => !mesmoValor(campos[campo], partida[campo]));
  const horario = recortar(comparavel(atual), HORARIO);
  const novos = recortar(campos, mudados);
  const envio = soAlterados({ ...horario, ...novos }, { ...horario, ...recortar(comparavel(base), mudados) }, [
    HORARIO,
  ]);
  if (envio) {
    await atualizar(tx, TABELA, base.id, { ...novos, _dirty: 1 });
    await enqueueSync(tx, TABELA, base.id, 'update', { force, id: atual.server_id ?? base.id, ...envio });
  }
  return base.id;
}

/** Saves the form, and tells what became of its reminder. */
export async function salvarCompromisso(bd: Banco, edicao: Edicao, force = false): Promise<Aviso> {
  const { dados, base, tecnicos } = edicao;
  const config = await lerAgendaConfig(bd);
  const campos = camposDe(edicao, config);
  const id = await bd.transacao((tx) => {
    if (base) return editar(tx, base, campos, paraGuardar(abrirFormulario(base, tecnicos), config, tecnicos), force);
    return viraVisita(edicao) ? criarAvaliacao(tx, campos, dados.diaTodo, config, force) : criar(tx, campos, force);
  });
  return acertarLembrete(bd, viraVisita(edicao) ? 'agenda_visita' : 'compromisso', id);
}

async function encerrar(bd: Banco, id: number, operacao: 'update' | 'delete', campos: Registro) {
  await bd.transacao(async (tx) => {
    const linha = await lerCompromisso(tx, id);
    if (!linha) return;
    await atualizar(tx, TABELA, id, { ...campos, _dirty: 1 });
    await enqueueSync(tx, TABELA, id, operacao, { id: linha.server_id ?? id, ...(operacao === 'update' && campos) });
  });
  await acertarLembrete(bd, 'compromisso', id);
}

export const concluirCompromisso = (bd: Banco, id: number) => encerrar(bd, id, 'update', { status: 'concluido' });
export const removerCompromisso = (bd: Banco, id: number) => encerrar(bd, id, 'delete', { _deleted: 1 });
