/** The tool that is in hand when no other is: it selects, moves and reshapes. */
import type { Ponto } from '@/engenharia/desenho';
import { transformar } from '../elementos/edicao';
import { letreiroDe, obstaculosNaTela } from '../elementos/letreiros';
import { type Achado, caixaDos, elementoEm, resolver, todosDoAndar, travado, visivel } from '../elementos/tipos';
import { comodosDoAndar } from '../modelo/paredes';
import {
  caixaDe,
  cantos,
  centroDe,
  distancia,
  emPassos,
  girar,
  menos,
  naCaixa,
  oMenor,
  rumo,
  somar,
} from '../modelo/plano';
import { alterar, andarAtual, ehEstranho, estaBloqueado } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { precisao } from '../nucleo/exibicao';
import { alternarSelecao, estaSelecionado, selecao, selecionar } from '../nucleo/selecao';
import { abrirPropriedades, propriedades } from '../paineis/propriedades';
import { bolinha, type Cena, CORES, linha } from '../planta/cena';
import { emCm } from '../planta/vista';
import { fecharFolhas } from '../ui/folhas';
import { ICONES } from '../ui/icones';
import { nomearComodo } from './comodo';
import { type Arrasto, arrastoDeEdicao, atualizarFerramenta, type Ferramenta, usarFerramenta } from './ferramenta';

/** Taps add to the selection, and a drag draws a box around more. */
let varios = false;
/**
 * The two corners of the box being drawn, the fixed one first; null while there is none, and
 * pintarSelecao then stops before painting it.
 */
let laco: [Ponto, Ponto] | null = null;

export const selecionandoVarios = () => varios;
export function alternarVarios() {
  varios = !varios;
  atualizarFerramenta();
}
// `&&=` can switch the mode off when the selection empties, but never on.
ouvir('selecao', () => {
  varios &&= selecao().length > 0;
});

/**
 * Resolved again at each call against the floor of that moment, so the result should not be kept
 * across a change.
 */
export const selecionados = () => resolver(andarAtual(), selecao());
export const selecionadosLivres = () => (estaBloqueado() ? [] : selecionados().filter((achado) => !travado(achado)));

/**
 * Handles exist for one unlocked element alone, and not in the mode for several; in any other case
 * the list is empty.
 */
function alcasDaSelecao() {
  const [unico] = selecao().length === 1 && !varios ? selecionadosLivres() : [];
  return unico?.tipo.alcas?.(unico.e, andarAtual(), emCm(1)) ?? [];
}

/**
 * The offset counts from `inicio`, not from the last move. A single element whose type has its own
 * `arrastar` gets the raw offset; otherwise one stepped offset goes to all points, which keeps the
 * distances between the things moved. The targets are resolved again on the floor that the
 * callback receives, since that is the one to change.
 */
export function moverSelecao(inicio: Ponto): Arrasto | null {
  const alvos = selecionadosLivres();
  if (alvos.length === 0) return null;
  return arrastoDeEdicao((andar, p) => {
    const deslocamento = menos(p, inicio);
    const [unico] = alvos.length === 1 ? resolver(andar, alvos) : [];
    if (unico?.tipo.arrastar) return unico.tipo.arrastar(unico.e, deslocamento, andar);
    const redondo = { x: emPassos(deslocamento.x, precisao.passo), y: emPassos(deslocamento.y, precisao.passo) };
    transformar(andar, alvos, (q) => somar(q, redondo));
  });
}

/** One thing with a place of its own turns around that place. */
function pivoDe(achados: Achado[]): Ponto {
  // Without an own `x`, or with several things, the pivot is the middle of their common box: from
  // 0,0 to 400,300 that is 200,150.
  const [unico] = achados.length === 1 ? achados : [];
  return unico && 'x' in unico.e ? { x: unico.e.x, y: unico.e.y } : centroDe(caixaDos(andarAtual(), achados, emCm(1)));
}

