/*
 * Chooses the service-entrance range from the network voltage, the installed load, the probable
 * demand and the phases needed. `entrada` converts to kW and kVA and hands the case to one helper
 * per network, or to `faixaProposta` when the designer fixed the phases. The helpers return an
 * `Escolha` and push alerts into the list that `entrada` created, which goes out with the answer.
 * A choice without a range becomes an answer marked `fora`.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { fixo } from '@/engenharia/motores/numeros';
import { congelar } from '@/engenharia/motores/tabelas';
import type { Entrada, FaixaEntrada, PedidoEntrada } from './perfil';

const TERRA_T1 = { condutor: 10, hastes: 1, pe: 16 };

/** 127/220 V by installed load, kW. */
const A1: FaixaEntrada = { faixa: 'A1', tipo: 'A', ate: 8, fios: 2, fases: 1, In: 63, sec: '16', terra: TERRA_T1 };
const B1: FaixaEntrada = { faixa: 'B1', tipo: 'B', ate: 16, fios: 3, fases: 2, In: 63, sec: '16', terra: TERRA_T1 };
const T1 = congelar([A1, B1]);

/** 127/220 V by probable demand, kVA. */
const trifasica = { tipo: 'C', fios: 4, fases: 3 };
/**
 * Has its own name because `faixa127` also returns it directly, when a circuit needs three phases.
 */
const C1: FaixaEntrada = {
  ...trifasica,
  faixa: 'C1',
  ate: 24,
  In: 63,
  sec: '16',
  terra: { condutor: 10, hastes: 2, pe: 16 },
};
const T2: readonly FaixaEntrada[] = congelar([
  C1,
  { ...trifasica, faixa: 'C2', ate: 30.5, In: 80, sec: '25' },
  { ...trifasica, faixa: 'C3', ate: 38.1, In: 100, sec: '35' },
  { ...trifasica, faixa: 'C4', ate: 47.6, In: 125, sec: '50' },
  { ...trifasica, faixa: 'C5', ate: 57.1, In: 150, sec: '70' },
  { ...trifasica, faixa: 'C6', ate: 75, In: 200, sec: '95' },
]);

/** 120/240 V by installed load, kW. */
const G1: FaixaEntrada = { faixa: 'G1', tipo: 'G', ate: 7.6, fios: 2, fases: 1, In: 63, sec: '16', terra: TERRA_T1 };
const H1: FaixaEntrada = { faixa: 'H1', tipo: 'H', ate: 15.1, fios: 3, fases: 2, In: 63, sec: '16' };
const T3CI = congelar([G1, H1]);

/** 120/240 V by probable demand, kVA. */
const bifasica = { tipo: 'H', fios: 3, fases: 2 };
/**
 * Kept apart from `T3CI` because its limits are kVA of demand and those are kW of load; one search
 * over both would mix units.
 */
const T3D: readonly FaixaEntrada[] = congelar([
  { ...bifasica, faixa: 'H2', ate: 24, In: 100, sec: '35' },
  { ...bifasica, faixa: 'H3', ate: 30, In: 125, sec: '50' },
  { ...bifasica, faixa: 'H4', ate: 36, In: 150, sec: '70' },
  { ...bifasica, faixa: 'H5', ate: 50, In: 200, sec: '95' },
]);

/**
 * Takes the first row that fits, so tables must stay in ascending order of `ate`. Limits are
 * inclusive: in `T1`, 8 kW is still A1 and 8.1 kW is B1. Above the last limit there is no row.
 */
const naTabela = (tabela: readonly FaixaEntrada[], valor: number) => tabela.find((f) => valor <= f.ate);

/** Above this installed load the supply is no longer one of the standard ranges. */
const LIMITE_KW = 75;

interface Carga {
  /** installed load, kW */
  ci: number;
  /** probable demand, kVA */
  kva: number | null;
}

/** Without `faixa`, the load is outside the ranges of `tabela`. */
interface Escolha {
  faixa?: FaixaEntrada;
  tabela: string;
  porDemanda?: boolean;
  proposta?: true;
}

/**
 * The reason travels in `tabela`, which `entrada` quotes in its pending alert.
 */
const faltaDemanda = (tabela: string): Escolha => ({ tabela: `${tabela}: falta a demanda provável` });

