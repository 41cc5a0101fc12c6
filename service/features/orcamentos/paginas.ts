import type { Registro } from '@service/base/armazem';
import { html, raw } from 'hono/html';
import { ehPendente, valeNaVersao } from '@/features/orcamentos/totais';
import { fmt, juntar } from '@/ui/textos/formatos';
import type { Conteudo, Linha } from './valores';

// What a quote looks like in a browser.

const ESTILO = raw(`<style>
  h2 { margin: 22px 0 6px; font-size: 13px; letter-spacing: .06em; text-transform: uppercase; color: #475569; }
  .linha { display: flex; gap: 12px; justify-content: space-between; padding: 5px 0; }
  .linha b { white-space: nowrap; }
  .total { margin-top: 14px; padding-top: 12px; border-top: 1px solid #cbd5e1; font-size: 20px; }
  label.opcao { display: flex; gap: 12px; margin-top: 8px; padding: 10px 14px; border: 1px solid #cbd5e1; border-radius: 12px; }
  label.opcao:has(:checked) { border-color: #00838c; background: #f0fdfe; }
  label.opcao input { flex: none; width: 20px; height: 20px; margin: 7px 0 0; accent-color: #00838c; }
  label.opcao > div { flex: 1; }
  canvas { width: 100%; margin-top: 10px; border: 1px dashed #94a3b8; border-radius: 12px; touch-action: none; }
  @media print { body { background: none; } main { max-width: none; margin: 0; } button { display: none; } }
</style>`);

const reais = (valor: unknown) => fmt.brl(Number(valor) || 0);
const texto = (valor: unknown) => String(valor ?? '');
const par = (nome: unknown, valor: string) => html`<div class="linha"><span>${nome}</span><b>${valor}</b></div>`;
const linha = (item: Linha) =>
  par(`${texto(item.quantidade).replace('.', ',')} × ${texto(item.descricao)}`, reais(item.total));

const cabecalho = (orcamento: Registro, empresa: unknown) => html`${ESTILO}
  <small>${juntar([texto(empresa), orcamento.validade ? `válido até ${fmt.date(texto(orcamento.validade))}` : ''])}</small>
  <p>${juntar([texto(orcamento.cliente_nome), texto(orcamento.referencia)])}</p>`;

function acrescimos(orcamento: Registro) {
  const taxas = [
    ['Taxa de entrega', orcamento.taxa_entrega],
    [orcamento.taxa_descricao || 'Outras taxas', orcamento.outras_taxas],
  ];
  return taxas.map(([nome, valor]) => Number(valor) > 0 && par(nome, `+ ${reais(valor)}`));
}

function termos(orcamento: Registro, { condicoes }: Conteudo) {
  const blocos = {
    Pagamento: condicoes.map(({ titulo, descricao }) => juntar([texto(titulo), texto(descricao)], ': ')).join('\n'),
    'Prazo de execução': orcamento.prazo_execucao,
    Garantia: orcamento.garantia,
    Observações: orcamento.observacoes,
  };
  return Object.entries(blocos).map(
    ([nome, valor]) => Boolean(valor) && html`<h2>${nome}</h2><div style="white-space: pre-line">${valor}</div>`,
  );
}

/** The quote as it stands, in one version or in each of them. */
export function resumo(orcamento: Registro, conteudo: Conteudo, empresa: unknown, versoes: readonly Registro[]) {
  const bloco = (versao?: Registro) => {
    const { desconto, total } = conteudo.somar(versao?.id);
    return html`<h2>${versao ? `Versão ${texto(versao.nome)}` : 'Itens'}</h2>
      ${conteudo.itens.filter((item) => !ehPendente(item) && valeNaVersao(item, versao?.id)).map(linha)}
      ${desconto > 0 && par('Desconto', `− ${reais(desconto)}`)} ${acrescimos(orcamento)}
      <div class="total">${par('Total', reais(total))}</div>`;
  };
  return html`${cabecalho(orcamento, empresa)} ${versoes.length > 0 ? versoes.map(bloco) : bloco()}
    ${termos(orcamento, conteudo)}`;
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
    if (target.type === 'text') return;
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

export type Escolha = { versao: number | undefined; ofertas: number[]; nome: string };

/** The discount and the total of a choice. An offer without a price adds nothing. */
export function somas({ somar }: Conteudo, { versao, ofertas }: Escolha) {
  const { desconto, total } = somar(versao, ofertas);
  return html`${desconto > 0 && par('Desconto', `− ${reais(desconto)}`)}
    <div class="total">${par('Total', reais(total))}</div>`;
}

type Formulario = { empresa: unknown; escolha: Escolha; selo: string; assinar: boolean; queixa?: string };

/** What the client chooses from and approves. */
export function formulario(orcamento: Registro, conteudo: Conteudo, { escolha, queixa, ...mais }: Formulario) {
  const { itens, versoes } = conteudo;
  const [ofertas, linhas] = [itens.filter((item) => item.opcional), itens.filter((item) => !item.opcional)];
  const comuns = linhas.filter(({ pacote_id }) => !pacote_id || versoes.length === 0);
  const versao = ({ id, nome, recomendado }: Registro) => html`<label class="opcao">
    <input type="radio" name="versao" value="${id}" ${id === escolha.versao && 'checked'} />
    <div>${par(juntar([texto(nome), Boolean(recomendado) && 'recomendada']), reais(conteudo.somar(id, []).total))}
      <small>${linhas.filter(({ pacote_id }) => pacote_id === id).map(linha)}</small></div></label>`;
  return html`${cabecalho(orcamento, mais.empresa)}
    ${queixa && html`<p class="erro" role="alert">${queixa}</p>`}
    <form method="post">
      <input type="hidden" name="selo" value="${mais.selo}" />
      ${comuns.length > 0 && html`<h2>Itens</h2>${comuns.map(linha)}`}
      ${versoes.length > 0 && html`<h2>Escolha a versão</h2>${versoes.map(versao)}`}
      ${ofertas.length > 0 && html`<h2>Ofertas</h2>${ofertas.map((item) => oferta(item, escolha.ofertas.includes(item.id)))}`}
      ${acrescimos(orcamento)}
      <div id="somas" aria-live="polite">${somas(conteudo, escolha)}</div>
      ${termos(orcamento, conteudo)}
      <h2>Aprovação</h2>
      <input type="text" name="nome" value="${escolha.nome}" aria-label="Seu nome completo" placeholder="Seu nome completo" required />
      ${mais.assinar && html`<canvas width="360" height="160" aria-label="Assinatura"></canvas><small>Assine no quadro acima.</small><input type="hidden" name="assinatura" />`}
      <button class="principal">Aprovar</button>
    </form>
    ${COMPORTAMENTO}`;
}