export function girarSelecao(giro: number) {
  // The pivot is fixed before the change begins, so the points already turned cannot shift it for
  // the rest.
  const alvos = selecionadosLivres();
  const pivo = pivoDe(alvos);
  alterar((andar) => transformar(andar, alvos, (p) => girar(p, pivo, giro), giro));
}

export function girarComODedo(inicio: Ponto): Arrasto | null {
  const alvos = selecionadosLivres();
  const pivo = pivoDe(alvos);
  return arrastoDeEdicao((andar, dedo) => {
    // The difference between two directions seen from the pivot, so nothing jumps wherever the
    // finger takes hold: from 10° to 30° is a turn of 20°. It goes in steps of 5° with angle
    // precision on, of 1° otherwise.
    const giro = emPassos(rumo(pivo, dedo) - rumo(pivo, inicio), precisao.angulo > 0 ? 5 : 1);
    transformar(andar, alvos, (p) => girar(p, pivo, giro), giro);
  });
}

function lacar(inicio: Ponto): Arrasto {
  laco = [inicio, inicio];
  const cancelar = () => (laco = null);
  return {
    mover: (p) => (laco = [inicio, p]),
    cancelar,
    soltar() {
      const andar = andarAtual();
      // Read before `cancelar`, which sets `laco` to null.
      const caixa = caixaDe(laco ?? []);
      cancelar();
      // A finger that only rested meant a tap.
      if (Math.max(caixa.x1 - caixa.x0, caixa.y1 - caixa.y0) < emCm(8)) return tocar(inicio);
      const cercado = ({ tipo, e }: Achado) => {
        // The whole outline must lie within the box. `every` is true for an empty list, so without
        // the length test an element with no outline would be caught by any box.
        const contorno = tipo.contorno(e, andar, emCm(1));
        return contorno.length > 0 && contorno.every((p) => naCaixa(p, caixa));
      };
      // In the mode for several, what was selected stays and the box adds to it; otherwise the box
      // replaces the selection. Filtering the floor's own list avoids duplicates.
      selecionar(todosDoAndar(andar).filter((a) => (varios && estaSelecionado(a)) || (visivel(a) && cercado(a))));
    },
  };
}

/**
 * The order of the cases matters: the mode for several toggles first, then a second tap on the
 * sole selected element opens its properties, and only then does a tap select or clear.
 */
function tocar(p: Ponto) {
  const achado = elementoEm(andarAtual(), p, emCm(1));
  if (achado && varios) return alternarSelecao(achado);
  if (achado && selecao().length === 1 && estaSelecionado(achado)) return abrirPropriedades();
  // Tapping an element while the properties are open leaves the sheets alone. In other cases they
  // are closed, and if one was, a tap on empty space does no more than that: the selection stays.
  const haviaFolha = !(achado && propriedades.aberta()) && fecharFolhas();
  if (achado) return selecionar([achado]);
  if (haviaFolha) return;
  selecionar([]);
  // Only a room without a `registro` can be named from here, and the tap must fall near the place
  // worked out for its label, which depends on the obstacles on the screen.
  const obstaculos = obstaculosNaTela(andarAtual(), emCm(1));
  const semNome = comodosDoAndar(andarAtual()).find((comodo) => {
    const letreiro = comodo.registro ? null : letreiroDe(comodo, emCm(1), obstaculos);
    return letreiro && distancia(letreiro.p, p) < emCm(30);
  });
  if (semNome && !estaBloqueado()) void nomearComodo(semNome.rotulo);
}

