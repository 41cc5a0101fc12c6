import type { Banco } from '@/core/db/banco';
import { ehIdDaqui } from '@/core/db/ids';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import { type Faixa, filtroItensContratados } from '@/negocio/orcamentos/totais';
import { versaoContratada } from '@/negocio/orcamentos/versoes';
import { padraoDeBusca } from '@/ui/textos/filtroBusca';
import type { Pagamento, Recibo } from './regras';

export async function buscarRecibo(bd: Banco, id: number) {
  const recibo = await bd.getFirstAsync<Recibo>('SELECT * FROM recibos WHERE id = ?', [id]);
  const pagamentos = await bd.getAllAsync<Pagamento>(
    'SELECT * FROM recibo_pagamentos WHERE recibo_id = ? ORDER BY id',
    [id],
  );
  return recibo && { recibo, pagamentos };
}

export const buscarCliente = (bd: Banco, id: number | null) =>
  bd.getFirstAsync<ClienteEscolhido>(
    `SELECT id, nome, tipo, cpf_cnpj AS documento, telefone, email, endereco, numero, complemento, bairro, cidade, estado
     FROM clientes WHERE id = ?`,
    [id],
  );

/** `preco` is missing while the quote has not been read, and for one that is not on this phone. */
export type OrcamentoEscolhido = { id: number; numero: string | null; cliente_nome: string | null; preco?: Faixa };

type LinhaDoOrcamento = Omit<OrcamentoEscolhido, 'preco'> & {
  server_id: number | null;
  cliente_id: number | null;
  referencia: string | null;
  total: number;
};

async function lerOrcamentos(bd: Banco, condicao: string, valores: Record<string, string | number | null>) {
  const linhas = await bd.getAllAsync<LinhaDoOrcamento>(
    `SELECT id, server_id, numero, cliente_id, cliente_nome, referencia, total FROM orcamentos WHERE ${condicao}`,
    valores,
  );
  const precoDe = await lerPrecos(
    bd,
    linhas.map(({ id }) => id),
  );
  return linhas.map((linha) => ({ ...linha, preco: precoDe(linha) }));
}

/** By its id here, or else by the service's. */
export const buscarOrcamento = async (bd: Banco, id: number | null) =>
  (await lerOrcamentos(bd, 'id = $id OR server_id = $id ORDER BY id = $id DESC LIMIT 1', { $id: id }))[0];

