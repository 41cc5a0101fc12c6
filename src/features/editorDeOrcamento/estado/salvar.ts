import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { ehIdDaqui } from '@/core/db/ids';
import { atualizar, type Registro } from '@/core/db/linhas';
import { idAtual } from '@/core/sync/nomes/identidade';
import { salvarClausulasNaFila } from '@/negocio/orcamentos/clausulas';
import { numeroNaFila } from '@/negocio/orcamentos/orcamentos';
import { basesDeItens, lerAlcada, maiorPercentualDesconto, motivoDescontoBarrado } from '../alcada';
import { gravarRetratoSimulador } from '../condicoes/condicoes';
import type { Maquininha } from '../condicoes/formulario';
import { colunasDe, dadosDescontoAtuais, enderecoDeAtendimento, type Formulario, type Orcamento } from '../formulario';
import { conteudoDe, type Item } from '../itens/item';
import { itensEmbutidos, salvarLinhas } from '../itens/linhas';
import { acertarSomas } from '../somas';
import { textoDoPrazo } from '../textos';
import { calcularTotais, type DescontoGeral, descontoGeralDe, itemTotal } from '../totais';
import { motivoTransferenciaNegada } from '../transferencia';
import { lerFormulario, lerTransferencia } from './carregar';
import { juntarFormularios } from './juntar';
import { exigirEditavel, Recusa, seguirId } from './orcamento';

export type Pedido = {
  form: Formulario;
  /** The values that the form started from, with the lines that the editor has stored since. */
  inicio: Formulario;
  /** Lines were stored ahead of this save. */
  adiantou: boolean;
  isNew: boolean;
  /** The discount on the whole quote, as the editor found it. */
  geral: DescontoGeral;
  aoAbrir: Orcamento;
  usuarioId: number;
  maquininhas: readonly Maquininha[];
  maquininhaIdx: number;
};

type Conferido = { form: Formulario; antes: Formulario; usuarioId: number };

async function conferir(tx: Banco, { form, antes, usuarioId }: Conferido) {
  if (!form.cliente?.nome?.trim()) throw new Recusa('Atenção', 'Informe o cliente');
  if (form.items.length === 0) throw new Recusa('Atenção', 'Adicione pelo menos um item');

  const contexto = await lerTransferencia(tx, usuarioId);
  const negada = motivoTransferenciaNegada(form.usuarioCriadorId, antes.usuarioCriadorId, contexto);
  if (negada) throw new Recusa('Responsável do orçamento', `${negada}\n\nO orçamento não foi salvo.`);

  const itens = form.items.map((item) => ({ ...item, total: itemTotal(item) }));
  const percentualDescontoAoAbrir = maiorPercentualDesconto(dadosDescontoAtuais(antes), ...basesDeItens(itens));
  const barrado = motivoDescontoBarrado({
    itens,
    dados: dadosDescontoAtuais(form),
    alcada: await lerAlcada(tx),
    percentualAtual: percentualDescontoAoAbrir,
    itensComDesconto: form.items,
  });
  if (barrado)
    throw new Recusa(
      'Desconto fora da sua alçada',
      `${barrado}\n\nO orçamento não foi salvo. Reduza o desconto ou peça a liberação a um administrador.`,
    );
}

/** The category of most of the lines that are stored already. */
async function sugerirCategoria(tx: Banco, orcamentoId: number, linhas: number) {
  const maior = await tx.getFirstAsync<{ categoria: string; vezes: number }>(
    `SELECT c.categoria, count(*) AS vezes FROM orcamento_itens i JOIN catalogo c ON c.id = i.catalogo_id
      WHERE i.orcamento_id = ? AND c.categoria <> '' GROUP BY c.categoria ORDER BY vezes DESC LIMIT 1`,
    [orcamentoId],
  );
  return maior && maior.vezes / linhas >= 0.6 ? maior.categoria : null;
}

/** The columns that a form gives, as the row keeps them. */
async function colunasGuardadas(tx: Banco, form: Formulario, { prazo_execucao }: Orcamento) {
  return {
    cliente_id: await seguirId(tx, 'clientes', form.cliente?.id),
    ...colunasDe(form),
    prazo_execucao: textoDoPrazo(form.prazoNum, form.prazoUnidade, prazo_execucao) || null,
    conta_bancaria_id: form.contaBancariaId && (await idAtual(tx, 'contas_bancarias', form.contaBancariaId)),
    usuario_criador_id: form.usuarioCriadorId && (await idAtual(tx, 'usuarios', form.usuarioCriadorId)),
    usuario_criador_nome: form.usuarioCriadorNome,
    endereco_atendimento: enderecoDeAtendimento(form) || null,
    pdf_template: form.pdfTemplate,
  };
}

/** These follow from others at the service, or are none of its business. */
const SO_NA_LINHA = ['usuario_criador_nome', 'endereco_atendimento', 'pdf_template'];
const naLista = (item: Item) => [item.db_id, conteudoDe(item)];
const DO_PRECO = /^(desconto|taxa_entrega|outras_taxas)/;

