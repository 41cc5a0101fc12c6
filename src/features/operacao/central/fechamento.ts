import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { ehRegistro, type Registro, registros } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { tecnicoDoUsuario } from '@/negocio/operacao/equipe';
import { RECEBIDO_DA_OS } from '@/negocio/recibos/recebidos';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { SQL_ENCERRADOS_NA_AGENDA } from '@/registros/status/agenda';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';
import { type EventoDeAcompanhamento, type LinhaDoFechamento, OperacaoPainel } from './operacaoPainel';

export const chaveDaAutoria = (usuarioId: number) => `operacao_own_ids:${usuarioId}`;
export const soIds = (lista: unknown) =>
  Array.isArray(lista) ? lista.filter((id) => Number.isInteger(id) && id > 0) : [];

/** The orders of a user's scope, as a condition on the table `os`. */
export async function filtroOsOperacao(
  bd: Banco,
  escopo: string,
  usuarioId: number | null | undefined,
): Promise<{ sql: string; params: (string | number)[] }> {
  if (escopo === 'all') return { sql: '1', params: [] };
  if (usuarioId && escopo === 'own') {
    const ids = soIds(lerJson(await configGet(bd, chaveDaAutoria(usuarioId))));
    return { sql: 'os.server_id IN (SELECT value FROM json_each(?))', params: [JSON.stringify(ids)] };
  }
  if (usuarioId && escopo === 'assigned') {
    const tecnico = await tecnicoDoUsuario(bd, usuarioId);
    if (tecnico !== null)
      return {
        sql: '(os.tecnico_id = ? OR os.id IN (SELECT os_id FROM os_tecnicos WHERE usuario_id = ? OR id_tecnico = ?))',
        params: [tecnico, usuarioId, tecnico],
      };
  }
  return { sql: '0', params: [] };
}

// Counted by group: a sub-query for each order would read all visits each time. As in `fechada`, a colleague's late arrival
// does not open a visit again that has its result.
const VISITAS = `SELECT ${sqlOsDaVisita('v')} AS os_id,
    sum(coalesce(v.status, '') NOT IN ${SQL_ENCERRADOS_NA_AGENDA}
      AND NOT (v.status = 'em_execucao' AND coalesce(v.resultado_visita_json, '') <> '')) AS abertas,
    sum(CASE WHEN v.status IN ('concluido', 'em_execucao') AND json_valid(v.resultado_visita_json)
      THEN json_extract(v.resultado_visita_json, '$.resultado') IS 'realizado' ELSE 0 END) AS realizadas
  FROM agenda_visitas v WHERE coalesce(v._deleted, 0) = 0 GROUP BY 1`;
const PENDENCIAS = `SELECT os_id, count(*) AS abertas FROM os_pendencias
  WHERE ${SQL_PENDENCIA_ABERTA} GROUP BY os_id`;

/** The orders of a scope, newest first, with what tells whether they can be closed. */
export async function carregarFechamentoOperacao(
  bd: Banco,
  escopo: string,
  usuarioId: number | null | undefined,
  comValores: boolean,
) {
  const filtro = await filtroOsOperacao(bd, escopo, usuarioId);
  return bd.getAllAsync<LinhaDoFechamento>(
    `SELECT os.id, server_id, numero, titulo, cliente_nome, status, retorno_necessario, _dirty,
       ${comValores ? `valor_final, ${RECEBIDO_DA_OS} AS valor_recebido,` : ''} coalesce(visitas.abertas, 0) AS visitas_abertas,
       coalesce(visitas.realizadas, 0) AS visitas_realizadas, coalesce(pendencias.abertas, 0) AS pendencias_abertas
     FROM os LEFT JOIN (${VISITAS}) visitas ON visitas.os_id = +os.id
       LEFT JOIN (${PENDENCIAS}) pendencias ON pendencias.os_id = os.id
     WHERE coalesce(os._deleted, 0) = 0 AND ${filtro.sql} ORDER BY coalesce(data_conclusao, criado_em) DESC, os.id DESC`,
    filtro.params,
  );
}

/** The interactions in an order's snapshot; none in one that cannot be read. */
export function interacoesDe(conteudo: string): Registro[] {
  const lido = lerJson(conteudo);
  return ehRegistro(lido) ? registros(lido.atendimento_interacoes) : [];
}

/** The diagnoses and messages of these orders: those that wait on this phone, and those that the service holds. */
export async function carregarAcompanhamentoOperacao(
  bd: Banco,
  linhas: readonly { id: number }[],
  comComunicacao: boolean,
) {
  const listadas = new Set(linhas.map(({ id }) => Number(id)));
  const ler = async <Linha>(sql: string) =>
    (await bd.getAllAsync<Linha & { os_id: number }>(sql)).filter(({ os_id }) => listadas.has(os_id));
  const pendentes = await ler<Record<'uuid' | 'payload' | 'criado_em', string>>(
    'SELECT os_local_id AS os_id, uuid, payload, criado_em FROM atendimento_pendentes',
  );
  const copias = await ler<{ conteudo: string }>('SELECT os_local_id AS os_id, conteudo FROM atendimento_cache');
  const equipamentos = await ler<{ id: number; server_id: number | null }>(
    'SELECT id, os_id, server_id FROM os_equipamentos',
  );
  const noServico = new Map(equipamentos.map(({ id, os_id, server_id }) => [`${os_id}:${id}`, server_id]));

  const eventos = new Map<string, EventoDeAcompanhamento>();
  function juntar(os_id: number, { id, tipo, status, client_uuid, created_at }: Registro, dados: unknown) {
    if (!ehRegistro(dados) || !(tipo === 'diagnostico' || (tipo === 'comunicacao' && comComunicacao))) return;
    const { roteiro_snapshot: roteiro, equipamento_local_id: local } = dados;
    const remoto = dados.equipamento_id || noServico.get(`${os_id}:${local}`);
    // What the office recorded may have no key of a phone: two such records are still two.
    eventos.set(`${os_id}:${client_uuid ?? `#${id ?? eventos.size}`}`, {
      os_id,
      tipo,
      status,
      estado: ehRegistro(roteiro) && roteiro.status_na_recepcao === 'suspenso' ? 'revisao_roteiro' : dados.estado,
      equipamento_chave: remoto ? `r:${remoto}` : local ? `l:${local}` : null,
      em: String(dados.ocorrido_em || created_at || ''),
    });
  }
  for (const { os_id, uuid, payload, criado_em } of pendentes) {
    const dados = lerJson(payload);
    if (ehRegistro(dados)) juntar(os_id, { tipo: dados.tipo, client_uuid: uuid, created_at: criado_em }, dados);
  }
  for (const { os_id, conteudo } of copias)
    for (const interacao of interacoesDe(conteudo))
      juntar(os_id, interacao, lerJson(String(interacao.dados_json || '{}')));
  return [...eventos.values()];
}

export type QuemFecha = { escopoOs: string; usuarioId: number; podeVerValores: boolean; gerenciaOs: boolean };

export async function lerFechamento(bd: Banco, { escopoOs, usuarioId, podeVerValores, gerenciaOs }: QuemFecha) {
  const linhas = await carregarFechamentoOperacao(bd, escopoOs, usuarioId, podeVerValores);
  return OperacaoPainel.aplicarAcompanhamento(linhas, await carregarAcompanhamentoOperacao(bd, linhas, gerenciaOs));
}
