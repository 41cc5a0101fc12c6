/** The bottom sheets. An open one draws its body again whenever the drawing changes. */
import { emitir, ouvir } from '../nucleo/eventos';
import { type Filho, h, mostrarEm, naPagina } from './dom';

interface Modelo {
  id: string;
  titulo: string | (() => string);
  idDoTitulo?: string;
  idDoCorpo?: string;
  corpo(): Filho;
  /** beside the title, and in the header's rows under it */
  aoLado?: Filho;
  cabecalho?: () => Filho;
  /** Opens over the other sheets, which otherwise close. */
  sobre?: boolean;
  /** Stays open while it says so, also when another sheet opens. */
  fixa?: () => boolean;
  aoFechar?: () => void;
}

export interface Folha {
  el: HTMLElement;
  abrir(): void;
  fechar(): void;
  atualizar(): void;
  aberta(): boolean;
}

const folhas = new Map<string, Folha & Pick<Modelo, 'fixa'>>();

export const closeSheet = (id: string) => folhas.get(id)?.fechar();

/** Closes what is open, and tells whether anything was. */
export function fecharFolhas(exceto?: string): boolean {
  const abertas = [...folhas].filter(([id, folha]) => id !== exceto && folha.aberta() && !folha.fixa?.());
  for (const [, folha] of abertas) folha.fechar();
  return abertas.length > 0;
}

function aoAbrirOuFechar() {
  const cobre = [...folhas.values()].some((folha) => folha.aberta() && !folha.fixa?.());
  document.body.classList.toggle('com-folha', cobre);
  emitir('folhas');
}

export function criarFolha(modelo: Modelo): Folha {
  const titulo = h('h2', { id: modelo.idDoTitulo }, typeof modelo.titulo === 'string' && modelo.titulo);
  const cabecalho = h('div.sh-mais-linhas');
  const corpo = h('div.sh-bd', { id: modelo.idDoCorpo });
  const fechar = h('button.sh-x', { 'aria-label': 'Fechar', onclick: () => folha.fechar() }, '✕');
  const topo = h('header.sh-hd', null, h('div.sh-titulo', null, titulo, modelo.aoLado, fechar), cabecalho);
  const el = naPagina(
    h('section.sheet', { id: modelo.id, class: modelo.sobre && 'sobre', role: 'dialog' }, topo, corpo),
  );
  let desenhando = false;

  const folha: Folha = {
    el,
    aberta: () => el.classList.contains('on'),
    atualizar() {
      // Removing a field that has the focus makes it report its change, in the middle of this.
      if (!folha.aberta() || desenhando) return;
      desenhando = true;
      try {
        titulo.textContent = typeof modelo.titulo === 'string' ? modelo.titulo : modelo.titulo();
        el.setAttribute('aria-label', titulo.textContent);
        mostrarEm(cabecalho, modelo.cabecalho?.());
        mostrarEm(corpo, modelo.corpo());
      } finally {
        desenhando = false;
      }
    },
    abrir() {
      if (!modelo.sobre) fecharFolhas(modelo.id);
      if (!folha.aberta()) corpo.scrollTop = 0;
      el.classList.add('on');
      aoAbrirOuFechar();
      folha.atualizar();
    },
    fechar() {
      if (!folha.aberta()) return;
      if (el.contains(document.activeElement)) (document.activeElement as HTMLElement).blur();
      el.classList.remove('on');
      modelo.aoFechar?.();
      aoAbrirOuFechar();
    },
  };
  ouvir(['mudou', 'modo', 'andar', 'exibicao'], folha.atualizar);
  folhas.set(modelo.id, { ...folha, fixa: modelo.fixa });
  return folha;
}

let conteudo = { titulo: 'Ferramenta', corpo: (): Filho => null };

/** The one sheet that also shows over the 3D view. */
export const folhaDaFerramenta = criarFolha({
  id: 'sh-ferr',
  idDoTitulo: 'ferr-tit',
  idDoCorpo: 'ferr-bd',
  titulo: () => conteudo.titulo,
  corpo: () => conteudo.corpo(),
});

export function abrirFolhaDaFerramenta(titulo: string, corpo: () => Filho) {
  conteudo = { titulo, corpo };
  folhaDaFerramenta.abrir();
}
