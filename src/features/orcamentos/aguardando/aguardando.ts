/*
 * Finds the quotes that wait for an answer and records the contacts made about them. One query
 * gathers each quote with its visits and contacts, `estaEm` keeps those of the chosen situation,
 * and the prices, score and label are added before sorting. A contact recorded here is counted by
 * that same query the next time it runs.
 */
import { agoraISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import type { Faixa } from '@/negocio/orcamentos/totais';
import { SQL_AGUARDANDO } from '@/registros/status/orcamentos';
import { escore, rotuloDoSinal, type Sinais } from './interesse';

/** The interactions that count as a contact with the client. */
export const TIPOS_CONTATO = ['ligacao', 'whatsapp', 'email', 'visita', 'reuniao'];
export const DIAS_ESFRIANDO = 7;

export type Situacao = 'todos' | 'nunca_abriu' | 'sem_resposta' | 'esfriando';

type Textos =
  'numero' | 'cliente_nome' | 'cliente_telefone' | 'criado_em' | 'ultimo_contato' | 'dispositivo' | 'cidade' | 'uf';
/**
 * Any of the texts may be null: the client and the visits come from left joins, and a quote may
 * have had no contact.
 */
type Lida = Sinais & Record<Textos, string | null> & { id: number; server_id: number | null; total: number };

/** With versions, `total` is the cheapest one's and `preco` their range. */
export type Aguardando = Lida & { preco: Faixa; escore: number; rotulo_sinal: string };

/**
 * Gives `'ligacao','whatsapp',…` for an SQL IN list. The values go in unescaped, so it suits only
 * fixed words without an apostrophe.
 */
const lista = (valores: readonly string[]) => valores.map((valor) => `'${valor}'`).join();
/** The service writes a blank where the phone writes a "T". */
const ultimo = (coluna: string) => `max(replace(${coluna}, ' ', 'T'))`;
const CONTATOS = `FROM pipeline_interacoes WHERE orcamento_id = o.id AND tipo IN (${lista(TIPOS_CONTATO)})`;

/**
 * Visits are joined by the service's id, so a quote that has none yet matches no visit. `total()`
 * then gives 0 where `sum()` would give null, and the tests for zero openings rely on it. Contacts
 * are counted in subqueries, since a join would repeat them for every visit row.
 */
const CONSULTA = `
  SELECT o.id, o.server_id, o.numero, o.cliente_nome, o.total, o.criado_em,
    coalesce(nullif(c.celular, ''), c.telefone) AS cliente_telefone,
    count(v.id) AS visitantes, total(v.acessos) AS aberturas, total(v.segundos_total) AS segundos,
    ${ultimo('v.ultimo_acesso_em')} AS ultima_visita, max(v.dispositivo) AS dispositivo, max(v.cidade) AS cidade, max(v.uf) AS uf,
    (SELECT count(*) ${CONTATOS}) AS contatos, (SELECT ${ultimo('criado_em')} ${CONTATOS}) AS ultimo_contato
  FROM orcamentos o LEFT JOIN clientes c ON c.id = o.cliente_id LEFT JOIN orcamento_visitas v ON v.orcamento_id = o.server_id
  WHERE o.status IN ${SQL_AGUARDANDO} AND coalesce(o._deleted, 0) = 0 GROUP BY o.id`;

function estaEm(situacao: Situacao, { aberturas, ultimo_contato, criado_em }: Lida) {
  if (situacao === 'nunca_abriu') return aberturas === 0;
  if (situacao === 'sem_resposta') return aberturas > 0;
  if (situacao !== 'esfriando') return true;
  const corte = Date.now() - DIAS_ESFRIANDO * 86_400_000;
  // Without a contact the time is 0, long before the cut, so the creation date decides. An
  // unreadable creation date becomes the cut itself, which is not before it, and the quote does
  // not count as cooling.
  return (paraMs(ultimo_contato) ?? 0) < corte && (paraMs(criado_em) ?? corte) < corte;
}

/** The quotes that wait for the client's answer, the warmest first. */
export async function listarAguardando(bd: Banco, filtro: Situacao = 'todos'): Promise<Aguardando[]> {
  const linhas = (await bd.getAllAsync<Lida>(CONSULTA)).filter((linha) => estaEm(filtro, linha));
  // Runs after the filter, so prices are read just for the quotes that will be shown.
  const precoDe = await lerPrecos(
    bd,
    linhas.map(({ id }) => id),
  );
  return linhas
    .map((linha) => {
      const preco = precoDe(linha);
      return { ...linha, preco, total: preco.min, escore: escore(linha), rotulo_sinal: rotuloDoSinal(linha) };
    })
    .sort((a, b) => b.escore - a.escore);
}

/**
 * The type must stay one of `TIPOS_CONTATO`, or these follow-ups would not be counted as contacts.
 */
const CONTATO = { tipo: 'whatsapp', descricao: 'Follow-up enviado pelo WhatsApp a partir de "Aguardando resposta".' };

export const registrarContato = (bd: Banco, { id, server_id }: Pick<Lida, 'id' | 'server_id'>) =>
  bd.transacao(async (tx) => {
    const contato = { orcamento_id: id, ...CONTATO };
    const linha = await inserir(tx, 'pipeline_interacoes', { ...contato, criado_em: agoraISO(), _dirty: 1 });
    // Queued in the same transaction as the row, so neither is kept without the other. The
    // service's id of the quote travels only in this payload.
    await enqueueSync(tx, 'pipeline_interacoes', linha, 'create', { ...contato, orcamento_server_id: server_id });
  });
