// A quote's payment conditions and the company's favourite ones. They are stored at once, not by the quote's save.

import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, inserir, recortar } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { salvarFormulario } from '@/core/sync/envio/salvarFormulario';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { type Citado, seguir } from '../estado/orcamento';
import type { Formulario, Orcamento } from '../formulario';
import type { Totais } from '../totais';
import { buildCondDescricao, formDaCondicao, type Maquininha, type Precos } from './formulario';
import { type Condicao, totalAnunciado } from './textos';

const TABELA = 'orcamento_condicoes_pagamento';
const FAVORITAS = 'condicoes_pagamento_favoritas';

export type CondicaoGuardada = Condicao & Citado & { orcamento_id: number; ordem: number | null };

export const lerCondicoes = (bd: Banco, orcamentoId: number) =>
  bd.getAllAsync<CondicaoGuardada>(`SELECT * FROM ${TABELA} WHERE orcamento_id = ? ORDER BY ordem, id`, [orcamentoId]);

export const lerFavoritas = (bd: Banco) =>
  bd.getAllAsync<CondicaoGuardada>(`SELECT * FROM ${FAVORITAS} WHERE coalesce(_deleted, 0) = 0 ORDER BY ordem, id`);

/** After a deletion, the length of a list may be a place that is taken. */
const noFim = (lista: readonly CondicaoGuardada[]) => Math.max(lista.length, (lista.at(-1)?.ordem ?? -1) + 1);

/** Stores a new condition, or what the user changed of the one that he opened. */
export async function saveCondicao(tx: Banco, orcamento: Orcamento, condicao: Condicao, aoAbrir?: CondicaoGuardada) {
  const ordem = aoAbrir?.ordem ?? noFim(await lerCondicoes(tx, orcamento.id));
  const enviada = { ...condicao, ordem, orcamento_id: nomeNaFila(orcamento) };
  const atual = aoAbrir && (await seguir(tx, TABELA, aoAbrir));
  if (atual) {
    await salvarFormulario(tx, TABELA, atual.id, { ...enviada, orcamento_id: orcamento.id }, aoAbrir);
    return;
  }
  const id = await inserir(tx, TABELA, { ...enviada, orcamento_id: orcamento.id, _dirty: 1 });
  await enqueueSync(tx, TABELA, id, 'create', enviada);
}

export async function deleteCondicao(tx: Banco, condicao: Citado) {
  const atual = await seguir(tx, TABELA, condicao);
  if (!atual) return;
  await enfileirarExclusao(tx, TABELA, atual.id);
  await tx.runAsync(`DELETE FROM ${TABELA} WHERE id = ?`, [atual.id]);
}

const ESCOLHAS = ['titulo', 'forma_entrada', 'valor_entrada', 'forma_parcelas', 'num_parcelas'] as const;
const mesmaOferta = (uma: Condicao) => (outra: Condicao) =>
  ESCOLHAS.every((campo) => (uma[campo] || null) === (outra[campo] || null));

/** One that is a favourite already is not added again. */
export async function favoritarCondicao(tx: Banco, condicao: Condicao, empresaId: number) {
  const favoritas = await lerFavoritas(tx);
  if (favoritas.some(mesmaOferta(condicao))) return;
  const favorita = { ...recortar(condicao, [...ESCOLHAS, 'descricao']), ordem: noFim(favoritas) };
  const id = await inserir(tx, FAVORITAS, { ...favorita, empresa_id: empresaId, _dirty: 1 });
  await enqueueSync(tx, FAVORITAS, id, 'create', favorita);
}

/** Adds the favourite with this quote's amounts, unless the quote has it. A description without amounts stays. */
export async function aplicarCondicaoFavorita(tx: Banco, orcamento: Orcamento, favorita: Condicao, precos: Precos) {
  if ((await lerCondicoes(tx, orcamento.id)).some(mesmaOferta(favorita))) return;
  const semValores = totalAnunciado(favorita.descricao) === null && favorita.descricao;
  const descricao = semValores || buildCondDescricao(formDaCondicao(favorita, []), precos) || null;
  await saveCondicao(tx, orcamento, { ...recortar(favorita, ESCOLHAS), descricao });
}

export async function removerCondicaoFavorita(tx: Banco, { id }: Citado) {
  await enfileirarExclusao(tx, FAVORITAS, id);
  await atualizar(tx, FAVORITAS, id, { _deleted: 1 });
  await confirmarRegistroEnviado(tx, FAVORITAS, id);
}

type Retratado = {
  form: Pick<Formulario, 'descontoAvista'>;
  totais: Totais;
  maquininhas: readonly Maquininha[];
  /** Which of them serves where no condition names one. */
  maquininhaIdx: number;
};

/** Keeps with the quote's settings the fees and bases that its documents and its online page calculate with. */
export const gravarRetratoSimulador = (bd: Banco, orcamento: Orcamento, retratado: Retratado) =>
  bd.transacao(async (tx) => {
    const { form, totais, maquininhas, maquininhaIdx } = retratado;
    const { id } = orcamento;
    const condicoes = await lerCondicoes(tx, id);
    const semJuros = condicoes.filter(
      ({ forma_parcelas, taxa_modo }) => taxa_modo === 'assumir' && forma_parcelas?.toLowerCase().includes('crédito'),
    );
    const escolhida =
      condicoes.find(({ taxa_maquininha }) => taxa_maquininha)?.taxa_maquininha ?? maquininhas[maquininhaIdx]?.nome;
    const maquina = maquininhas.find(({ nome }) => nome === escolhida) ?? maquininhas[0];
    const linha = await tx.getFirstAsync<{ valor: string | null }>(
      'SELECT valor FROM orcamento_config WHERE orcamento_id = ?',
      [id],
    );
    const guardada = lerRegistro(linha?.valor);
    const config = {
      ...guardada,
      sim_maquininha: maquina?.nome ?? null,
      sim_taxa_debito: maquina?.debito ?? null,
      sim_taxa_credito: maquina ? JSON.stringify(maquina.credito) : null,
      sim_teto_sem_juros: Math.max(0, ...semJuros.map(({ num_parcelas }) => num_parcelas ?? 0)),
      sim_base_avista: totais.total,
      sim_base_parcelado: form.descontoAvista ? totais.totalSemDesconto : totais.total,
    };
    const valor = JSON.stringify(config);
    // Sent again, the same would undo what a colleague has changed since.
    if (valor === JSON.stringify(guardada)) return;
    await tx.runAsync('INSERT OR REPLACE INTO orcamento_config (orcamento_id, valor, _dirty) VALUES (?, ?, 1)', [
      id,
      valor,
    ]);
    const mudanca = { ...config, orcamento_id: nomeNaFila(orcamento), salvar_como_modelo: false };
    await enqueueSync(tx, 'orcamento_config', id, 'update', mudanca);
  });
