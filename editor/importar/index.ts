/** "Importar DXF": the file, what its layers and blocks mean, and a preview of the walls found. */
import type { Andar, Ponto } from '@/engenharia/desenho';
import { FerramentasBim } from '@/engenharia/geometria/ferramentasBim';
import { plural } from '@/ui/textos/formatos';
import { emMetros } from '../modelo/medidas';
import { batentesDe, espessuraDe, pontasDe } from '../modelo/paredes';
import { caixaDe } from '../modelo/plano';
import { alterar, andarAtual } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { publicar } from '../nucleo/ponte';
import { registrarAcao } from '../paineis/mais';
import { CORES } from '../planta/cena';
import { fitView } from '../planta/tela';
import { campoArquivo } from '../ui/arquivo';
import { avisar } from '../ui/avisos';
import { botao, campoLista, campoMarcar, campoNumero, dica, emGrade, secao } from '../ui/campos';
import { h, svg } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES } from '../ui/icones';
import { blocosDe, camadasDe, converter, type Opcoes, opcoesIniciais } from './converter';
import { type Dxf, lerDxf } from './lerDxf';

type Achado = NonNullable<ReturnType<typeof converter>>;

/**
 * Lives from the choice of a file until the sheet closes. `achado` is null when the chosen layers
 * hold too many lines, which differs from a result with no walls.
 */
let aberto: { nome: string; dxf: Dxf; opcoes: Opcoes; achado?: Achado | null } | null = null;

/** Beside the walls that the floor has already. */
function cantoLivre({ paredes }: Andar): Ponto {
  // Two metres to the right of the existing walls and level with their top: walls that reach x 745
  // put the import at 945. An empty floor starts at 0,0, without using the box of an empty list.
  const { x1, y0 } = caixaDe(paredes.flatMap(pontasDe));
  return paredes.length > 0 ? { x: x1 + 200, y: y0 } : { x: 0, y: 0 };
}

/**
 * All settings pass through here: the change is merged, the whole file converted again and the
 * sheet redrawn. An empty change just converts again, and without an open file nothing happens, so
 * listeners may call it at any time.
 */
function escolher(mudanca: Partial<Opcoes>) {
  if (!aberto) return;
  Object.assign(aberto.opcoes, mudanca);
  aberto.achado = converter(aberto.dxf, aberto.opcoes, cantoLivre(andarAtual()));
  folha.atualizar();
}

async function abrirArquivo(arquivo: File) {
  const bytes = await arquivo.arrayBuffer();
  // This decoder does not throw on bytes that are not UTF-8 but puts U+FFFD in their place, and
  // that mark is what triggers the second reading.
  const emUtf8 = new TextDecoder().decode(bytes);
  // Files from before 2007 are written in the code page of Windows.
  const dxf = lerDxf(emUtf8.includes('\ufffd') ? new TextDecoder('windows-1252').decode(bytes) : emUtf8);
  // Returning here leaves `aberto` as it was, so a file opened earlier stays in the sheet.
  if (dxf.linhas.length === 0)
    return avisar('Nenhuma linha neste arquivo. No CAD, salve a planta como DXF em texto (ASCII).');
  aberto = { nome: arquivo.name, dxf, opcoes: opcoesIniciais(dxf) };
  escolher({});
}

function importar({ paredes, portas, janelas }: Achado) {
  // Walls and openings go in as one change, because each door and window points to its wall by
  // `uid`. If the change is refused, the sheet stays open with its settings.
  const importou = alterar((andar) => {
    andar.paredes.push(...paredes);
    andar.portas.push(...portas);
    andar.janelas.push(...janelas);
  });
  if (!importou) return;
  folha.fechar();
  fitView();
}

function previa({ paredes, portas, janelas, soltas }: Achado) {
  // The view box leaves 40 cm free on each side, hence 80 more in width and height.
  const { x0, y0, x1, y1 } = caixaDe(paredes.flatMap(pontasDe));
  const traco = ([a, b]: [Ponto, Ponto], stroke: string, peso: number) =>
    svg('path', { d: `M${a.x} ${a.y}L${b.x} ${b.y}`, stroke, 'stroke-width': peso });
  // Drawn after the walls, and so over them, 8 cm wider than the wall: on one of 15 cm the mark is
  // 23 wide and shows 4 on either side.
  const vaos = (lista: Achado['portas'], cor: string) =>
    lista.map((vao) =>
      paredes.filter(({ uid }) => uid === vao.parede).map((w) => traco(batentesDe(vao, w), cor, espessuraDe(w) + 8)),
    );
  const contagens = [
    plural(paredes.length, 'parede'),
    plural(portas.length, 'porta'),
    plural(janelas.length, 'janela'),
  ];
  return [
    svg(
      'svg',
      { class: 'previa', viewBox: `${x0 - 40} ${y0 - 40} ${x1 - x0 + 80} ${y1 - y0 + 80}`, 'aria-hidden': 'true' },
      paredes.map((w) => traco(pontasDe(w), CORES.parede, espessuraDe(w))),
      vaos(portas, CORES.guia),
      vaos(janelas, CORES.marca),
    ),
    dica(
      `${contagens.join(', ')} em ${emMetros(x1 - x0)} × ${emMetros(y1 - y0)}.`,
      soltas > 0 && ` Fora: ${plural(soltas, 'linha sem par', 'linhas sem par')}.`,
    ),
  ];
}

