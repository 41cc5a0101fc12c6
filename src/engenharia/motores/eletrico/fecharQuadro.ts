import { piorEstado } from '@/engenharia/motores/alertas';
import { cargaDoQuadro } from './alimentador';
import type { No } from './arvore';
import { AVISO_CICLO, distribuirFases } from './fases';
import type { Instalacao } from './instalacao';
import { alertasDeProtecao, curtoPresumido, disjuntorGeral, montarModulos, protecoes } from './protecoes';
import type { QuadroResultado } from './resultado';

/** The finished board: phases, protections, devices and grade. All feeders must exist. */
export function fecharQuadro(no: No, inst: Instalacao): QuadroResultado {
  const { quadro, pai, ciclo, alim } = no;
  const { P, S, polos, disjuntor } = cargaDoQuadro(no, inst);
  const distribuicao = distribuirFases(no, polos, inst);
  const geralIn = disjuntorGeral(no, distribuicao, disjuntor, inst);
  const prot = protecoes(no, polos, geralIn, inst);
  const iccPresumida = curtoPresumido(no, inst);
  const alertas = [...quadro.avisosDemanda, ...alertasDeProtecao(no, geralIn, prot, iccPresumida, inst)];
  return {
    ...quadro,
    ...distribuicao,
    pai: pai?.quadro.uid ?? null,
    ...(ciclo && { aviso: AVISO_CICLO }),
    demanda: P,
    demandaS: S,
    alim,
    alertas,
    geralIn,
    prot,
    iccPresumida,
    ...montarModulos(no, polos, geralIn, prot),
    estado: piorEstado([...alertas, ...distribuicao.linhas.flatMap((l) => l.alertas)]),
  };
}
