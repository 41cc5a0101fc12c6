import type { Entrada, Perfil } from '@/engenharia/motores/perfis/perfil';
import type { Conduto } from '@/engenharia/motores/projeto';
import type { PotenciaDemandada } from './arvore';
import type { Config } from './config';
import type { LimiteQueda } from './tabelas';
import type { PontoQuadro } from './trajeto';

/** What the boards, feeders and entrance of one calculation share. */
export interface Instalacao {
  CE: Config;
  perfil: Perfil | null;
  /** temperature factor of feeders and entrance */
  fct: number;
  limite: Readonly<LimiteQueda>;
  /** phases proposed for the supply; 0 for none */
  proposta: number;
  medicao: PontoQuadro | null;
  entradaPerfil: Entrada | null;
  cargaInstalada: number;
  demandaTotal: PotenciaDemandada;
  condutos: readonly Conduto[];
  comprimentoConduto(conduto: Conduto): number;
}

/**
 * Above 12 kW the supply becomes three-phase when no distributor rules. Where two phases give twice the voltage of one
 * (120/240 V), the network has no third.
 */
export const pedeTrifasico = (demanda: number, { fn, ff }: Config) => demanda > 12_000 && ff < 1.9 * fn;

export const nomeMedicao = (medicao: PontoQuadro) => medicao.e.nome || 'QM1';

/** The wires of a feeder or an entrance. */
export const fiosDeAlimentacao = (fases: number) => (fases === 1 ? 'F+N+T' : `${fases}F+N+T`);
