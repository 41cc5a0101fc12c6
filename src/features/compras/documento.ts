import { comVirgula } from '@/core/numeros';
import { html, paginaHtml } from '@/ui/documentos/documento';
import { comoUnidade, fmt } from '@/ui/textos/formatos';
import { diaOuTexto } from '@/ui/textos/mascaras';
import type { LinhaDoPedido, Pedido } from './regras';

const ESTILO = `
  @page { margin: 28px 32px }
  @media screen { body { padding: 28px 32px } }
  * { box-sizing: border-box; print-color-adjust: exact; -webkit-print-color-adjust: exact }
  body { margin: 0; font: 11px Arial, sans-serif; color: #0f172a; overflow-wrap: anywhere }
  header { display: flex; justify-content: space-between; align-items: flex-end; margin-bottom: 16px;
    padding-bottom: 12px; border-bottom: 3px solid #00B7C2 }
  h1 { margin: 0; font-size: 22px }
  h2 { margin: 0 0 8px; font-size: 10px; letter-spacing: .5px; color: #0e7490; text-transform: uppercase }
  .numero { font-size: 15px; font-weight: bold; color: #0e7490 }
  .caixa { margin-bottom: 12px; padding: 12px 14px; border: 1px solid #e2e8f0; border-radius: 8px }
  .par { display: flex; gap: 32px }
  .par > div { flex: 1 }
  .campo { margin-bottom: 2px; font-size: 9px; color: #94a3b8; text-transform: uppercase }
  table { width: 100%; border-collapse: collapse }
  th { padding: 7px 6px; font-size: 9px; color: #fff; background: #0e7490; text-align: left; text-transform: uppercase }
  td { padding: 6px; border-bottom: 1px solid #e2e8f0; vertical-align: top }
  tr, .fecho { break-inside: avoid }
  .fecho { break-before: avoid }
  .direita { text-align: right; white-space: nowrap }
  small { font-size: 9.5px; color: #94a3b8 }
  .total { margin-bottom: 16px; padding: 10px 6px; border-top: 2px solid #0e7490; font-weight: bold }
  .total span { margin-left: 20px; font-size: 16px; color: #0e7490 }
  .obs { white-space: pre-wrap }
  .assinaturas { margin-top: 44px; padding-top: 16px }
  .assinaturas div { padding-top: 6px; border-top: 1px solid #0f172a; text-align: center }
  footer { margin-top: 28px; padding-top: 8px; border-top: 1px solid #e2e8f0; font-size: 9px; color: #94a3b8; text-align: center }`;

const fmtMoeda = (valor: number | null) => fmt.brl(Number(valor) || 0);

const caixa = (
  titulo: string,
  ...campos: [nome: string, valor: string | null][]
) => html`<section class="caixa"><h2>${titulo}</h2>
  <div class="par">${campos.map(([nome, valor]) => html`<div><div class="campo">${nome}</div><b>${valor}</b></div>`)}</div></section>`;

const linha = ({ nome, descricao, unidade, quantidade, valor_unitario, total }: LinhaDoPedido, i: number) => html`<tr>
  <td>${i + 1}</td><td>${nome}${descricao && html`<br><small>${descricao}</small>`}</td><td>${comoUnidade(unidade)}</td>
  <td class="direita">${comVirgula(Number(quantidade) || 0)}</td><td class="direita">${fmtMoeda(valor_unitario)}</td>
  <td class="direita">${fmtMoeda(total)}</td></tr>`;

/** The order as it goes to the supplier. */
export const buildPedidoCompraPdfHtml = (pedido: Pedido, linhas: readonly LinhaDoPedido[]) =>
  paginaHtml(
    ESTILO,
    html`<header><h1>PEDIDO DE COMPRA</h1>
      <div class="direita"><div class="numero">#${pedido.numero}</div>Emitido em ${fmt.date(pedido.criado_em)}</div></header>
    ${caixa('Fornecedor', ['Razão Social / Nome', pedido.fornecedor], ['Contato', pedido.fornecedor_contato || '—'])}
    ${caixa(
      'Condições do Pedido',
      ['Prazo de Entrega Necessário', diaOuTexto(pedido.data_necessidade) || 'A combinar'],
      ['Solicitante', pedido.solicitante_nome],
    )}
    <table><thead><tr><th width="30">#</th><th>Item</th><th width="50">Un.</th><th width="50" class="direita">Qtd.</th>
      <th width="75" class="direita">Valor Unit.</th><th width="80" class="direita">Total</th></tr></thead>
      <tbody>${linhas.map(linha)}</tbody></table>
    <div class="fecho"><div class="total direita">TOTAL<span>${fmtMoeda(pedido.total)}</span></div>
      ${pedido.obs && html`<h2>Observações</h2><div class="obs">${pedido.obs}</div>`}
      <div class="par assinaturas"><div>Comprador</div><div>${pedido.fornecedor} — Confirmação de Recebimento</div></div>
      <footer>Pedido de Compra gerado pela Quarnel</footer></div>`,
  );

export const arquivoDoPedido = ({ numero }: Pick<Pedido, 'numero'>) => ({
  nome: `Pedido_${(numero || 'pedido').replace(/[^\w-]/g, '_')}_${Date.now()}.pdf`,
  titulo: `Pedido ${numero ?? ''}`.trim(),
});