/** The proposed range stands: what does not fit becomes an error, not a higher range. */
function faixaProposta({ ci, kva }: Carga, proposta: number, avisos: Alerta[]): Escolha {
  if (proposta === 3) {
    if (kva === null) return faltaDemanda('Tabela 2');
    const faixa = ci <= LIMITE_KW ? naTabela(T2, kva) : undefined;
    return { faixa, tabela: 'Tabela 2', porDemanda: true, proposta: true };
  }
  const faixa = proposta === 1 ? A1 : B1;
  // The range is returned even so: one proposed phase with 10 kW gives A1 plus an "invalido"
  // alert.
  if (ci > faixa.ate) {
    const limite = `faixa ${faixa.faixa}, vai até ${faixa.ate} kW e a carga instalada é ${fixo(ci, 1)} kW`;
    avisos.push(alerta('invalido', `Alimentação proposta de ${proposta} fase(s), ${limite}`));
  }
  return { faixa, tabela: 'Tabela 1', porDemanda: false, proposta: true };
}

function faixa127({ ci, kva }: Carga, fases: number, avisos: Alerta[]): Escolha {
  const faixa = naTabela(T1, ci);
  if (!faixa) {
    // Tested before the 75 kW limit, so a larger load without a demand is reported as lacking the
    // demand.
    if (kva === null) return faltaDemanda('Tabela 2');
    if (ci > LIMITE_KW) return { tabela: 'Tabela 4', porDemanda: true };
    // Here the demand decides, not the load: 20 kW installed with 26 kVA gives C2.
    return { faixa: naTabela(T2, kva), tabela: 'Tabela 2', porDemanda: true };
  }
  if (fases <= faixa.fases) return { faixa, tabela: 'Tabela 1', porDemanda: false };
  const elevada = `Faixa ${faixa.faixa} elevada para`;
  // Two phases exceed the range found only when it is A1, so B1 is the next step.
  if (fases === 2) {
    avisos.push(alerta('estimado', `${elevada} B1: há circuito que pede 2 fases`));
    return { faixa: B1, tabela: 'Tabela 1', porDemanda: false };
  }
  avisos.push(alerta('estimado', `${elevada} C1: há circuito que pede 3 fases. Confira a Tabela 6 para motores`));
  return { faixa: C1, tabela: 'Tabela 2', porDemanda: false };
}

function faixa120({ ci, kva }: Carga, fases: number, avisos: Alerta[]): Escolha {
  const tabela = 'Tabela 3';
  const faixa = naTabela(T3CI, ci);
  if (!faixa) return kva === null ? faltaDemanda(tabela) : { faixa: naTabela(T3D, kva), tabela, porDemanda: true };
  if (fases <= faixa.fases) return { faixa, tabela, porDemanda: false };
  // Only G1 can reach this point: H1 already has two phases and `entrada` never asks for more than
  // two.
  avisos.push(alerta('estimado', `Faixa ${faixa.faixa} elevada para H1: há circuito que pede 2 fases`));
  return { faixa: H1, tabela, porDemanda: false };
}

/** The service-entrance range of an installation, or why there is none. */
export function entrada({ ciW, sVA, fn, ff, fases = 1, proposta = 0 }: PedidoEntrada): Entrada {
  // A demand of 0 stays a known value; only a missing one becomes null.
  const carga = { ci: ciW / 1000, kva: typeof sVA === 'number' ? sVA / 1000 : null };
  const avisos: Alerta[] = [];
  const fora = { fora: true, In: null, sec: null } as const;
  let pedidas = fases;
  let escolha: Escolha;
  if (fn === 127 && ff === 220) {
    escolha = proposta ? faixaProposta(carga, proposta, avisos) : faixa127(carga, fases, avisos);
  } else if (fn === 120 && ff === 240) {
    if (fases > 2) {
      avisos.push(alerta('invalido', 'Rede 120/240 V não entrega 3 fases: revise os circuitos trifásicos'));
      // Lowered so that a range can still be chosen; the alert keeps the conflict visible.
      pedidas = 2;
    }
    escolha = faixa120(carga, pedidas, avisos);
  } else {
    const texto = `A rede ${fn}/${ff} V não está nas Tabelas 1 a 3 da ND 5.1: entrada não calculada pelo perfil`;
    return { ...fora, fases: null, tabela: '', avisos: [alerta('pendente', texto)] };
  }
  // `criterio` holds `porDemanda` and `proposta` only when the helper set them, so absent keys
  // stay absent in the answer.
  const { faixa, tabela, ...criterio } = escolha;
  if (faixa) return { ...faixa, tabela, avisos, fonte: `ND 5.1 ${tabela}, revisão MAR/2026`, ...criterio };
  avisos.push(alerta('pendente', `Entrada fora das faixas implementadas do perfil (${tabela}): consulte a ND 5.1`));
  return { ...fora, fases: pedidas, tabela, avisos, ...criterio };
}