/** As the service takes them. */
const paraEnviar = (colunas: Registro) =>
  Object.fromEntries(
    Object.entries(colunas).flatMap(([coluna, valor]) => {
      if (SO_NA_LINHA.includes(coluna)) return [];
      if (coluna.startsWith('escopo_')) return [[coluna, valor ?? '']];
      return [[coluna, /^(taxa_entrega|outras_taxas)$/.test(coluna) ? valor || null : valor]];
    }),
  );

type Formularios = { form: Formulario; antes: Formulario; inteiro: boolean };

/** What a save writes: all columns of a quote that the service lacks, else those that its user changed. */
async function colunasASalvar(
  tx: Banco,
  orcamento: Orcamento,
  { form, antes, inteiro }: Formularios,
): Promise<Registro> {
  const todas = await colunasGuardadas(tx, form, orcamento);
  if (inteiro) return todas;
  const { validade, validade_dias, ...guardadas } = await colunasGuardadas(tx, antes, orcamento);
  // A duplicate has days but no date: the one that its form shows is stored.
  return soMudados('orcamentos', todas, orcamento.validade ? { ...guardadas, validade, validade_dias } : guardadas);
}

/** What a new quote holds is stored and sent whole, of any other what its user changed. */
async function gravar(tx: Banco, orcamento: Orcamento, pedido: Pedido) {
  const { geral, maquininhas } = pedido;
  const { id } = orcamento;
  const { form: agora } = await lerFormulario(tx, orcamento, false);
  const form = juntarFormularios(pedido.inicio, pedido.form, agora);
  await conferir(tx, { form, antes: agora, usuarioId: pedido.usuarioId });

  const avancou = (orcamento.status ?? 'rascunho') === 'rascunho' && form.validadeDias > 0;
  const inteiro = pedido.isNew || !orcamento.server_id;
  const colunas = await colunasASalvar(tx, orcamento, { form, antes: agora, inteiro });
  const status = avancou ? 'aguardando_aprovacao' : (orcamento.status ?? 'rascunho');
  const itensMudaram = JSON.stringify(form.items.map(naLista)) !== JSON.stringify(agora.items.map(naLista));
  const clausulasMudaram = JSON.stringify(agora.clausulas) !== JSON.stringify(form.clausulas);
  const resultado = { form, avancou, categoria: null, semValores: [] };
  const precoMudou = inteiro || itensMudaram || pedido.adiantou || Object.keys(colunas).some((c) => DO_PRECO.test(c));
  if (!precoMudou && !avancou && !clausulasMudaram && Object.keys(colunas).length === 0) return resultado;

  await atualizar(tx, 'orcamentos', id, { ...colunas, status, atualizado_em: agoraISO(), _dirty: 1 });
  if (clausulasMudaram) await salvarClausulasNaFila(tx, id, form.clausulas);
  const categoria = form.categoria ? null : await sugerirCategoria(tx, id, form.items.length);
  const items = await salvarLinhas(tx, orcamento, form.items);
  const somas = precoMudou ? await acertarSomas(tx, orcamento, { geral, maquininhas, esvaziar: true }) : null;
  const enviadas: Record<string, unknown> = paraEnviar(colunas);
  const { usuario_criador_id } = enviadas;
  // A colleague whom the service does not know yet must not hold back the quote.
  if (usuario_criador_id && ehIdDaqui(Number(usuario_criador_id))) {
    delete enviadas.usuario_criador_id;
    await enqueueSync(tx, 'orcamentos', id, 'update', { id, usuario_criador_id });
  }
  if (inteiro || avancou) enviadas.status = status;
  if (inteiro) Object.assign(enviadas, numeroNaFila(orcamento), { tipo_servico: form.tipoServico });
  await enqueueSync(tx, 'orcamentos', id, 'update', {
    id,
    ...enviadas,
    ...somas?.colunas,
    ...(await itensEmbutidos(tx, orcamento)),
  });
  return { form: { ...form, items }, avancou, categoria, semValores: somas?.semValores ?? [] };
}

/** Checks the form and stores it, or nothing. */
export const salvarOrcamento = (bd: Banco, pedido: Pedido) =>
  bd.transacao(async (tx) => {
    const { maquininhas, maquininhaIdx } = pedido;
    const orcamento = await exigirEditavel(tx, pedido.aoAbrir);
    // The sums that the editor stored ahead may have cut it.
    const geral = pedido.adiantou ? pedido.geral : descontoGeralDe(orcamento);
    const salvo = await gravar(tx, orcamento, { ...pedido, geral });
    const retratado = { form: salvo.form, totais: calcularTotais(salvo.form, [], geral), maquininhas, maquininhaIdx };
    // Documents fall back on today's fees: the quote is worth more than this.
    await gravarRetratoSimulador(tx, orcamento, retratado).catch(() => undefined);
    return salvo;
  });
