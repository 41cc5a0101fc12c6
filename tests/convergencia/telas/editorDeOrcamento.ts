import type { Banco } from '@/core/db/banco';
import { excluirClausula, salvarClausula } from '@/features/editorDeOrcamento/clausulas/banco';
import { deleteCondicao, saveCondicao } from '@/features/editorDeOrcamento/condicoes/condicoes';
import { exigirEditavel } from '@/features/editorDeOrcamento/estado/orcamento';
import type { Orcamento } from '@/features/editorDeOrcamento/formulario';
import { itemDaLinha, novoItem } from '@/features/editorDeOrcamento/itens/item';
import { gravarLinha, lerLinhas, moverLinha, reporLinhas } from '@/features/editorDeOrcamento/itens/linhas';
import { AGENDAMENTO_NOVO } from '@/features/editorDeOrcamento/reserva/regras';
import { deleteAgendamento, saveAgendamento } from '@/features/editorDeOrcamento/reserva/reservas';
import { descontoGeralDe } from '@/features/editorDeOrcamento/totais';
import { type Cena, escolher, vivo } from './cena';

/** What the editor stores at once, in a quote that is still open to changes. */
const noEditor = (escrever: (c: Cena, tx: Banco, orcamento: Orcamento) => Promise<unknown>) => (c: Cena) =>
  c.bd.transacao(async (tx) => {
    const linha = await escolher({ ...c, bd: tx }, 'orcamentos', `${vivo} AND status NOT IN ('aprovado', 'aceito')`);
    if (linha) await escrever({ ...c, bd: tx }, tx, await exigirEditavel(tx, linha));
  });

async function umaLinha({ bd, b }: Cena, { id }: Orcamento) {
  const linhas = (await lerLinhas(bd, id)).filter(({ opcional }) => !opcional);
  return linhas.map(itemDaLinha)[b % linhas.length];
}

export const editorDeOrcamento = {
  confirmarLinha: noEditor(async (c, tx, orcamento) => {
    const item = await umaLinha(c, orcamento);
    if (!item) return;
    c.esquecer(item.descricao);
    await gravarLinha(
      tx,
      orcamento,
      { ...item, descricao: c.digitar(orcamento.observacoes) },
      descontoGeralDe(orcamento),
    );
  }),
  sairSemSalvar: noEditor(async (_c, tx, orcamento) => {
    const antes = { orcamento, linhas: await lerLinhas(tx, orcamento.id) };
    const nova = await gravarLinha(tx, orcamento, novoItem('servico', { preco_unit: '5' }), descontoGeralDe(orcamento));
    await reporLinhas(tx, orcamento, [nova], antes);
  }),
  moverLinha: noEditor(async (c, tx, orcamento) => {
    const item = await umaLinha(c, orcamento);
    const versao = await escolher(c, 'orcamento_pacotes', `orcamento_id = ${orcamento.id}`);
    if (item) await moverLinha(tx, orcamento, item, versao?.id ?? null);
  }),
  mudarCondicao: noEditor(async (c, tx, orcamento) => {
    const condicao = await escolher(c, 'orcamento_condicoes_pagamento', `orcamento_id = ${orcamento.id}`);
    c.esquecer(condicao?.titulo);
    if (condicao && c.b % 2) await deleteCondicao(tx, condicao);
    else await saveCondicao(tx, orcamento, { titulo: c.digitar(orcamento.observacoes) }, condicao);
  }),
  reservar: noEditor(({ b }, tx, orcamento) =>
    b % 3
      ? saveAgendamento(tx, orcamento, { ...AGENDAMENTO_NOVO, data: `2031-03-1${b % 10}` })
      : deleteAgendamento(tx, orcamento),
  ),
  async mudarClausulaDaEmpresa(c: Cena) {
    const clausula = c.b % 3 ? await escolher(c, 'empresa_clausulas') : undefined;
    c.esquecer(clausula?.titulo);
    if (clausula && c.b % 3 === 1) await excluirClausula(c.bd, clausula.id);
    else await salvarClausula(c.bd, { titulo: c.digitar(), texto: 'A', categoria: 'Garantia' }, clausula?.id);
  },
};
