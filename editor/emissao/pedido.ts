/** What the project's PDF is made of, by the user's choices. */

import type { Andar } from '@/engenharia/desenho';
import type { LegendaDeCabo, LinhaDeArea, TabelaExtra } from '@/engenharia/documentos/entrada';
import { MemorialEletrico } from '@/engenharia/documentos/memorialEletrico';
import { emPontos, type Papel } from '@/engenharia/documentos/papel';
import { blocosPdf } from '@/engenharia/motores/solar/documentos';
import type { PedidoDePdf } from '@/engenharia/protocolo';
import { chaveDaEspecie, ehMovel, iconeDe, itemDe, nomeDe } from '../biblioteca/biblioteca';
import { instalacao } from '../eletrica/atual';
import { previsaoDoComodo } from '../eletrica/circuitos';
import { COR_DO_CONDUTO, TRACOS } from '../eletrica/condutos';
import { equipamentosDe } from '../eletrica/fiacao';
import { nomeDaLinha } from '../materiais/lista';
import { materiaisDoProjeto } from '../materiais/painel';
import { comodosDoAndar } from '../modelo/paredes';
import { tipoDeCabo } from '../modelo/percursos';
import { desenho } from '../nucleo/estado';
import { pagina } from '../nucleo/ponte';
import type { OpcoesDePintura } from '../planta/cena';
import { legendasDe } from '../planta/legendas';
import { imagemDoAndar, naPlanta } from '../planta/pintura';
import { dadosDosMemoriais } from './memoriais';
import { paginasDoProjeto } from './paginas';

/**
 * Turns the user's choices into the request from which the PDF is made. `montarPedido` first
 * gathers what both kinds of document share: paper size, materials, room areas and the electrical
 * part. Then it splits: the technical sheets get black and white pages and a legend of counts,
 * while the report gets coloured pictures, numbered legends, the network diagram and the table of
 * forecasts. The helpers read the current drawing and installation, so the request is a picture of
 * that moment.
 */
export const ESCOLHAS_INICIAIS = {
  papel: 'a4' as Papel,
  escala: 0,
  'cotas-paredes': true,
  'cotas-cabos': true,
  'fiacao-num': true,
  cones: false,
  'lista-materiais': true,
  'diagrama-unifilar': true,
  folha: false,
  eletrica: true,
  memoriais: false,
  'fotos-equip': true,
};
/**
 * Derived from the defaults, so a new option enters the type together with its initial value. The
 * cast on `papel` keeps the other paper sizes assignable.
 */
export type Escolhas = typeof ESCOLHAS_INICIAIS;

/**
 * `pintura` is spread last, so a caller can override the filter and the size. A floor without a
 * picture gives undefined.
 */
export const imagemColorida = (andar: Andar, pintura: Partial<OpcoesDePintura> = {}) =>
  imagemDoAndar(andar, { aceitar: naPlanta, lado: 900, ...pintura })?.toDataURL('image/png');

/**
 * Lengths in the plan are in centimetres and the table is in metres: an area of 120 000 becomes 12
 * m² and a perimeter of 1400 becomes 14 m.
 */
const areas = () =>
  desenho().andares.flatMap((andar) =>
    comodosDoAndar(andar).map(
      ({ nome, ambiente, registro }): LinhaDeArea => ({
        andar: andar.nome,
        nome,
        area: ambiente.area / 10_000,
        perimetro: ambiente.perimetro / 100,
        piso: registro?.piso,
      }),
    ),
  );

const DISTRIBUIDORES = new Set(['switch', 'roteador']);

