/** A whole room at once, by its measures inside the walls. */
import type { Andar, Ponto } from '@/engenharia/desenho';
import { novoUid } from '../modelo/documento';
import { cercar } from '../modelo/editarParedes';
import { ambienteEm, comodosDoAndar, pontasDe } from '../modelo/paredes';
import { type Caixa, caixaDe, cantos, centroDe, emPassos, limpo, oMenor } from '../modelo/plano';
import { alterar, andarAtual } from '../nucleo/estado';
import { precisao } from '../nucleo/exibicao';
import { achar } from '../nucleo/selecao';
import { cotado, destacarMedida } from '../planta/cena';
import { encaixar } from '../planta/encaixe';
import { caixaDoAndar } from '../planta/pintura';
import { centroDaVista, emCm, enquadrar, revelar } from '../planta/vista';
import { pedirTexto } from '../ui/avisos';
import { campoDe, h } from '../ui/dom';
import { ICONES } from '../ui/icones';
import { botaoDeAplicar, lerMetros, medidaDigitada } from './entradas';
import { atualizarFerramenta, type Ferramenta, usarFerramenta } from './ferramenta';
import { novaParede, opcoesDaParede, previaDaParede } from './paredes';

export const NOMES_DE_COMODO = [
  'Sala',
  'Quarto',
  'Suíte',
  'Cozinha',
  'Banheiro',
  'Área de serviço',
  'Corredor',
  'Garagem',
  'Varanda',
  'Escritório',
  'Loja',
  'Depósito',
];
const MENOR_LADO = 50;

const digitado = { largura: '', comprimento: '', nome: 'Sala' };
let rascunho: Caixa | null = null;

function nomeLivre(andar: Andar, nome: string) {
  let livre = nome;
  for (let n = 2; andar.comodos.some((comodo) => comodo.nome === livre); n++) livre = `${nome} ${n}`;
  return livre;
}

const registroEm = (andar: Andar, p: Ponto) =>
  comodosDoAndar(andar).find(({ ambiente }) => ambiente === ambienteEm(andar, p))?.registro;

/** Asks for the name of the room around a point. */
export async function nomearComodo(p: Ponto) {
  const { uid = novoUid(), nome: atual } = registroEm(andarAtual(), p) ?? {};
  const nome = await pedirTexto('Nome do cômodo', atual ?? nomeLivre(andarAtual(), digitado.nome));
  if (!nome) return;
  alterar((andar) => {
    const registro = achar(andar, { lista: 'comodos', uid });
    const rotulo = comodosDoAndar(andar).find(({ ambiente }) => ambiente === ambienteEm(andar, p))?.rotulo;
    if (registro) registro.nome = nome;
    else andar.comodos.push({ uid, nome, ...limpo(rotulo ?? p) });
  });
}

function criar(eixos: Caixa) {
  alterar((andar) => {
    cercar(andar, eixos, novaParede.esp);
    const centro = limpo(centroDe(eixos));
    if (!registroEm(andar, centro))
      andar.comodos.push({ uid: novoUid(), nome: nomeLivre(andar, digitado.nome), ...centro });
  });
  atualizarFerramenta();
}

/** The typed room between its walls' axes. */
function medidas(): Ponto | null {
  const x = lerMetros(digitado.largura, MENOR_LADO / 100);
  const y = x && lerMetros(digitado.comprimento, MENOR_LADO / 100);
  return x && y ? { x: x + novaParede.esp, y: y + novaParede.esp } : null;
}

const naPosicao = (x0: number, y0: number, lados: Ponto): Caixa => ({ x0, y0, x1: x0 + lados.x, y1: y0 + lados.y });

/** The first room lands in view, and each further one beside the house. */
function criarDigitado() {
  const lados = medidas();
  if (!lados) return;
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  const pontas = andarAtual().paredes.flatMap((parede) => (parede.cerca ? [] : pontasDe(parede)));
  const centro = centroDaVista();
  const canto = oMenor(pontas, ({ x, y }) => y / 1000 - x) ?? {
    x: emPassos(centro.x - lados.x / 2, 100),
    y: emPassos(centro.y - lados.y / 2, 100),
  };
  const eixos = naPosicao(canto.x, canto.y, lados);
  criar(eixos);
  enquadrar(caixaDoAndar(andarAtual()) ?? eixos);
}

/** Around a tap, with a side on a wall's axis where one is near. */
function criarEm(p: Ponto, lados: Ponto) {
  const pontas = andarAtual().paredes.flatMap(pontasDe);
  const [x0 = 0, y0 = 0] = (['x', 'y'] as const).map((eixo) => {
    const livre = p[eixo] - lados[eixo] / 2;
    const encostados = pontas.flatMap((ponta) => [ponta[eixo], ponta[eixo] - lados[eixo]]);
    return (
      oMenor(encostados, (inicio) => Math.abs(inicio - livre), Math.max(emCm(24), lados[eixo] / 2)) ??
      emPassos(livre, precisao.passo)
    );
  });
  criar(naPosicao(x0, y0, lados));
  revelar(naPosicao(x0, y0, lados));
}

export const COMODO: Ferramenta = {
  id: 'comodo',
  nome: 'Cômodo',
  icone: ICONES.comodo,
  grupo: 'planta',
  dica: () =>
    andarAtual().paredes.length === 0
      ? 'Digite as medidas internas e toque em Criar, ou arraste de um canto ao outro'
      : 'Outro cômodo: toque onde ele fica · toque dentro de um para dar nome',
  botaoDaDica() {
    const { paredes, portas } = andarAtual();
    return paredes.length > 0 && portas.length === 0
      ? { texto: 'Pôr porta', fazer: () => usarFerramenta('porta') }
      : null;
  },
  din: () => [
    medidaDigitada('Largura (m)', digitado.largura, (texto) => (digitado.largura = texto), criarDigitado),
    medidaDigitada('Compr. (m)', digitado.comprimento, (texto) => (digitado.comprimento = texto), criarDigitado),
    botaoDeAplicar('Criar', criarDigitado),
  ],
  dinc: () =>
    h(
      'label',
      null,
      'Nome',
      h(
        'select',
        { onchange: (e) => (digitado.nome = campoDe(e).value) },
        NOMES_DE_COMODO.map((nome) => h('option', { selected: nome === digitado.nome }, nome)),
      ),
    ),
  opcoes: opcoesDaParede,
  tocar(p) {
    if (ambienteEm(andarAtual(), p)) return void nomearComodo(p);
    const lados = medidas();
    if (lados) criarEm(p, lados);
  },
  arrastar(inicio) {
    const a = encaixar(andarAtual(), inicio).p;
    const cancelar = () => (rascunho = null);
    return {
      mover: (p) => (rascunho = caixaDe([a, encaixar(andarAtual(), p).p])),
      cancelar,
      soltar() {
        if (rascunho && Math.min(rascunho.x1 - rascunho.x0, rascunho.y1 - rascunho.y0) >= MENOR_LADO) criar(rascunho);
        cancelar();
      },
    };
  },
  pintar(cena) {
    if (!rascunho) return;
    const { x0, y0, x1, y1 } = rascunho;
    const interno = (eixos: number) => cotado(Math.max(0, eixos - novaParede.esp));
    previaDaParede(cena, cantos(rascunho), true);
    destacarMedida(cena, `${interno(x1 - x0)} × ${interno(y1 - y0)}`, { x: (x0 + x1) / 2, y: y0 });
  },
};
