import { diaCivilISO } from '@/core/datas';
import { html, type Parte, paginaHtml } from '@/ui/documentos/documento';
import { juntar } from '@/ui/textos/formatos';
import type { Garantia, ItemDaGarantia } from './garantias';
import { diaPorExtenso, numeroDaGarantia } from './regras';

type Texto = string | null;

/** The company as the certificate names it. Pictures are data addresses. */
export type EmpresaDoCertificado = {
  nome: string;
  cnpj: Texto;
  email: Texto;
  telefone: Texto;
  endereco: Texto;
  rodape: Texto;
  logo_url: Texto;
  assinatura_nome: Texto;
  assinatura_cargo: Texto;
  assinatura_imagem_url: Texto;
};

type GarantiaDoCertificado = Omit<Garantia, 'status'> & {
  cliente_doc?: Texto;
  cliente_telefone?: Texto;
  cliente_email?: Texto;
};

const ESTILO = `
@page { margin: 32px 0 }
@media screen { body { padding-block: 32px } }
* { box-sizing: border-box; print-color-adjust: exact; -webkit-print-color-adjust: exact }
body { margin: 0 auto; max-width: 800px; padding-inline: 32px; color: #0f172a; font: 13px/1.5 'Segoe UI', Roboto, Helvetica, Arial, sans-serif; overflow-wrap: anywhere }
.colunas { display: flex; gap: 16px; align-items: stretch }
.colunas > * { flex: 1; min-width: 0 }
header .colunas { align-items: center; justify-content: space-between }
header .titulo { text-align: right }
h1 { margin: 0; color: #00b7c2; font-size: 22px; line-height: 1.15; letter-spacing: 1px }
h1 small { display: block; font-size: 14px; letter-spacing: 3px }
.logo { max-height: 56px; max-width: 180px; object-fit: contain; display: block }
.empresa { color: #00b7c2; font-size: 20px; font-weight: 700; line-height: 1.25 }
.numero { display: inline-block; margin-top: 8px; padding: 3px 12px; border-radius: 99px; background: #00b7c2; color: #fff; font-weight: 700 }
.pequeno { color: #64748b; font-size: 11px }
hr { margin: 12px 0; border: 0; border-top: 2px solid #00b7c2 }
.cartao { margin-bottom: 12px; padding: 9px 16px; border: 1px solid #e2e8f0; border-radius: 10px; break-inside: avoid }
.beneficiario { border-left: 4px solid #00b7c2 }
h2 { margin: 0 0 6px; font-size: 11px; letter-spacing: 1px; text-transform: uppercase; color: #64748b }
.rotulo { display: block; color: #64748b; font-size: 11px }
.marca { color: #008b94; font-weight: 700 }
table { width: 100%; margin: 0 0 12px; border-collapse: collapse }
th { padding: 5px 10px; background: #00b7c2; color: #fff; font-size: 12px; text-align: left }
td { padding: 5px 10px; border-bottom: 1px solid #e2e8f0; vertical-align: top }
tr { break-inside: avoid }
tbody tr:nth-child(odd) { background: #f8fafc }
th:not(:first-child), td:not(:first-child) { white-space: nowrap }
.selo { padding: 2px 9px; border-radius: 99px; background: #e0f7f9; color: #007681; font-size: 11px; font-weight: 700 }
.vazio { text-align: center; color: #64748b }
.termos { margin-block: 0; padding: 9px 16px; border: 1px solid #fde68a; border-radius: 10px; background: #fffbeb; color: #78510a; font-size: 11px; break-inside: avoid }
.assinaturas { margin-top: 14px; align-items: flex-start; text-align: center; break-inside: avoid }
.assinaturas, .assinaturas ~ * { break-before: avoid }
.linha { margin: 42px 12% 6px; border-top: 1px solid #334155 }
.assinatura { max-height: 48px; max-width: 200px; object-fit: contain; margin-bottom: 6px }
footer { text-align: center }
.linhas { white-space: pre-line }`;

const campo = (rotulo: string, valor: Parte) => html`<div><span class="rotulo">${rotulo}</span>${valor}</div>`;

const linhaDoItem = ({ descricao, tipo, meses, data_fim }: ItemDaGarantia) => html`<tr>
  <td>${descricao}</td>
  <td><span class="selo">${tipo === 'produto' ? 'Produto' : 'Serviço'}</span></td>
  <td>${meses} ${meses === 1 ? 'mês' : 'meses'}</td>
  <td class="marca">${diaPorExtenso(data_fim)}</td>
</tr>`;

