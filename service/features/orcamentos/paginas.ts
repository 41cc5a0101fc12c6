import type { Registro } from '@service/base/armazem';
import { html, raw } from 'hono/html';
import { conferirCondicoes, linhasDaVersao } from '@/features/editorDeOrcamento/condicoes/textos';
import { fmt, juntar } from '@/ui/textos/formatos';
import { type Apresentacao, banner, estiloDoLayout, rodape } from './apresentacao';
import { PAGINA_DO_CLIENTE } from './link';
import { opcoesDeParcelas } from './parcelas';
import { pagamentoPorPix } from './pix';
import { contratada, daVersao } from './totais';
import type { Conteudo, Linha } from './valores';

// What a quote looks like in a browser.

const ESTILO = raw(`<style>
  section { margin-top: 22px; }
  h2 { margin: 0 0 6px; font-size: 13px; letter-spacing: .06em; text-transform: uppercase; color: #475569; }
  .linha { display: flex; flex-wrap: wrap; gap: 0 12px; padding: 5px 0; }
  .linha span { flex: 1; min-width: min-content; }
  .linha b { margin-left: auto; white-space: nowrap; }
  .total:not(:first-child) { margin-top: 14px; padding-top: 12px; border-top: 1px solid #cbd5e1; }
  .total { font-size: 20px; }
  label.opcao { display: flex; gap: 12px; margin-top: 8px; padding: 10px 14px; border: 1px solid #cbd5e1; border-radius: 12px; }
  label.opcao:has(:checked) { border-color: #00838c; background: #f0fdfe; }
  label.opcao input { flex: none; width: 20px; height: 20px; margin: 7px 0 0; accent-color: #00838c; }
  label.opcao > div { flex: 1; min-width: 0; }
  canvas { width: 100%; margin-top: 10px; border: 1px dashed #94a3b8; border-radius: 12px; touch-action: none; }
  details { color: #475569; font-size: .875em; white-space: pre-line; }
  .capa { display: block; height: 56px; margin-top: 8px; border-radius: 8px; }
  summary { color: #00838c; cursor: pointer; }
  select, .botao { display: block; width: 100%; box-sizing: border-box; margin-top: 10px; padding: 13px 14px;
    border: 1px solid #cbd5e1; border-radius: 12px; background: #fff; color: inherit; font: inherit; }
  .botao { text-align: center; text-decoration: none; }
  .banner { display: block; width: 100%; box-sizing: border-box; margin-top: 16px; }
  .faixa { padding: 18px; border-radius: 16px; background: #0f172a; color: #fff; text-align: center; }
  .faixa :first-child { font-size: 1.15em; font-weight: 700; }
  @media print { body { background: none; } main { max-width: none; margin: 0; } button, .botao, .aprovacao { display: none; } }
</style>`);

const reais = (valor: unknown) => fmt.brl(Number(valor) || 0);
const texto = (valor: unknown) => String(valor ?? '');
const par = (nome: unknown, valor: string) => html`<div class="linha"><span>${nome}</span><b>${valor}</b></div>`;
const linha = (item: Linha) =>
  par(`${texto(item.quantidade).replace('.', ',')} × ${texto(item.descricao)}`, reais(item.total));
const secao = (titulo: string, corpo: unknown) => html`<section><h2>${titulo}</h2>${corpo}</section>`;

function linhaComDetalhes(item: Linha, { ajustes, doCatalogo }: Apresentacao) {
  const doTipo = item.tipo === 'servico' ? ajustes.online_detalhes_servicos : ajustes.online_detalhes_produtos;
  const produto = doCatalogo(item);
  const ficha = juntar([texto(item.detalhes), texto(produto?.descricao_longa)], '\n\n');
  const abre = Boolean(ajustes.online_ver_detalhes && doTipo && ficha);
  const capa = Boolean(produto?.imagem_url) && html`<img class="capa" src="${produto?.imagem_url}" alt="" />`;
  return html`${capa}${linha(item)}${abre && html`<details><summary>Ver detalhes</summary>${ficha}</details>`}`;
}

const cabecalho = (orcamento: Registro, { empresa, ajustes }: Apresentacao) => html`${ESTILO}
  <small>${orcamento.validade ? `Válido até ${fmt.date(texto(orcamento.validade))}` : ''}</small>
  <small>${ajustes.usar_slogan_empresa ? empresa.slogan : ''}</small>
  <p>${juntar([texto(orcamento.cliente_nome), texto(orcamento.referencia)])}</p>`;