function pintarSelecao(cena: Cena) {
  const achados = selecionados().filter(visivel);
  for (const { tipo, e } of achados) {
    const contorno = tipo.contorno(e, cena.andar, cena.px);
    if (tipo.forma === 'linha') linha(cena, contorno, { cor: 'rgba(0, 183, 194, 0.4)', peso: 10 });
    else linha(cena, contorno, { cor: CORES.marca, peso: 2, fechado: true, fundo: 'rgba(0, 183, 194, 0.2)' });
    // Counts the visible ones: with two selected and one hidden, the other still gets its
    // highlight.
    if (achados.length === 1) tipo.realcar?.(cena, e);
  }
  for (const { p, secundaria } of alcasDaSelecao()) {
    if (secundaria) bolinha(cena, p, 6, CORES.marca, CORES.papel);
    else bolinha(cena, p, 8, CORES.papel, CORES.marcaEscura);
  }
  if (!laco) return;
  // The disc shows at the first touch, while the box still has no size.
  bolinha(cena, laco[0], 22, 'rgba(0, 183, 194, 0.15)');
  linha(cena, cantos(caixaDe(laco)), {
    cor: CORES.marca,
    dash: [5, 4],
    fechado: true,
    fundo: 'rgba(0, 183, 194, 0.08)',
  });
}

/** The next thing that a plan usually needs, for whoever has never seen the editor. */
function proximoPasso() {
  const { paredes, portas, janelas, equipamentos } = andarAtual();
  // The suggestions end with the first piece of equipment. Before that, a floor with walls and
  // doors but no windows is offered the window tool.
  if (equipamentos.length > 0 || selecao().length > 0 || estaBloqueado()) return null;
  const passo = (texto: string, id: string) => ({ texto, fazer: () => usarFerramenta(id) });
  if (paredes.length === 0) return passo('Desenhar cômodo', 'comodo');
  if (portas.length === 0) return passo('Pôr porta', 'porta');
  return janelas.length === 0 ? passo('Pôr janela', 'janela') : null;
}

export const SELECIONAR: Ferramenta = {
  id: 'selecionar',
  nome: 'Selecionar',
  icone: ICONES.selecionar,
  grupo: 'selecionar',
  soLeitura: true,
  // The first match wins, from the most restrictive state down: an unreadable part of the drawing
  // outranks the mode, and a locked project outranks a locked element.
  dica() {
    if (ehEstranho()) return 'Este desenho tem partes que o aplicativo não entende: ele abre só para consulta.';
    if (varios) return 'Toque para somar ou tirar objetos · arraste no vazio para cercar vários';
    if (selecao().length === 0 && estaBloqueado()) return 'Somente leitura · para alterar, toque em Editar projeto';
    if (selecao().length === 0) return 'Toque num objeto para editar · 2 dedos move/zoom';
    if (estaBloqueado()) return 'Somente leitura · toque de novo para ver os detalhes';
    if (selecionadosLivres().length === 0) return 'Travado · destrave nas propriedades para mover';
    return 'Arraste para mover · toque de novo para ver as propriedades';
  },
  botaoDaDica: proximoPasso,
  tocar,
  // Holding on empty space starts a box even outside the mode for several; on an element it starts
  // nothing.
  segurar: (inicio) => (elementoEm(andarAtual(), inicio, emCm(1)) ? null : lacar(inicio)),
  arrastar(inicio) {
    // Handles are tried before elements, since they lie close to the selected one and would
    // otherwise lose the drag to it.
    const alca = oMenor(alcasDaSelecao(), ({ p }) => distancia(p, inicio), emCm(22));
    if (alca) {
      const alvos = selecao();
      return arrastoDeEdicao((andar, p) => {
        // The finger's offset is added to the handle's own place, so a handle at x 100 grabbed at
        // 104 and dragged to 154 goes to 150.
        for (const { e } of resolver(andar, alvos)) alca.arrastar(e, somar(alca.p, menos(p, inicio)), andar);
      });
    }
    const achado = elementoEm(andarAtual(), inicio, emCm(1));
    if (achado && estaSelecionado(achado)) return moverSelecao(inicio);
    if (varios) return lacar(inicio);
    // An element not yet selected moves at once only if its type calls it `solto`; for the others
    // the drag is refused.
    if (!achado?.tipo.solto?.(achado.e) || estaBloqueado() || travado(achado)) return null;
    selecionar([achado]);
    return moverSelecao(inicio);
  },
  pintar: pintarSelecao,
};
