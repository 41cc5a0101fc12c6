import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro, recortar } from '@/core/db/linhas';
import { gravarConfig, gravarEscolha } from '@/features/documentos/documento';
import { registrarContato } from '@/features/orcamentos/aguardando/aguardando';
import { aprovarNoAparelho } from '@/features/orcamentos/aprovacao/presencial';
import { adicionarOferta, removerOferta } from '@/features/orcamentos/ofertas';
import { gravarStatus } from '@/features/orcamentos/orcamentos';
import { agendarDaAprovacao } from '@/features/orcamentos/ordens';
import { TRANSICOES_ORCAMENTO } from '@/features/orcamentos/status';
import { excluirOpcao, lerVersoes, marcarRecomendada, salvarNovaOpcao } from '@/features/orcamentos/versoes';
import { salvarClausulasNaFila } from '@/sync-rules/clausulasOrcamento';
import { type ItemDoOrcamento, payloadDoItem, salvarItensComMerge } from '@/sync-rules/itensOrcamento';
import { type Cena, criar, editar, escolher, excluir, type Linha, vivo } from './cena';

/** Changes the lines of a quote. Those of one that the service doesn't know yet travel inside it. */
async function mudarItens(c: Cena, mudar: (itens: ItemDoOrcamento[], orcamento: Linha) => Promise<unknown>) {
  const orcamento = await escolher(c, 'orcamentos');
  if (!orcamento) return;
  // Offers have changes of their own.
  const linhas = await c.bd.getAllAsync<ItemDoOrcamento & Linha>(
    `SELECT * FROM orcamento_itens WHERE orcamento_id = ? AND ${vivo} AND opcional IS NOT 1 ORDER BY ordem, id`,
    [orcamento.id],
  );
  const itens: ItemDoOrcamento[] = linhas.map((linha) => ({ ...linha, db_id: linha.id }));
  await mudar(itens, orcamento);
  if (orcamento.server_id) {
    await salvarItensComMerge(
      c.bd,
      orcamento.id,
      itens,
      linhas.map(({ id }) => id),
    );
    return;
  }
  await c.bd.transacao(async (tx) => {
    await tx.runAsync('DELETE FROM orcamento_itens WHERE orcamento_id = ? AND opcional IS NOT 1', [orcamento.id]);
    const enviados: Registro[] = [];
    for (const [ordem, item] of itens.entries()) {
      const colunas = ['tipo', 'descricao', 'unidade', 'quantidade', 'preco_unit', 'total', 'catalogo_id', 'pacote_id'];
      const linha = { ...recortar(item, colunas), orcamento_id: orcamento.id, ordem, _dirty: 1 };
      enviados.push({ ...payloadDoItem(linha), local_id: await inserir(tx, 'orcamento_itens', linha) });
    }
    await atualizar(tx, 'orcamentos', orcamento.id, { _dirty: 1 });
    await enqueueSync(tx, 'orcamentos', orcamento.id, 'update', { id: orcamento.id, itens: enviados });
  });
}

