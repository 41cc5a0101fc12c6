/** How the drawing is shown and how a finger snaps: choices of this visit, never a part of the drawing. */
import { emitir } from './eventos';

export const CAMADAS = {
  arquitetura: 'Paredes e aberturas',
  comodos: 'Cômodos',
  estrutura: 'Escadas, bancadas e eixos',
  cobertura: 'Telhados e forros',
  moveis: 'Móveis',
  eletrica: 'Elétrica',
  cftv: 'CFTV, alarme e rede',
  cabos: 'Cabos',
  condutos: 'Eletrodutos',
  anotacoes: 'Cotas e textos',
};
export type Camada = keyof typeof CAMADAS;

export const exibicao = {
  ocultas: new Set<Camada>(),
  travadas: new Set<Camada>(),
  cones: true,
  noite: false,
  pontosCegos: false,
  grade: true,
  andarDeBaixo: true,
};

export function mudarExibicao(mudanca: Partial<typeof exibicao>) {
  Object.assign(exibicao, mudanca);
  emitir('exibicao');
}

export const precisao = {
  /** cm; 0 is free */
  passo: 5,
  /** degrees; 0 is free */
  angulo: 45,
  pontas: true,
  alinhar: true,
  /** Sockets, cameras and furniture turn their back to the nearest wall. */
  encostar: true,
};
