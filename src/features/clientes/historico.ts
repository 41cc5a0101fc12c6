/*
 * Builds the SQL that reads a client's orders, quotes, receipts and equipment from the local
 * database, limited to what the user may see. visiveis turns the access into one FROM … WHERE
 * piece per table, and historicoClienteLocal reuses each piece for both the rows and their count,
 * so the two follow the same rule. The client, the user and the user's technician reach every
 * query as columns of the one-row table pedido.
 */
import type { useModuloAccess } from '@/core/acesso/useModuloAccess';
import type { Banco } from '@/core/db/banco';
import type { Equipamento } from '@/features/equipamentos/equipamentos';
import { lerPrecos } from '@/negocio/orcamentos/precos';

type OsDoCliente = {
  id: number;
  numero: string | null;
  status: string | null;
  titulo: string | null;
  valor: number | null;
  criado_em: string | null;
};
type OrcamentoDoCliente = Omit<OsDoCliente, 'titulo' | 'valor'> & { total: number | null };
type ReciboDoCliente = Omit<OsDoCliente, 'titulo' | 'status'> & {
  forma_pagamento: string | null;
  status_recibo: string | null;
};

type Acesso = Pick<ReturnType<typeof useModuloAccess>, 'loading' | 'temAcesso' | 'escopoDe' | 'podeVerValores'>;

/** The user's technician counts as the user. */
const PEDIDO = `WITH pedido (cliente, usuario, tecnico) AS (
  SELECT $cliente, $usuario, coalesce((SELECT id FROM tecnicos WHERE usuario_id = $usuario LIMIT 1), -1))`;

/**
 * Conditions on os by scope; any other scope falls back to the orders that came from the user's
 * own quotes. The OR stands in parentheses because the condition is joined to others with AND.
 */
const OS_POR_ESCOPO: Readonly<Record<string, string | undefined>> = {
  all: '1',
  assigned: `(tecnico_id = tecnico OR id IN
    (SELECT os_id FROM os_tecnicos WHERE os_tecnicos.usuario_id = usuario OR id_tecnico = tecnico))`,
};
const OS_DOS_MEUS_ORCAMENTOS = 'orcamento_id IN (SELECT id FROM orcamentos WHERE usuario_criador_id = usuario)';

/** Which of the rows that this user may see belong to the client. */
function visiveis({ loading, temAcesso, escopoDe }: Acesso) {
  // Without access, or while it loads, the condition is 0: the query still runs, but finds no rows
  // and counts 0.
  const se = (modulo: string, condicao: string) => (!loading && temAcesso(modulo) ? condicao : '0');
  // The condition comes last, so callers can append a further AND, an ORDER BY or a LIMIT.
  const doCliente = (tabela: string, condicao: string) =>
    `FROM ${tabela}, pedido WHERE cliente_id = cliente AND _deleted = 0 AND ${condicao}`;
  return {
    os: doCliente('os', se('os', OS_POR_ESCOPO[escopoDe('os')] ?? OS_DOS_MEUS_ORCAMENTOS)),
    orcamentos: doCliente(
      'orcamentos',
      se('orcamentos', escopoDe('orcamentos') === 'all' ? '1' : 'usuario_criador_id = usuario'),
    ),
    recibos: doCliente('recibos', se('recibos', '1')),
    equipamentos: se('os', '1'),
  };
}

/** What the phone knows of a client's past, as far as this user may see it. */
export async function historicoClienteLocal(bd: Banco, clienteId: number, usuarioId: number, acesso: Acesso) {
  const { os, orcamentos, recibos, equipamentos } = visiveis(acesso);
  // A hidden value is read as NULL under the same column name, so the rows keep their shape.
  const valor = (coluna: string) => (!acesso.loading && acesso.podeVerValores ? coluna : `NULL AS ${coluna}`);
  const ler = <Linha>(consulta: string) =>
    bd.getAllAsync<Linha>(`${PEDIDO} ${consulta}`, { $cliente: clienteId, $usuario: usuarioId });
  const contar = async (origem: string) => {
    const [linha] = await ler<{ n: number }>(`SELECT count(*) AS n ${origem}`);
    return linha ?? { n: 0 };
  };
  const RECENTES = 'ORDER BY criado_em DESC LIMIT 10';

  // Undefined when no visible quote names an origin.
  const [origem] = await ler<{ origem_lead: string }>(
    `SELECT origem_lead ${orcamentos} AND origem_lead IS NOT NULL ORDER BY criado_em DESC LIMIT 1`,
  );
  const orcs = await ler<OrcamentoDoCliente>(
    `SELECT id, numero, status, ${valor('total')}, criado_em ${orcamentos} ${RECENTES}`,
  );
  // Prices are read at once for the listed quotes; precoDe then picks each one's. A total that is
  // null, hidden or 0 gives a null preco.
  const precoDe = await lerPrecos(
    bd,
    orcs.map(({ id }) => id),
  );
  // Equipment has no access rule of its own and follows the orders. With scope 'all' it needs no
  // order; otherwise its id_os must match a visible one. If that query fails the list is empty,
  // whereas a failure in another rejects the whole history.
  return {
    os: await ler<OsDoCliente>(`SELECT id, numero, status, titulo, ${valor('valor')}, criado_em ${os} ${RECENTES}`),
    orcs: orcs.map((orc) => ({ ...orc, preco: orc.total ? precoDe(orc) : null })),
    recs: await ler<ReciboDoCliente>(
      `SELECT id, numero, ${valor('valor')}, forma_pagamento, status_recibo, criado_em ${recibos} ${RECENTES}`,
    ),
    cntOS: await contar(os),
    cntOrc: await contar(orcamentos),
    cntRec: await contar(recibos),
    conv: await contar(`${orcamentos} AND status IN ('aprovado', 'concluido', 'faturado')`),
    origem,
    equips: await ler<Equipamento>(
      `SELECT equipamentos_instalados.* FROM equipamentos_instalados, pedido WHERE id_cliente = cliente AND status <> 'removido'
         AND ${equipamentos} ${acesso.escopoDe('os') === 'all' ? '' : `AND id_os IN (SELECT coalesce(server_id, id) ${os})`}
       ORDER BY data_instalacao DESC LIMIT 20`,
    ).catch(() => []),
  };
}

export type HistoricoDoCliente = Awaited<ReturnType<typeof historicoClienteLocal>>;