function rede(): PedidoDePdf['diagramaUnifilar'] {
  // A cable needs both ends anchored to become an edge; one with a loose end is left out. Cables
  // of all types enter, while the nodes below are limited to the 'cftv' layer.
  const edges = desenho().andares.flatMap(({ cabos }) =>
    cabos.flatMap(({ ancA, ancB, tipo }) =>
      ancA && ancB ? [{ de: ancA, para: ancB, cor: tipoDeCabo(tipo).cor }] : [],
    ),
  );
  const naRede = equipamentosDe(desenho()).filter((e) => itemDe(e).categoria.camada === 'cftv');
  // Follows the edges in both directions and keeps repeats, so two cables between the same pair
  // count as two neighbours.
  const vizinhos = (uid: string) => edges.flatMap(({ de, para }) => (de === uid ? [para] : para === uid ? [de] : []));
  const distribui = (uid?: string) => naRede.some((e) => e.uid === uid && DISTRIBUIDORES.has(e.tipo));
  // Neither of two distributors hangs under the other: one that leads only there is drawn as what hangs there.
  const naPonta = (uid: string) => {
    // A switch whose only cable leads to a router with two or more cables is a tip and is not
    // drawn as a hub. If the two are joined only to each other, the last test fails for both and
    // both remain hubs. Without that test neither would be left to hang the other from.
    const [outro, ...mais] = vizinhos(uid);
    return outro && mais.length === 0 && distribui(uid) && distribui(outro) && vizinhos(outro).length > 1;
  };
  const nodes = naRede.map((e) => {
    const hub = itemDe(e).hub && !naPonta(e.uid);
    // A hub's icon is printed white on dark, so it must not have a ground.
    const icone = iconeDe(e, undefined, hub ? 'none' : undefined);
    return { uid: e.uid, nome: nomeDe(e), icone, hub, tipo: e.tipo };
  });
  return { nodes, edges };
}

/**
 * One row per room, in the order of the headings: forecast beside drawn, for lighting, outlets and
 * load. The drawn lighting and load are rounded to whole numbers; a change in the headings needs
 * the same change in the row.
 */
const previsoes = (): TabelaExtra => [
  'Previsão mínima por ambiente',
  [
    'Ambiente',
    'Iluminação prevista (VA)',
    'Desenhada (W)',
    'Tomadas previstas',
    'Desenhadas',
    'Carga prevista (VA)',
    'Desenhada (W)',
  ],
  desenho().andares.flatMap((andar) =>
    comodosDoAndar(andar).map((comodo) => {
      const p = previsaoDoComodo(andar, comodo);
      const luz = Math.round(p.luz);
      const carga = Math.round(p.cargaDasTomadas);
      return [comodo.nome, p.iluminacaoVA, luz, p.tomadasQtd, p.tomadas, p.cargaPrevista, carga];
    }),
  ),
];

/**
 * Gives one line per place where conduits run, however many there are, and a conduit without
 * `local` counts as 'teto'. The line for the wire marks is added only when the plan shows marks
 * and has at least one conduit.
 */
function legendaDosCondutos(comMarcas: boolean): LegendaDeCabo[] {
  const locais = new Set(desenho().andares.flatMap(({ condutos }) => condutos.map(({ local = 'teto' }) => local)));
  const comum = { cor: COR_DO_CONDUTO, semPrefixo: true };
  return [
    ...[...locais].map((local) => ({
      ...comum,
      nome: `Eletroduto ${local === 'parede' ? 'na' : 'no'} ${local}`,
      dash: TRACOS[local],
    })),
    ...(comMarcas && locais.size > 0 ? [{ ...comum, nome: 'Fase, neutro, terra e retorno', fiacao: true }] : []),
  ];
}

/** The sheets' legend counts each kind, where the report's gives the numbers on the plan. */
function legendaContada() {
  const todos = equipamentosDe(desenho()).filter((e) => !e.oculto && !ehMovel(e));
  // The map keeps one equipment per species, which lends its icon and name to the line. Three
  // visible pieces of the same species give one line with `nums` [3].
  return [...new Map(todos.map((e) => [chaveDaEspecie(e), e]))].map(([chave, e]) => ({
    nums: [todos.filter((outro) => chaveDaEspecie(outro) === chave).length],
    icone: iconeDe(e, '#111827'),
    nome: itemDe(e).nome,
  }));
}

/**
 * Returns an empty object when there is no installation, so that spreading it into the request
 * adds no electrical keys. With one, each part that was not chosen is null or an empty list.
 */
