/** What the cameras of a floor see, by the levels of the DORI scale. */

import type { Andar, Equipamento, Ponto } from '@/engenharia/desenho';
import { positivo } from '@/engenharia/motores/numeros';
import { emGesto, porAndar } from '../nucleo/estado';
import { exibicao } from '../nucleo/exibicao';
import { ambientesDoAndar, assinaturaDasParedes, cordasDe, pontasDe } from './paredes';
import { caixaDe, dentro, direcao, doPar, limitar, menos, naCaixa, radianos, rumo, somar, vetorial } from './plano';

/** From the farthest to the nearest, with the pixels per metre at which each begins. */
export const NIVEIS = [
  { nome: 'Detectar', densidade: 25, cor: '#a78bfa', permite: 'perceber que há alguém' },
  { nome: 'Observar', densidade: 62.5, cor: '#3b82f6', permite: 'ver roupas e o que a pessoa faz' },
  { nome: 'Reconhecer', densidade: 125, cor: '#06b6d4', permite: 'reconhecer uma pessoa conhecida' },
  { nome: 'Identificar', densidade: 250, cor: '#22c55e', permite: 'identificar um desconhecido' },
] as const;
const OBSERVAR = 1;

/** Horizontal pixels, the name in the trade, and the name in the table of bitrates. */
export const RESOLUCOES = [
  { pixels: 720, nome: 'D1', tabela: 'D1' },
  { pixels: 1280, nome: '1 MP', tabela: '720p' },
  { pixels: 1920, nome: '2 MP', tabela: '1080p' },
  { pixels: 2560, nome: '4 MP', tabela: '4MP' },
  { pixels: 3840, nome: '8 MP', tabela: '4K' },
] as const;

export const opticaDe = (camera: Equipamento) => ({
  pixels: positivo(camera.pixels) ?? 1920,
  angulo: limitar(positivo(camera.angulo) ?? 90, 1, 170),
  alcanceIV: camera.alcanceIV === 0 ? 0 : (positivo(camera.alcanceIV) ?? 20),
  inclinacao: camera.inclinacao === 0 ? 0 : (positivo(camera.inclinacao) ?? 20),
  compressao: camera.compressao ?? 'H.265',
  fps: positivo(camera.fps) ?? 15,
});

export const resolucaoDe = (camera: Equipamento) =>
  RESOLUCOES.find(({ pixels }) => pixels >= opticaDe(camera).pixels) ?? RESOLUCOES[4];

/** The direction in which an equipment faces, in degrees from the right of the screen. */
export const frenteDe = (e: Equipamento) => (e.rot ?? 0) + 90;

/** How far, in centimetres, the camera still gives so many pixels per metre. */
export function alcanceDe(camera: Equipamento, densidade: number, noite = false): number {
  const { pixels, angulo, alcanceIV } = opticaDe(camera);
  const metros = pixels / (2 * densidade * Math.tan(radianos(angulo / 2)));
  return 100 * (noite ? Math.min(metros, alcanceIV) : metros);
}

export const camerasDe = (andar: Andar) => andar.equipamentos.filter((e) => e.tipo === 'camera' && !e.oculto);

const PASSO_DO_RAIO = 3;
const RASPAO = 0.02;

/** One polygon for each level: from the camera to the nearest wall, or as far as the level reaches. */
function coneDe(camera: Equipamento, muros: [Ponto, Ponto][], noite: boolean): Ponto[][] {
  const origem = { x: camera.x, y: camera.y };
  const meio = opticaDe(camera).angulo / 2;
  const frente = frenteDe(camera);
  const desvioAte = (p: Ponto) => ((((rumo(origem, p) - frente) % 360) + 540) % 360) - 180;
  const obstaculos = muros.map(([a, b]) => ({ a: menos(a, origem), d: menos(b, a) }));

  const raios = Math.ceil((2 * meio) / PASSO_DO_RAIO);
  const desvios = Array.from({ length: raios + 1 }, (_, i) => -meio + (2 * meio * i) / raios);
  // A ray on each side of every corner makes the shadows sharp.
  for (const desvio of new Set(muros.flat().map(desvioAte))) {
    if (Math.abs(desvio) < meio - RASPAO) desvios.push(desvio - RASPAO, desvio + RASPAO);
  }
  const livres = desvios
    .sort((a, b) => a - b)
    .map((desvio) => {
      const raio = direcao(frente + desvio);
      let livre = Infinity;
      for (const { a, d } of obstaculos) {
        const den = vetorial(raio, d);
        const ate = vetorial(a, d) / den;
        if (!(ate > 0.5 && ate < livre)) continue;
        const noMuro = vetorial(a, raio) / den;
        if (noMuro >= -1e-9 && noMuro <= 1 + 1e-9) livre = ate;
      }
      return { raio, livre };
    });
  return NIVEIS.map(({ densidade }) => {
    const alcance = alcanceDe(camera, densidade, noite);
    return semRetas([origem, ...livres.map(({ raio, livre }) => somar(origem, raio, Math.min(livre, alcance)))]);
  });
}

