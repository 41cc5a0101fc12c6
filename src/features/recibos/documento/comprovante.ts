import { html, juntarHtml, type Parte } from '@/ui/documentos/documento';
import { juntar } from '@/ui/textos/formatos';
import { assinatura, type Entrada, fatosDe, itemImpresso, linhasHtml, secao } from './fatos';

const ESTILO = `
body{padding:24px;font:11.5px/1.4 'Roboto Mono','DejaVu Sans Mono','Courier New',monospace}
main{max-width:460px;margin:auto;border:2px solid #17202a}
h1,.nome,.linha span,.assinatura b{font-family:Roboto,Arial,sans-serif}
header,.numero,footer,.centro{text-align:center}
header,.numero,section,footer{padding:6px 16px}section{border-bottom:1px dashed #98a3ad}
header,.numero,.declaracao section{border-bottom:2px dashed #17202a}
header{padding-top:14px}h1{font-size:16px;margin-bottom:3px}.logo{height:56px;max-width:106px;margin:0 auto 8px}
.numero,footer{background:#f4f3f8}.numero b{display:block;font-size:18px}
h2{margin-bottom:2px;font-size:9.5px;letter-spacing:.12em;text-transform:uppercase}
h2,.numero b,.quantia,.forma{color:#7c3aed}.nome{font-size:14px;font-weight:700}.declaracao{font-size:10.5px}
.linha{padding:3px 0}.linha+.linha{border-top:1px dotted #b6bec6}.linha span{flex:1}.linha small{font-size:9.5px;text-align:right}
.total{display:flex;justify-content:space-between;align-items:center;padding:9px 16px;background:#17202a;color:#fff;text-transform:uppercase}
.total b{font-size:19px}.selo{margin-top:10px;border-radius:0}
.assinaturas{display:flex;gap:4%;padding:0 16px 10px}.assinatura{width:48%;margin-top:44px}.assinatura small{font-size:9.5px}
footer{border-top:2px dashed #17202a;font-size:9.5px}`;

const linha = (texto: Parte, nota: string, valor: Parte) =>
  html`<div class="linha"><span>${texto}</span><small>${nota}</small><b>${valor}</b></div>`;

export function buildComprovante(...entrada: Entrada): string {
  const f = fatosDe(...entrada);
  const { nome, documento, telefone, endereco } = f.cliente;
  const grupos = f.grupos.map(({ titulo, itens }) => {
    const linhas = itens.map(itemImpresso).map((i) => linha(i.descricao, `${i.quantidade} ${i.unidade}`, i.total));
    return secao(titulo, linhas);
  });
  const linhas = f.pagamentos.map((p) =>
    linha(juntarHtml([html`<b class="forma">${p.forma}</b>`, p.vezes], ' — '), p.nota, p.valor),
  );
  const pagamento =
    secao('Pagamento', linhas) ||
    html`<section class="centro"><h2>Pagamento</h2><b class="forma">${f.forma}</b><h2>Data</h2>${f.diaDoPagamento}</section>`;
  return f.pagina(
    ESTILO,
    html`<main>
      <header>${f.logo}<h1>${f.empresa}</h1>${f.detalhes}</header>
      <div class="numero">R E C I B O<b>${f.numero}</b>${f.emissao}</div>
      ${secao(f.rotuloDoCliente, html`<div class="nome">${nome || '—'}</div>${linhasHtml([documento && `CPF/CNPJ: ${documento}`, telefone, endereco])}`)}
      <div class="declaracao">${secao('Declaração', f.declaracao)}</div>
      ${grupos}
      <div class="total"><span>${f.rotuloDoTotal}</span><b>${f.total}</b></div>
      <div class="centro">${f.selo}</div>
      ${pagamento}
      ${secao('Data do serviço', f.diaDoServico)}
      ${secao('Informações adicionais', f.descricao)}
      ${secao('Observações', f.observacoes)}
      <div class="fecho">
        ${secao(f.tituloDaQuitacao, f.quitacao)}
        <div class="assinaturas">${assinatura(f.empresa, 'Prestador de Serviço')}${assinatura(nome || 'Cliente', 'Cliente / Pagador')}</div>
        <footer><b>${f.empresa}</b><br>${juntar([`Emitido em ${f.porExtenso}`, !!f.orcamento && `Ref. ORC #${f.orcamento}`])}<span class="folha"> · Página 1/1</span></footer>
      </div>
    </main>`,
  );
}
