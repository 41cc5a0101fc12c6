/** Conduits: their tool, their wires' marks on the plan, and their properties. */
import { comVirgula } from '@/core/numeros';
import type { Conduto, Ponto } from '@/engenharia/desenho';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import type { Fio } from '@/engenharia/motores/projeto';
import { alturaDe } from '../biblioteca/biblioteca';
import { medidasDoPercurso } from '../elementos/cabos';
import { alcasDoPercurso, levarPercurso } from '../elementos/comuns';
import { trechoLivre } from '../elementos/letreiros';
import type { TipoDeElemento } from '../elementos/tipos';
import { novoPercurso } from '../ferramentas/cabo';
import { segmentos } from '../ferramentas/entradas';
import { ferramentaPorPontos } from '../ferramentas/porPontos';
import { metrosDoPercurso, pontosDoPercurso } from '../modelo/percursos';
import { direcao, distancia, entre, esquerda, lances, oMenor, rumo, somar } from '../modelo/plano';
import { alterar, desenho, estaBloqueado } from '../nucleo/estado';
import { bolinha, type Cena, CORES, cotado, escrever, linha } from '../planta/cena';
import type { Encaixe } from '../planta/encaixe';
import { botao, campoLista, campoMarcar, campoTexto, dica, emGrade, informacoes, presets, secao } from '../ui/campos';
import { desativado, h } from '../ui/dom';
import { escolhas, instalacao } from './atual';
import { corDoFio, type FioCalculado } from './calculo';
import { DIAMETRO, ELETRODUTOS, nomeDoConduto } from './materiais';

const ICONE = 'M3 20v-7a8 8 0 0 1 8-8h10M8 20v-7a3 3 0 0 1 3-3h10M15 2v11M18 2v11';
export const COR_DO_CONDUTO = '#b45309';
type Local = NonNullable<Conduto['local']>;
const LOCAIS = [
  ['teto', 'Teto'],
  ['parede', 'Parede'],
  ['piso', 'Piso'],
] as const;
export const TRACOS: Record<Local, number[] | undefined> = { teto: undefined, parede: [9, 3, 1, 3], piso: [6, 4] };
const DIAMETROS = [20, 25, 32, 40, 50, 60].map((mm) => [mm, `${mm} mm`] as const);
const FIOS = Object.entries({
  fase: 'Fase',
  neutro: 'Neutro',
  terra: 'Terra',
  retorno: 'Retorno',
  alim: 'Alimentador',
});

/** A wire's mark as strokes of [along, above] the conduit: a phase crosses it, the others stand on it. */
const MARCAS: Record<string, [number, number][]> = {
  neutro: [
    [0, -5],
    [0, 6],
    [-2.5, 6],
  ],
  terra: [
    [0, -5],
    [0, 6],
    [-2, 6],
    [2, 6],
  ],
  retorno: [
    [0, 0],
    [0, 6],
  ],
};
const FASE: [number, number][] = [
  [0, -5],
  [0, 6],
];

/** The marks of the wires around the middle of a → b, and each circuit's name; null where they have no room. */
export function marcasDosFios(fios: readonly FioCalculado[], [a, b]: [Ponto, Ponto], px: number) {
  const circuitos = [...new Set(fios.map(({ c }) => c))];
  const lugares = fios.map(({ c }, i) => i * 5 + circuitos.indexOf(c) * 5);
  const largura = Math.max(...lugares);
  if ((largura + 40) * px > distancia(a, b)) return null;
  const angulo = rumo(a, b) + (b.x < a.x ? 180 : 0);
  const d = direcao(angulo);
  const em = (i: number, [x, y]: [number, number]) =>
    somar(somar(entre(a, b), d, ((lugares[i] ?? 0) - largura / 2 + x) * px), esquerda(d), -y * px);
  const primeiros = circuitos.map((c) => fios.findIndex((fio) => fio.c === c));
  return {
    tracos: fios.map((fio, i) => ({ fio, pontos: (MARCAS[fio.t] ?? FASE).map((p) => em(i, p)) })),
    nomes: primeiros.map((i, n) => ({ texto: circuitos[n] ?? '', p: em(i, [4, 13]) })),
  };
}

export const maiorLance = (pontos: Ponto[]) => oMenor(lances(pontos), (lance) => -distancia(...lance));

function pintarFios(cena: Cena, conduto: Conduto, lance: [Ponto, Ponto]) {
  const { fios, numeros } = instalacao();
  const [dentro = [], numero] = [fios.get(conduto.uid), numeros.get(conduto.uid)];
  if (!numero) return;
  if (cena.fiacaoNumerada ?? (cena.naTela && desenho().eletrica?.fiacao === 'numerada')) {
    bolinha(cena, entre(...lance), 7, CORES.papel, COR_DO_CONDUTO);
    return escrever(cena, String(numero), entre(...lance), { tamanho: 8.5, forte: true });
  }
  // On paper nobody can zoom in, so the marks shrink until they fit.
  const tamanhos = cena.naTela ? [1] : [1, 0.7, 0.5, 0.3];
  const marcas = tamanhos.map((k) => marcasDosFios(dentro, lance, cena.px * k)).find(Boolean);
  for (const { fio, pontos } of marcas?.tracos ?? []) linha(cena, pontos, { cor: corDoFio(fio), peso: 1.3 });
  for (const { texto, p } of marcas?.nomes ?? []) escrever(cena, texto, p, { tamanho: 9, forte: true });
}

