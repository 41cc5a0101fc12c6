import { type Estado, piorEstado, ROT_ESTADO } from '@/engenharia/motores/alertas';
import { numero, positivo, soma } from '@/engenharia/motores/numeros';
import type { Perfil } from '@/engenharia/motores/perfis/perfil';
import { PerfisDistribuidora } from '@/engenharia/motores/perfisDistribuidora';
import type { Ambiente, Projeto } from '@/engenharia/motores/projeto';
import type { BaseEletrica, ResultadoSolar } from '@/engenharia/motores/solar/resultado';
import { SolarFV } from '@/engenharia/motores/solarFV';
import { alertasGerais, dadosPendentes } from './alertasGerais';
import { alimentador, fasesPara } from './alimentador';
import { demandaDe, fasesPedidas, montarArvore, type No, subarvore } from './arvore';
import { carregarQuadro } from './carregar';
import { fatorDaPonta } from './circuito';
import { config } from './config';
import { ligarQuadros } from './fases';
import { fecharQuadro } from './fecharQuadro';
import { notas, regras, regrasSolares } from './fontes';
import { quadroGeral } from './geral';
import type { Instalacao } from './instalacao';
import type { LinhaCircuito, ResultadoEletrico } from './resultado';
import { lerCondutos, maisPerto, reunirCircuitos } from './reunir';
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

/** Puts each inverter behind the board that is nearest to it. */
function ligarInversores(nos: readonly No[], st: Projeto, { ca }: ResultadoSolar) {
  const lista = nos.map(({ quadro }) => quadro);
  for (const [andar, piso] of st.andares.entries()) {
    for (const e of piso.equipamentos ?? []) {
      const circuito = ca.find(({ uid, semDim }) => uid === e.uid && semDim === false);
      if (circuito) nos[lista.indexOf(maisPerto(lista, e, andar))]?.geracao.push(circuito);
    }
  }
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
  const base: BaseEletrica = {
    fn: CE.fn,
    ff: CE.ff,
    temp: CE.temp,
    isolacao: CE.isolacao,
    fasesEntrada: proposta || null,
    perfil: identificar(perfil),
    entradaPerfil: inst.entradaPerfil,
    aterramento: CE.aterramento,
    limiteQueda: inst.limite,
  };
  const solar = SolarFV.calcular(st, base);
  if (solar.ativo) ligarInversores(nos, st, solar);
  for (const no of nos) no.polos = fasesPara(subarvore(no), inst);
  ligarQuadros(nos, fasesPara(nos, inst));
  const daPontaAOrigem = nos
    .filter(({ pai }) => !pai)
    .flatMap(subarvore)
    .reverse();
  for (const no of daPontaAOrigem) no.alim = alimentador(no, inst);
  const quadros = nos.map((no) => fecharQuadro(no, inst));
  const geral = quadroGeral(nos, quadros, inst);
  const gerais = alertasGerais(nos, geral, semCircuito, solar.ativo, inst);
  const alertas = [
    ...gerais,
    ...quadros.flatMap((q) => [...q.alertas, ...q.linhas.flatMap((l) => l.alertas)]),
    ...(solar.ativo ? solar.alertas : []),
  ];

  return {
    ...base,
    quadros,
    geral,
    icc: CE.icc,
    fct: inst.fct,
    estadoGeral: piorEstado(alertas),
    resumo: contarEstados(quadros.flatMap((q) => q.linhas)),
    alertasGerais: gerais,
    semCircuito,
    redePresumida: CE.redePresumida,
    normativo: 'nao_verificado',
    versaoMotor: VERSAO,
    pendencias: dadosPendentes(quadros, inst),
    iccOrigem: positivo(CE.iccOrigem),
    cargaInstalada,
    demandaTotal,
    notasNormativas: notas(perfil),
    regras: [...regras(perfil, inst.limite, CE.isolacao), ...(solar.ativo ? regrasSolares() : [])],
    rotEstado: ROT_ESTADO,
    solar,
  };
}
