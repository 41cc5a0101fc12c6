import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { api, foiRecusado } from '@/core/session/api';
import { epocaAtual, pararSeSessaoMudou } from '@/core/session/sessao';
import { paraPedido } from '@/core/sync/envio/payload';
import { ehCancelamento } from '@/core/sync/trabalho';
import { lerOrdens } from '@/negocio/orcamentos/ordens';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import { filtroItensContratados } from '@/negocio/orcamentos/totais';
import { versaoContratada } from '@/negocio/orcamentos/versoes';
import { SQL_APROVADOS } from '@/registros/status/orcamentos';
import { fechaAtendimento } from '@/registros/status/ordens';
import { somarMeses } from './regras';

/** The columns of an approved quote that its warranty needs. */
export type OrcamentoAprovado = {
  id: number;
  cliente_id: number | null;
  cliente_nome: string | null;
  numero: string | null;
  referencia: string | null;
  total: number | null;
  /** What the quote promises, in words. */
  garantia: string | null;
};

/** The approved quotes that have no warranty yet, the newest first; with an author, only that user's. */
export async function listarOrcamentosSemGarantia(
  bd: Banco,
  autor: number | null = null,
): Promise<OrcamentoAprovado[]> {
  const orcamentos = await bd.getAllAsync<OrcamentoAprovado>(
    `SELECT id, cliente_id, cliente_nome, numero, referencia, total, garantia FROM orcamentos o
     WHERE status IN ${SQL_APROVADOS} AND _deleted = 0 AND coalesce(garantia_configurada, 0) = 0
       AND NOT EXISTS (SELECT 1 FROM garantias WHERE id_orcamento = o.id AND _deleted = 0)
       AND ($autor IS NULL OR usuario_criador_id = $autor)
     ORDER BY criado_em DESC`,
    { $autor: autor },
  );
  const precoDe = await lerPrecos(
    bd,
    orcamentos.map(({ id }) => id),
  );
  return orcamentos.map((orcamento) => ({ ...orcamento, total: precoDe(orcamento).min }));
}

/** Whether an order of the quote is concluded already. */
export async function servicoFeito(bd: Banco, orcamentoId: number): Promise<boolean> {
  const sql = 'SELECT id, server_id FROM orcamentos WHERE id = ?';
  const orcamento = await bd.getFirstAsync<{ id: number; server_id: number | null }>(sql, [orcamentoId]);
  if (!orcamento) return false;
  return (await lerOrdens(bd, [orcamento]))(orcamento).some(({ status }) => fechaAtendimento(status));
}

/** What a quote's item is to be covered by, while people still choose. */
export type Proposta = {
  orcamento_item_id: number;
  descricao: string;
  tipo: 'servico' | 'produto';
  /** As it is typed. */
  meses: string;
  tem_garantia: boolean;
};

/** Every item that the client bought is covered at first: products for a year, services for half of one. */
export async function proporGarantia(bd: Banco, orcamentoId: number): Promise<Proposta[]> {
  const comprados = filtroItensContratados(await versaoContratada(bd, orcamentoId));
  const itens = await bd.getAllAsync<{ id: number; tipo: string | null; descricao: string | null }>(
    `SELECT id, tipo, descricao FROM orcamento_itens WHERE orcamento_id = ?${comprados} ORDER BY ordem, abs(id)`,
    [orcamentoId],
  );
  return itens.map(({ id, tipo, descricao }) => ({
    orcamento_item_id: id,
    descricao: descricao ?? '',
    tipo: tipo === 'produto' ? 'produto' : 'servico',
    meses: tipo === 'produto' ? '12' : '6',
    tem_garantia: true,
  }));
}

/** The warranty as the service receives it. With the same key it is one warranty, however often it is sent. */
export function montarRegistro(
  sync_chave: string,
  orcamento: OrcamentoAprovado,
  propostas: readonly Proposta[],
  observacoes: string,
) {
  const hoje = new Date();
  const fim = (meses: number) => (meses > 0 ? somarMeses(hoje, meses) : null);
  const cobertos = propostas.map((proposta) => (proposta.tem_garantia ? Number(proposta.meses) : 0));
  return {
    sync_chave,
    id_orcamento: orcamento.id,
    cliente_id: orcamento.cliente_id,
    cliente_nome: orcamento.cliente_nome,
    data_inicio: diaCivilISO(hoje),
    data_fim: fim(Math.max(0, ...cobertos)),
    observacoes: observacoes.trim() || null,
    itens: propostas.map(({ meses, ...item }, i) => ({
      ...item,
      meses: Number(meses),
      data_fim: fim(cobertos[i] ?? 0),
    })),
  };
}
export type NovaGarantia = ReturnType<typeof montarRegistro>;

/** The quote shows that it has its warranty. */
const marcarOrcamento = (bd: Banco, { id_orcamento }: NovaGarantia, garantia_id: number) =>
  atualizar(bd, 'orcamentos', id_orcamento, { garantia_configurada: 1, garantia_id });

const guardarNaFila = (bd: Banco, registro: NovaGarantia): Promise<number> =>
  bd.transacao(async (tx) => {
    const { itens, sync_chave: _chave, ...garantia } = registro;
    const garantia_id = await inserir(tx, 'garantias', { ...garantia, status: 'ativa', _dirty: 1 });
    for (const item of itens) await inserir(tx, 'garantia_itens', { ...item, garantia_id });
    await enqueueSync(tx, 'garantias', garantia_id, 'create', registro);
    await marcarOrcamento(tx, registro, garantia_id);
    return garantia_id;
  });

type GarantiaRegistrada = { id: number; noServico: boolean };

/**
 * Registers a warranty at the service, from where the next pull brings it. Without an answer it is kept here and queued.
 * A refusal is thrown: nothing was registered.
 */
export async function registrarGarantia(bd: Banco, registro: NovaGarantia): Promise<GarantiaRegistrada> {
  const epoca = epocaAtual();
  const pedido = await paraPedido(bd, 'garantias', registro);
  if (pedido)
    try {
      const { data } = await api.post<{ id?: number }>('/garantias', pedido);
      if (data.id) {
        // The service has marked the quote too: should this fail, the next pull brings the mark.
        await marcarOrcamento(bd, registro, data.id).catch(() => undefined);
        return { id: data.id, noServico: true };
      }
    } catch (erro) {
      if (foiRecusado(erro) || ehCancelamento(erro)) throw erro;
    }
  pararSeSessaoMudou(epoca);
  return { id: await guardarNaFila(bd, registro), noServico: false };
}
