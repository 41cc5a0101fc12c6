import { type Estado, piorEstado, ROT_ESTADO } from '@/engenharia/motores/alertas';
import { numero, positivo, soma } from '@/engenharia/motores/numeros';
import type { Perfil } from '@/engenharia/motores/perfis/perfil';
import { PerfisDistribuidora } from '@/engenharia/motores/perfisDistribuidora';
import type { Ambiente, Projeto } from '@/engenharia/motores/projeto';
import { SolarFV } from '@/engenharia/motores/solarFV';
import { alertasGerais, dadosPendentes } from './alertasGerais';
import { alimentador } from './alimentador';
import { demandaDe, fasesPedidas, montarArvore, subarvore } from './arvore';
import { carregarQuadro } from './carregar';
import { fatorDaPonta } from './circuito';
import { config } from './config';
import { fecharQuadro } from './fecharQuadro';
import { notas, regras, regrasSolares } from './fontes';
import { quadroGeral } from './geral';
import type { Instalacao } from './instalacao';
import type { LinhaCircuito, ResultadoEletrico } from './resultado';
import { lerCondutos, reunirCircuitos } from './reunir';
import { LIMITE_QUEDA, type LimiteQueda } from './tabelas';

export const VERSAO = '4.0.0';

function limiteEmVigor(perfil: Perfil | null): Readonly<LimiteQueda> {
  const doPerfil = perfil?.limiteQuedaTotal;
  return doPerfil ? { terminal: doPerfil.pct, total: doPerfil.pct, fonte: doPerfil.fonte } : LIMITE_QUEDA;
}

function contarEstados(linhas: readonly LinhaCircuito[]): Record<Estado, number> {
  const resumo = { valido: 0, estimado: 0, revisar: 0, pendente: 0, invalido: 0 };
  for (const { estado } of linhas) resumo[estado] += 1;
  return resumo;
}

function identificar(perfil: Perfil | null): ResultadoEletrico['perfil'] {
  if (!perfil) return null;
  const { id, nome, revisao, vigencia, fonte } = perfil;
  return { id, nome, revisao, vigencia, fonte };
}

/** Calculates the whole installation of a project. Bad data never throws: it becomes alerts and pending items. */
export function calcular(st: Projeto, amb: Ambiente): ResultadoEletrico {
  const CE = config(st.eletrica);
  const perfil = CE.perfil ? PerfisDistribuidora.obter(CE.perfil) : null;
  const { quadros: desenhados, medicao, semCircuito } = reunirCircuitos(st, amb, CE);
  const fiacao = lerCondutos(st, amb);
  const nos = montarArvore(desenhados.map((q) => carregarQuadro(q, st, fiacao, CE, perfil)));

  const cargaInstalada = soma(nos, (no) => no.quadro.total);
  const demandaTotal = demandaDe(nos, perfil, CE);
  const proposta = numero(CE.fasesEntrada) ?? 0;
  const inst: Instalacao = {
    CE,
    perfil,
    fct: fatorDaPonta(CE.temp, CE.isolacao, false),
    limite: limiteEmVigor(perfil),
    proposta,
    medicao,
    entradaPerfil:
      perfil?.entrada({
        ciW: cargaInstalada,
        sVA: demandaTotal.S,
        fn: CE.fn,
        ff: CE.ff,
        fases: fasesPedidas(nos),
        proposta,
      }) ?? null,
    cargaInstalada,
    demandaTotal,
    condutos: st.andares.flatMap((andar) => andar.condutos ?? []),
    comprimentoConduto: (conduto) => amb.comprimentoConduto(conduto),
  };
  const daPontaAOrigem = nos
    .filter(({ pai }) => !pai)
    .flatMap(subarvore)
    .reverse();
  for (const no of daPontaAOrigem) no.alim = alimentador(no, inst);
  const quadros = nos.map((no) => fecharQuadro(no, inst));
  const geral = quadroGeral(nos, quadros, inst);
  const comSolar = SolarFV.ativo(st);
  const gerais = alertasGerais(nos, geral, semCircuito, comSolar, inst);
  const alertas = [...gerais, ...quadros.flatMap((q) => [...q.alertas, ...q.linhas.flatMap((l) => l.alertas)])];

  const resultado: ResultadoEletrico = {
    quadros,
    geral,
    fn: CE.fn,
    ff: CE.ff,
    temp: CE.temp,
    icc: CE.icc,
    fct: inst.fct,
    isolacao: CE.isolacao,
    estadoGeral: piorEstado(alertas),
    resumo: contarEstados(quadros.flatMap((q) => q.linhas)),
    alertasGerais: gerais,
    semCircuito,
    redePresumida: CE.redePresumida,
    normativo: 'nao_verificado',
    versaoMotor: VERSAO,
    pendencias: dadosPendentes(quadros, inst),
    aterramento: CE.aterramento,
    iccOrigem: positivo(CE.iccOrigem),
    fasesEntrada: proposta || null,
    perfil: identificar(perfil),
    entradaPerfil: inst.entradaPerfil,
    limiteQueda: inst.limite,
    cargaInstalada,
    demandaTotal,
    notasNormativas: notas(perfil),
    regras: regras(perfil, inst.limite, CE.isolacao),
    rotEstado: ROT_ESTADO,
    solar: { ativo: false },
  };
  if (!comSolar) return resultado;
  const solar = SolarFV.calcular(st, resultado);
  if (!solar.ativo) return resultado;
  return {
    ...resultado,
    estadoGeral: piorEstado([...alertas, ...solar.alertas]),
    regras: [...resultado.regras, ...regrasSolares()],
    solar,
  };
}
