/** A whole room at once, by its measures inside the walls. */
import type { Andar, Ponto } from '@/engenharia/desenho';
import { novoUid } from '../modelo/documento';
import { cercar } from '../modelo/editarParedes';
import { ambienteEm, ambientesDoAndar, comodoEm, pontasDe } from '../modelo/paredes';
import {
  atravessa,
  type Caixa,
  caixaDe,
  cantos,
  centroDe,
  emPassos,
  lances,
  limpo,
  oMenor,
  pontosDoArco,
} from '../modelo/plano';
import { alterar, andarAtual } from '../nucleo/estado';
import { precisao } from '../nucleo/exibicao';
import { achar } from '../nucleo/selecao';
import { cotado, destacarMedida } from '../planta/cena';
import { encaixar } from '../planta/encaixe';
import { caixaDoAndar } from '../planta/pintura';
import { centroDaVista, emCm, enquadrar, revelar } from '../planta/vista';
import { avisar, pedirTexto } from '../ui/avisos';
import { campoDe, h } from '../ui/dom';
import { ICONES } from '../ui/icones';
import { botaoDeAplicar, lerMetros, medidaDigitada } from './entradas';
import { atualizarFerramenta, type Ferramenta, usarFerramenta } from './ferramenta';
import { novaParede, opcoesDaParede, previaDaParede } from './paredes';

const NOMES_DE_COMODO = [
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

/** Asks for the name of the room around a point. */
export async function nomearComodo(p: Ponto) {
  const { uid = novoUid(), nome: atual } = comodoEm(andarAtual(), p)?.registro ?? {};
  const nome = await pedirTexto('Nome do cômodo', atual ?? nomeLivre(andarAtual(), digitado.nome));
  if (!nome) return;
  alterar((andar) => {
    const registro = achar(andar, { lista: 'comodos', uid });
    if (registro) registro.nome = nome;
    else andar.comodos.push({ uid, nome, ...limpo(comodoEm(andar, p)?.rotulo ?? p) });
  });
}

function criar(eixos: Caixa) {
  alterar((andar) => {
    cercar(andar, eixos, novaParede.esp);
    const centro = limpo(centroDe(eixos));
    if (!comodoEm(andar, centro)?.registro)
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

const NAO_FECHAM = 'As paredes daqui não fecham um cômodo. Ligue as pontas soltas e toque de novo.';

const paredesEm = (caixa: Caixa) =>
  andarAtual().paredes.filter(
    (parede) => !parede.cerca && lances(pontosDoArco(parede)).some((lance) => atravessa(lance, caixa)),
  );

/** Whether walls stand on all four sides of the point. */
const entreParedes = (p: Ponto) =>
  [{ x0: -Infinity }, { y0: -Infinity }, { x1: Infinity }, { y1: Infinity }].every(
    (lado) => paredesEm({ ...caixaDe([p], 1), ...lado }).length > 0,
  );

/** Why the room cannot stand there; null when it can. */
function impedimento(eixos: Caixa): string | null {
  const noMeio = paredesEm(caixaDe(cantos(eixos), -novaParede.esp / 2));
  if (noMeio.length === 0) return null;
  const { deComodo } = ambientesDoAndar(andarAtual());
  return noMeio.every(({ uid }) => deComodo.has(uid))
    ? 'Um cômodo destas medidas não cabe aqui: ele passaria por cima de outro.'
    : NAO_FECHAM;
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
  const eixos = naPosicao(x0, y0, lados);
  const motivo = impedimento(eixos);
  if (motivo) return avisar(motivo);
  criar(eixos);
  revelar(eixos);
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
    if (!digitado.largura && !digitado.comprimento && entreParedes(p)) return avisar(NAO_FECHAM);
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
