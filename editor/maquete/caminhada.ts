/** A person who walks through the drawing: walls stop him, doors let him through, stairs carry him. */
import type { Andar, Desenho, Ponto } from '@/engenharia/desenho';
import { Comodos } from '@/engenharia/geometria/comodos';
import { nivelDe, pisadasDe, vaosDeEscada } from '../modelo/estrutura';
import { ambientesDoAndar, espessuraDe, vaoDe } from '../modelo/paredes';
import { comprimentoDoArco, direcao, projetarNoArco, rumo, somar } from '../modelo/plano';

/** `chao` is the height of what he stands on. */
export interface Caminhante extends Ponto {
  chao: number;
}

const OMBRO = 20;
const MAIOR_DEGRAU = 45;
const PASSO = 8;
/** Against a wall he slides along it, in the first of these directions that is free; degrees. */
const DESVIOS = [0, 30, -30, 60, -60, 80, -80];

/** A step away from a wall is free, so that nobody is ever stuck in one. */
const esbarra = (andar: Andar, de: Ponto, para: Ponto) =>
  andar.paredes.some((parede) => {
    const { t, distancia } = projetarNoArco(para, parede);
    if (parede.oculto || distancia > espessuraDe(parede) / 2 + OMBRO) return false;
    const s = t * comprimentoDoArco(parede);
    const naPorta = andar.portas
      .filter((porta) => porta.parede === parede.uid)
      .map((porta) => vaoDe(porta, parede))
      .some(([inicio, fim]) => s > inicio + 5 && s < fim - 5);
    return !naPorta && distancia < projetarNoArco(de, parede).distancia - 1e-6;
  });

/** The highest floor or tread at p that a foot reaches from `chao`. */
function chaoEm(desenho: Desenho, { x, y }: Ponto, chao: number) {
  const niveis = desenho.andares.flatMap((andar) => {
    const nivel = nivelDe(desenho, andar);
    const pisadas = andar.escadas.flatMap((escada) => (escada.oculto ? [] : pisadasDe(escada, andar)));
    // The opening is a little wider than its stair: a foot bridges that.
    const noVao = vaosDeEscada(desenho, andar).some((vao) =>
      [0, 90, 180, 270].map(direcao).every((d) => Comodos.dentro(x + 8 * d.x, y + 8 * d.y, vao)),
    );
    const temPiso = !noVao && ambientesDoAndar(andar).contornos.some(({ poly }) => Comodos.dentro(x, y, poly));
    return [
      ...(temPiso ? [nivel] : []),
      ...pisadas.filter(({ poly }) => Comodos.dentro(x, y, poly)).map((pisada) => nivel + pisada.nivel),
    ];
  });
  return Math.max(0, ...niveis.filter((nivel) => nivel <= chao + MAIOR_DEGRAU));
}

export function caminhar(desenho: Desenho, inicio: Caminhante, deslocamento: Ponto): Caminhante {
  const total = Math.hypot(deslocamento.x, deslocamento.y);
  const passos = Math.ceil(total / PASSO);
  const frente = rumo({ x: 0, y: 0 }, deslocamento);
  let onde = inicio;
  for (let i = 0; i < passos; i++) {
    const de = onde;
    const andar = desenho.andares.findLast((outro) => nivelDe(desenho, outro) <= de.chao + MAIOR_DEGRAU);
    for (const desvio of DESVIOS) {
      const p = somar(de, direcao(frente + desvio), (total / passos) * direcao(desvio).x);
      if (andar && esbarra(andar, de, p)) continue;
      onde = { ...p, chao: chaoEm(desenho, p, de.chao) };
      break;
    }
  }
  return onde;
}
