/** The library of equipment, and the filter of its categories. */
import { semAcento } from '@/ui/textos/semAcento';
import { CATEGORIAS, type Categoria, iconeDe } from '../biblioteca/biblioteca';
import type { Item } from '../biblioteca/item';
import { publicar } from '../nucleo/ponte';
import { dica } from '../ui/campos';
import { campoDe, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';

const escondidas = new Set<Categoria>();
let aba: Categoria | null = null;
let procurado = '';
let aoEscolher = (_: Item) => {};

const visiveis = () => CATEGORIAS.filter((categoria) => !escondidas.has(categoria));

function filtrarLib() {
  procurado = document.querySelector<HTMLInputElement>('#lib-busca')?.value ?? '';
  biblioteca.atualizar();
}

function botaoDaAba(categoria: Categoria | null) {
  const onclick = () => {
    aba = categoria;
    biblioteca.atualizar();
    document.getElementById('lib-bd')?.scrollTo(0, 0);
  };
  const estado = { role: 'tab', class: categoria === aba && 'on', 'aria-selected': String(categoria === aba) };
  return h('button.lib-aba', { ...estado, onclick }, categoria?.nome ?? 'Todos');
}

function ladrilho(item: Item) {
  const onclick = () => {
    biblioteca.fechar();
    aoEscolher(item);
  };
  return h('button.lib-it', { onclick }, h('img', { src: iconeDe(item), alt: '' }), item.nome);
}

const filtro = criarFolha({
  id: 'sh-lib-filtro',
  idDoCorpo: 'lib-filtro-bd',
  titulo: 'Categorias visíveis',
  sobre: true,
  corpo: () => [
    h('p.lib-filtro-info', null, 'Desmarque o que você não usa. A busca continua encontrando tudo.'),
    CATEGORIAS.map((categoria) => {
      const onchange = (e: Event) => {
        escondidas[campoDe(e).checked ? 'delete' : 'add'](categoria);
        if (aba && escondidas.has(aba)) aba = null;
        biblioteca.atualizar();
      };
      const caixa = h('input', { type: 'checkbox', checked: !escondidas.has(categoria), onchange });
      return h('label.lib-filtro-item', null, caixa, categoria.nome);
    }),
  ],
});

const biblioteca = criarFolha({
  id: 'sh-lib',
  idDoCorpo: 'lib-bd',
  titulo: 'Biblioteca de Equipamentos',
  aoLado: h('button.pilula', { onclick: filtro.abrir }, 'Filtrar'),
  aoFechar: filtro.fechar,
  cabecalho: () => [
    h('input#lib-busca', {
      type: 'search',
      placeholder: 'Buscar equipamento…',
      'aria-label': 'Buscar equipamento',
      value: procurado,
      oninput: filtrarLib,
    }),
    h('div#lib-abas', { role: 'tablist', 'aria-label': 'Categorias' }, [null, ...visiveis()].map(botaoDaAba)),
  ],
  corpo() {
    const palavras = semAcento(procurado).split(/\s+/).filter(Boolean);
    const categorias = palavras.length > 0 ? CATEGORIAS : aba ? [aba] : visiveis();
    const blocos = categorias.flatMap(({ nome, cor, itens }) => {
      // A kind's own words count too: people look for a "lâmpada", which the library calls "Ponto de luz".
      const achados = itens.filter(({ tipo, sub = '', nome: rotulo }) =>
        palavras.every((palavra) => semAcento(`${rotulo} ${nome} ${tipo} ${sub}`).includes(palavra)),
      );
      if (achados.length === 0) return [];
      return [
        h('h3.lib-cat-hd', null, h('i.lib-cat-dot', { style: `background:${cor}` }), nome),
        h('div.lib-grid', null, achados.map(ladrilho)),
      ];
    });
    return blocos.length > 0 ? blocos : dica('Nenhum equipamento encontrado.');
  },
});
document.getElementById('lib-bd')?.setAttribute('role', 'tabpanel');

export function abrirBiblioteca(escolher: (item: Item) => void) {
  aoEscolher = escolher;
  procurado = '';
  biblioteca.abrir();
}

publicar({ closeLib: biblioteca.fechar, filtrarLib, abrirFiltroLib: filtro.abrir, fecharFiltroLib: filtro.fechar });