/** Many rays end on one wall: only the first and the last of them shape the polygon. */
const semRetas = (pontos: Ponto[]) =>
  pontos.filter((p, i) => {
    const [antes, depois] = [pontos[i - 1], pontos[i + 1]];
    return i < 2 || !antes || !depois || Math.abs(vetorial(menos(p, antes), menos(depois, p))) > 1e-6;
  });

const assinaturaDe = (e: Equipamento) => [e.x, e.y, e.rot, e.pixels, e.angulo, e.alcanceIV, exibicao.noite].join();
const assinatura = (andar: Andar) => assinaturaDasParedes(andar) + camerasDe(andar).map((e) => e.uid + assinaturaDe(e));

const murosDoAndar = porAndar(assinaturaDasParedes, (andar) => ({
  muros: cordasDe(andar.paredes).map(pontasDe),
  cones: new Map<string, { chave: string; niveis: Ponto[][] }>(),
}));
const ultimosMuros = new Map<string, ReturnType<typeof murosDoAndar>>();
const MUITOS_MUROS = 80;

/** The cones of the floor's cameras. In a large house they wait for a dragged wall to come to rest. */
export function conesDoAndar(andar: Andar): { uid: string; niveis: Ponto[][] }[] {
  const anteriores = ultimosMuros.get(andar.uid);
  const guardado = anteriores && emGesto() && anteriores.muros.length > MUITOS_MUROS ? anteriores : murosDoAndar(andar);
  ultimosMuros.set(andar.uid, guardado);
  return camerasDe(andar).map((camera) => {
    const chave = assinaturaDe(camera);
    let cone = guardado.cones.get(camera.uid);
    if (cone?.chave !== chave) cone = { chave, niveis: coneDe(camera, guardado.muros, exibicao.noite) };
    guardado.cones.set(camera.uid, cone);
    return { uid: camera.uid, niveis: cone.niveis };
  });
}

/** What each camera covers at the level Observar or better. */
export const areasObservadas = (andar: Andar) => conesDoAndar(andar).map(({ niveis }) => niveis[OBSERVAR] ?? []);

const AMOSTRAS = 6000;

/** The blind area of each room, in the order of `comodosDoAndar`, and of all together; cm². */
export const pontosCegosDoAndar = porAndar(
  assinatura,
  (andar) => {
    const { comodos } = ambientesDoAndar(andar);
    const total = comodos.reduce((soma, { area }) => soma + area, 0);
    const vistas = areasObservadas(andar).map((poligono) => ({ poligono, caixa: caixaDe(poligono) }));
    const porComodo = comodos.map(({ poly, furos, area }) => {
      const contorno = poly.map(doPar);
      const buracos = furos.map((furo) => furo.map(doPar));
      const { x0, y0, x1, y1 } = caixaDe(contorno);
      const lado = Math.max(6, Math.ceil(Math.sqrt((AMOSTRAS * area) / total)));
      let amostras = 0;
      let cegas = 0;
      for (let i = 0; i < lado * lado; i++) {
        const coluna = (i % lado) + 0.5;
        const linha = Math.floor(i / lado) + 0.5;
        const p = { x: x0 + (coluna * (x1 - x0)) / lado, y: y0 + (linha * (y1 - y0)) / lado };
        if (!dentro(p, contorno) || buracos.some((buraco) => dentro(p, buraco))) continue;
        amostras++;
        if (!vistas.some(({ poligono, caixa }) => naCaixa(p, caixa) && dentro(p, poligono))) cegas++;
      }
      return amostras > 0 ? (area * cegas) / amostras : 0;
    });
    return { total, cega: porComodo.reduce((soma, area) => soma + area, 0), porComodo };
  },
  true,
);
