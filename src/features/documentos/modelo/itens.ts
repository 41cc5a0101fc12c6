import { doisDigitos } from '@/core/numeros';
import { ehMaterial, ehPendente } from '@/negocio/orcamentos/totais';
import { html, type Parte } from '@/ui/documentos/documento';
import { comoUnidade, juntar } from '@/ui/textos/formatos';
import { type Layout, ligado } from '../layout/layout';
import type { Template } from '../templates';
import { PICOTE } from './abertura';
import { brl, div, fmtQtd, juntos, num2, tingido, titulo } from './textos';
import type { Item } from './tipos';

/** The lines that the client pays for, by kind. */
export function separarItens(itens: readonly Item[]) {
  const contam = itens.filter((item) => !ehPendente(item));
  return { servicos: contam.filter((item) => !ehMaterial(item)), materiais: contam.filter(ehMaterial) };
}

/** A line's figures and texts. One that the totals count as 0 prints 0. */
export function lerItem({ quantidade, total, preco_unit, descricao, unidade }: Item, ehServico: boolean) {
  const q = quantidade && quantidade > 0 ? quantidade : quantidade === 0 && total === 0 ? 0 : 1;
  return {
    nome: descricao || (ehServico ? 'Serviço' : 'Material'),
    unidade: comoUnidade(unidade) || 'un.',
    qtd: fmtQtd(q),
    unitario: preco_unit ?? 0,
    valor: total ?? (preco_unit ?? 0) * q,
  };
}

export function blockItens(
  template: Template,
  itens: readonly Item[],
  nomeDaLista: string,
  ehServico: boolean,
  layout?: Layout,
) {
  if (itens.length === 0 || (!ehServico && !ligado(layout, 'pdf_produto_mostrar_lista'))) return '';
  const tipo = ehServico ? 'servico' : 'produto';
  const comPreco = ligado(layout, `pdf_${tipo}_mostrar_preco`);
  const comUnitario = comPreco && ligado(layout, 'pdf_mostrar_preco_unitario');
  const comDetalhes = ligado(layout, `pdf_${tipo}_mostrar_detalhes`);
  const [curto, longo] = ehServico ? ['Serviços', 'Serviços'] : ['Materiais', 'Materiais e Produtos'];
  const sobretitulo = !ehServico && div('rotulo', 'Materiais');

  const linhas = itens.map((item) => {
    const lido = lerItem(item, ehServico);
    const duracao = ehServico && comDetalhes && item.duracao_estimada;
    const descricao = juntos(
      div('nome', lido.nome),
      div('fino pre', comDetalhes && item.detalhes),
      div('fino duracao', duracao),
    );
    return { ...lido, duracao, descricao };
  });
  type Linha = (typeof linhas)[number];
  const lista = (desenhar: (linha: Linha) => Parte) => div('lista', linhas.map(desenhar));

  function tabela(descricao: string, unitario: string) {
    const numerada = template === 'classic';
    const elite = template === 'elite';
    const comSelo = elite && ligado(layout, 'pdf_mostrar_numero_item');
    const colunas: (false | [string, string, (linha: Linha, i: number) => Parte])[] = [
      numerada && ['#', 'posicao', (_, i) => String(i + 1)],
      [
        descricao,
        '',
        (l, i) => (comSelo ? div('lado', div('ficha', doisDigitos(i + 1)), div('cresce', l.descricao)) : l.descricao),
      ],
      ['Un', 'unidade', (l) => l.unidade],
      ['Qtd', 'quantidade', (l) => l.qtd],
      comUnitario && [unitario, 'dinheiro', (l) => brl(l.unitario)],
      comPreco && ['Total', 'dinheiro', (l) => div(elite ? 'elite-price' : 'valor', brl(l.valor))],
    ];
    const vistas = colunas.filter((coluna) => coluna !== false);
    const cabecas = vistas.map(
      ([nome, classe]) => html`<th class="${juntar([classe, elite && 'elite-th'], ' ')}">${nome}</th>`,
    );
    const corpo = linhas.map((linha, i) => {
      const listra = elite && (i % 2 ? 'elite-td-odd' : 'elite-td-even');
      return html`<tr>${vistas.map(([, classe, celula]) => html`<td class="${juntar([classe, listra], ' ')}">${celula(linha, i)}</td>`)}</tr>`;
    });
    return html`<table><thead><tr>${cabecas}</tr></thead><tbody>${corpo}</tbody></table>`;
  }

  switch (template) {
    case 'compact':
      return div(
        'itens',
        titulo(curto),
        PICOTE,
        lista((l) =>
          div(
            'item',
            div('lado', div('cresce', l.nome), comPreco && div('valor', num2(l.valor))),
            div(
              'fino',
              `${l.qtd} ${l.unidade}`,
              comUnitario && ` x ${num2(l.unitario)}`,
              l.duracao && ` · ${l.duracao}`,
            ),
          ),
        ),
        PICOTE,
      );
    case 'clean':
      return div(
        'itens',
        sobretitulo,
        titulo(ehServico ? 'Serviços Prestados' : longo, div('fino', `${itens.length} item(ns)`)),
        tabela('Descrição', 'Unitário'),
      );
    case 'moderno':
      return tingido(
        'itens',
        layout,
        ehServico ? '#00838c' : '#0f172a',
        sobretitulo,
        titulo(longo),
        lista((l) =>
          div(
            'item lado',
            div('cresce', l.descricao, div('fino', `${l.unidade} · ${l.qtd}`, comUnitario && ` × ${brl(l.unitario)}`)),
            comPreco && div('valor', brl(l.valor)),
          ),
        ),
      );
    case 'catalogo':
      return tingido(
        'itens',
        layout,
        ehServico ? '#f97316' : '#c2410c',
        titulo(nomeDaLista || longo),
        lista((l) =>
          div(
            'item lado',
            div('cresce', l.descricao, div('fino', `${l.unidade} · Qtd: ${l.qtd}`)),
            div(
              'precos',
              comUnitario && div('fino', `Unit: ${brl(l.unitario)}`),
              comPreco && div('valor', brl(l.valor)),
            ),
          ),
        ),
      );
    case 'elite':
      return div('itens', titulo(curto), tabela('Descrição', 'Unit'));
    case 'classic':
      return tingido(
        'itens',
        layout,
        '#1e293b',
        titulo(nomeDaLista || longo),
        tabela(ehServico ? 'Descrição / Serviço' : 'Produto / Descrição', 'Unitário'),
      );
  }
}