function acrescimos(orcamento: Registro) {
  const taxas = [
    ['Taxa de entrega', orcamento.taxa_entrega],
    [orcamento.taxa_descricao || 'Outras taxas', orcamento.outras_taxas],
  ];
  return taxas.map(([nome, valor]) => Number(valor) > 0 && par(nome, `+ ${reais(valor)}`));
}

/** @param versao The only one that is shown. */
function termos(orcamento: Registro, { condicoes }: Conteudo, versao?: Registro) {
  const pagamento = ({ titulo, descricao }: Registro) =>
    juntar([texto(titulo), linhasDaVersao(texto(descricao), texto(versao?.nome))], '\n');
  const blocos = {
    Pagamento: condicoes.map(pagamento).join('\n\n'),
    Inclui: orcamento.escopo_inclui,
    'Não inclui': orcamento.escopo_nao_inclui,
    'Prazo de execução': orcamento.prazo_execucao,
    Garantia: orcamento.garantia,
    Observações: orcamento.observacoes,
  };
  return Object.entries(blocos).map(
    ([nome, valor]) => Boolean(valor) && secao(nome, html`<div style="white-space: pre-line">${valor}</div>`),
  );
}

/** An offer that the client accepted changed the price that the payment conditions were written for. */
function comOfertas(orcamento: Registro, conteudo: Conteudo, { ajustes }: Apresentacao, versao?: Registro): Conteudo {
  if (!conteudo.itens.some(({ opcional, aceito }) => opcional && aceito)) return conteudo;
  const { desconto, total } = conteudo.somar(versao?.id);
  const totalSemDesconto = orcamento.desconto_somente_avista ? total + desconto : undefined;
  const bases = { totalSemDesconto, config: ajustes };
  return { ...conteudo, condicoes: conferirCondicoes(conteudo.condicoes, total, texto(versao?.nome), bases).lista };
}

/** The quote as it stands, in one version or in each of them. */
export function resumo(
  orcamento: Registro,
  conteudo: Conteudo,
  apresentacao: Apresentacao,
  versoes: readonly Registro[],
) {
  const bloco = (versao?: Registro) => {
    const { desconto, total } = conteudo.somar(versao?.id);
    return secao(
      versao ? `Versão ${texto(versao.nome)}` : 'Itens',
      html`${conteudo.itens.filter((item) => contratada(item) && daVersao(item, versao?.id)).map(linha)}
      ${desconto > 0 && par('Desconto', `− ${reais(desconto)}`)} ${acrescimos(orcamento)}
      <div class="total">${par('Total', reais(total))}</div>`,
    );
  };
  const unica = versoes.length === 1 ? versoes[0] : undefined;
  const comCondicoes = versoes.length < 2 ? comOfertas(orcamento, conteudo, apresentacao, unica) : conteudo;
  return html`${cabecalho(orcamento, apresentacao)} ${versoes.length > 0 ? versoes.map(bloco) : bloco()}
    ${termos(orcamento, comCondicoes, unica)} ${pagamentoPorPix(orcamento, apresentacao)}`;
}

function oferta(item: Linha, marcada: boolean) {
  const preco = item.opcional_tipo === 'brinde' ? 'Cortesia' : `+ ${reais(item.total)}`;
  const consulta = item.opcional_sob_consulta ? 'Marque para pedir o preço. Não entra no total.' : '';
  return html`<label class="opcao"><input type="checkbox" name="oferta" value="${item.id}" ${marcada && 'checked'} />
    <div>${par(item.descricao, consulta ? 'Sob consulta' : preco)}
      <small>${juntar([texto(item.opcional_titulo), texto(item.opcional_motivo), consulta])}</small></div></label>`;
}

/** Keeps the sums in step with the choices, takes the signature, and tells for how long the page is read. */
const COMPORTAMENTO = raw(`<script>
  const form = document.forms[0];
  let pedidos = 0;
  form.addEventListener('change', async ({ target }) => {
    if (target.type === 'text' || target.name === 'parcelas') return;
    const pedido = ++pedidos;
    const somas = await (await fetch(location.pathname + '/somas', { method: 'POST', body: new FormData(form) })).text();
    if (pedido === pedidos) document.getElementById('somas').innerHTML = somas;
  });

  const quadro = document.querySelector('canvas');
  if (quadro) {
    const pena = Object.assign(quadro.getContext('2d'), { lineWidth: 2, lineCap: 'round' });
    const ponto = (e) => [e.offsetX, e.offsetY].map((medida) => (medida * quadro.width) / quadro.clientWidth);
    quadro.onpointerdown = (e) => (quadro.setPointerCapture(e.pointerId), pena.moveTo(...ponto(e)));
    quadro.onpointermove = (e) => e.buttons && (pena.lineTo(...ponto(e)), pena.stroke(), (quadro.riscado = true));
    quadro.onpointerup = () => quadro.riscado && (form.assinatura.value = quadro.toDataURL());
  }

  let desde = Date.now();
  const contar = () => {
    if (desde) navigator.sendBeacon(location.pathname + '/leitura' + location.search, (Date.now() - desde) / 1000);
    desde = document.hidden ? 0 : Date.now();
  };
  setInterval(contar, 15000);
  document.addEventListener('visibilitychange', contar);
</script>`);

