import { html, type Parte } from '@/ui/documentos/documento';
import type { ItemContratado } from '../consultas';
import { assinatura, type Entrada, fatosDe, itemImpresso, linhasHtml, secao } from './fatos';

const ESTILO = `
body{padding:28px 32px;font-family:Georgia,'Noto Serif','Times New Roman',serif}
@media screen and (max-width:420px){body{padding:16px 12px}}
h2,th,.rotulo,.faixa,.total span{font:700 9.5px/1.5 Arial,sans-serif;letter-spacing:.14em;text-transform:uppercase}
h2,.rotulo{color:#5b6672}h2{margin-bottom:4px}section{margin-top:9px}
header{display:flex;flex-wrap:wrap;align-items:center;gap:14px}
.empresa{flex:1 1 180px;min-width:0}h1{font-size:20px;margin-bottom:4px}.det{color:#46515c}
.numero{padding:8px 16px;border:1.5px solid #17202a;text-align:center;white-space:nowrap}.numero b{display:block;font-size:15px}
.faixa{margin-top:12px;padding:9px;background:#17202a;color:#fff;font-size:13px;letter-spacing:.26em;text-align:center}
.caixa{margin-top:10px;padding:9px 16px;border-left:3px solid #00B7C2;background:#f5f7f9}
.declaracao{font-size:13.5px;line-height:1.55}.quantia{font-size:16px}
.caixa .rotulo,.simples{color:#00B7C2}.nome{font-size:16px;font-weight:700}
table{width:100%;border-collapse:collapse;font-size:12px}
th{background:#17202a;color:#fff;letter-spacing:.08em}th,td{padding:3px 8px;text-align:right;vertical-align:top}
th:first-child,td:first-child{text-align:left}td+td{white-space:nowrap}td{border-bottom:1px solid #dfe4e9}
tbody tr:nth-child(even){background:#f5f7f9}td small{display:block}
.total{display:flex;justify-content:space-between;align-items:baseline;padding:6px 8px;border-bottom:3px double #17202a}.total b{font-size:15px}
.quitacao{padding:10px 16px;margin-bottom:6px;background:#f5f7f9;border:1px solid #dfe4e9;font-style:italic}
.assinatura{width:50%}
footer{display:flex;justify-content:space-between;gap:20px;margin-top:12px;padding-top:6px;border-top:1px solid #c5ccd3;color:#5b6672;font:10px Arial,sans-serif}
footer span+span{white-space:nowrap}`;

/** `colunas` gives each heading's width in percent. */
const tabela = (colunas: Record<string, number>, linhas: readonly Parte[][]) => html`<table>
<thead><tr>${Object.entries(colunas).map(([nome, largura]) => html`<th style="width:${largura}%">${nome}</th>`)}</tr></thead>
<tbody>${linhas.map((celulas) => html`<tr>${celulas.map((celula) => html`<td>${celula}</td>`)}</tr>`)}</tbody></table>`;

export function itemsTable(itens: readonly ItemContratado[]) {
  const linhas = itens
    .map(itemImpresso)
    .map((i) => [html`<b><i>${i.descricao}</i></b>`, i.unidade, i.quantidade, i.unitario, i.total]);
  return linhas.length > 0 && tabela({ Descrição: 44, Un: 9, Qtd: 9, 'Valor unit.': 18, Total: 20 }, linhas);
}

const campo = (rotulo: string, valor: Parte) => html`<div><div class="rotulo">${rotulo}</div><b>${valor}</b></div>`;

export function buildFormal(...entrada: Entrada): string {
  const f = fatosDe(...entrada);
  const { nome, documento, telefone, email, endereco } = f.cliente;
  const total = (rotulo: string) => html`<div class="total"><span>${rotulo}</span><b>${f.total}</b></div>`;
  const linhas = f.pagamentos.map((p) => [
    p.forma,
    p.vezes || '—',
    [p.valor, p.nota && html`<small>${p.nota}</small>`],
  ]);
  const pagamento =
    linhas.length > 0
      ? [tabela({ Forma: 50, Parcelas: 15, Valor: 35 }, linhas), linhas.length > 1 && total('TOTAL')]
      : html`<div class="lado">${campo('Forma', f.forma)}${campo('Valor', html`<span class="simples">${f.total}</span>`)}${campo('Data', f.diaDoPagamento)}</div>`;
  return f.pagina(
    ESTILO,
    html`<header>${f.logo}<div class="empresa"><h1>${f.empresa}</h1>${f.detalhes}</div>
      <div class="numero"><div class="rotulo">Recibo</div><b>${f.numero}</b>${f.emissao}</div></header>
    <div class="faixa">${f.titulo}</div>
    <p class="caixa declaracao">${f.declaracao}</p>
    <div class="caixa"><div class="rotulo">Pagador</div><div class="nome">${nome || '—'}</div>
      <div class="det">${linhasHtml([documento && `CPF/CNPJ: ${documento}`, telefone && `Tel: ${telefone}`, email, endereco])}</div></div>
    ${f.grupos.map(({ titulo, itens }) => secao(titulo, itemsTable(itens)))}
    ${f.grupos.length > 0 ? total(f.rotuloDoTotal.toUpperCase()) : ''}
    ${f.selo}
    ${secao('Pagamento', pagamento)}
    ${secao('Data do serviço / venda', f.diaDoServico)}
    ${secao('Informações adicionais', f.descricao)}
    ${secao('Observações', f.observacoes)}
    <div class="fecho">
      ${secao(f.tituloDaQuitacao, html`<p class="quitacao">${f.quitacao}</p><small>${f.empresa} — emitido em ${f.porExtenso}.</small>`)}
      ${assinatura(f.empresa, 'Prestador de Serviço')}
      <footer><span>${f.empresa}</span><span class="folha">Página 1/1</span></footer>
    </div>`,
  );
}
