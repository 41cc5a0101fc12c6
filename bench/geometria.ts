/** The plan is redrawn while a finger drags: a floor of 300 walls has 4 ms for its joints and 16 ms for its rooms. */
import { Comodos } from '@/engenharia/geometria/comodos';
import { MotorParedes } from '@/engenharia/geometria/motorParedes';
import type { Par } from '@/engenharia/geometria/poligono';
import { conferirTempo, medianas } from './apoio/medida';

const LADO = 12;
const paredes = Array.from({ length: LADO * (LADO + 1) }, (_, i) => {
  const [a, b] = [(i % LADO) * 350, Math.floor(i / LADO) * 350];
  return [
    { uid: `h${i}`, x1: a, y1: b, x2: a + 350, y2: b },
    { uid: `v${i}`, x1: b, y1: a, x2: b, y2: a + 350 },
  ];
}).flat();
const polys = MotorParedes.geometria(paredes).map(({ poly }) => poly.map(({ x, y }): Par => [x, y]));

const { juntas, comodos } = await medianas(
  { juntas: () => MotorParedes.desenho(paredes, () => [[100, 180]]), comodos: () => Comodos.ambientes(polys) },
  60,
);
conferirTempo(`joints of ${paredes.length} walls`, juntas, 4);
conferirTempo(`rooms of ${paredes.length} walls`, comodos, 16);
