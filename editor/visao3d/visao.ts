/** How the 3D view shows the drawing: choices of this visit, never a part of the drawing. */
import type { ModeloRef } from '../maquete/pecas';

export const MODOS = { sombreado: 'Sombreado', arestas: 'Sombreado com arestas', arame: 'Arame' };
export const FILTROS = {
  geral: 'Visão geral',
  raiox: 'Raio-X',
  equip: 'Só equipamentos',
  cabos: 'Só cabeamento',
  cliente: 'Modo cliente',
};
export const VISTAS = {
  livre: 'Personalizada',
  iso: 'Isométrica',
  topo: 'Topo',
  frente: 'Frente',
  tras: 'Trás',
  esquerda: 'Esquerda',
  direita: 'Direita',
};
export const FERRAMENTAS = { explorar: 'Explorar', distancia: 'Medir distância', area: 'Área da face' };
export const EIXOS = { x: 'X', y: 'Altura', z: 'Y da planta' };

export interface Visao {
  modo: keyof typeof MODOS;
  filtro: keyof typeof FILTROS;
  vista: keyof typeof VISTAS;
  corte: boolean;
  eixo: keyof typeof EIXOS;
  percentual: number;
  inverter: boolean;
  /** roofs and ceilings */
  telhado: boolean;
  comodos: boolean;
  grade: boolean;
  andaresOcultos: string[];
  /** Without the real sun, a light that shows the house well. */
  sol: boolean;
  latitude: number;
  mes: number;
  hora: number;
}

export const visaoInicial = (): Visao => ({
  modo: 'arestas',
  filtro: 'geral',
  vista: 'iso',
  corte: false,
  eixo: 'x',
  percentual: 50,
  inverter: false,
  telhado: true,
  comodos: false,
  grade: true,
  andaresOcultos: [],
  sol: false,
  latitude: -23.5,
  mes: new Date().getMonth() + 1,
  hora: 10,
});

export type Presenca = 'solida' | 'fantasma' | 'ausente';

/** What the filter makes of an element. A ghost is seen through, and a finger passes it. */
export function presencaDe({ filtro, telhado }: Visao, kind: ModeloRef['kind'], movel: boolean): Presenca {
  if (!telhado && (kind === 'telhado' || kind === 'forro')) return 'ausente';
  if (kind === 'cabo' || kind === 'conduto') return filtro === 'cliente' || filtro === 'equip' ? 'ausente' : 'solida';
  if (filtro === 'geral' || filtro === 'cliente') return 'solida';
  if (kind === 'equip' && !movel) return filtro === 'cabos' ? 'fantasma' : 'solida';
  // The floors stay, as something to find one's way by.
  return filtro === 'raiox' || kind === 'laje' || kind === 'comodo' ? 'fantasma' : 'ausente';
}
