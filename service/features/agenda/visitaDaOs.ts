import type { Armazem, Registro } from '@service/base/armazem';
import { dia } from '@service/base/dias';
import { encerradoNaAgenda, fechaAtendimento, foiEmVao, osEncerrada } from '@service/base/estados';
import { comoHora, horaMin } from '@/core/horas';
import { lerJson } from '@/core/json';
import { enderecoExecucaoOs, horaDaOs } from '@/negocio/ordens/regras';

type Endereco = Parameters<typeof enderecoExecucaoOs>[0];

const ABERTAS: readonly unknown[] = ['agendado', 'confirmado'];
const HORARIO = ['data_prevista', 'hora_prevista', 'duracao_prevista_min', 'tecnico_id'];

/** Who goes along with the responsible technician. Phones send the list as text. */
export function auxiliaresDe({ auxiliares_json: lista }: Record<string, unknown>): number[] {
  const lidos = typeof lista === 'string' ? lerJson(lista) : lista;
  return Array.isArray(lidos) ? lidos.map(Number).filter(Boolean) : [];
}

/** The order's earliest visit that can still be moved. */
export const visitaAberta = (visitas: readonly Registro[]) =>
  visitas
    .filter(({ status }) => ABERTAS.includes(status))
    .sort((a, b) => `${a.data} ${a.janela_inicio}`.localeCompare(`${b.data} ${b.janela_inicio}`))[0];

export const visitasDaOs = (armazem: Armazem, empresa: number, osId: unknown) =>
  armazem.listar(empresa, 'agenda_visitas').filter((v) => v.origem_tipo === 'os' && v.origem_id === osId);

/** Somebody went in vain on the order's planned day, and no other visit is booked yet. */
export function porRemarcar(armazem: Armazem, empresa: number, os: Registro) {
  const visitas = visitasDaOs(armazem, empresa, os.id);
  const previsto = String(os.data_prevista).slice(0, 10);
  const emVao = ({ data, status, motivo_codigo }: Registro) =>
    data === previsto && status === 'cancelado' && foiEmVao(motivo_codigo);
  return visitas.every(({ status }) => encerradoNaAgenda(status)) && visitas.some(emVao);
}

/**
 * Work may be concluded on the order alone. A visit that was due by then, and at which nobody checked in, is over too.
 * Nobody goes to an order that was called off.
 */
export function encerrarVisitasDaOs(
  armazem: Armazem,
  empresa: number,
  os: Registro,
  cancelada = os.status === 'cancelada',
) {
  if (!cancelada && !fechaAtendimento(String(os.status))) return;
  const acaba = ({ status, data }: Registro) =>
    cancelada ? !encerradoNaAgenda(status) : ABERTAS.includes(status) && String(data) <= dia(0);
  const status = cancelada ? 'cancelado' : 'concluido';
  for (const visita of visitasDaOs(armazem, empresa, os.id).filter(acaba))
    armazem.gravar(empresa, 'agenda_visitas', { ...visita, status, atualizado_em: armazem.agora() });
}

/** The agenda's card shows no client: an order that is only named after its origin tells whose it is. */
const tituloDaVisita = ({ titulo, numero, origem_rotulo, cliente_nome }: Registro) =>
  titulo && titulo !== origem_rotulo ? titulo : [cliente_nome, titulo || numero].filter(Boolean).join(' — ');

/** An order stands in the agenda by its visit: one that gets a date gets a visit, which follows its changes. */
export function acertarVisitaDaOs(armazem: Armazem, empresa: number, os: Registro, antes?: Registro) {
  const mudou = (campo: string) => (os[campo] ?? null) !== (antes?.[campo] ?? null);
  if (!os.data_prevista || osEncerrada(os.status) || !HORARIO.some(mudou)) return;
  const visitas = visitasDaOs(armazem, empresa, os.id);
  const aberta = visitaAberta(visitas);
  const data = String(os.data_prevista).slice(0, 10);
  if (!aberta && visitas.some((visita) => visita.data === data || !mudou('data_prevista'))) return;

  const inicio = horaDaOs({ data_prevista: String(os.data_prevista), hora_prevista: String(os.hora_prevista ?? '') });
  const duracao = Number(os.duracao_prevista_min) || 60;
  const outroHorario = aberta?.data !== data || aberta.janela_inicio !== inicio;
  armazem.gravar(empresa, 'agenda_visitas', {
    ...(aberta ?? {
      origem_tipo: 'os',
      origem_id: os.id,
      titulo: tituloDaVisita(os),
      auxiliares_json: '[]',
      cliente_id: os.cliente_id,
      cliente_nome: os.cliente_nome,
      cliente_telefone: os.cliente_telefone,
      local: enderecoExecucaoOs(os as Endereco) || null,
      latitude: os.latitude,
      longitude: os.longitude,
      criado_em: armazem.agora(),
      _criador: os._criador,
    }),
    ...(outroHorario && {
      status: 'agendado',
      chegada_ate: null,
      confirmado_cliente_em: null,
      confirmacao_cliente_json: null,
    }),
    data,
    dia_inteiro: 0, // an order without an hour promises its client nothing, not even "any time"
    janela_inicio: inicio,
    janela_fim: inicio && comoHora(Math.min(24 * 60 - 1, horaMin(inicio) + duracao)),
    duracao_prevista_min: duracao,
    tecnico_id: os.tecnico_id ?? null,
    atualizado_em: armazem.agora(),
  });
}
