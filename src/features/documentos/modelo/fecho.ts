import { rotuloDoTipo } from '@/features/empresa/contas/regras';
import { Html, html, juntarHtml } from '@/ui/documentos/documento';
import { ehEnderecoWeb, imagem } from '@/ui/documentos/seguro';
import { juntar } from '@/ui/textos/formatos';
import { type Layout, ligado } from '../layout/layout';
import type { Template } from '../templates';
import { PICOTE } from './abertura';
import { secao } from './condicoes';
import { div, tingido, titulo, today } from './textos';
import type { Aprovacao, Conta, Empresa, Orcamento } from './tipos';

export const PONTO = html`&nbsp;&nbsp;·&nbsp;&nbsp;`;
const CIANO_CLARO = '#67e8f9';

export function blockDadosPagamento(
  template: Template,
  conta: Conta,
  pixQrSvg: string | null | undefined,
  comDados: boolean,
  comQr: boolean,
  corPrincipal?: string | null,
) {
  const { banco_codigo, banco_nome, agencia, conta: numero, doc_titular, chave_pix } = conta;
  const tipo = conta.tipo_conta && html`<span class="fino">${rotuloDoTipo(conta.tipo_conta)}</span>`;
  const dados =
    comDados &&
    div(
      'cresce',
      banco_nome && div('', div('rotulo', 'Banco'), div('strong', juntar([banco_codigo, banco_nome], ' – '))),
      (agencia || numero) &&
        div(
          '',
          juntarHtml([agencia && html`Ag: <b>${agencia}</b>`, numero && html`Cc: <b>${numero}</b>`, tipo], PONTO),
        ),
      doc_titular && div('', html`<span class="fino">CPF/CNPJ:</span> ${doc_titular}`),
      chave_pix && div('chave', div('rotulo', 'Chave PIX'), div('nome', chave_pix)),
    );
  const qr = comQr && pixQrSvg && div('pix', div('qr', new Html(pixQrSvg)), div('fino', 'Escaneie para pagar'));
  if (!dados && !qr) return '';
  const [layout, cor] = template === 'elite' ? [undefined, CIANO_CLARO] : [{ cor_primaria: corPrincipal }, '#00B7C2'];
  return tingido('destacado banco', layout, cor, div('chamada', 'Dados para Pagamento'), div('lado', dados, qr));
}

export function blockAnotacoes(template: Template, { anotacoes }: Orcamento) {
  if (!anotacoes) return '';
  const linhas = anotacoes.split('\n').map((linha, i) => [i > 0 && html`<br>`, linha]);
  if (template === 'elite') return div('secao elite-card', div('elite-label', 'Anotações internas'), div('', linhas));
  const painel =
    template === 'compact' ? '' : template === 'moderno' || template === 'clean' ? 'caixa small' : 'note small';
  return div('secao', template === 'compact' && PICOTE, titulo('Anotações internas'), div(painel, linhas));
}

export function blockAssinaturas(
  template: Template,
  o: Orcamento,
  empresa: Empresa,
  layout?: Layout,
  aprovacao?: Aprovacao | null,
  comAssinaturaDaEmpresa = true,
) {
  if (!ligado(layout, 'pdf_mostrar_assinatura')) return '';
  const lado = (traco: string | null | undefined, nome: string, ...legendas: (string | null | undefined)[]) =>
    div(
      'assinante',
      html`<div class="traco">${imagem(traco, html`alt="Assinatura"`)}</div>`,
      div('quem', div('strong', nome), ...legendas.map((legenda) => div('fino', legenda))),
    );
  const empSignature = lado(
    comAssinaturaDaEmpresa ? empresa.assinatura_imagem_url : null,
    empresa.nome || 'Empresa',
    empresa.assinatura_nome,
    empresa.assinatura_cargo,
  );
  const cliSignature = lado(
    aprovacao?.assinatura_img,
    aprovacao?.nome_completo || o.cliente_nome || 'Cliente',
    aprovacao?.data ? `Assinado em ${aprovacao.data.split(' ')[0]}` : 'Assinatura do Cliente',
  );
  const assinado = [empSignature, cliSignature].some((lado) => lado && /<img/.test(lado.texto));
  const data = div('data', today());
  const topo = { classic: data, compact: [PICOTE, data], clean: '', moderno: null, catalogo: null, elite: null }[
    template
  ];
  return secao(
    template,
    'assinaturas',
    layout,
    topo ?? titulo(`Assinaturas — ${today()}`),
    div(assinado ? 'corpo assinado' : 'corpo', empSignature, template === 'clean' && data, cliSignature),
  );
}

export function blockActions(template: Template, link: string | null | undefined, layout?: Layout) {
  if (!link) return '';
  const [cores, cor] = template === 'elite' ? [undefined, CIANO_CLARO] : [layout, '#0f172a'];
  return tingido(
    'destacado convite',
    cores,
    cor,
    div('chamada', 'Versão online desta proposta'),
    div(
      'fino',
      'Este orçamento também está disponível online, com os detalhes de cada item, formas de pagamento e a opção de aprovação com registro de aceite. Acesse pelo endereço abaixo:',
    ),
    ehEnderecoWeb(link) ? html`<a href="${link}">${link}</a>` : link,
  );
}

/** What a formal document has in place of anything to press. */
export const blockVersaoOnline = (layout: Layout | undefined, link: string, qrSvg?: string | null) =>
  tingido(
    'online',
    layout,
    '#00B7C2',
    div('chamada', 'Versão interativa deste orçamento'),
    div(
      'lado',
      div('qr', qrSvg && new Html(qrSvg)),
      div(
        'cresce',
        html`Aponte a câmera do celular para o código ao lado e acesse este orçamento pelo navegador, onde é possível <b>aprovar e assinar digitalmente</b>, consultar os detalhes de cada item e falar diretamente conosco.`,
        div('fino', link),
      ),
    ),
  );
