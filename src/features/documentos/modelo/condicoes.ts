import { ehRegistro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { html, type Parte } from '@/ui/documentos/documento';
import { juntar } from '@/ui/textos/formatos';
import type { Layout } from '../layout/layout';
import type { Template } from '../templates';
import { PICOTE } from './abertura';
import { apoioCond, calcValidade, clausulasComNumero, div, juntos, paragrafos, tingido, titulo } from './textos';
import type { Condicao, Orcamento } from './tipos';

export const LARANJA = '#f97316';

/** A section of running text: only the catalogue template gives it the layout's colour. */
export const secao = (template: Template, classes: string, layout: Layout | undefined, ...partes: Parte[]) =>
  template === 'catalogo'
    ? tingido(`secao ${classes}`, layout, LARANJA, ...partes)
    : div(`secao ${classes}`, ...partes);

export function htmlCondicoes(condicoes: readonly Condicao[], template: Template) {
  const desenhar = (condicao: Condicao, i: number) => {
    const nome = condicao.titulo ?? '';
    const apoio = apoioCond(condicao);
    if (template === 'compact') return div('', juntar([`${i + 1}. ${nome}`, apoio.replaceAll('\n', ' · ')], ' — '));
    const barra = template === 'clean' && html`<i class="pdf-cor-bg"></i>`;
    return div(
      'condicao',
      barra,
      div('strong', template === 'classic' ? `${i + 1}. ${nome}` : nome),
      div('fino pre', apoio),
    );
  };
  return juntos(condicoes.map(desenhar));
}

export function htmlEscopo({ escopo_inclui, escopo_nao_inclui }: Orcamento) {
  const celula = (rotulo: string, linhas: string | null | undefined, marca: Parte) => {
    const pontos = (linhas ?? '').split('\n').map((linha) => linha.trim());
    const lista = juntos(pontos.map((ponto) => div('ponto', ponto && [marca, ponto])));
    return lista && div('caixa', div('rotulo', rotulo), lista);
  };
  return div(
    'escopo pares',
    celula('Inclui', escopo_inclui, html`<b class="sim">✓</b>`),
    celula('Não inclui', escopo_nao_inclui, html`<b class="nao">✗</b>`),
  );
}

export function blockCondicoes(template: Template, o: Orcamento, condicoes: readonly Condicao[], layout?: Layout) {
  const compacto = template === 'compact';
  const parte = (classe: string, rotulo: string, conteudo: Parte) =>
    conteudo && juntos(compacto && PICOTE, div(`caixa ${classe}`, div('rotulo', rotulo), conteudo));
  const prazo = (rotulo: string, valor: string | null | undefined) => {
    if (!valor || valor === '—') return '';
    return compacto ? div('', html`${rotulo}: <b>${valor}</b>`) : parte('prazo', rotulo, div('nome', valor));
  };
  const prazos = juntos(
    prazo(template === 'classic' ? 'Validade do orçamento' : 'Validade', calcValidade(o)),
    prazo('Prazo de execução', o.prazo_execucao),
  );
  const noPainel = template === 'catalogo';
  const pagamento =
    condicoes.length > 0
      ? parte('pagamento', noPainel ? 'Pagamento' : 'Condições de pagamento', htmlCondicoes(condicoes, template))
      : parte(
          'pagamento meios',
          noPainel || compacto ? 'Pagamento' : 'Meios de pagamento',
          div('pre', o.meios_pagamento),
        );
  const corpo = div(
    'corpo',
    noPainel ? div('pares', prazos, pagamento) : [div(compacto ? '' : 'pares', prazos), pagamento],
    htmlEscopo(o),
    parte('garantia', 'Garantia', div('pre', o.garantia)),
    parte('observacoes', 'Observações', div('pre', o.observacoes?.trim())),
  );
  return corpo && secao(template, 'condicoes', layout, !compacto && titulo('Condições Comerciais'), corpo);
}

type Clausula = { nome: string; corpo: string; numerada: boolean };

const ehTitulo = (linha: string) => linha.length <= 80 && linha === linha.toUpperCase() && /[A-ZÀ-Ú]/.test(linha);
const corrida = (corpo: string): Clausula => ({ nome: '', corpo, numerada: false });

/** A list's clauses are numbered by their place in it; in a plain text, a paragraph that begins in capitals is one. */
function lerClausulas({ clausulas, numero }: Orcamento): Clausula[] {
  const tudo = clausulasComNumero(clausulas, numero).trim();
  const lista = tudo.startsWith('[') && lerJson(tudo);
  if (Array.isArray(lista)) {
    const lidas = lista
      .filter(ehRegistro)
      .map((c) => ({ nome: String(c.titulo ?? '').toUpperCase(), corpo: String(c.texto ?? ''), numerada: true }))
      .filter(({ nome, corpo }) => nome || corpo);
    return lidas.length === 1 ? lidas.map(({ nome, corpo }) => corrida(juntar([nome, corpo], '\n'))) : lidas;
  }
  const partes = paragrafos(tudo);
  return partes.map((paragrafo) => {
    const [primeira = '', ...resto] = paragrafo.split('\n');
    const nome = primeira.trim();
    return partes.length > 1 && ehTitulo(nome)
      ? { nome, corpo: resto.join('\n').trim(), numerada: true }
      : corrida(paragrafo);
  });
}

export function renderClausulasNumeradas(clausulas: readonly Clausula[], comFicha: boolean) {
  const numero = (n: number) => (comFicha ? html`<span class="ficha">${n}</span>` : `${n}. `);
  return clausulas.map(({ nome, corpo, numerada }, i) =>
    div('clausula', numerada && div('strong', numero(i + 1), nome), div('pre', corpo)),
  );
}

export function blockClausulas(template: Template, o: Orcamento, layout?: Layout) {
  const corpo = div(
    'corpo',
    renderClausulasNumeradas(lerClausulas(o), template !== 'compact' && template !== 'classic'),
  );
  return corpo && secao(template, 'clausulas', layout, titulo('Cláusulas Contratuais'), corpo);
}
