import { html, type Parte } from '@/ui/documentos/documento';
import { juntar } from '@/ui/textos/formatos';
import { assinatura, type Entrada, fatosDe, itemImpresso, secao } from './fatos';

const ESTILO = `
body{font-family:'Helvetica Neue',Roboto,Arial,sans-serif}
header{display:flex;align-items:center;gap:16px;padding:22px 28px;background:#00B7C2;color:#fff}header>div{min-width:0}
.logo{padding:4px;background:rgba(255,255,255,.3)}
h1{font-size:23px;margin-bottom:5px}.det{text-transform:uppercase;letter-spacing:.05em;font-weight:600}
h2,.rotulo,.assinatura small{font-size:10px;font-weight:700;letter-spacing:.14em;text-transform:uppercase}
.rotulo{color:#5b6672}
.numero{width:fit-content;margin:16px auto;padding:8px 34px;border:2px solid #00B7C2;border-radius:12px;text-align:center}
.numero b{display:block;font-size:22px;line-height:1.3}
.declaracao{padding:16px 28px;background:#12202b;color:#fff;font-size:13.5px;line-height:1.55}.quantia{color:#00B7C2;font-size:18px}
main{padding:4px 28px 0}section{margin-top:12px}
h2{margin-bottom:6px;padding-bottom:3px;border-bottom:2px solid #00B7C2;color:#00B7C2;font-size:11px}
.linha{padding:3px 0}.linha:before{content:'›';color:#00B7C2;font-weight:700}
.linha i{flex:1;border-bottom:1px dotted #98a3ad}.linha small{text-align:right}
.total{display:flex;justify-content:space-between;align-items:center;margin-top:10px;padding:8px 16px;border-radius:8px;background:#00B7C2;color:#fff;font-weight:700}
.total b{font-size:21px}
.forma{display:inline-block;padding:1px 12px;border:1.5px solid #00B7C2;border-radius:6px}
.dia{margin-top:8px}.caixa{padding:10px 14px;border-radius:8px;background:#f1f5f7}
.assinatura{width:50%}
footer{display:flex;justify-content:space-between;gap:20px;margin-top:12px;padding-top:6px;border-top:1px solid #c5ccd3;color:#5b6672;font-size:10px}
footer span+span{white-space:nowrap}`;

const linha = (texto: Parte, nota: string, valor: Parte) =>
  html`<div class="linha"><span>${texto}</span><i></i><small>${nota}</small><b>${valor}</b></div>`;

const campo = (rotulo: string, valor: Parte) =>
  html`<div class="dia"><div class="rotulo">${rotulo}</div><b>${valor}</b></div>`;

export function buildModerno(...entrada: Entrada): string {
  const f = fatosDe(...entrada);
  const total = html`<div class="total"><span>${f.rotuloDoTotal}</span><b>${f.total}</b></div>`;
  const grupos = f.grupos.map(({ titulo, itens }) => {
    const linhas = itens
      .map(itemImpresso)
      .map((i) => linha(i.descricao, `${i.quantidade} ${i.unidade} × ${i.unitario}`, i.total));
    return secao(titulo, linhas);
  });
  const linhas = f.pagamentos.map((p) => linha(juntar([p.forma, p.vezes], ' — '), p.nota, p.valor));
  const pagamento =
    linhas.length > 0
      ? [linhas, linhas.length > 1 && total]
      : html`<div class="lado">${campo('Forma', html`<span class="forma">${f.forma}</span>`)}${campo('Data', f.diaDoPagamento)}</div>`;
  return f.pagina(
    ESTILO,
    html`<header>${f.logo}<div><h1>${f.empresa}</h1>${f.detalhes}</div></header>
    <div class="numero"><div class="rotulo">${f.titulo}</div><b>${f.numero}</b>${f.emissao}</div>
    <p class="declaracao">${f.declaracao}</p>
    <main>
      ${grupos}
      ${grupos.length > 0 ? total : ''}
      ${f.selo}
      ${secao('Pagamento', [pagamento, f.diaDoServico && campo('Data do serviço', f.diaDoServico)])}
      ${secao('Informações adicionais', f.descricao)}
      ${secao('Observações', f.observacoes && html`<p class="caixa">${f.observacoes}</p>`)}
      <div class="fecho">
        ${secao(f.tituloDaQuitacao, html`<p class="caixa"><i>${f.quitacao}</i></p>`)}
        ${assinatura(f.empresa, 'Prestador de Serviço')}
        <footer><span>${f.empresa} · Recibo #${f.numero}</span><span class="folha">Página 1/1</span></footer>
      </div>
    </main>`,
  );
}
