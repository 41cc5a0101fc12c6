/** Short words for the things of a drawing. Centimetres; walls are 15 thick. */
import type { Abertura, Cabo, Equipamento, Parede } from '@/engenharia/desenho';

export const parede = (uid: string, x1: number, y1: number, x2: number, y2: number): Parede => ({
  uid,
  x1,
  y1,
  x2,
  y2,
  esp: 15,
});

/** An opening whose middle is `onde` along the axis on which its wall runs. */
export function abertura(
  { uid, x1, y1, x2, y2 }: Parede,
  onde: number,
  largura: number,
  mais?: Partial<Abertura>,
): Abertura {
  const pos = y1 === y2 ? (onde - x1) / (x2 - x1) : (onde - y1) / (y2 - y1);
  return { uid: `${uid}-${onde}`, parede: uid, pos, largura, ...mais };
}

/** `especie` is the type, or "type:subtype". At `rot` 0 it faces down the plan. */
export function item(especie: string, x: number, y: number, rot = 0, mais?: Partial<Equipamento>): Equipamento {
  const [tipo = '', sub] = especie.split(':');
  return { uid: `${tipo}-${x}-${y}`, tipo, sub, x, y, rot, ...mais };
}

/** From one equipment to another, by these corners. */
export const percurso = (de: Equipamento, para: Equipamento, ...cantos: [number, number][]) => ({
  uid: `${de.uid}_${para.uid}`,
  ancA: de.uid,
  ancB: para.uid,
  pontos: [de, ...cantos.map(([x, y]) => ({ x, y })), para].map(({ x, y }) => ({ x, y })),
});

export const cabo = (...trajeto: Parameters<typeof percurso>): Cabo => ({
  ...percurso(...trajeto),
  tipo: 'utp',
  extra: 3,
});

/** The link to an item of the demo's catalogue, by the beginning of its name. */
export type Produto = (nome: string) => { id_item?: number; produto_nome?: string };
