/*
 * Builds the complete photovoltaic result from the drawn project and the finished electrical
 * result. Equipment is checked first, then strings, MPPT groups, micro-inverters, the consumer
 * unit and the AC circuits are calculated, each step carrying its own alerts. Those alerts are
 * merged into one list, whose worst entry sets the overall state. Pending items are plain texts
 * kept apart, so they do not change that state.
 */
import { type Alerta, alerta, piorEstado } from '@/engenharia/motores/alertas';
import { quadros } from '@/engenharia/motores/eletrico/trajeto';
import { numero, positivo } from '@/engenharia/motores/numeros';
import { PerfisDistribuidora } from '@/engenharia/motores/perfisDistribuidora';
import type { Projeto } from '@/engenharia/motores/projeto';
import { comCabo, dadosDoCabo, lerCabo } from './caboCC';
import { circuitoCA } from './circuitosCA';
import { conferirPotencia, dadosDoConsumidor, lerConsumidor } from './consumidor';
import { conferirInversores, conferirLigacoes, conferirModulos } from './equipamentos';
import { estimarGeracao } from './geracao';
import { listarMateriais } from './materiais';
import { calcularMicros, microsAusentes } from './micros';
import type { BaseEletrica, GrupoMppt, ResultadoSolar } from './resultado';
import { agruparMppts, calcularStrings } from './strings';
import { ativo, lerUsina, type Usina } from './usina';

function temperaturasPendentes({ tMin, tMax }: Usina): Alerta[] {
  return [
    ...(tMin === null ? [alerta('pendente', 'Informe a temperatura mínima do local')] : []),
    ...(tMax === null ? [alerta('pendente', 'Informe a temperatura máxima do local')] : []),
  ];
}

function listarPendencias({ ajustes, inversores }: Usina, mppts: readonly GrupoMppt[], aterramento: string): string[] {
  // One text per drawn inverter whose model has no registration, so two inverters of the same
  // model give the text twice. Inverters without a model are skipped here.
  const semRegistro = inversores.flatMap(({ modelo }) =>
    modelo && !modelo.inmetro ? [`Registro Inmetro do inversor ${modelo.modelo || modelo.id} não informado`] : [],
  );
  // Parallel strings are listed from the third one on the same MPPT: two give no item, three do.
  // The other items appear while their field is empty.
  return [
    ...mppts
      .filter((g) => g.strings.length > 2)
      .map(
        (g) =>
          `${g.nomeInv}, MPPT ${g.mppt}: mais de duas strings em paralelo: confira a proteção de sobrecorrente de cada string na NBR 16690`,
      ),
    ...(ajustes.seccionadorCC
      ? []
      : ['Seccionamento CC: informe se é integrado ao inversor ou externo e confira na NBR 16690']),
    ...(ajustes.dpsCC ? [] : ['DPS do lado CC a definir e conferir']),
    ...(ajustes.dpsCA ? [] : ['DPS do lado CA a definir e conferir']),
    ...(aterramento ? [] : ['Aterramento das estruturas e tipo da instalação a informar']),
    ...semRegistro,
    ...(ajustes.situacaoImg ? [] : ['Planta de situação sem imagem de satélite anexada']),
  ];
}

/** Calculates the photovoltaic generation of a project, on top of its electrical result. */
export function calcular(st: Projeto, el: BaseEletrica): ResultadoSolar | { ativo: false } {
  // Callers must test `ativo` before reading any other field, since an inactive project returns
  // nothing else.
  if (!ativo(st)) return { ativo: false };
  const usina = lerUsina(st);
  const { ajustes, inversores, tMin, tMax } = usina;
  const modulos = conferirModulos(usina);
  const { kWp, porModelo } = modulos;
  const { kWCA, alertas: alertasInversores } = conferirInversores(usina);

  const cabo = lerCabo(ajustes);
  // The cable is applied before grouping, so the MPPT groups are built from strings that already
  // hold drop, design current and cable alerts.
  const strings = calcularStrings(usina).map((s) => comCabo(s, cabo));
  const mppts = agruparMppts(strings, usina);
  const micros = calcularMicros(usina);
  const dadosUc = ajustes.uc ?? {};
  const uc = lerConsumidor(dadosUc, el);
  // Metering boards are left out, so an inverter's estimated AC length runs to a distribution
  // board.
  const distribuicao = quadros(st).filter(({ e }) => e.sub !== 'medicao');
  const ca = inversores.map((i) => circuitoCA(i, distribuicao, uc.fases, el));

  // The electrical result only supplies the profile's id, and the rules are looked up again here.
  // An unknown id or a profile without generation rules ends as a null classification, which
  // becomes a pending alert below.
  const gd = el.perfil ? PerfisDistribuidora.obter(el.perfil.id)?.gd : undefined;
  const enquadramento = gd?.enquadrar(kWCA) ?? null;
  const { geracao, alertas: alertasGeracao } = estimarGeracao(kWp, ajustes);
  // Cable data is requested only when there are strings, so a project with micro-inverters alone
  // is not asked for it. A classification within scope adds no alert, and one out of scope adds
  // its own text. Alerts tied to one string, group, micro-inverter or circuit come last.
  const alertas = [
    ...temperaturasPendentes(usina),
    ...modulos.alertas,
    ...alertasInversores,
    ...conferirLigacoes(usina),
    ...microsAusentes(usina),
    ...dadosDoConsumidor(uc),
    ...(strings.length > 0 ? dadosDoCabo(cabo) : []),
    ...(enquadramento
      ? enquadramento.foraDoEscopo
        ? [alerta('pendente', enquadramento.texto)]
        : []
      : [alerta('pendente', 'Escolha uma distribuidora com regras de geração distribuída')]),
    ...conferirPotencia(kWCA, uc),
    ...alertasGeracao,
    ...[strings, mppts, micros, ca].flatMap((lista) => lista.flatMap((item) => item.alertas)),
  ];

  // `razao` is DC peak power over AC power, for example 6.6 kWp / 5 kW = 1.32, and is null when
  // either is zero. `inversores` holds the models listed in the settings, while
  // `inversoresDesenhados` holds the units placed on the plan.
  return {
    ativo: true,
    estado: piorEstado(alertas),
    alertas,
    pendencias: listarPendencias(usina, mppts, el.aterramento),
    modulosQtd: usina.placas.length,
    porModelo,
    kWp,
    kWCA,
    razao: kWp && kWCA ? kWp / kWCA : null,
    strings,
    mppts,
    micros,
    ca,
    cabo,
    geracao,
    protecoes: {
      dsvExigido: false,
      dsvTexto: 'Com inversor: DSV não exigido pela ND 5.30, Tabela 1. Proteções no próprio inversor certificado.',
      seccionadorCC: ajustes.seccionadorCC ?? '',
      dpsCC: ajustes.dpsCC ?? '',
      dpsCA: ajustes.dpsCA ?? '',
    },
    enquadramento,
    uc,
    tMin,
    tMax,
    modulos: ajustes.modulos ?? [],
    inversores: ajustes.inversores ?? [],
    materiais: listarMateriais(ca, strings, cabo.sec),
    situacaoImg: ajustes.situacaoImg ?? '',
    dadosUc,
    consumoMedio: positivo(ajustes.consumoMedio),
    inclinacao: numero(ajustes.inclinacao),
    orientacao: ajustes.orientacao ?? '',
    estrutura: ajustes.estrutura ?? '',
    inversoresDesenhados: inversores.map(({ e, uid }) => ({ uid, nome: e.nome ?? '', id: e.inversorId ?? '' })),
  };
}
