import { comoHora, horaMin } from '@/core/horas';
import type { AgendaConfig } from '@/negocio/agenda/configuracao';
import { tetoDoDia } from '@/negocio/agenda/expediente';
import { ehVerdadeiro, perguntaPresencial, reservaHorario } from '@/negocio/agenda/reserva';
import { juntar } from '@/ui/textos/formatos';
import type { Compromisso } from '../eventos';
import { tecnicoDe } from '../tecnicos';
import { AVALIACAO, tipoDe } from '../tipos';

// What the appointment editor holds: from the stored row, and back.

export type Nomes = readonly { id: number; nome: string }[];

export const formularioVazio = (data: string) => ({
  tipo: 'visita_tecnica',
  titulo: '',
  status: 'pendente',
  tecnicoId: null as number | null,
  data,
  hora: '09:00',
  duracao: 60,
  diaTodo: false,
  presencial: false,
  clienteId: null as number | null,
  clienteNome: '',
  orcamentoId: null as number | null,
  local: '',
  latitude: null as number | null,
  longitude: null as number | null,
  descricao: '',
  lembrete: 30,
  /** What a client who was taken off had filled in: the next one's takes its place. */
  doAnterior: { titulo: '', local: '' },
});

export type Dados = ReturnType<typeof formularioVazio>;

export const abrirFormulario = (linha: Compromisso, tecnicos: Nomes): Dados => ({
  tipo: linha.tipo || 'outro',
  titulo: linha.titulo,
  status: linha.status || 'pendente',
  tecnicoId: linha.tecnico_id || (tecnicos.find(({ nome }) => nome === linha.tecnico_nome)?.id ?? null),
  data: linha.data.slice(0, 10),
  hora: comoHora(horaMin(linha.hora || '09:00')),
  duracao: linha.duracao_min || 60,
  diaTodo: false,
  presencial: ehVerdadeiro(linha.presencial),
  clienteId: linha.cliente_id,
  clienteNome: linha.cliente_nome ?? '',
  orcamentoId: linha.orcamento_id,
  local: linha.local ?? '',
  latitude: linha.latitude,
  longitude: linha.longitude,
  descricao: linha.descricao ?? '',
  lembrete: linha.notificacao_min ?? 30,
  doAnterior: { titulo: '', local: '' },
});

/** Whether closing a new appointment would lose something. */
export const isDirty = ({ titulo, clienteNome, local, descricao, tecnicoId, tipo, hora }: Dados) =>
  Boolean(
    `${titulo}${clienteNome}${local}${descricao}`.trim() || tecnicoId || tipo !== 'visita_tecnica' || hora !== '09:00',
  );

export type Cliente = { id: number; nome: string } & Record<
  'nome_fantasia' | 'telefone' | 'celular' | 'endereco' | 'numero' | 'bairro' | 'cidade',
  string | null
>;

const nomeDo = (cliente: Cliente) => cliente.nome_fantasia || cliente.nome;

/** What a client fills in. */
export const doCliente = ({ tipo }: Dados, cliente: Cliente) => ({
  titulo: `${tipoDe(tipo).rotulo} · ${nomeDo(cliente)}`,
  local: juntar([cliente.endereco, cliente.numero, cliente.bairro, cliente.cidade], ', '),
});

/** The client also fills the title and the place, where they are blank or come from the one before. */
export function escolherCliente(dados: Dados, cliente: Cliente): Dados {
  const { titulo, local } = doCliente(dados, cliente);
  const { doAnterior } = dados;
  return {
    ...dados,
    clienteId: cliente.id,
    clienteNome: nomeDo(cliente),
    titulo: dados.titulo.trim() && dados.titulo !== doAnterior.titulo ? dados.titulo : titulo,
    local: dados.local.trim() && dados.local !== doAnterior.local ? dados.local : local,
  };
}

/** An empty title gets the type's name. */
export const escolherTipo = (dados: Dados, tipo: string): Dados => ({
  ...dados,
  tipo,
  titulo: dados.titulo || tipoDe(tipo).rotulo,
});

/** The columns of an appointment. "Dia todo" takes the working day, of which a visit takes only the start. */
export function paraGuardar(dados: Dados, config: AgendaConfig, tecnicos: Nomes, viraVisita = false) {
  const inicio = config.jornada_inicio || '08:00';
  const expediente = horaMin(config.jornada_fim || '18:00') - horaMin(inicio);
  return {
    tipo: dados.tipo,
    titulo: dados.titulo.trim(),
    data: dados.data,
    hora: dados.diaTodo ? inicio : dados.hora,
    duracao_min: dados.diaTodo && !viraVisita ? Math.max(60, Math.min(expediente, tetoDoDia(config))) : dados.duracao,
    cliente_nome: dados.clienteNome.trim() || null,
    cliente_id: dados.clienteId,
    tecnico_nome: tecnicoDe(tecnicos, dados.tecnicoId)?.nome ?? null,
    tecnico_id: dados.tecnicoId,
    orcamento_id: dados.tipo === AVALIACAO ? dados.orcamentoId : null,
    local: dados.local.trim() || null,
    notificacao_min: dados.lembrete,
    status: dados.status,
    latitude: dados.latitude,
    longitude: dados.longitude,
    descricao: dados.descricao.trim() || null,
    presencial: Number(reservaHorario(dados)),
  };
}

export const temLocal = ({ tipo, presencial }: Dados) =>
  tipoDe(tipo).endereco || (perguntaPresencial(tipo) && presencial);
