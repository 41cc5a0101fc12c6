/** A small furnished house with cameras, for tests and measurements. */
import type { DesenhoGuardado, Equipamento } from '@/engenharia/desenho';

/**
 * The walls share one thickness of 15, laid half to each side of the line from (x1, y1) to (x2,
 * y2). A face therefore lies 7.5 from that line, and an item at 8.5 stands 1 off the face of a
 * wall that runs along 0.
 */
const parede = (uid: string, x1: number, y1: number, x2: number, y2: number) => ({ uid, x1, y1, x2, y2, esp: 15 });

/**
 * `especie` is split at the colon: 'camera:bullet' gives tipo 'camera' and sub 'bullet', while
 * 'sofa' leaves sub undefined.
 */
const item = (uid: string, especie: string, x: number, y: number, rot = 0, nome?: string): Equipamento => {
  const [tipo = '', sub] = especie.split(':');
  return { uid, tipo, sub, x, y, rot, nome };
};

/**
 * Builds a new object at each call, so a test may alter its house without touching another's.
 * Openings name their wall by uid and cables their equipment, so a uid changed in one list must
 * change in the others. `pos` is a fraction of the wall counted from its first point, which makes
 * the direction of a wall matter: 'sul' runs from x 730 to 0, so the window at 0.82 lies at x
 * 131.4, in the living room. The end points of 'cabo2' repeat the coordinates of 'cam2' and 'nvr'.
 */
export const casaDeExemplo = (): DesenhoGuardado => ({
  v: 1,
  andares: [
    {
      uid: 'terreo',
      nome: 'Térreo',
      altura: 280,
      paredes: [
        parede('norte', 0, 0, 730, 0),
        parede('leste', 730, 0, 730, 830),
        parede('sul', 730, 830, 0, 830),
        parede('oeste', 0, 830, 0, 0),
        parede('meio', 415, 0, 415, 830),
        parede('cozinha', 0, 315, 415, 315),
        parede('quarto', 415, 515, 730, 515),
        parede('banho', 415, 315, 730, 315),
      ],
      portas: [
        { uid: 'entrada', parede: 'sul', pos: 0.56, largura: 90 },
        { uid: 'p-cozinha', parede: 'cozinha', pos: 0.7, largura: 120, modelo: 'vao' },
        { uid: 'p-quarto', parede: 'meio', pos: 0.7, largura: 80, flip: true },
        { uid: 'p-banho', parede: 'meio', pos: 0.46, largura: 70, flip: true },
        { uid: 'p-escritorio', parede: 'meio', pos: 0.3, largura: 80, flip: true, inverter: true },
      ],
      janelas: [
        { uid: 'j-cozinha', parede: 'norte', pos: 0.28, largura: 150 },
        { uid: 'j-escritorio', parede: 'norte', pos: 0.78, largura: 120 },
        { uid: 'j-sala', parede: 'sul', pos: 0.82, largura: 150 },
        { uid: 'j-quarto', parede: 'sul', pos: 0.22, largura: 120 },
      ],
      comodos: [
        { uid: 'c-cozinha', nome: 'Cozinha', piso: 'Cerâmica', x: 207, y: 190 },
        { uid: 'c-sala', nome: 'Sala', piso: 'Madeira', x: 230, y: 500 },
        { uid: 'c-escritorio', nome: 'Escritório', x: 590, y: 170 },
        { uid: 'c-banho', nome: 'Banheiro', piso: 'Porcelanato', x: 575, y: 415 },
        { uid: 'c-quarto', nome: 'Quarto', piso: 'Madeira', x: 575, y: 590 },
      ],
      equipamentos: [
        item('cam1', 'camera:bullet', 8.5, 325, 320, 'CAM 1'),
        item('cam2', 'camera:dome', 405, 8.5, 50, 'CAM 2'),
        item('nvr', 'nvr', 680, 260),
        item('qd', 'quadro:distribuicao', 406.5, 740, 90, 'QD 1'),
        item('t1', 'tomada:baixa', 8.5, 770, 270),
        item('t2', 'tomada:media', 8.5, 160, 270),
        item('luz', 'lampada:teto', 230, 600),
        item('chuveiro', 'ponto_forca:chuveiro', 721.5, 370, 90),
        item('sofa', 'sofa', 52.5, 600, 270),
        item('cama', 'cama_casal', 627.5, 730, 90),
        item('pia', 'pia', 205, 35),
        item('fogao', 'fogao', 50, 37.5),
        item('vaso', 'vaso', 660, 475, 180),
      ],
      cabos: [
        {
          uid: 'cabo2',
          tipo: 'utp',
          ancA: 'cam2',
          ancB: 'nvr',
          pontos: [
            { x: 405, y: 8.5 },
            { x: 460, y: 60 },
            { x: 680, y: 60 },
            { x: 680, y: 260 },
          ],
        },
      ],
    },
  ],
});