/** The newest quotes; from two characters on, those whose number or client contains the text. */
export function procurarOrcamentos(bd: Banco, texto: string) {
  const termo = texto.trim().replace(/^#/, '');
  return lerOrcamentos(
    bd,
    `_deleted = 0 AND ($padrao IS NULL OR numero GLOB $padrao OR cliente_nome GLOB $padrao)
     ORDER BY criado_em DESC LIMIT 20`,
    { $padrao: termo.length >= 2 ? padraoDeBusca(termo) : null },
  );
}

export type ItemContratado = {
  id: number;
  descricao: string | null;
  tipo: string | null;
  quantidade: number | null;
  unidade: string | null;
  preco_unit: number;
  total: number;
};

const itensContratados = async (bd: Banco, orcamento: number) =>
  bd.getAllAsync<ItemContratado>(
    `SELECT id, descricao, tipo, quantidade, unidade, preco_unit, total FROM orcamento_itens
     WHERE orcamento_id = ? AND NOT coalesce(_deleted, 0)
       ${filtroItensContratados(await versaoContratada(bd, orcamento))}
     ORDER BY abs(id)`,
    [orcamento],
  );

/** While the client has not chosen among its versions, a quote has no one amount to offer. */
export const precoCerto = ({ min, max }: Faixa) => (min === max ? min : 0);

/** All that a quote gives to a receipt's form; nothing for one that is not on this phone. */
export async function lerOrigem(bd: Banco, id: number) {
  const orcamento = await buscarOrcamento(bd, id);
  if (!orcamento) return undefined;
  const emitido = await bd.getFirstAsync<{ total: number }>(
    'SELECT total(valor) AS total FROM recibos WHERE id_orcamento = ? AND coalesce(_deleted, 0) = 0',
    [orcamento.id],
  );
  return {
    orcamento,
    itens: await itensContratados(bd, orcamento.id),
    cliente: await buscarCliente(bd, orcamento.cliente_id),
    /** What its receipts name already. */
    emitido: emitido?.total ?? 0,
  };
}

export type Origem = NonNullable<Awaited<ReturnType<typeof lerOrigem>>>;

/** What is printed. Paper names a quote by the service's id, never by this phone's. */
export async function lerParaImprimir(bd: Banco, id: number) {
  const lido = await buscarRecibo(bd, id);
  if (!lido) return null;
  const { recibo, pagamentos } = lido;
  const origem = recibo.id_orcamento ? await lerOrigem(bd, recibo.id_orcamento) : undefined;
  const ausente = recibo.id_orcamento && !ehIdDaqui(recibo.id_orcamento) ? recibo.id_orcamento : null;
  return {
    recibo: { ...recibo, id_orcamento: origem?.orcamento.server_id ?? ausente },
    pagamentos,
    cliente: await buscarCliente(bd, recibo.cliente_id),
    itens: origem?.itens ?? [],
  };
}

export type Filtros = { busca: string; status: string; periodo: '' | 'mes' | '30d' | 'ano' };

export type ReciboDaLista = Pick<
  Recibo,
  | 'id'
  | 'numero'
  | 'cliente_nome'
  | 'valor'
  | 'forma_pagamento'
  | 'status_recibo'
  | 'data_emissao'
  | 'data_pagamento'
  | 'referencia'
  | 'criado_em'
> & { orc_numero: string | null };

/** The receipts made since the period's first day, as a condition. */
function periodoWhere(periodo: Filtros['periodo'], hoje = new Date()) {
  const [ano, mes] = [hoje.getFullYear(), hoje.getMonth()];
  const inicios = {
    mes: new Date(ano, mes, 1),
    '30d': new Date(ano, mes, hoje.getDate() - 30),
    ano: new Date(ano, 0, 1),
  };
  return periodo ? `r.criado_em >= '${inicios[periodo].toISOString()}'` : '1';
}

/** The newest receipts that pass the filters, up to a limit; how many pass them, and how many there are in all. */
export async function listarRecibos(bd: Banco, { busca, status, periodo }: Filtros, limite = -1) {
  const VIVO = 'NOT coalesce(r._deleted, 0)';
  const passa = `${VIVO} AND ($status = '' OR r.status_recibo = $status) AND ${periodoWhere(periodo)}
    AND ($padrao IS NULL OR r.cliente_nome GLOB $padrao OR r.numero GLOB $padrao OR r.referencia GLOB $padrao)`;
  const valores = { $status: status, $padrao: busca.trim() ? padraoDeBusca(busca) : null };
  const contar = async (condicao: string, params = {}) =>
    (await bd.getFirstAsync<{ n: number }>(`SELECT count(*) AS n FROM recibos r WHERE ${condicao}`, params))?.n ?? 0;
  const [recibos, total] = await Promise.all([
    bd.getAllAsync<ReciboDaLista>(
      `SELECT r.id, r.numero, r.cliente_nome, r.valor, r.forma_pagamento, r.status_recibo, r.data_emissao,
         r.data_pagamento, r.referencia, r.criado_em, o.numero AS orc_numero
       FROM recibos r LEFT JOIN orcamentos o ON o.id = r.id_orcamento
       WHERE ${passa} ORDER BY r.criado_em DESC LIMIT ${limite}`,
      valores,
    ),
    contar(VIVO),
  ]);
  if (!status && !periodo && !valores.$padrao) return { recibos, encontrados: total, total };
  return { recibos, encontrados: recibos.length === limite ? await contar(passa, valores) : recibos.length, total };
}
