import { paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { comSeuCliente } from '@/negocio/orcamentos/orcamentos';
import { type OrdemDoOrcamento, ordemDoOrcamento } from '@/negocio/orcamentos/ordens';
import { exato, lerPrecos } from '@/negocio/orcamentos/precos';
import type { Item, Orcamento } from '@/negocio/orcamentos/tipos';
import { type Faixa, paraTotais, partesDaVersao, valeNaVersao } from '@/negocio/orcamentos/totais';
import { lerVersoes } from '@/negocio/orcamentos/versoes';
import { A_RECEBER } from '@/negocio/recibos/recebidos';
import { chaveDoStatus, STATUS_ORCAMENTO } from '@/registros/status/orcamentos';
import { doStatus } from '@/registros/status/tabela';
import { orcStatus, osStatus } from '@/ui/tema/status';
import { fmt, porExtenso } from '@/ui/textos/formatos';
import { aprovacaoNaFila } from '../aprovacao/presencial';
import { aindaNaoComecou } from '../ordens';
import type { Visita } from './visitas';

type Textos<Campos extends string> = Record<Campos, string | null>;
type ComId<Campos extends string> = Textos<Campos> & { id: number };

type Cliente = Textos<'celular' | 'telefone' | 'bairro' | 'cidade' | 'estado'>;
export type Condicao = ComId<'titulo' | 'descricao'>;
export type Conta = Textos<
  'apelido' | 'banco_codigo' | 'banco_nome' | 'agencia' | 'conta' | 'tipo_conta' | 'chave_pix'
>;
export type Foto = ComId<'uri' | 'uri_local' | 'titulo' | 'data_foto' | 'descricao'>;
export type PreReserva = Textos<'status' | 'data_execucao' | 'periodo' | 'descricao' | 'anotacoes' | 'lembrete'>;

type Documento = ComId<'numero' | 'status' | 'criado_em'> & {
  tipo: 'os' | 'orcamento' | 'recibo';
  total: number | null;
};
export type DoHistorico = Documento & { preco: Faixa };

/** The client's latest orders, other quotes and receipts, newest first. */
async function lerHistorico(bd: Banco, { id, cliente_id }: Orcamento): Promise<DoHistorico[]> {
  if (!cliente_id) return [];
  const ultimos = (quantos: number, colunas: string, tabela: string, mais = '') =>
    `SELECT * FROM (SELECT id, numero, criado_em, ${colunas} FROM ${tabela}
       WHERE cliente_id = $cliente AND _deleted = 0 ${mais} ORDER BY replace(criado_em, ' ', 'T') DESC LIMIT ${quantos})`;
  const documentos = await bd.getAllAsync<Documento>(
    [
      ultimos(4, "'os' AS tipo, status, coalesce(nullif(valor_final, 0), valor) AS total", 'os'),
      ultimos(3, "'orcamento', status, total", 'orcamentos', 'AND id <> $id'),
      ultimos(3, `'recibo', iif(${A_RECEBER}, status_recibo, 'pago'), valor`, 'recibos'),
    ].join(' UNION ALL '),
    { $cliente: cliente_id, $id: id },
  );
  const precoDe = await lerPrecos(
    bd,
    documentos.flatMap((documento) => (documento.tipo === 'orcamento' ? documento.id : [])),
  );
  return documentos
    .map((d) => ({ ...d, preco: d.tipo === 'orcamento' ? precoDe(d) : exato(d.total ?? 0) }))
    .sort((a, b) => (paraMs(b.criado_em) ?? 0) - (paraMs(a.criado_em) ?? 0));
}

export function rotuloStatus(tipo: Documento['tipo'], status: string | null): string {
  if (!status?.trim()) return '—';
  const rotulos = { orcamento: orcStatus, os: osStatus, recibo: undefined }[tipo];
  return rotulos?.[status]?.label ?? porExtenso(status);
}

/** How far the quote's order is: booked, still to book, or its state once work has begun. */
export function andamentoDaOs(os: OrdemDoOrcamento) {
  if (!aindaNaoComecou(os)) return rotuloStatus('os', os.status);
  return os.data_prevista ? `Agendada para ${fmt.date(os.data_prevista)}` : 'Aguardando agendamento';
}

/** The badge of the quote's page. */
export function statusCfg(status: string | null | undefined) {
  const chave = chaveDoStatus(status) || 'rascunho';
  const { vencido } = STATUS_ORCAMENTO;
  return doStatus(STATUS_ORCAMENTO, chave)?.pagina ?? { ...vencido.pagina, label: porExtenso(chave) };
}

const DAS_PARTES = ['orcamento_itens', 'orcamento_pacotes', 'orcamento_condicoes_pagamento'].map(
  (tabela) => `entidade = '${tabela}' AND entidade_id IN (SELECT id FROM ${tabela} WHERE orcamento_id = $id)`,
);

/**
 * Why the service refused a change to this quote, as when its client approved it first. Until the user decides, the
 * phone shows prices that nobody else has. A reason in brackets only says that a change is held back.
 */
async function lerEdicaoRecusada(bd: Banco, id: number) {
  const recusada = await bd.getFirstAsync<{ erro_msg: string }>(
    `SELECT erro_msg FROM sync_queue WHERE falha_permanente = 1 AND substr(erro_msg, 1, 1) NOT IN ('[', '')
       AND (entidade = 'orcamentos' AND entidade_id = $id OR ${DAS_PARTES.join(' OR ')}) ORDER BY id LIMIT 1`,
    { $id: id },
  );
  return recusada?.erro_msg ?? null;
}

/** All that the phone knows of a quote; null when it does not have it. */
export async function lerDetalhe(bd: Banco, id: number) {
  const um = <Linha>(sql: string, valor: number | null) => bd.getFirstAsync<Linha>(`${sql} LIMIT 1`, [valor]);
  const todos = <Linha>(sql: string, valor: number | null = id) => bd.getAllAsync<Linha>(sql, [valor]);
  const guardado = await um<Orcamento>('SELECT * FROM orcamentos WHERE id = ? AND coalesce(_deleted, 0) = 0', id);
  if (!guardado) return null;
  const orcamento = comSeuCliente(guardado);
  const cliente = await um<Cliente>('SELECT * FROM clientes WHERE id = ?', orcamento.cliente_id);
  return {
    orcamento,
    cliente,
    telefone: cliente?.celular || cliente?.telefone || null,
    itens: await todos<Item>('SELECT * FROM orcamento_itens WHERE orcamento_id = ? ORDER BY ordem, id < 0, abs(id)'),
    versoes: await lerVersoes(bd, id),
    condicoes: await todos<Condicao>(
      'SELECT id, titulo, descricao FROM orcamento_condicoes_pagamento WHERE orcamento_id = ? ORDER BY ordem, id',
    ),
    conta: await um<Conta>('SELECT * FROM contas_bancarias WHERE id = ? AND _deleted = 0', orcamento.conta_bancaria_id),
    projeto: await um<ComId<'nome'>>(
      `SELECT id, nome FROM projetos_2d WHERE coalesce(server_id, id) = ? AND coalesce(_deleted, 0) = 0
       ORDER BY server_id IS NULL`,
      orcamento.projeto_2d_id,
    ),
    preReserva: await um<PreReserva>(
      'SELECT * FROM orcamento_agendamentos WHERE orcamento_id = ? AND coalesce(_deleted, 0) = 0',
      id,
    ),
    fotos: await todos<Foto>('SELECT * FROM orcamento_fotos WHERE orcamento_id = ? ORDER BY ordem, id'),
    // Visits name their quote by the service's id.
    visitas: await todos<Visita>(
      "SELECT * FROM orcamento_visitas WHERE orcamento_id = ? ORDER BY replace(ultimo_acesso_em, ' ', 'T') DESC",
      orcamento.server_id,
    ),
    historico: await lerHistorico(bd, orcamento),
    os: await ordemDoOrcamento(bd, orcamento),
    naFila: await aprovacaoNaFila(bd, id),
    edicaoRecusada: await lerEdicaoRecusada(bd, id),
  };
}

export type DetalheOrcamento = NonNullable<Awaited<ReturnType<typeof lerDetalhe>>>;

/** The lines and sums of one version; without one, all lines and the stored sums. */
export function emVista({ orcamento, itens }: DetalheOrcamento, versaoId: number | undefined) {
  const { total, desconto } = versaoId ? partesDaVersao(paraTotais(itens), orcamento, versaoId) : orcamento;
  return { itens: itens.filter((item) => valeNaVersao(item, versaoId)), total: total ?? 0, desconto: desconto ?? 0 };
}

export type Vista = ReturnType<typeof emVista>;