function parteEletrica(escolhas: Escolhas, numerada: boolean): PedidoDePdf {
  const { resultado, fiacaoNumerada, existe } = instalacao();
  if (!existe) return {};
  const { protocolo } = desenho();
  const { folha, memorial } = dadosDosMemoriais();
  const { pronto } = MemorialEletrico.prontidaoEmissao(resultado, folha, memorial);
  // The draft notice depends on this: a PDF with neither the electrical part nor the memorials
  // does not carry it, even while the project has pending items.
  const calculada = escolhas.eletrica || escolhas.memoriais;
  return {
    eletrica: escolhas.eletrica ? { ...resultado, fiacaoNumerada: numerada ? fiacaoNumerada : undefined } : null,
    blocosExtras: escolhas.eletrica ? blocosPdf(resultado.solar, resultado, folha, protocolo) : [],
    memoriais: escolhas.memoriais
      ? {
          descritivo: MemorialEletrico.descritivoHtml(resultado, folha, memorial),
          calculo: MemorialEletrico.calculoHtml(resultado, folha),
        }
      : null,
    documento:
      calculada && !pronto ? { texto: 'RASCUNHO — o projeto elétrico ainda tem pendências para a emissão' } : null,
  };
}

/** Throws a sentence for the user when there is nothing to print. */
export function montarPedido(escolhas: Escolhas): PedidoDePdf {
  const ST = desenho();
  const [pageW, pageH] = emPontos(escolhas.papel);
  // The legend of the numbers is a part of the electrical blocks: without them the wires keep their marks.
  const fiacaoNumerada = escolhas['fiacao-num'] && escolhas.eletrica && instalacao().existe;
  const pintura = {
    aceitar: naPlanta,
    cotasDasParedes: escolhas['cotas-paredes'],
    cotasDosCabos: escolhas['cotas-cabos'],
    cones: escolhas.cones,
    fiacaoNumerada,
  };
  const materiais = escolhas['lista-materiais'] ? materiaisDoProjeto().linhas : [];
  const comum = {
    nome: pagina.PARTIDA.nome,
    pageW,
    pageH,
    rows: materiais.map((linha) => ({ nome: nomeDaLinha(linha), qtd: linha.qtd, un: linha.un })),
    areas: areas(),
    ...parteEletrica(escolhas, fiacaoNumerada),
  };
  // Prepared once because both branches end with the same sentence. It is a plain `Error`, the
  // kind that `pedirPdf` shows to the user.
  const vazio = new Error('Desenhe a planta antes de gerar o PDF.');
  if (escolhas.folha) {
    const paginas = paginasDoProjeto({ pageW, pageH, escala: escolhas.escala }, pintura);
    if (paginas.length === 0) throw vazio;
    return { ...comum, legendaEquip: legendaContada(), folha: { ...ST.folha, paginas } };
  }

  // The numbers are worked out over all floors before any is painted, since the pictures and the
  // legend must agree on them.
  const { numeros, legendaEquip, legendaCabos } = legendasDe(ST.andares);
  // Floors without a picture drop out, so `primeira` is the first one with something drawn, not
  // always the first of the project. It becomes the main image and the others become extra blocks.
  const [primeira, ...outras] = ST.andares.flatMap((andar) => {
    const img = imagemColorida(andar, { ...pintura, numeros });
    return img ? [{ img, nome: andar.nome }] : [];
  });
  if (!primeira) throw vazio;
  const andares = outras.map(({ img, nome }) => ({
    titulo: `Planta — ${nome}`,
    html: `<img class="planta" src="${img}" alt="">`,
    mm: 150,
  }));
  const comFoto = escolhas['fotos-equip'] ? equipamentosDe(ST).filter((e) => !ehMovel(e)) : [];
  // `blocosExtras` comes after the spread and replaces the one in `comum`, so the old blocks are
  // added again here, behind the other floors. Placed before the spread, the floors would be lost
  // whenever there is an installation.
  return {
    ...comum,
    img: primeira.img,
    legendaEquip,
    legendaCabos: [...legendaCabos, ...legendaDosCondutos(!fiacaoNumerada)],
    diagramaUnifilar: escolhas['diagrama-unifilar'] ? rede() : undefined,
    equipInfo: comFoto.map((e) => ({ uid: e.uid, nome: nomeDe(e) })),
    tabelas: escolhas.eletrica && instalacao().linhas.length > 0 ? [previsoes()] : null,
    blocosExtras: [...andares, ...(comum.blocosExtras ?? [])],
  };
}
