/** The plan is redrawn while a finger drags: a floor of 300 walls has 4 ms for its joints and 16 ms for its rooms. */
import { Comodos } from '@/features/projetos/geometria/comodos';
import { MotorParedes } from '@/features/projetos/geometria/motorParedes';
import type { Par } from '@/features/projetos/geometria/poligono';

const LADO = 12;
const paredes = Array.from({ length: LADO * (LADO + 1) }, (_, i) => {
  const [a, b] = [(i % LADO) * 350, Math.floor(i / LADO) * 350];
  return [
    { uid: `h${i}`, x1: a, y1: b, x2: a + 350, y2: b },
    { uid: `v${i}`, x1: b, y1: a, x2: b, y2: a + 350 },
  ];
}).flat();
const polys = MotorParedes.geometria(paredes).map(({ poly }) => poly.map(({ x, y }): Par => [x, y]));

function medir(nome: string, limite: number, calcular: () => unknown) {
  const tempos = Array.from({ length: 60 }, () => {
    const inicio = performance.now();
    calcular();
    return performance.now() - inicio;
  });
  const mediana = tempos.sort((a, b) => a - b)[30] ?? 0;
  console.log(
    `${nome}, ${paredes.length} walls: median ${mediana.toFixed(1)} ms (${(mediana / limite).toFixed(2)} of ${limite} ms)`,
  );
}

medir('wall joints', 4, () => MotorParedes.desenho(paredes, () => [[100, 180]]));
medir('rooms', 16, () => Comodos.ambientes(polys));
