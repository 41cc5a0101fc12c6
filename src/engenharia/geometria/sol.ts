import { graus, limitar, noAnel, radianos } from './poligono';

/** The day of the year of each month's 15th. */
const MEIO_DO_MES = [15, 46, 74, 105, 135, 166, 196, 227, 258, 288, 319, 349];

/** The unit vector towards the sun (east, north, up) at a solar hour; `u` is negative at night. */
export function posicaoSol(lat: number, mes: number, hora: number) {
  const dia = noAnel(MEIO_DO_MES, limitar(Math.round(mes), 1, 12) - 1);
  const declinacao = radianos(23.45 * Math.sin((2 * Math.PI * (284 + dia)) / 365));
  const [H, fi] = [radianos(15 * (hora - 12)), radianos(lat)];
  const [sen, cos] = [Math.sin(declinacao), Math.cos(declinacao)];
  const u = Math.sin(fi) * sen + Math.cos(fi) * cos * Math.cos(H);
  return {
    e: -cos * Math.sin(H),
    n: Math.cos(fi) * sen - Math.sin(fi) * cos * Math.cos(H),
    u,
    altitude: graus(Math.asin(limitar(u, -1, 1))),
  };
}
