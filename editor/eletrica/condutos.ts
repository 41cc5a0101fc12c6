import type { Andar, Conduto, Percurso, Ponto } from '@/engenharia/desenho';
import { alturaDe } from '../biblioteca/biblioteca';
import { medidasDoPercurso } from '../elementos/cabos';
import { alcasDoPercurso, levarPercurso } from '../elementos/comuns';
import { trechoLivre } from '../elementos/letreiros';
import type { TipoDeElemento } from '../elementos/tipos';
import { novoPercurso } from '../ferramentas/cabo';
import { segmentos } from '../ferramentas/entradas';
import { ferramentaPorPontos } from '../ferramentas/porPontos';
import { metrosDoPercurso, pontosDoPercurso } from '../modelo/percursos';
import { distancia, entre, rumo } from '../modelo/plano';
import { alterar, desenho } from '../nucleo/estado';
import { bolinha, type Cena, CORES, cotado, escrever, linha } from '../planta/cena';
import type { Encaixe } from '../planta/encaixe';
import { campoLista, emGrade, presets } from '../ui/campos';
import { instalacao } from './atual';
import { corDoFio } from './calculo';
import { fiacao } from './fiosDoConduto';
import { maiorLance, marcasDosFios } from './marcasDosFios';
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
function pintarFios(cena: Cena, conduto: Conduto, lance: [Ponto, Ponto]) {
  const { fios, numeros } = instalacao();
  const numero = numeros.get(conduto.uid);
  if (!numero) return;
  if (cena.fiacaoNumerada ?? (cena.naTela && desenho().eletrica?.fiacao === 'numerada')) {
    bolinha(cena, entre(...lance), 7, CORES.papel, COR_DO_CONDUTO);
    escrever(cena, String(numero), entre(...lance), { tamanho: 8.5, forte: true });
    return;
  }
  // On paper nobody can zoom in, so the marks shrink until they fit.
  const tamanhos = cena.naTela ? [1] : [1, 0.7, 0.5, 0.3];
  const dentro = fios.get(conduto.uid) ?? [];
  const marcas = tamanhos.map((k) => marcasDosFios(dentro, lance, cena.px * k)).find(Boolean);
  for (const { fio, pontos } of marcas?.tracos ?? []) linha(cena, pontos, { cor: corDoFio(fio), peso: 1.3 });
  for (const { texto, p } of marcas?.nomes ?? []) escrever(cena, texto, p, { tamanho: 9, forte: true });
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

/** How far the new conduit climbs and drops to the equipment at its ends, in metres. */
function subidas(andar: Andar, { ancA, ancB, extra }: Percurso) {
  if (local === 'teto') return extra;
  const [a = 0, b = a] = andar.equipamentos
    .filter(({ uid }) => uid === ancA || uid === ancB)
    .map((e) => alturaDe(e, andar) / 100);
  if (local === 'parede') return Math.abs(a - b);
  return ancA && ancB ? a + b : a;
}

const criar = (pontos: Encaixe[]) =>
  alterar((andar) => {
    const percurso = novoPercurso(andar, pontos);
    andar.condutos.push({ ...percurso, extra: subidas(andar, percurso), local, diametro });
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
