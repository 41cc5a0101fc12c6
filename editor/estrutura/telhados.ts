/*
 * Draws, edits and creates roofs. A roof is stored as a contour and one record per side, saying
 * whether it slopes, ends in a gable or leans on something; ridges, eaves and areas are computed
 * from these each time. One tool takes the contour from the walls around a tap, the other from
 * tapped corners, and both finish in the same function, which tests the geometry before adding
 * anything. Side records match the contour by position, so corners must keep their order and
 * number.
 */
import type { Ponto, Telhado } from '@/engenharia/desenho';
import { DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import { area, type Par, type Poligono } from '@/engenharia/geometria/poligono';
import { retanguloMinimo } from '@/engenharia/geometria/retanguloMinimo';
import type { Alca, TipoDeElemento } from '../elementos/tipos';
import { segmentos } from '../ferramentas/entradas';
import { type Ferramenta, largarFerramenta } from '../ferramentas/ferramenta';
import { ferramentaPorPontos } from '../ferramentas/porPontos';
import { novoUid } from '../modelo/documento';
import { type Aguas, bordasDe, ERROS_DE_TELHADO, ficouDescoberto, ladosPara, telhadoDe } from '../modelo/estrutura';
import { emMetros, emMetrosQuadrados } from '../modelo/medidas';
import { ambientesDoAndar } from '../modelo/paredes';
import { dentro, distancia, distanciaDaLinha, doPar, entre, lances, limpo, oMenor, retangulo } from '../modelo/plano';
import { alterar, andarAtual } from '../nucleo/estado';
import { selecionar } from '../nucleo/selecao';
import { CORES, escrever, linha } from '../planta/cena';
import { encaixar } from '../planta/encaixe';
import { avisar } from '../ui/avisos';
import { botao, campoLista, campoNumero, dica, emGrade, informacoes, ladoALado, secao } from '../ui/campos';
import { ICONES } from '../ui/icones';

const TINTA = '#b45309';
const AGUAS = [
  [4, '4 águas'],
  [2, '2 águas'],
  [1, '1 água'],
] as const;
const LADOS = [
  ['pitch', 'Água'],
  ['gable', 'Oitão'],
  ['none', 'Encostado'],
] as const;
const TELHAS = [
  ['', 'Cerâmica'],
  ['#8a8f98', 'Cinza'],
  ['#3f4650', 'Grafite'],
  ['#6b4632', 'Marrom'],
  ['#e5e1d8', 'Marfim'],
] as const;

const DESCOBERTO = 'Parte do contorno ficou sem telhado. Troque um oitão por uma água ou cubra cada ala à parte.';

/**
 * Contours are stored as pairs, and each corner saved by this code passes through `limpo` on the
 * way.
 */
const emPar = (p: Ponto): Par => [limpo(p).x, limpo(p).y];
type Borda = Telhado['tipos'][number];

/**
 * Rewrites the whole list from `bordasDe`, so it also works on a roof whose `tipos` is still
 * empty. A side for which `mudanca` gives an empty object keeps its values.
 */
function mudarBordas(telhado: Telhado, mudanca: (i: number) => Partial<Borda>) {
  telhado.tipos = bordasDe(telhado).map((borda, i) => ({ ...borda, ...mudanca(i) }));
}

/**
 * Changes the kind of each side and leaves its slope and overhang alone. A side without an answer
 * from `ladosPara` becomes a slope.
 */
function dividirEm(telhado: Telhado, aguas: Aguas) {
  const lados = ladosPara(telhado.contorno, aguas);
  mudarBordas(telhado, (i) => ({ kind: lados[i] ?? 'pitch' }));
}

function quantidades(telhado: Telhado) {
  const geometria = telhadoDe(telhado);
  // Without a valid geometry there is nothing to measure, so the reason takes the place of the
  // figures.
  if ('error' in geometria) return dica(ERROS_DE_TELHADO[geometria.error]);
  const { cumeeira, espigao, agua, beiral, oitao } = geometria.comprimentos;
  const linhas = Object.entries({
    Cumeeira: cumeeira,
    Espigões: espigao,
    Rincões: agua,
    Beirais: beiral,
    Oitões: oitao,
  });
  // Lines of zero length are left out, so a roof without valleys has no row for them.
  return informacoes([
    ['Área das águas', emMetrosQuadrados(geometria.area)],
    ['Área em planta', emMetrosQuadrados(geometria.projected)],
    ['Altura acima das paredes', emMetros(geometria.top)],
    ...linhas.filter(([, cm]) => cm > 0).map(([nome, cm]) => [nome, emMetros(cm)] as const),
  ]);
}

function propriedades(telhado: Telhado) {
  const bordas = bordasDe(telhado);
  // Serves both the whole roof and a single side: `vale` picks the sides that a new value reaches.
  // For the whole roof it reaches gables too, so a gable later turned into a slope already has the
  // common angle.
  const medidas = (borda: (typeof bordas)[number], vale: (i: number) => boolean, sufixo = '') => [
    borda.kind === 'pitch' &&
      campoNumero(
        `Inclinação${sufixo} (°)`,
        borda.pitch,
        (pitch) => mudarBordas(telhado, (i) => (vale(i) ? { pitch } : {})),
        {
          min: 2,
          max: 79,
        },
      ),
    campoNumero(
      `Beiral${sufixo} (cm)`,
      borda.overhang,
      (overhang) => mudarBordas(telhado, (i) => (vale(i) ? { overhang } : {})),
      {
        max: 300,
      },
    ),
  ];
  // The common fields show the values of the first sloping side, even where others differ. With no
  // sloping side they disappear.
  const comum = bordas.find(({ kind }) => kind === 'pitch');
  return [
    ladoALado(
      AGUAS.map(([aguas, nome]) => botao(nome, () => alterar(() => dividirEm(telhado, aguas)), { edita: true })),
    ),
    ficouDescoberto(telhado) && dica(DESCOBERTO),
    secao('Todo o telhado'),
    emGrade(
      comum && medidas(comum, () => true),
      campoLista<string>('Telha', telhado.cor ?? '', TELHAS, (cor) => (telhado.cor = cor || undefined)),
    ),
    quantidades(telhado),
    secao('Lado a lado'),
    bordas.map((borda, n) =>
      ladoALado(
        campoLista(`Lado ${n + 1}`, borda.kind, LADOS, (kind) =>
          mudarBordas(telhado, (i) => (i === n ? { kind } : {})),
        ),
        medidas(borda, (i) => i === n, ` ${n + 1}`),
      ),
    ),
  ];
}

/**
 * When the geometry fails, the stored contour stands in for the eaves, so the roof can still be
 * seen, selected and corrected.
 */
function beiralDe(telhado: Telhado) {
  const geometria = telhadoDe(telhado);
  return ('error' in geometria ? telhado.contorno : geometria.eave).map(doPar);
}

export const TELHADOS: TipoDeElemento<'telhados'> = {
  lista: 'telhados',
  titulo: 'Telhados',
  icone: ICONES.telhado,
  ordem: 50,
  forma: 'borda',
  camada: () => 'cobertura',
  rotulo: (telhado) => telhado.nome || 'Telhado',
  pintar(cena, telhados) {
    for (const telhado of telhados) {
      const geometria = telhadoDe(telhado);
      const falhou = 'error' in geometria;
      // The error colour marks both a roof that can't be computed and one that leaves part of its
      // contour uncovered.
      const cor = falhou || ficouDescoberto(telhado) ? CORES.erro : TINTA;
      linha(cena, beiralDe(telhado), { fechado: true, cor, dash: [9, 5] });
      for (const [x0, y0, x1, y1] of falhou ? [] : geometria.ridge)
        linha(cena, [doPar([x0, y0]), doPar([x1, y1])], { cor: `${TINTA}55`, dash: [9, 5] });
    }
  },
  contorno: beiralDe,
  // Only the corners move. The side records hold no positions and stay valid.
  transformar(telhado, levar) {
    telhado.contorno = telhado.contorno.map((p) => emPar(levar(doPar(p))));
  },
  alcas: ({ contorno }) =>
    contorno.map(
      (canto, i): Alca<Telhado> => ({
        p: doPar(canto),
        // Replaces one corner, snapped with the wall faces allowed. The index is that of the
        // contour when the handles were made.
        arrastar: (telhado, p, andar) => (telhado.contorno[i] = emPar(encaixar(andar, p, { faces: true }).p)),
      }),
    ),
  // Numbers the sides as the fields "Lado 1", "Lado 2" and so on do: side 1 runs from the first
  // corner to the second, and the last one closes the contour.
  realcar(cena, { contorno }) {
    for (const [i, [a, b]] of lances(contorno.map(doPar), true).entries())
      escrever(cena, String(i + 1), entre(a, b), { forte: true, cor: CORES.papel, fundo: TINTA });
  },
  propriedades,
};

/**
 * Both choices outlast a roof and apply to the next one; the number of slopes is shared by the two
 * tools.
 */
let aguas: Aguas = 4;
let emRetangulo = false;

function cobrir(pontos: Poligono) {
  const cantos = DocumentacaoH.lados(pontos).map(({ a }) => emPar(a));
  // Brings each contour to the same direction of turn, by the sign of its area, whichever way the
  // corners were tapped.
  const telhado: Telhado = { uid: novoUid(), contorno: area(cantos) < 0 ? cantos.reverse() : cantos, tipos: [] };
  // The sides must be set before the geometry is tried, since they decide its shape.
  dividirEm(telhado, aguas);
  const geometria = telhadoDe(telhado);
  // A roof that can't be computed stops here, before the floor is changed, and the tool stays
  // active. One that is merely incomplete is added and gets a warning at the end.
  if ('error' in geometria) return avisar(ERROS_DE_TELHADO[geometria.error]);
  alterar((andar) => andar.telhados.push(telhado));
  largarFerramenta();
  selecionar([{ lista: 'telhados', uid: telhado.uid }]);
  if (ficouDescoberto(telhado)) avisar(DESCOBERTO);
}

const escolhaDasAguas = () => segmentos<Aguas>('Águas', aguas, AGUAS, (novas) => (aguas = novas));
const BASES = [
  [false, 'Pelas paredes'],
  [true, 'Retângulo'],
] as const;

export const TELHADO: Ferramenta = {
  id: 'telhado',
  nome: 'Telhado',
  icone: ICONES.telhado,
  grupo: 'estrutura',
  dica: () => 'Toque na construção que o telhado vai cobrir',
  dinc: () => [escolhaDasAguas(), segmentos<boolean>('Base', emRetangulo, BASES, (sim) => (emRetangulo = sim))],
  tocar(p) {
    // A tap inside a building scores 0 and one outside scores its distance to the outline, so a
    // tap beside the walls takes the nearest building. There is no result only when the floor has
    // no outline.
    const construcao = oMenor(ambientesDoAndar(andarAtual()).contornos, ({ poly }) =>
      dentro(p, poly.map(doPar)) ? 0 : distanciaDaLinha(p, poly.map(doPar), true),
    );
    if (!construcao) return avisar('Desenhe as paredes primeiro, ou use “Telhado livre”.');
    // If no rectangle can be found, the true outline is used.
    const r = emRetangulo ? retanguloMinimo(construcao.poly) : null;
    cobrir(r ? retangulo({ x: r.cx, y: r.cy }, r.w, r.h, r.ang).map(emPar) : construcao.poly);
  },
};

export const TELHADO_LIVRE = ferramentaPorPontos({
  id: 'telhado-livre',
  nome: 'Telhado livre',
  icone: ICONES.contorno,
  grupo: 'estrutura',
  dicas: ['Toque no primeiro canto da área coberta', 'Toque nos outros cantos e volte ao primeiro'],
  encaixe: { faces: true },
  dinc: escolhaDasAguas,
  aoPonto(pontos) {
    const primeiro = pontos[0];
    const ultimo = pontos.at(-1);
    // Closing takes at least four taps: three corners and a last one less than 30 cm from the
    // first. That last tap repeats the first corner, so it is left out of the contour.
    const fechou = pontos.length > 3 && !!primeiro && !!ultimo && distancia(primeiro.p, ultimo.p) < 30;
    if (fechou) cobrir(pontos.slice(0, -1).map(({ p }) => emPar(p)));
    return fechou;
  },
  // Confirming closes the contour from the last corner to the first, so here every point is a
  // corner and none is dropped.
  aoConfirmar: (pontos) => cobrir(pontos.map(({ p }) => emPar(p))),
});