export const orcamentos = {
  async novoOrcamento(c: Cena) {
    const cliente = await escolher(c, 'clientes');
    const observacoes = c.digitar(cliente?.nome);
    const orcamento = { observacoes, numero: `RASCUNHO-${c.a}`, status: 'rascunho', cliente_id: cliente?.id ?? null };
    await criar(c, 'orcamentos', orcamento);
  },
  editarOrcamento: async (c: Cena) => editar(c, 'orcamentos', await escolher(c, 'orcamentos'), 'anotacoes'),
  excluirOrcamento: (c: Cena) => excluir(c, 'orcamentos'),
  novoItemDoOrcamento: (c: Cena) =>
    mudarItens(c, async (itens, { id, observacoes }) => {
      const [produto, versao] = [
        await escolher(c, 'catalogo'),
        await escolher(c, 'orcamento_pacotes', `orcamento_id = ${id}`),
      ];
      const ligacao = { catalogo_id: produto?.id ?? null, pacote_id: c.b % 2 ? (versao?.id ?? null) : null };
      const linha = { tipo: 'servico', unidade: 'un', quantidade: 1, preco_unit: 10, total: 10, ...ligacao };
      itens.push({ ...linha, descricao: c.digitar(observacoes) });
    }),
  editarItemDoOrcamento: (c: Cena) =>
    mudarItens(c, async (itens, { observacoes }) => {
      const item = itens[c.b % itens.length];
      if (!item) return;
      c.esquecer(item.descricao);
      item.descricao = c.digitar(observacoes);
    }),
  removerItemDoOrcamento: (c: Cena) =>
    mudarItens(c, async (itens) => c.esquecer(itens.splice(c.b % (itens.length || 1), 1)[0]?.descricao)),
  async novaVersao(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (orcamento) await salvarNovaOpcao(c.bd, orcamento.id, c.digitar(orcamento.observacoes));
  },
  async recomendarVersao(c: Cena) {
    const versao = await escolher(c, 'orcamento_pacotes', 'true');
    if (versao) await marcarRecomendada(c.bd, versao.id, !versao.recomendado);
  },
  async excluirVersao(c: Cena) {
    const versao = await escolher(c, 'orcamento_pacotes', 'true');
    if (!versao) return;
    c.esquecer(versao.nome);
    await excluirOpcao(c.bd, versao.id);
  },
  async novaOferta(c: Cena) {
    const [orcamento, item] = [await escolher(c, 'orcamentos'), await escolher(c, 'catalogo')];
    if (!orcamento || !item) return;
    await adicionarOferta(c.bd, orcamento.id, {
      produto: { id: item.id, descricao: c.digitar(orcamento.observacoes), preco: 10, unidade: 'un', tipo: 'produto' },
      ...{ extras: [], tipo: c.b % 2 ? 'combo' : 'item', sobConsulta: c.b % 3 === 0 },
      ...{ preco: '', desconto: '', quantidade: '1', chamada: '', motivo: '' },
    });
  },
  async retirarOferta(c: Cena) {
    const oferta = await escolher(c, 'orcamento_itens', 'opcional = 1');
    if (!oferta) return;
    c.esquecer(oferta.descricao);
    await removerOferta(c.bd, oferta.id);
  },
  async mudarStatusDoOrcamento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    const [destino] = TRANSICOES_ORCAMENTO[String(orcamento?.status)] ?? [];
    if (orcamento && destino) await gravarStatus(c.bd, orcamento.id, destino);
  },
  async assinarOrcamento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos', `${vivo} AND server_id AND status IN ('rascunho', 'enviado')`);
    if (!orcamento) return;
    const versoes = await lerVersoes(c.bd, orcamento.id);
    const versaoId = (versoes.length > 1 && versoes[c.b % versoes.length]?.id) || null;
    await aprovarNoAparelho(c.bd, orcamento.id, { nome: 'Cliente', assinatura: null, versaoId });
  },
  async agendarOsDoOrcamento(c: Cena) {
    const os = await escolher(c, 'os', `${vivo} AND orcamento_id AND status = 'aberta' AND data_prevista IS NULL`);
    if (os) await agendarDaAprovacao(c.bd, os.id, { data: '2030-03-04', hora: '08:00', duracao: 60, tecnicoId: null });
  },
  async ajustarDocumento(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (!orcamento) return;
    if (c.b % 2) await gravarEscolha(c.bd, orcamento.id, { pdf_template: c.a % 2 ? 'elite' : 'clean' });
    else await gravarConfig(c.bd, orcamento.id, { link_whatsapp: c.a % 2 === 0 });
  },
  async cobrarResposta(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (orcamento) await registrarContato(c.bd, orcamento);
  },
  async novaCondicao(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    const condicao = { orcamento_id: orcamento?.id, ordem: 0 };
    if (orcamento)
      await criar(c, 'orcamento_condicoes_pagamento', { ...condicao, titulo: c.digitar(orcamento.observacoes) });
  },
  async escreverClausulas(c: Cena) {
    const orcamento = await escolher(c, 'orcamentos');
    if (!orcamento) return;
    const anteriores = await c.bd.getAllAsync<{ titulo: string }>(
      'SELECT titulo FROM orcamento_clausulas WHERE orcamento_id = ?',
      [orcamento.id],
    );
    c.esquecer(...anteriores.map(({ titulo }) => titulo));
    const clausulas = Array.from({ length: c.b % 3 }, () => ({ titulo: c.digitar(orcamento.observacoes), texto: 'A' }));
    await salvarClausulasNaFila(c.bd, orcamento.id, clausulas);
  },
};
