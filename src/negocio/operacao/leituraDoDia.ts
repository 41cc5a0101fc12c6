import type { Banco } from '@/core/db/banco';
import { agrupar } from '@/core/listas';
import { lerFolgas } from '@/negocio/agenda/ocupacao';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import type { ItemComEstoque } from '@/negocio/visitas/prontidao';
import type { Visita } from '@/negocio/visitas/visita';
import { SQL_ENCERRADOS_NA_AGENDA } from '@/registros/status/agenda';
import { SQL_ENCERRADAS } from '@/registros/status/ordens';
import { SQL_PENDENCIA_ABERTA } from '@/registros/status/pendencias';

/** A row of `os`; it carries the table's other columns too. */
export type OsDaOperacao = {
  id: number;
  server_id: number | null;
  _dirty?: number | null;
  numero: string | null;
  status: string | null;
  tipo: string | null;
  prioridade: string | null;
  titulo: string | null;
  descricao: string | null;
  obs_interna: string | null;
  cliente_id: number | null;
  cliente_nome: string | null;
  cliente_telefone: string | null;
  contato_nome: string | null;
  contato_telefone: string | null;
  endereco: string | null;
  exec_complemento: string | null;
  bairro: string | null;
  cidade: string | null;
  latitude: number | null;
  longitude: number | null;
  /** Local time without a zone: compare it as text. */
  data_prevista: string | null;
  hora_prevista: string | null;
  duracao_prevista_min: number | null;
  tecnico_id: number | null;
  tecnico_nome: string | null;
  retorno_necessario: number | null;
  pendencia_obs: string | null;
  criado_em?: string | null;
};

export type PendenciaDaOs = {
  id: number;
  os_id: number;
  descricao: string;
  motivo: string | null;
  status: string | null;
  responsavel_nome: string | null;
  retorno_data: string | null;
  /** The service's id of the visit that opened it; the local one until that is known. */
  agenda_visita_id: number | null;
};

export type EnvioDaVisita = { entidade_id: number; erro_msg: string | null; falha_permanente: number | null };

export const SQL_OS_ABERTA = `_deleted = 0 AND coalesce(status, '') NOT IN ${SQL_ENCERRADAS}`;

const VIVO = 'coalesce(_deleted, 0) = 0';
const LINHAS_POR_VEZ = 500;

/** Thousands of rows in one answer would hold up the screen while they are unpacked. */
async function aosPoucos<Linha extends { id: number }>(
  bd: Banco,
  consulta: string,
  params: string[] = [],
): Promise<Linha[]> {
  const linhas: Linha[] = [];
  for (;;) {
    const parte = await bd.getAllAsync<Linha>(`${consulta} AND id > ? ORDER BY id LIMIT ${LINHAS_POR_VEZ}`, [
      ...params,
      linhas.at(-1)?.id ?? Number.MIN_SAFE_INTEGER,
    ]);
    linhas.push(...parte);
    if (parte.length < LINHAS_POR_VEZ) return linhas;
  }
}

const OS_ABERTAS = `SELECT id FROM os WHERE ${SQL_OS_ABERTA}`;

/** A closed visit matters only on its own day and while its order is open: the years behind stay unread. */
const VISITAS_EM_JOGO = `SELECT id FROM agenda_visitas WHERE coalesce(status, '') NOT IN ${SQL_ENCERRADOS_NA_AGENDA}
  UNION SELECT id FROM agenda_visitas WHERE data = ?
  UNION SELECT id FROM agenda_visitas WHERE origem_os_local_id IN (${OS_ABERTAS})
  UNION SELECT id FROM agenda_visitas
    WHERE origem_tipo = 'os' AND origem_id IN (SELECT coalesce(server_id, id) FROM os WHERE ${SQL_OS_ABERTA})`;

/** Each table that a day's operation rests on, read once. */
export async function lerOperacao(bd: Banco, dia: string, podeOs: boolean) {
  const [tecnicos, visitas, ordens, escalados, pendencias, itens, envios] = await Promise.all([
    bd.getAllAsync<{ id: number; nome: string; usuario_id: number | null; ativo: number }>(
      `SELECT id, nome, usuario_id, ativo FROM tecnicos WHERE ${VIVO}`,
    ),
    aosPoucos<Visita & { ordem_id: number | null }>(
      bd,
      `SELECT *, ${sqlOsDaVisita('v')} AS ordem_id FROM agenda_visitas v
       WHERE ${VIVO} AND id IN (${VISITAS_EM_JOGO})`,
      [dia],
    ),
    podeOs ? aosPoucos<OsDaOperacao>(bd, `SELECT * FROM os WHERE id IN (${OS_ABERTAS})`) : [],
    bd.getAllAsync<{ os_id: number; usuario_id: number | null; id_tecnico: number | null }>(
      `SELECT os_id, usuario_id, id_tecnico FROM os_tecnicos WHERE os_id IN (${OS_ABERTAS})`,
    ),
    bd.getAllAsync<PendenciaDaOs>(`SELECT * FROM os_pendencias WHERE ${SQL_PENDENCIA_ABERTA}`),
    bd.getAllAsync<ItemComEstoque & { os_id: number }>(
      `SELECT i.os_id, i.catalogo_id, i.quantidade, i.quantidade_utilizada, c.estoque_atual, c.controla_estoque
       FROM os_itens i LEFT JOIN catalogo c ON c.id = i.catalogo_id WHERE i.tipo <> 'servico' AND os_id IN (${OS_ABERTAS})`,
    ),
    bd.getAllAsync<EnvioDaVisita>(
      "SELECT entidade_id, erro_msg, falha_permanente FROM sync_queue WHERE entidade = 'agenda_visitas'",
    ),
  ]);
  let ultimo = dia;
  for (const { data } of visitas) if (data > ultimo) ultimo = data;
  return {
    tecnicos,
    visitas,
    ordens,
    folgas: await lerFolgas(bd, dia, ultimo),
    escalados: agrupar(escalados, (linha) => linha.os_id),
    pendencias: agrupar(pendencias, (linha) => linha.os_id),
    itens: agrupar(itens, (linha) => linha.os_id),
    envios: agrupar(envios, (linha) => linha.entidade_id),
  };
}
