import { desdeODia, diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { useAppStore } from '@/core/session/estado';
import { carregarEventos, type EventoAgenda, encerrado } from '@/features/agenda/eventos';
import { tecnicoDoUsuario } from '@/negocio/operacao/equipe';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import { A_RECEBER } from '@/negocio/recibos/recebidos';
import { osDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { SQL_COM_O_CLIENTE } from '@/registros/status/orcamentos';
import type { RotaDePilha, RotaSemParametros, TelaInterna } from '@/ui/navegacao/rotas';
import { OS_ABERTA, QUANDO, VIVO } from '../numeros';
import { fimDaJanelaDeGarantias } from '../regras';
import type { IdCard } from './escolha';

export type Alvo = { tela: RotaSemParametros | RotaDePilha; params?: TelaInterna };

export type ItemComValor = { chave: string; titulo: string; sub: string; valor: number; destino: Alvo };
type ItemDeGarantia = { chave: string; titulo: string; telefone: string; dataFim: string; destino: Alvo };

export type ExtrasCards = {
  proximaVisita: { titulo: string; telefone: string | null; dataPrevista: string; destino: Alvo } | null;
  visitasHoje: number;
  /** What is still open in today's agenda besides service orders: an appointment, a contract's visit. */
  agendaHoje: number;
  orcEsperando: { qtd: number; valor: number; itens: ItemComValor[] };
  aReceber: { qtd: number; valor: number; vencidos: number; itens: ItemComValor[] };
  garantias: { qtd: number; itens: ItemDeGarantia[] };
  cadastros: { clientesTotal: number; clientesNovosMes: number; produtosTotal: number; produtosSemPreco: number };
  /** The cards whose figures could not be read. */
  semDados?: readonly IdCard[];
};

export const EXTRAS_VAZIOS: ExtrasCards = {
  proximaVisita: null,
  visitasHoje: 0,
  agendaHoje: 0,
  orcEsperando: { qtd: 0, valor: 0, itens: [] },
  aReceber: { qtd: 0, valor: 0, vencidos: 0, itens: [] },
  garantias: { qtd: 0, itens: [] },
  cadastros: { clientesTotal: 0, clientesNovosMes: 0, produtosTotal: 0, produtosSemPreco: 0 },
};

/** Of a simulated company, or when the database cannot be opened. */
export const EXTRAS_DESCONHECIDOS: ExtrasCards = {
  ...EXTRAS_VAZIOS,
  semDados: ['orc_esperando', 'a_receber', 'clientes', 'produtos'],
};

const CLIENTE = "COALESCE(cliente_nome,'—') AS titulo";
const ESPERANDO = `FROM orcamentos WHERE status IN ${SQL_COM_O_CLIENTE} AND ${VIVO}`;

type Documento = { id: number; numero: string | number | null; titulo: string; total: number | null };

async function lerProximaVisita(bd: Banco, hoje: string): Promise<ExtrasCards['proximaVisita']> {
  const os = await bd.getFirstAsync<{ id: number; titulo: string; telefone: string | null; dataPrevista: string }>(
    `SELECT id, ${CLIENTE}, cliente_telefone AS telefone, ${QUANDO} AS dataPrevista FROM os
     WHERE ${OS_ABERTA} AND data_prevista >= ? ORDER BY dataPrevista LIMIT 1`,
    [hoje],
  );
  if (!os) return null;
  const { id, ...visita } = os;
  return { ...visita, destino: { tela: 'OS', params: { screen: 'OSDetail', params: { id } } } };
}

/** A quote with versions counts with its cheapest one: its stored total adds up all alternatives. */
async function lerOrcamentos(bd: Banco): Promise<ExtrasCards['orcEsperando']> {
  const COM_VERSOES = 'EXISTS (SELECT 1 FROM orcamento_pacotes WHERE orcamento_id = orcamentos.id)';
  const [somas, comVersoes, primeiros, precoDe] = await Promise.all([
    bd.getFirstAsync<{ qtd: number; valor: number }>(
      `SELECT COUNT(*) AS qtd, TOTAL(total) FILTER (WHERE NOT ${COM_VERSOES}) AS valor ${ESPERANDO}`,
    ),
    bd.getAllAsync<Pick<Documento, 'id' | 'total'>>(`SELECT id, total ${ESPERANDO} AND ${COM_VERSOES}`),
    bd.getAllAsync<Documento>(
      `SELECT id, numero, ${CLIENTE}, total FROM orcamentos
       WHERE id IN (SELECT id ${ESPERANDO} ORDER BY criado_em, id LIMIT 3) ORDER BY criado_em, id`,
    ),
    lerPrecos(bd, `SELECT id ${ESPERANDO}`),
  ]);
  const valorDe = ({ id, total }: Pick<Documento, 'id' | 'total'>) => precoDe({ id, total: total ?? 0 }).min;
  return {
    qtd: somas?.qtd ?? 0,
    valor: comVersoes.reduce((soma, orcamento) => soma + valorDe(orcamento), somas?.valor ?? 0),
    itens: primeiros.map((orcamento) => ({
      chave: `orc-${orcamento.id}`,
      titulo: orcamento.titulo,
      sub: String(orcamento.numero ?? ''),
      valor: valorDe(orcamento),
      destino: { tela: 'Orcamentos', params: { screen: 'OrcamentoDetail', params: { id: orcamento.id } } },
    })),
  };
}

async function lerRecibos(bd: Banco): Promise<ExtrasCards['aReceber']> {
  const [somas, recibos] = await Promise.all([
    bd.getFirstAsync<{ qtd: number; valor: number; vencidos: number }>(
      `SELECT COUNT(*) AS qtd, TOTAL(valor) AS valor, TOTAL(status_recibo='em_atraso') AS vencidos FROM recibos WHERE ${A_RECEBER}`,
    ),
    bd
      .getAllAsync<Documento>(
        `SELECT id, numero, ${CLIENTE}, valor AS total FROM recibos WHERE ${A_RECEBER}
         ORDER BY status_recibo='em_atraso' DESC, data_emissao LIMIT 3`,
      )
      .catch(() => []),
  ]);
  return {
    ...EXTRAS_VAZIOS.aReceber,
    ...somas,
    itens: recibos.map(({ id, numero, titulo, total }) => ({
      chave: `rec-${id}`,
      titulo,
      sub: String(numero ?? ''),
      valor: Number(total) || 0,
      destino: { tela: 'Recibos', params: { screen: 'ReciboDetail', params: { id } } },
    })),
  };
}

async function lerGarantias(bd: Banco, hoje: string): Promise<ExtrasCards['garantias']> {
  const vencendo = 'COALESCE(g._deleted,0)=0 AND g.data_fim BETWEEN ? AND ?';
  const janela = [hoje, fimDaJanelaDeGarantias()];
  const [contagem, garantias] = await Promise.all([
    bd.getFirstAsync<{ qtd: number }>(`SELECT COUNT(*) AS qtd FROM garantias g WHERE ${vencendo}`, janela),
    bd
      .getAllAsync<{ id: number; titulo: string; telefone: string; dataFim: string }>(
        `SELECT g.id, COALESCE(g.cliente_nome,'—') AS titulo, COALESCE(c.telefone,'') AS telefone, g.data_fim AS dataFim
         FROM garantias g LEFT JOIN clientes c ON c.id = g.cliente_id WHERE ${vencendo} ORDER BY g.data_fim LIMIT 3`,
        janela,
      )
      .catch(() => []),
  ]);
  return {
    qtd: contagem?.qtd ?? 0,
    itens: garantias.map(({ id, ...garantia }) => ({
      ...garantia,
      chave: `gar-${id}`,
      destino: { tela: 'Garantias' },
    })),
  };
}

/** Whoever only goes along to a colleague's order may not have it on his phone, and is expected there all the same. */
async function contarNaAgenda(bd: Banco, hoje: string) {
  const eu = await tecnicoDoUsuario(bd, useAppStore.getState().user?.id ?? null);
  // The visit of an order may stay open when its work is done.
  const conta = async ({ id, fonte, origem_tipo, tecnico_id, auxiliares = [] }: EventoAgenda) =>
    fonte !== 'os' &&
    (origem_tipo !== 'os' || (eu && [tecnico_id, ...auxiliares].includes(eu) && !(await osDaVisita(bd, id))));
  const abertos = (await carregarEventos(bd, hoje, hoje)).filter((evento) => !encerrado(evento));
  return (await Promise.all(abertos.map(conta))).filter(Boolean).length;
}

/** What the cards need beyond the home page's figures. Never fails: what cannot be read stays empty. */
export async function carregarExtrasCards(bd: Banco, hoje = diaCivilISO()): Promise<ExtrasCards> {
  const semDados: IdCard[] = [];
  const ou = <T>(leitura: Promise<T>, vazio: T, card?: IdCard) =>
    leitura.catch(() => {
      if (card) semDados.push(card);
      return vazio;
    });
  const contar = (sql: string, params: string[], card?: IdCard) =>
    ou(bd.getFirstAsync<{ todos: number; alguns: number }>(sql, params), null, card);

  const [proximaVisita, visitas, agenda, orcEsperando, aReceber, garantias, clientes, produtos] = await Promise.all([
    ou(lerProximaVisita(bd, hoje), null),
    contar(`SELECT COUNT(*) AS todos FROM os WHERE ${OS_ABERTA} AND substr(data_prevista,1,10)=?`, [hoje]),
    ou(contarNaAgenda(bd, hoje), 0),
    ou(lerOrcamentos(bd), EXTRAS_VAZIOS.orcEsperando, 'orc_esperando'),
    ou(lerRecibos(bd), EXTRAS_VAZIOS.aReceber, 'a_receber'),
    ou(lerGarantias(bd, hoje), EXTRAS_VAZIOS.garantias),
    contar(
      `SELECT COUNT(*) AS todos, TOTAL(${desdeODia('criado_em', `${hoje.slice(0, 7)}-01`)}) AS alguns
       FROM clientes WHERE ${VIVO}`,
      [],
      'clientes',
    ),
    contar(
      `SELECT COUNT(*) AS todos, TOTAL(COALESCE(preco,0)<=0) AS alguns FROM catalogo
       WHERE COALESCE(ativo,1)=1 AND ${VIVO}`,
      [],
      'produtos',
    ),
  ]);
  return {
    proximaVisita,
    visitasHoje: visitas?.todos ?? 0,
    agendaHoje: agenda,
    orcEsperando,
    aReceber,
    garantias,
    cadastros: {
      clientesTotal: clientes?.todos ?? 0,
      clientesNovosMes: clientes?.alguns ?? 0,
      produtosTotal: produtos?.todos ?? 0,
      produtosSemPreco: produtos?.alguns ?? 0,
    },
    ...(semDados.length > 0 && { semDados }),
  };
}
