import { soma } from '@/engenharia/motores/numeros';
import { correnteDe } from './alimentador';
import { fasesPedidas, type No } from './arvore';
import { dimensionar } from './circuito';
import { fiosDeAlimentacao, type Instalacao, nomeMedicao, pedeTrifasico } from './instalacao';
import type { EntradaServico, QuadroGeral, QuadroResultado } from './resultado';

/** The entrance without a distributor. No feeder has a larger breaker. */
function entradaInterna(nos: readonly No[], P: number, S: number, inst: Instalacao): EntradaServico {
  const { CE, fct, proposta } = inst;
  const fases = proposta || (pedeTrifasico(P, CE) || fasesPedidas(nos) === 3 ? 3 : 2);
  const I = correnteDe(S, fases, CE);
  const disjuntor = Math.max(I, ...nos.map(({ alim }) => alim?.In ?? 0));
  const { In, sec, Ic } = dimensionar(disjuntor, fases === 3 ? 3 : 2, 6, fct, 1, 'B1', 'cobre', CE.isolacao);
  const comCarga = P > 0;
  return {
    brovela: fiosDeAlimentacao(fases),
    I,
    In: comCarga ? In : null,
    sec,
    semDim: !comCarga || In === null || Ic < In,
    criterio: 'interno',
  };
}

function entradaDoPerfil(interna: EntradaServico, { entradaPerfil }: Instalacao): EntradaServico {
  if (!entradaPerfil) return interna;
  const { I, sec } = interna;
  if (entradaPerfil.fora) return { brovela: '—', I, In: null, sec, semDim: true, criterio: 'perfil' };
  const { fases, In, faixa, fonte } = entradaPerfil;
  const ligacao = fases === 1 ? 'F+N' : `${fases}F+N`;
  return { brovela: ligacao, I, In, sec: entradaPerfil.sec, semDim: false, criterio: 'perfil', faixa, fonte };
}

/** The metering board's summary and the service entrance; nothing without a metering board. */
export function quadroGeral(
  nos: readonly No[],
  quadros: readonly QuadroResultado[],
  inst: Instalacao,
): QuadroGeral | null {
  const { medicao, perfil, demandaTotal } = inst;
  if (!medicao) return null;
  const raizes = quadros.filter((q) => q.pai === null);
  const P = perfil ? demandaTotal.P : soma(raizes, (q) => q.demanda);
  const S = perfil ? demandaTotal.S : soma(raizes, (q) => q.demandaS);
  return {
    nome: nomeMedicao(medicao),
    quadros: raizes.map((q) => ({ nome: q.nome, P: q.total, D: q.demanda, alim: q.alim })),
    total: inst.cargaInstalada,
    demanda: P,
    entrada: entradaDoPerfil(entradaInterna(nos, P, S, inst), inst),
  };
}
