import { agoraISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { ganchos } from '@/core/sync/ganchos';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { numeroProvisorio } from '@/registros/numeros';
import type { Parametros } from '@/ui/navegacao/rotas';
import { apagarCopia, formTemConteudo, listarCopias, orcamentosComCopia } from './copias';
import { editorEstaAberto } from './editoresAbertos';
import { seguirOrcamentos } from './estado/guarda';

// A new quote is a row before its editor opens, so the editor only ever edits.

type Pedido = NonNullable<Parametros['OrcamentoCreate']>;

async function concluirVisita(tx: Banco, id: number) {
  const visita = await tx.getFirstAsync<{ server_id: number | null }>(
    "UPDATE agenda_visitas SET status = 'concluido', _dirty = 1 WHERE id = ? RETURNING server_id",
    [id],
  );
  if (!visita) return;
  const mudanca = { id: visita.server_id ?? id, status: 'concluido', motivo_texto: 'Orçamento criado' };
  await enqueueSync(tx, 'agenda_visitas', id, 'update', mudanca);
}

/** Makes a draft with the company's defaults, and gives its id. The visit that led to it is concluded. */
export const criarRascunho = (bd: Banco, empresaId: number, pedido: Pedido = {}) =>
  bd.transacao(async (tx) => {
    const { cliente_id, cliente_nome, visita_id, tipo_servico } = pedido;
    const padrao = async (campo: string) => (await configGet(tx, `orc_padrao_${campo}`)) || null;
    const enviado = {
      numero: numeroProvisorio(),
      status: 'rascunho',
      total: 0,
      ...(tipo_servico && { tipo_servico }),
      ...((cliente_id || cliente_nome) && { cliente_id: cliente_id ?? null, cliente_nome: cliente_nome ?? null }),
    };
    const agora = agoraISO();
    const id = await inserir(tx, 'orcamentos', {
      ...enviado,
      validade_dias: 0,
      meios_pagamento: await padrao('meios_pagamento'),
      escopo_inclui: await padrao('escopo_inclui'),
      escopo_nao_inclui: await padrao('escopo_nao_inclui'),
      empresa_id: empresaId,
      criado_em: agora,
      atualizado_em: agora,
      _dirty: 1,
    });
    if (visita_id) await concluirVisita(tx, visita_id);
    await enqueueSync(tx, 'orcamentos', id, 'create', enviado);
    return id;
  });

/** The newest draft that the user began and never saved, with its client's name. */
export async function rascunhoPendente(bd: Banco, usuarioId: number, empresaId: number) {
  const comecados = (await listarCopias(usuarioId)).filter(({ copia }) => copia.novo && formTemConteudo(copia.form));
  for (const { orcId, copia } of comecados.sort((a, b) => b.copia.em - a.copia.em)) {
    const vivo = await bd.getFirstAsync(
      "SELECT id FROM orcamentos WHERE id = ? AND status = 'rascunho' AND coalesce(_deleted, 0) = 0 AND empresa_id = ?",
      [orcId, empresaId],
    );
    if (vivo) return { orcId, nome: copia.form.cliente?.nome?.trim() || null };
    await apagarCopia(usuarioId, orcId);
  }
  return null;
}

const PARTES = [
  'orcamento_itens',
  'orcamento_item_composicao',
  'orcamento_pacotes',
  'orcamento_condicoes_pagamento',
  'orcamento_clausulas',
  'orcamento_fotos',
  'orcamento_agendamentos',
  'orcamento_config',
];

/** Throws a draft away with all its parts and their queued changes. The service hears of it only if it may know it. */
export async function descartarRascunho(bd: Banco, id: number): Promise<void> {
  const reserva = await bd.transacao(async (tx) => {
    const marcada = await tx.getFirstAsync<{ notif_id: string | null }>(
      'SELECT notif_id FROM orcamento_agendamentos WHERE orcamento_id = ?',
      [id],
    );
    for (const tabela of PARTES) {
      await tx.runAsync(
        `DELETE FROM sync_queue WHERE entidade = ? AND entidade_id IN (SELECT rowid FROM ${tabela} WHERE orcamento_id = ?)`,
        [tabela, id],
      );
      await tx.runAsync(`DELETE FROM ${tabela} WHERE orcamento_id = ?`, [id]);
    }
    await enfileirarExclusao(tx, 'orcamentos', id);
    await atualizar(tx, 'orcamentos', id, { _deleted: 1 });
    await confirmarRegistroEnviado(tx, 'orcamentos', id);
    return marcada;
  });
  if (reserva?.notif_id) await ganchos.cancelarNotif(reserva.notif_id).catch(() => undefined);
}

const IDADE_MINIMA_MS = 120_000;

const semTexto = (coluna: string) => `trim(coalesce(${coluna}, '')) = ''`;
const semLinha = (tabela: string, vivas = 'true') =>
  `NOT EXISTS (SELECT 1 FROM ${tabela} WHERE orcamento_id = o.id AND ${vivas})`;

const VAZIOS = `SELECT id, criado_em FROM orcamentos o
  WHERE id < 0 AND status = 'rascunho' AND coalesce(_deleted, 0) = 0 AND empresa_id = ?
    AND coalesce(cliente_id, 0) = 0 AND coalesce(total, 0) = 0
    AND ${['cliente_nome', 'referencia', 'observacoes', 'anotacoes'].map(semTexto).join(' AND ')}
    AND ${['orcamento_itens', 'orcamento_fotos', 'orcamento_condicoes_pagamento'].map((t) => semLinha(t)).join(' AND ')}
    AND ${semLinha('orcamento_agendamentos', 'coalesce(_deleted, 0) = 0')}`;

/** Clears away the drafts that were begun here, hold nothing and interest nobody. Gives their number; never fails. */
export async function limparRascunhosVazios(bd: Banco, usuarioId: number, empresaId: number): Promise<number> {
  try {
    const corte = Date.now() - IDADE_MINIMA_MS;
    const vazios = await bd.getAllAsync<{ id: number; criado_em: string | null }>(VAZIOS, [empresaId]);
    const velhos = vazios.filter(({ criado_em }) => (paraMs(criado_em) ?? corte) < corte);
    if (velhos.length === 0) return 0;
    await seguirOrcamentos(bd, usuarioId);
    const comCopia = await orcamentosComCopia(usuarioId);
    const largados = velhos.filter(({ id }) => !editorEstaAberto(id) && !comCopia.includes(id));
    for (const { id } of largados) await descartarRascunho(bd, id);
    return largados.length;
  } catch {
    return 0;
  }
}