export type Escolha = { versao: number | undefined; ofertas: number[]; nome: string; parcelas?: number };

/** The discount and the total of a choice. An offer without a price adds nothing. */
export function somas({ somar }: Conteudo, { versao, ofertas, parcelas }: Escolha, { ajustes }: Apresentacao) {
  const { desconto, total } = somar(versao, ofertas);
  const opcoes = opcoesDeParcelas(ajustes, { desconto, total }).map(
    ({ vezes, rotulo }) => html`<option value="${vezes}" ${vezes === parcelas && 'selected'}>${rotulo}</option>`,
  );
  return html`${desconto > 0 && par('Desconto', `− ${reais(desconto)}`)}
    <div class="total">${par('Total', reais(total))}</div>
    ${opcoes.length > 0 && html`<select name="parcelas" aria-label="Parcelas no cartão"><option value="">Parcelar no cartão…</option>${opcoes}</select>`}`;
}

type Formulario = { apresentacao: Apresentacao; escolha: Escolha; selo: string; pergunta?: string; queixa?: string };

/** What the client chooses from and approves. */
export function formulario(orcamento: Registro, conteudo: Conteudo, { escolha, queixa, ...mais }: Formulario) {
  const { apresentacao, pergunta, selo } = mais;
  const { planta } = apresentacao;
  const detalhada = (item: Linha) => linhaComDetalhes(item, apresentacao);
  const { itens, versoes } = conteudo;
  const ofertas = itens.filter((item) => item.opcional);
  const linhas = itens.filter((item) => !item.opcional);
  const comuns = linhas.filter(({ pacote_id }) => !pacote_id || versoes.length === 0);
  const versao = ({ id, nome, recomendado }: Registro) => html`<label class="opcao">
    <input type="radio" name="versao" value="${id}" ${id === escolha.versao && 'checked'} />
    <div>${par(juntar([texto(nome), Boolean(recomendado) && 'recomendada']), reais(conteudo.somar(id, []).total))}
      <small>${linhas.filter(({ pacote_id }) => pacote_id === id).map(detalhada)}</small></div></label>`;
  return html`${cabecalho(orcamento, apresentacao)} ${estiloDoLayout(apresentacao)}
    ${queixa && html`<p class="erro" role="alert">${queixa}</p>`}
    <form method="post">
      <input type="hidden" name="selo" value="${selo}" />
      ${comuns.length > 0 && secao(versoes.length > 0 ? 'Em todas as versões' : 'Itens', comuns.map(detalhada))}
      ${versoes.length > 0 && secao('Escolha a versão', versoes.map(versao))}
      ${
        ofertas.length > 0 &&
        secao(
          'Ofertas',
          ofertas.map((item) => oferta(item, escolha.ofertas.includes(item.id))),
        )
      }
      ${planta && secao('Projeto', html`<img class="banner" src="${PAGINA_DO_CLIENTE}/${orcamento._link}/planta" alt="Planta do projeto" />`)}
      ${secao('Valor', html`${acrescimos(orcamento)}<div id="somas" aria-live="polite">${somas(conteudo, escolha, apresentacao)}</div>`)}
      ${termos(orcamento, conteudo)} ${pagamentoPorPix(orcamento, apresentacao)} ${banner(apresentacao)}
      <section class="aprovacao">
        <h2>Aprovação</h2>
        <input type="text" name="nome" value="${escolha.nome}" aria-label="Seu nome completo" placeholder="Seu nome completo" required />
        ${pergunta && html`<input type="text" name="identidade" inputmode="numeric" maxlength="4" aria-label="${pergunta}" placeholder="${pergunta}" required />`}
        ${Boolean(apresentacao.ajustes.assinatura_digital) && html`<canvas width="360" height="160" aria-label="Assinatura"></canvas><small>Assine no quadro acima.</small><input type="hidden" name="assinatura" />`}
        <button class="principal">Aprovar</button>
      </section>
    </form>
    ${rodape(apresentacao, orcamento)}
    ${COMPORTAMENTO}`;
}
