import { somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { horaMin } from '@/core/horas';
import { type AgendaConfig, lerAgendaConfig } from '@/negocio/agenda/configuracao';
import { duracaoPadrao, feriadoDoDia, jornadaDe, minutosDeAlmoco, minutosDoDia } from '@/negocio/agenda/expediente';
import {
  deFolga,
  type Folga,
  lerFolgas,
  lerMarcados,
  lerTecnicos,
  type Marcado,
  pessoasDe,
  type Tecnico,
  tentarLer,
} from '@/negocio/agenda/ocupacao';
import { duracaoCurta } from '@/ui/textos/duracoes';

// How full a day is. These are estimates, in minutes: travel and the preparing of material are not counted.

export type Nivel = 'livre' | 'quase' | 'lotado' | 'fechado';

export const CAP_CORES: Readonly<Record<Nivel, { barra: string; texto: string }>> = {
  livre: { barra: '#00B7C2', texto: '#64748b' },
  quase: { barra: '#f59e0b', texto: '#b45309' },
  lotado: { barra: '#475569', texto: '#334155' },
  fechado: { barra: '#cbd5e1', texto: '#94a3b8' },
};

type Medida = { capacidade: number; ocupado: number; livre: number; nivel: Nivel };

export type CapacidadeDia = Medida & {
  data: string;
  pct: number;
  manhaLivre: number;
  tardeLivre: number;
  feriado: string | null;
  /** The whole company is off. */
  folga: boolean;
  rotulo: string;
  rotuloCurto: string;
  estimada: true;
  /** What the estimate leaves out. */
  lacunas: string[];
};

export type CapacidadeTecnico = Medida & { nome: string; medidor: string };

function parteOcupada(capacidade: number, ocupado: number) {
  if (capacidade > 0) return (100 * ocupado) / capacidade;
  return ocupado > 0 ? 100 : 0;
}

function nivelDe(capacidade: number, pct: number): Nivel {
  if (capacidade <= 0) return 'fechado';
  if (pct >= 100) return 'lotado';
  return pct >= 80 ? 'quase' : 'livre';
}

export function rotular(
  capacidade: number,
  livre: number,
  manhaLivre: number,
  tardeLivre: number,
  feriado: string | null,
  folga: boolean,
  ocupado: number,
): [longo: string, curto: string] {
  const excecao = folga ? 'Sem trabalho' : feriado || (capacidade <= 0 && 'Fora do expediente');
  if (excecao) {
    const marcadas = `${duracaoCurta(ocupado)} marcada${ocupado > 60 ? 's' : ''}`;
    return ocupado > 0 ? [`${excecao} · ${marcadas}`, marcadas] : [excecao, excecao];
  }
  let rotulo = `${duracaoCurta(livre)} livres`;
  if (livre <= 0) rotulo = 'Lotado';
  else if (manhaLivre <= 0 && tardeLivre > 0) rotulo = 'Só à tarde';
  else if (tardeLivre <= 0 && manhaLivre > 0) rotulo = 'Só de manhã';
  return [rotulo, rotulo];
}

const somar = (config: AgendaConfig, marcados: readonly Marcado[]) =>
  marcados.reduce((soma, { duracao }) => soma + (duracao || duracaoPadrao(config)), 0);

/** How much of the company's day lies before lunch, from 0 to 1. */
function parteDaManha(config: AgendaConfig) {
  const [inicio, fim] = jornadaDe(config);
  const almoco = horaMin(config.almoco_inicio);
  const manha = almoco ? almoco - inicio : (fim - inicio) / 2;
  return Math.min(1, Math.max(0, manha / Math.max(1, fim - inicio - minutosDeAlmoco(config))));
}

const MEIO_DIA = 12 * 60;

/** @param equipe The technicians whose days add up; none where the company works as one. */
function estimarDia(
  config: AgendaConfig,
  data: string,
  equipe: readonly Tecnico[],
  folgas: readonly Folga[],
  marcados: readonly Marcado[],
): CapacidadeDia {
  const folga = deFolga(folgas);
  const presentes = equipe.length > 0 ? equipe.filter(({ id }) => !deFolga(folgas, id)) : [null];
  let capacidade = 0;
  if (!folga) for (const tecnico of presentes) capacidade += minutosDoDia(config, data, tecnico);

  const corte = horaMin(config.almoco_inicio) || MEIO_DIA;
  const deManha = marcados.filter(({ inicio }) => horaMin(inicio || config.hora_dia_inteiro) < corte);
  const ocupado = somar(config, marcados);
  const manhaOcupada = somar(config, deManha);
  const manha = Math.round(capacidade * parteDaManha(config));
  const livre = Math.max(0, capacidade - ocupado);
  const manhaLivre = Math.max(0, manha - manhaOcupada);
  const tardeLivre = Math.max(0, capacidade - manha - (ocupado - manhaOcupada));
  const pct = Math.min(100, Math.round(parteOcupada(capacidade, ocupado)));

  const feriado = feriadoDoDia(config, data);
  const [longo, curto] = rotular(capacidade, livre, manhaLivre, tardeLivre, feriado, folga, ocupado);
  const semDuracao = marcados.filter(({ duracao }) => !duracao).length;
  return {
    data,
    capacidade,
    ocupado,
    livre,
    pct,
    manhaLivre,
    tardeLivre,
    feriado,
    folga,
    nivel: nivelDe(capacidade, pct),
    rotulo: `Estimativa · ${longo}`,
    rotuloCurto: `~ ${curto}${equipe.length > 1 && curto.endsWith('livres') ? ' na equipe' : ''}`,
    estimada: true,
    lacunas: [
      'Deslocamentos e separação de material não descontados',
      ...(semDuracao ? [`${semDuracao} visita(s) com duração pelo padrão da agenda`] : []),
    ],
  };
}

/** Every civil day from `de` to `ate`, for everybody or for the work that one technician leads. */
export async function capacidadePorDia(bd: Banco, de: string, ate: string, tecnicoId?: number | null) {
  const config = await lerAgendaConfig(bd);
  const conta = (id: number | null) => !tecnicoId || id === tecnicoId;
  const equipe = config.modo_equipe === 'independente' ? (await lerTecnicos(bd)).filter(({ id }) => conta(id)) : [];
  const folgas = await lerFolgas(bd, de, ate);
  const marcados = await lerMarcados(bd, de, ate);
  const porDia: Record<string, CapacidadeDia | undefined> = {};
  for (let dia = de; dia <= ate; dia = somarDias(dia, 1)) {
    const seus = marcados(dia).filter(({ tecnico_id }) => conta(tecnico_id));
    porDia[dia] = estimarDia(config, dia, equipe, folgas(dia), seus);
  }
  return porDia;
}

/** One day by technician; under 0, the work that has nobody. */
export async function capacidadePorTecnico(bd: Banco, dia: string) {
  const config = await lerAgendaConfig(bd);
  const folgas = (await lerFolgas(bd, dia))(dia);
  const marcados = (await lerMarcados(bd, dia))(dia);
  const ocupadoDe = (id: number) =>
    somar(
      config,
      marcados.filter((marcado) => pessoasDe(marcado).includes(id)),
    );
  const porTecnico: Record<number, CapacidadeTecnico | undefined> = {};
  for (const tecnico of await lerTecnicos(bd)) {
    const capacidade = deFolga(folgas, tecnico.id) ? 0 : minutosDoDia(config, dia, tecnico);
    const ocupado = ocupadoDe(tecnico.id);
    porTecnico[tecnico.id] = {
      nome: tecnico.nome,
      capacidade,
      ocupado,
      livre: Math.max(0, capacidade - ocupado),
      medidor: `Estimativa · ${duracaoCurta(ocupado)} / ${duracaoCurta(capacidade)}`,
      nivel: nivelDe(capacidade, parteOcupada(capacidade, ocupado)),
    };
  }
  const ocupado = ocupadoDe(0);
  const medidor = `${duracaoCurta(ocupado)} sem dono`;
  if (ocupado > 0) porTecnico[0] = { nome: 'Sem técnico', capacidade: 0, ocupado, livre: 0, medidor, nivel: 'quase' };
  return porTecnico;
}

/** Whether there is anybody to choose between. */
export async function mostraEquipe(bd: Banco): Promise<boolean> {
  if ((await lerAgendaConfig(bd)).modo_equipe === 'sozinho') return false;
  const ativos = await tentarLer(
    bd,
    'SELECT 1 FROM tecnicos WHERE coalesce(ativo, 1) = 1 AND coalesce(_deleted, 0) = 0',
  );
  return ativos.length > 1;
}

/** Whether the month's calendar marks the day. */
export const capMostra = (dia: CapacidadeDia | null | undefined) =>
  Boolean(dia && (dia.nivel === 'lotado' || dia.feriado || dia.folga || dia.ocupado > 0));
