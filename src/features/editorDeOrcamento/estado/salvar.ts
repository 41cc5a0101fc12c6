import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { ehIdDaqui } from '@/core/db/ids';
import { atualizar } from '@/core/db/linhas';
import { idAtual } from '@/core/sync/identidade';
import { numeroNaFila } from '@/negocio/orcamentos/orcamentos';
import { salvarClausulasNaFila } from '@/sync-rules/clausulasOrcamento';
import { basesDeItens, lerAlcada, maiorPercentualDesconto, motivoDescontoBarrado } from '../alcada';
import type { Clausula } from '../clausulas/modelos';
import { gravarRetratoSimulador } from '../condicoes/condicoes';
import type { Maquininha } from '../condicoes/formulario';
import {
  colunasDe,
  dadosDescontoAtuais,
  enderecoDeAtendimento,
  type Formulario,
  formularioDe,
  type Orcamento,
} from '../formulario';
import type { Item } from '../itens/item';
import { itensEmbutidos, salvarLinhas } from '../itens/linhas';
import { acertarSomas } from '../somas';
import { textoDoPrazo } from '../textos';
import { type DescontoGeral, itemTotal } from '../totais';
import { motivoTransferenciaNegada } from '../transferencia';
import { clausulasGuardadas, lerTransferencia } from './carregar';
import { exigirEditavel, Recusa, seguirId } from './orcamento';

export type Pedido = {
  form: Formulario;
  /** The discount on the whole quote. */
  geral: DescontoGeral;
  /** The row as the editor found it. */
  aoAbrir: Orcamento;
  /** The stored lines that the editor has seen. */
  conhecidos: Iterable<Item>;
  /** The clauses that the editor has seen. */
  clausulasVistas: readonly Clausula[];
  usuarioId: number;
  maquininhas: readonly Maquininha[];
};

async function conferir(tx: Banco, { form, aoAbrir, usuarioId }: Pedido) {
  if (!form.cliente?.nome?.trim()) throw new Recusa('Atenção', 'Informe o cliente');
  if (form.items.length === 0) throw new Recusa('Atenção', 'Adicione pelo menos um item');

  const contexto = await lerTransferencia(tx, usuarioId);
  const negada = motivoTransferenciaNegada(form.usuarioCriadorId, aoAbrir.usuario_criador_id, contexto);
  if (negada) throw new Recusa('Responsável do orçamento', `${negada}\n\nO orçamento não foi salvo.`);

  const itens = form.items.map((item) => ({ ...item, total: itemTotal(item) }));
  const percentualDescontoAoAbrir = maiorPercentualDesconto(
    dadosDescontoAtuais(formularioDe(aoAbrir)),
    ...basesDeItens(itens),
  );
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

const comoTexto = (clausulas: readonly Clausula[]) =>
  JSON.stringify(clausulas.map(({ titulo, texto }) => [titulo, texto]));

/** Clauses that a colleague wrote while the editor was open stay. */
function comAsDoColega({ form: { clausulas }, clausulasVistas }: Pedido, guardadas: readonly Clausula[]) {
  const vistas = new Set([...clausulasVistas, ...clausulas].map((clausula) => comoTexto([clausula])));
  const chegaram = guardadas.filter((clausula) => !vistas.has(comoTexto([clausula])));
  if (chegaram.length === 0) return clausulas;
  return comoTexto(clausulas) === comoTexto(clausulasVistas) ? guardadas : [...clausulas, ...chegaram];
}

/** Checks the form and stores all of it, or nothing. */
export const salvarOrcamento = (bd: Banco, pedido: Pedido) =>
  bd.transacao(async (tx) => {
    const { aoAbrir, geral, maquininhas } = pedido;
    const orcamento = await exigirEditavel(tx, aoAbrir);
    await conferir(tx, pedido);
    const { id } = orcamento;
    const guardadas = await clausulasGuardadas(tx, id);
    const form = { ...pedido.form, clausulas: comAsDoColega(pedido, guardadas) };
    const avancou = (orcamento.status ?? 'rascunho') === 'rascunho' && form.validadeDias > 0;
    // The service gives a new draft a seller while it is open here.
    const vendedor = form.usuarioCriadorId === (aoAbrir.usuario_criador_id || null) ? formularioDe(orcamento) : form;
    const colunas = {
      status: avancou ? 'aguardando_aprovacao' : (orcamento.status ?? 'rascunho'),
      cliente_id: await seguirId(tx, 'clientes', form.cliente?.id),
      ...colunasDe(form),
      prazo_execucao: textoDoPrazo(form.prazoNum, form.prazoUnidade, aoAbrir.prazo_execucao) || null,
      conta_bancaria_id: form.contaBancariaId && (await idAtual(tx, 'contas_bancarias', form.contaBancariaId)),
    };
    const usuario_criador_id = vendedor.usuarioCriadorId && (await idAtual(tx, 'usuarios', vendedor.usuarioCriadorId));
    await atualizar(tx, 'orcamentos', id, {
      ...colunas,
      usuario_criador_id,
      usuario_criador_nome: vendedor.usuarioCriadorNome,
      endereco_atendimento: enderecoDeAtendimento(form) || null,
      pdf_template: form.pdfTemplate,
      atualizado_em: agoraISO(),
      _dirty: 1,
    });
    if (JSON.stringify(guardadas) !== JSON.stringify(form.clausulas))
      await salvarClausulasNaFila(tx, id, form.clausulas);
    const categoria = form.categoria ? null : await sugerirCategoria(tx, id, form.items.length);
    const itens = await salvarLinhas(tx, orcamento, form.items, pedido.conhecidos);
    const somas = await acertarSomas(tx, orcamento, { geral, maquininhas, esvaziar: true });
    // A colleague whom the service does not know yet must not hold back the quote.
    const espera = Boolean(usuario_criador_id && ehIdDaqui(usuario_criador_id));
    if (espera) await enqueueSync(tx, 'orcamentos', id, 'update', { id, usuario_criador_id });
    await enqueueSync(tx, 'orcamentos', id, 'update', {
      id,
      ...numeroNaFila(orcamento),
      ...colunas,
      ...somas.colunas,
      ...(!espera && { usuario_criador_id }),
      taxa_entrega: colunas.taxa_entrega || null,
      outras_taxas: colunas.outras_taxas || null,
      escopo_inclui: form.escopoInclui,
      escopo_nao_inclui: form.escopoNaoInclui,
      tipo_servico: form.tipoServico,
      ...(await itensEmbutidos(tx, orcamento)),
    });
    // Documents fall back on today's fees: the quote is worth more than this.
    await gravarRetratoSimulador(tx, orcamento, { form, totais: somas.totais, maquininhas }).catch(() => undefined);
    return { itens, clausulas: form.clausulas, avancou, categoria, semValores: somas.semValores };
  });
