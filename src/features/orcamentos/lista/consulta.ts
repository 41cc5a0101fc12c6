import { diaCivilISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { lerOrdens, type OrdemDoOrcamento, ordemDoOrcamento } from '@/negocio/orcamentos/ordens';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import type { OrcamentoCitado } from '@/negocio/orcamentos/tipos';
import type { Faixa } from '@/negocio/orcamentos/totais';
import { ehAprovado, type FaseDoOrcamento } from '@/registros/status/orcamentos';
import { estaAberto, faseNaLista, isVencido } from './situacao';

type Lida = OrcamentoCitado & {
  status: string | null;
  categoria: string | null;
  tipo_servico: string | null;
  total: number | null;
  validade: string | null;
  criado_em: string | null;
  usuario_criador_nome: string | null;
  pacote_aprovado_nome: string | null;
};

export type LinhaDaLista = Lida & {
  /** The instant of `criado_em`, which the service and the phone write differently. */
  criadoMs: number;
  preco: Faixa;
  /** The first order of an approved quote. */
  os: OrdemDoOrcamento | undefined;
};

export const SQL_DA_LISTA = `SELECT id, server_id, numero, status, cliente_nome, referencia, categoria, tipo_servico, total,
  validade, criado_em, usuario_criador_nome, pacote_aprovado_nome FROM orcamentos WHERE _deleted = 0`;

/** Under which count each quote stands; an overdue one is counted by its last day. */
const CONTADORES: Readonly<
  Record<FaseDoOrcamento, 'rascunho' | 'aguardando' | 'aprovado' | 'reprovado' | 'cancelado' | undefined>
> = {
  rascunho: 'rascunho',
  enviado: 'rascunho',
  aguardando: 'aguardando',
  aprovado: 'aprovado',
  reprovado: 'reprovado',
  cancelado: 'cancelado',
  vencido: undefined,
  expirado: undefined,
};

export const SEM_CONTAGEM = {
  total: 0,
  rascunho: 0,
  aguardando: 0,
  aprovado: 0,
  reprovado: 0,
  cancelado: 0,
  abertos: 0,
  vencidos: 0,
  valorAprovado: 0,
};

export type Contadores = typeof SEM_CONTAGEM;

function contar(linhas: readonly LinhaDaLista[], hoje: string): Contadores {
  const contadores = { ...SEM_CONTAGEM, total: linhas.length };
  for (const linha of linhas) {
    const fase = faseNaLista(linha.status);
    const contador = fase && CONTADORES[fase];
    if (contador) contadores[contador] += 1;
    if (contador === 'aprovado') contadores.valorAprovado += linha.preco.min;
    if (estaAberto(linha)) contadores.abertos += 1;
    if (isVencido(linha, hoje)) contadores.vencidos += 1;
  }
  return contadores;
}

/** With their prices and orders. */
async function lerLinhas(bd: Banco, quais: string): Promise<LinhaDaLista[]> {
  const lidas = await bd.getAllAsync<Lida>(`${SQL_DA_LISTA} ${quais}`);
  const [precoDe, ordensDe] = await Promise.all([
    lerPrecos(
      bd,
      lidas.map(({ id }) => id),
    ),
    lerOrdens(bd, lidas),
  ]);
  return lidas.map((linha) =>
    Object.assign(linha, {
      criadoMs: paraMs(linha.criado_em) ?? 0,
      preco: precoDe(linha),
      os: ehAprovado(linha.status) ? ordensDe(linha)[0] : undefined,
    }),
  );
}

/** So many at a time: what the user asks for meanwhile, such as a quote that he taps, goes in between. */
const POR_VEZ = 1000;

async function lerTodas(bd: Banco) {
  const linhas = await lerLinhas(bd, `ORDER BY id LIMIT ${POR_VEZ}`);
  for (let lidas = linhas; lidas.length === POR_VEZ; linhas.push(...lidas))
    lidas = await lerLinhas(bd, `AND id > ${lidas.at(-1)?.id} ORDER BY id LIMIT ${POR_VEZ}`);
  return linhas;
}

/**
 * All quotes, newest first; filters and search need no further read. With a limit, so many of the newest, to show while
 * the others are read.
 */
export async function lerLista(bd: Banco, limite?: number) {
  const linhas = limite ? await lerLinhas(bd, `ORDER BY criado_em DESC LIMIT ${limite}`) : await lerTodas(bd);
  linhas.sort((a, b) => b.criadoMs - a.criadoMs);
  const hoje = diaCivilISO();
  const categorias = [...new Set(linhas.map(({ categoria }) => categoria ?? ''))].filter(Boolean).sort();
  return { linhas, hoje, categorias, contadores: contar(linhas, hoje), inteira: linhas.length !== limite };
}

/** What decides which actions a quote offers. */
export async function lerParaMenu(bd: Banco, orcamento: LinhaDaLista) {
  const mais = await bd.getFirstAsync<{ telefone: string | null; produtos: number }>(
    `SELECT coalesce(nullif(c.celular, ''), nullif(c.telefone, ''), nullif(o.cliente_telefone_snapshot, '')) AS telefone,
       EXISTS (SELECT 1 FROM orcamento_itens WHERE orcamento_id = o.id AND tipo = 'produto') AS produtos
     FROM orcamentos o LEFT JOIN clientes c ON c.id = o.cliente_id WHERE o.id = ?`,
    [orcamento.id],
  );
  const os = await ordemDoOrcamento(bd, orcamento);
  return { orcamento, os, telefone: mais?.telefone ?? null, temProdutos: Boolean(mais?.produtos) };
}

export type ParaMenu = Awaited<ReturnType<typeof lerParaMenu>>;