/** The certificate that the company gives to its client. */
export function buildGarantiaPDF(garantia: GarantiaDoCertificado, empresa: EmpresaDoCertificado): string {
  const numero = numeroDaGarantia(garantia.id);
  const { cliente_nome, cliente_doc, cliente_telefone, cliente_email, id_orcamento, id_os, observacoes } = garantia;
  const itens = garantia.itens.filter(({ tem_garantia }) => tem_garantia).map(linhaDoItem);
  const { nome, cnpj, telefone, email, endereco, rodape, logo_url } = empresa;
  const { assinatura_imagem_url, assinatura_nome, assinatura_cargo } = empresa;
  const contato = juntar([telefone && `telefone ${telefone}`, email && `e-mail ${email}`], ' ou ');
  const corpo = html`
<header>
  <div class="colunas">
    <div>${logo_url ? html`<img class="logo" alt="" src="${logo_url}">` : html`<div class="empresa">${nome}</div>`}</div>
    <div class="titulo"><h1>CERTIFICADO<small>DE GARANTIA</small></h1><span class="numero">Nº ${numero}</span></div>
  </div>
  <div class="pequeno">${juntar([cnpj && `CNPJ: ${cnpj}`, telefone && `Tel: ${telefone}`, email])}</div>
</header>
<hr>
<section class="cartao beneficiario">
  <h2>Beneficiário</h2>
  <div class="colunas">${campo('Nome', html`<b>${cliente_nome || '—'}</b>`)}${cliente_doc && campo('Documento', cliente_doc)}</div>
  ${
    (cliente_telefone || cliente_email) &&
    html`<div class="colunas">${campo('Telefone', cliente_telefone || '—')}${campo('E-mail', cliente_email || '—')}</div>`
  }
</section>
<div class="colunas">
  <section class="cartao">
    <h2>Vigência</h2>
    ${campo('Início', diaPorExtenso(garantia.data_inicio))}
    ${campo('Término', html`<span class="marca">${diaPorExtenso(garantia.data_fim)}</span>`)}
  </section>
  <section class="cartao">
    <h2>Referência</h2>
    ${id_orcamento ? html`<div>Orçamento: <b>#${id_orcamento}</b></div>` : null}
    ${id_os ? html`<div>OS: <b>#${id_os}</b></div>` : null}
    <div class="pequeno">Emitido em: ${diaPorExtenso(diaCivilISO())}</div>
  </section>
</div>
<h2>Itens Cobertos pela Garantia</h2>
<table>
  <thead><tr><th>Descrição</th><th>Tipo</th><th>Prazo</th><th>Vencimento</th></tr></thead>
  <tbody>${itens.length > 0 ? itens : html`<tr><td class="vazio" colspan="4">Nenhum item com garantia</td></tr>`}</tbody>
</table>
${observacoes && html`<section class="cartao"><h2>Condições e Observações</h2><div class="linhas">${observacoes}</div></section>`}
<p class="termos">${[
    'Este certificado garante ao beneficiário os serviços e/ou produtos listados acima,',
    'conforme os termos e condições estabelecidos. A garantia é válida apenas para vícios',
    'ou defeitos de fabricação e mão de obra, não cobrindo danos causados por mau uso,',
    'acidentes ou fatores externos. Para acionar a garantia, entre em contato com',
    `${juntar([nome, contato && `pelo ${contato}`], ' ')}.`,
  ].join(' ')}</p>
<section class="colunas assinaturas">
  <div><div class="linha"></div><b>${cliente_nome || 'Cliente'}</b><div class="pequeno">Beneficiário</div></div>
  <div>
    ${assinatura_imagem_url ? html`<img class="assinatura" alt="" src="${assinatura_imagem_url}">` : html`<div class="linha"></div>`}
    <div><b>${assinatura_nome ?? nome}</b></div>
    ${assinatura_cargo && html`<div class="pequeno">${assinatura_cargo}</div>`}
    <div class="pequeno">${nome}</div>
  </div>
</section>
<hr>
<footer class="pequeno">${juntar([nome, cnpj && `CNPJ ${cnpj}`, endereco])}${rodape && html`<br>${rodape}`}</footer>`;
  return paginaHtml(ESTILO, corpo, `Certificado de Garantia #${numero}`);
}

export const nomeDoArquivo = (cliente: string | null, agora = Date.now()) =>
  `Garantia_${(cliente || 'garantia').replace(/[^\w-]/g, '_')}_${agora}.pdf`;
