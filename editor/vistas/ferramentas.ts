/** The tools that make views, and the views' marks on the plan. */
import type { Andar, Ponto, Vista } from '@/engenharia/desenho';
import { DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import { rotuloLetraEixo } from '@/engenharia/geometria/grades';
import { todosDoAndar } from '../elementos/tipos';
import { segmentos } from '../ferramentas/entradas';
import { type Ferramenta, largarFerramenta } from '../ferramentas/ferramenta';
import { ferramentaPorPontos } from '../ferramentas/porPontos';
import { novoUid } from '../modelo/documento';
import { ambienteEm, comodosDoAndar } from '../modelo/paredes';
import { type Caixa, caixaDe, cantos, distanciaDaLinha, esquerda, lances, limpo, oMenor, somar } from '../modelo/plano';
import { alterar, andarAtual, desenho } from '../nucleo/estado';
import { bolinha, type Cena, CORES, escrever, linha } from '../planta/cena';
import { avisar } from '../ui/avisos';
import { ICONES } from '../ui/icones';
import { olharDe } from './elevacao';
import { ehPlanta, nomeDaVista } from './paginas';
import { abrirVistas } from './painel';

const TINTA = '#1d4ed8';
/**
 * The lists whose outlines decide where the facades stand; furniture or devices outside do not
 * push them away.
 */
const CONSTRUIDO = new Set(['paredes', 'telhados', 'escadas']);
/** An interior elevation looks at its wall from so far, and a little into it and its neighbours; cm. */
const RECUO = 100;
const NA_PAREDE = 12;

/**
 * Every view made here passes through this. What comes in `nova` wins over the defaults, and the
 * check runs before the drawing is touched: a refused view leaves the drawing as it was and the
 * tool still in hand.
 */
function criar(nova: Pick<Vista, 'tipo' | 'nome'> & Partial<Vista>) {
  const vista: Vista = { uid: novoUid(), andar: andarAtual().uid, escala: 50, template: 'arquitetura', ...nova };
  const erro = DocumentacaoH.validar(vista);
  if (erro) return avisar(erro);
  alterar((_, ST) => (ST.vistas = [...(ST.vistas ?? []), vista]));
  largarFerramenta();
  // The new view was appended, so it is the last one.
  abrirVistas((desenho().vistas ?? []).length - 1);
}

/**
 * Takes the first free number, so the gap left by a deleted view is filled: with 0 and 2 in use,
 * it gives 1. `nomeDe` must return a different name for each number, or the loop might not end.
 */
function nomeLivre(nomeDe: (i: number) => string) {
  let i = 0;
  while (desenho().vistas?.some(({ nome }) => nome === nomeDe(i))) i++;
  return nomeDe(i);
}

/**
 * The arrows follow from the order of a and b, through the same `olharDe` that the elevation uses,
 * so the mark and the drawing agree on the direction.
 */
function pintarCorte(cena: Cena, a: Ponto, b: Ponto, nome: string) {
  const olhar = olharDe(a, b);
  const { px } = cena;
  linha(cena, [a, b], { cor: TINTA, peso: 1.5, dash: [16, 4, 3, 4] });
  for (const p of [a, b]) {
    const aba = (lado: number) => somar(p, esquerda(olhar), lado * 13 * px);
    // The order matters: the triangle's base runs through the point, the circle covers its middle
    // and the letters go on top. Multiplying by `px` ties the triangle's size to the zoom.
    linha(cena, [aba(1), somar(p, olhar, 20 * px), aba(-1)], { fundo: TINTA });
    bolinha(cena, p, 9, CORES.papel, TINTA);
    escrever(cena, nome.slice(0, 2), p, { tamanho: 9, forte: true, cor: TINTA });
  }
}

export const MARCAS_DOS_CORTES = {
  ordem: 85,
  // Views of other types, hidden ones and those that fail validation get no mark.
  pintar(cena: Cena) {
    for (const vista of desenho().vistas ?? []) {
      const aparece = vista.tipo === 'corte' && !vista.oculto && !DocumentacaoH.validar(vista);
      if (aparece && vista.a && vista.b) pintarCorte(cena, vista.a, vista.b, nomeDaVista(vista));
    }
  },
};

export const CORTE = ferramentaPorPontos({
  id: 'corte',
  nome: 'Corte',
  icone: ICONES.corte,
  grupo: 'vistas',
  dicas: ['Toque onde a linha de corte começa, fora da construção', 'Toque onde ela termina, do outro lado'],
  encaixe: { linhas: [] },
  // Runs with one point and again with two; only the second creates the view. Drawn from left to
  // right on the plan, the section looks towards its top; drawn the other way, towards its bottom.
  aoPonto([a, b]) {
    if (a && b) criar({ tipo: 'corte', nome: nomeLivre((i) => rotuloLetraEixo(i).repeat(2)), a: a.p, b: b.p });
    return Boolean(b);
  },
  previa: (cena, [a, b]) => a && b && pintarCorte(cena, a, b, ''),
});

/**
 * All the floors count, not just the current one, so an upper floor that juts out also pushes the
 * facade's line outwards.
 */
function fachadaPor(p: Ponto) {
  const pontos = desenho().andares.flatMap((andar) =>
    todosDoAndar(andar).flatMap(({ lista, tipo, e }) => (CONSTRUIDO.has(lista) ? tipo.contorno(e, andar, 1) : [])),
  );
  if (pontos.length === 0) return avisar('Desenhe as paredes primeiro.');
  // The names follow the order in which the sides of the box come; changing one order without the
  // other would mislabel the facades.
  const nomes = ['Fundos', 'Direita', 'Frente', 'Esquerda'];
  const lados = lances(cantos(caixaDe(pontos, 50)), true);
  const lado = oMenor(lados, (pontas) => distanciaDaLinha(p, pontas));
  // The ends are swapped because the sides run clockwise on the plan, which would make `olharDe`
  // look away from the house. The top side, taken from right to left, looks down at it.
  if (lado) criar({ tipo: 'fachada', nome: nomes[lados.indexOf(lado)], a: limpo(lado[1]), b: limpo(lado[0]) });
}

function internaPor(p: Ponto, andar: Andar) {
  const ambiente = ambienteEm(andar, p);
  // Outside any closed room there is no side to choose, and the user is told where to tap.
  const lado = ambiente && oMenor(DocumentacaoH.lados(ambiente.poly), ({ a, b }) => distanciaDaLinha(p, [a, b]));
  if (!lado) return avisar('Toque dentro de um cômodo fechado, perto da parede.');
  const comodo = comodosDoAndar(andar).find((outro) => outro.ambiente === ambiente);
  const olhar = olharDe(lado.a, lado.b);
  // Steps back 100 from the wall, then 12 sideways. Since y grows downwards, `esquerda` of the
  // look is the viewer's right, so −1 for a and 1 for b push the ends apart: a wall of 300 gives a
  // view 324 wide.
  const recuado = (ponta: Ponto, sentido: number) =>
    limpo(somar(somar(ponta, olhar, -RECUO), esquerda(olhar), sentido * NA_PAREDE));
  criar({
    tipo: 'interna',
    nome: nomeLivre((i) => `${comodo?.nome} ${i + 1}`),
    a: recuado(lado.a, -1),
    b: recuado(lado.b, 1),
    profundidade: RECUO + NA_PAREDE,
    escala: 25,
    categorias: ['arquitetura', 'moveis', 'eletrica', 'cftv'],
  });
}

/**
 * Without a crop the view covers the whole floor. The cut comes from the template, but is held
 * down to the floor's height when that is lower.
 */
function planta(tipo: Vista['tipo'], { nome, altura }: Andar, crop?: Caixa) {
  const template = tipo === 'teto' ? 'teto' : 'arquitetura';
  const corte = Math.min(altura, DocumentacaoH.templates[template].corte);
  criar({ tipo, nome, template, crop, faixa: { fundo: 0, corte, topo: altura, profundidade: 0 } });
}

const TIPOS = [
  ['fachada', 'Fachada'],
  ['interna', 'Interna'],
  ['planta', 'Planta'],
  ['teto', 'Teto'],
] as const;
const DICAS = {
  fachada: 'Toque fora da construção, do lado que quer ver',
  interna: 'Toque dentro do cômodo, perto da parede que quer ver',
  planta: 'Toque para o andar inteiro, ou arraste um recorte',
  teto: 'Toque para o teto inteiro, ou arraste um recorte',
};
/**
 * Kept outside the tool, so the chosen type survives when the tool is restarted.
 */
let tipo: keyof typeof DICAS = 'fachada';
/**
 * The rectangle being dragged, which exists only for plans and ceilings.
 */
let recorte: Caixa | undefined;

export const VISTA: Ferramenta = {
  id: 'vista',
  nome: 'Vista',
  icone: ICONES.olho,
  grupo: 'vistas',
  // A function, so that the hint follows the type as it changes.
  dica: () => DICAS[tipo],
  dinc: () => segmentos('Tipo de vista', tipo, TIPOS, (novo) => (tipo = novo)),
  reiniciar: () => (recorte = undefined),
  tocar(p) {
    if (tipo === 'fachada') fachadaPor(p);
    else if (tipo === 'interna') internaPor(p, andarAtual());
    else planta(tipo, andarAtual());
  },
  // Facades and interior views need just a tap, so for them a drag is refused with null.
  arrastar: (inicio) =>
    ehPlanta({ tipo })
      ? {
          // Rebuilt from the starting point at each move, so dragging up or to the left works as
          // well.
          mover: (p) => (recorte = caixaDe([limpo(inicio), limpo(p)])),
          soltar: () => planta(tipo, andarAtual(), recorte),
          cancelar: () => (recorte = undefined),
        }
      : null,
  pintar: (cena) => recorte && linha(cena, cantos(recorte), { fechado: true, cor: TINTA, dash: [6, 4] }),
};