/**
 * Centimetres per unit, the same scale as `Dxf.unidade`, so the list can show the detected unit as
 * chosen.
 */
const UNIDADES = [
  [0.1, 'Milímetros'],
  [1, 'Centímetros'],
  [100, 'Metros'],
  [2.54, 'Polegadas'],
  [30.48, 'Pés'],
] as const;
const MODOS = [
  ['pares', 'Duas faces'],
  ['eixo', 'O eixo'],
  ['left', 'Face esquerda'],
  ['right', 'Face direita'],
] as const;
/**
 * The empty value stands for a block with no entry in `mapa`; it is turned back into undefined
 * when chosen, and `converter` then skips the block.
 */
const ABERTURAS = [
  ['', 'Ignorar'],
  ['porta', 'Porta'],
  ['janela', 'Janela'],
] as const;
const livre = { livre: true };

function ajustes({ dxf, opcoes, achado }: NonNullable<typeof aberto>) {
  const { unidade, modo, esp, camadas, mapa } = opcoes;
  // Builds a new set each time instead of changing the one that the options hold.
  const marcar = (nome: string) => (sim: boolean) =>
    escolher({ camadas: new Set(sim ? [...camadas, nome] : [...camadas].filter((c) => c !== nome)) });
  // A result without walls counts as none, which disables the import button. The message below
  // still tells the two cases apart: nothing found, or too many lines.
  const serve = achado?.paredes.length ? achado : null;
  const semParedes = achado
    ? 'Nenhuma parede encontrada. Confira a unidade, as camadas e o que as linhas mostram.'
    : 'Linhas demais: deixe marcadas só as camadas de paredes.';
  return [
    h('div', null, serve ? previa(serve) : dica(semParedes)),
    emGrade(
      campoLista<number>('Unidade do arquivo', unidade, UNIDADES, (nova) => escolher({ unidade: nova }), livre),
      campoLista<Opcoes['modo']>('As linhas mostram', modo, MODOS, (novo) => escolher({ modo: novo }), livre),
      modo !== 'pares' &&
        campoNumero('Espessura (cm)', esp, (cm) => escolher({ esp: cm }), { ...livre, min: 2, max: 100 }),
    ),
    botao('Importar para este andar', () => serve && importar(serve), { edita: true, desligado: !serve }),
    secao('Camadas com paredes'),
    camadasDe(dxf).map((nome) => campoMarcar(nome, camadas.has(nome), marcar(nome), livre)),
    blocosDe(dxf).length > 0 && secao('Blocos'),
    emGrade(
      blocosDe(dxf).map((nome) =>
        campoLista<'' | 'porta' | 'janela'>(
          nome,
          mapa[nome] ?? '',
          ABERTURAS,
          (tipo) => escolher({ mapa: { ...mapa, [nome]: tipo || undefined } }),
          livre,
        ),
      ),
    ),
  ];
}

const folha = criarFolha({
  id: 'sh-dxf',
  titulo: 'Importar DXF',
  // Dropping the file here makes the sheet start again from the file picker, and turns later calls
  // of `escolher` into no-ops.
  aoFechar: () => (aberto = null),
  corpo: () => [
    campoArquivo(aberto?.nome ?? 'Escolher o arquivo DXF', abrirArquivo, 'Não foi possível ler o arquivo.'),
    aberto
      ? ajustes(aberto)
      : dica('As linhas da planta viram paredes, e os blocos, portas e janelas. O que já está desenhado fica.'),
  ],
});

export function instalarImportacao() {
  publicar({ FerramentasBim });
  // The free corner depends on the walls of the current floor, so an open file is converted again
  // when that changes.
  ouvir('andar', () => escolher({}));
  registrarAcao({
    secao: 'Importar',
    texto: 'Importar DXF',
    nota: 'Paredes, portas e janelas de uma planta de CAD',
    icone: ICONES.planta,
    edita: true,
    fazer: folha.abrir,
  });
}
