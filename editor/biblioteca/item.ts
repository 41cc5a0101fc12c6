import type { Equipamento } from '@/engenharia/desenho';
import type { Simbolo } from './simbolos';

/** A kind of equipment that can be placed on the plan. */
export interface Item {
  tipo: string;
  sub?: string;
  nome: string;
  simbolo: Simbolo;
  /** usual height above the floor, cm; "teto" is the ceiling */
  z: number | 'teto';
  /** It is mounted on a wall: its point lies on the wall's face, and its symbol stands in front of it. */
  naParede?: boolean;
  /** What is drawn at its true size: width, depth and height, cm. */
  tamanho?: [largura: number, profundidade: number, altura: number];
  /** Other devices connect to it. */
  hub?: boolean;
  /** Each one placed is named with this and a number. */
  sigla?: string;
  /** what a new one starts with */
  padrao?: Partial<Equipamento>;
}