function fioEditavel(fios: Fio[], fio: Fio) {
  const secoes = escolhas(
    'Calculada',
    MotorEletrico.SECOES.map((s) => [s, comVirgula(s)] as const),
  );
  const tirar = () => alterar(() => fios.splice(fios.indexOf(fio), 1));
  return h(
    'div.fio',
    null,
    campoLista('Fio', fio.t, FIOS, (t) => (fio.t = t)),
    campoTexto('Circuito', String(fio.c ?? ''), (c) => (fio.c = c)),
    fio.t === 'fase' ? campoLista('mm²', String(fio.s ?? ''), secoes, (s) => (fio.s = s || undefined)) : h('span'),
    h('button.tirar', { 'aria-label': 'Tirar o fio', onclick: tirar, ...desativado(estaBloqueado()) }, '✕'),
  );
}

function fiacao(conduto: Conduto) {
  const dentro = instalacao().fios.get(conduto.uid) ?? [];
  const { fios } = conduto;
  const alternar = (automatica: boolean) =>
    (conduto.fios = automatica ? undefined : dentro.map(({ t, c }) => ({ t, c })));
  const resumo = [...new Set(dentro.map(({ c }) => c))].map((c) => {
    const seus = dentro.filter((fio) => fio.c === c);
    const secao = seus[0]?.linha ? ` · ${comVirgula(seus[0].linha.sec)} mm²` : '';
    return seus[0]?.t === 'alim'
      ? ([`Alimentador ${c}`, `${seus.length} fios`] as const)
      : ([`Circuito ${c}`, seus.map(({ t }) => t.charAt(0).toUpperCase()).join(' + ') + secao] as const);
  });
  return [
    secao('Fios'),
    campoMarcar('Fiação automática', !fios, alternar, {
      explicacao: 'Pelo caminho mais curto do quadro até cada ponto',
    }),
    fios?.map((fio) => fioEditavel(fios, fio)),
    fios && botao('Adicionar fio', () => alterar(() => fios.push({ t: 'fase', c: fios.at(-1)?.c })), { edita: true }),
    !fios &&
      (resumo.length > 0
        ? informacoes(resumo)
        : dica('Ligue os eletrodutos do quadro até um ponto que tenha circuito.')),
  ];
}

/** From farther than this the wires would bury the plan; cm per point. */
const LONGE = 2.8;

export const CONDUTOS: TipoDeElemento<'condutos'> = {
  lista: 'condutos',
  titulo: 'Eletrodutos',
  icone: ICONE,
  ordem: 58,
  forma: 'linha',
  camada: () => 'condutos',
  rotulo: (conduto) => conduto.nome || nomeDoConduto(conduto),
  pintar(cena, condutos) {
    for (const conduto of condutos) {
      const pontos = pontosDoPercurso(cena.andar, conduto);
      linha(cena, pontos, { cor: COR_DO_CONDUTO, dash: TRACOS[conduto.local ?? 'teto'], peso: 1.4 });
      const lance = maiorLance(pontos);
      if (!lance || (cena.naTela && (cena.px > LONGE || distancia(...lance) < 40 * cena.px))) continue;
      const trecho = trechoLivre(cena, lance);
      pintarFios(cena, conduto, trecho);
      if (!cena.cotasDosCabos || distancia(...lance) < 110 * cena.px) continue;
      const letra = { cor: COR_DO_CONDUTO, angulo: rumo(...lance), tamanho: 9, abaixo: 14 };
      escrever(cena, cotado(metrosDoPercurso(cena.andar, conduto) * 100), entre(...trecho), letra);
    }
  },
  contorno: (conduto, andar) => pontosDoPercurso(andar, conduto),
  transformar: levarPercurso,
  alcas: alcasDoPercurso,
  propriedades: (conduto, andar) => [
    presets<Local>('Passa por', conduto.local ?? 'teto', LOCAIS, (onde) => (conduto.local = onde)),
    emGrade(
      campoLista('Tipo', conduto.tipo ?? 'corrugado', Object.entries(ELETRODUTOS), (tipo) => (conduto.tipo = tipo)),
      campoLista('Diâmetro', conduto.diametro ?? DIAMETRO, DIAMETROS, (mm) => (conduto.diametro = mm)),
    ),
    medidasDoPercurso(conduto, andar),
    fiacao(conduto),
  ],
};

let local: Local = 'teto';
let diametro = DIAMETRO;

const criar = (pontos: Encaixe[]) =>
  alterar((andar) => {
    const percurso = novoPercurso(andar, pontos);
    const [a = 0, b = a] = andar.equipamentos
      .filter(({ uid }) => uid === percurso.ancA || uid === percurso.ancB)
      .map((e) => alturaDe(e, andar) / 100);
    const subidas = { teto: percurso.extra, parede: Math.abs(a - b), piso: percurso.ancA && percurso.ancB ? a + b : a };
    andar.condutos.push({ ...percurso, extra: subidas[local], local, diametro });
  });

export const CONDUTO = ferramentaPorPontos({
  id: 'conduto',
  nome: 'Eletroduto',
  icone: ICONE,
  grupo: 'cabos',
  dicas: ['Toque no quadro ou no ponto de onde o eletroduto sai', 'Toque nas curvas e, por fim, no ponto de destino'],
  encaixe: { equipamentos: true },
  dinc: () => [
    segmentos<Local>('Passa por', local, LOCAIS, (onde) => (local = onde)),
    segmentos(
      'Diâmetro',
      diametro,
      [20, 25, 32].map((mm) => [mm, `Ø${mm}`] as const),
      (mm) => (diametro = mm),
    ),
  ],
  aoPonto: (pontos) => pontos.length > 1 && Boolean(pontos.at(-1)?.equipamento) && criar(pontos),
  aoConfirmar: criar,
  previa: (cena, pontos) => linha(cena, pontos, { cor: COR_DO_CONDUTO, dash: TRACOS[local], peso: 2.5 }),
});
