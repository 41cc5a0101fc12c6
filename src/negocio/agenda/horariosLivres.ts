import { diaCivilISO, meioDia, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { minutosEntre } from '@/core/distancias';
import { comoHora, horaMin, type Intervalo, seCruzam } from '@/core/horas';
import { diaEMes, MESES } from '@/ui/textos/formatos';
import { type AgendaConfig, lerAgendaConfig } from './configuracao';
import { lerConflitosDoDia } from './conflito';
import {
  caiNoAlmoco,
  duracaoPadrao,
  feriadoDoDia,
  jornadaDe,
  minutosDeAlmoco,
  minutosDoDia,
  tetoDoDia,
} from './expediente';
import {
  COLUNAS_DO_TECNICO,
  deFolga,
  folgaDe,
  lerFolgas,
  lerMarcados,
  lerTecnicos,
  type Marcado,
  pessoasDe,
  type Tecnico,
  tentarLer,
  textoDaFolga,
} from './ocupacao';
import { type ItemDaAgenda, reservaHorario } from './reserva';

// When work can be booked, and what is wrong with a time that somebody picked.

const PASSO = 30;
const MINIMO = 15;
const DIAS_A_FRENTE = 60;

export const DIAS_DA_SEMANA = [
  'domingo',
  'segunda-feira',
  'terça-feira',
  'quarta-feira',
  'quinta-feira',
  'sexta-feira',
  'sábado',
] as const;

type Minutos = number | null | undefined;
type Id = number | null | undefined;
type Lugar = { lat: number; lng: number };

export type SugestaoHorario = {
  data: string;
  hora: string;
  fim: string;
  /** Null where the company works as one. */
  tecnicoId: number | null;
  tecnicoNome: string | null;
  diaLabel: string;
  motivo: string;
  /** What the suggestion leaves out of account. */
  lacunas: string[];
  deslocamentoEstimado: boolean;
  duracaoEstimada: boolean;
};

export type AvisoData = {
  tipo: 'folga' | 'folga_tecnico' | 'feriado' | 'fora_dia' | 'fora_hora' | 'almoco' | 'ponte';
  texto: string;
};

/** Half an hour. `titulo` is what is in the way of work that begins here; `fora`, that it leaves the working time. */
export type SlotDia = { hora: string; livre: boolean; titulo: string | null; fora: boolean };

/** "Hoje", "Amanhã", "Qua, 17 de dez". */
export function diaLabel(data: Date): string {
  const dia = diaCivilISO(data);
  const hoje = diaCivilISO();
  if (dia === hoje) return 'Hoje';
  if (dia === somarDias(hoje, 1)) return 'Amanhã';
  const nome = DIAS_DA_SEMANA[data.getDay()] ?? '';
  return `${nome.charAt(0).toUpperCase()}${nome.slice(1, 3)}, ${data.getDate()} de ${MESES[data.getMonth()]?.slice(0, 3)}`;
}

const duracaoDe = (config: AgendaConfig, minutos: Minutos) => Math.max(MINIMO, minutos || duracaoPadrao(config));

function ocupa(config: AgendaConfig, { inicio, fim, duracao }: Marcado): Intervalo {
  const de = horaMin(inicio || config.hora_dia_inteiro);
  return [de, Math.max(de + MINIMO, fim ? horaMin(fim) : de + (duracao || duracaoPadrao(config)))];
}

/** The times that are taken, with the way to and from the destination, and what is not known of them. */
function ocupacoes(config: AgendaConfig, marcados: readonly Marcado[], destino: Lugar | null | undefined) {
  const lacunas = new Set<string>();
  let comViagem = false;
  const intervalos = marcados.map((marcado): Intervalo => {
    const { latitude, longitude } = marcado;
    const temLugar = typeof latitude === 'number' && typeof longitude === 'number';
    const viagem = destino && temLugar ? minutosEntre(latitude, longitude, destino.lat, destino.lng) : 0;
    comViagem ||= viagem > 0;
    if (destino && !temLugar) lacunas.add('Atendimento existente sem coordenadas: verificar deslocamento');
    if (!marcado.duracao && !marcado.fim) lacunas.add('Atendimento existente com duração estimada');
    const [de, ate] = ocupa(config, marcado);
    return [de - viagem, ate + viagem];
  });
  return { intervalos, lacunas: [...lacunas], comViagem };
}

/** The last minute of a day at which no work can begin any more: that of now, where the day is today. */
function minutoPassado(dia: string): number {
  const agora = new Date();
  return dia === diaCivilISO(agora) ? agora.getHours() * 60 + agora.getMinutes() : -1;
}

/** The first start of a day at which all these people are at work and free. */
function primeiroLivre(
  config: AgendaConfig,
  dia: string,
  pessoas: readonly (Tecnico | null)[],
  duracao: number,
  ocupados: readonly Intervalo[],
): number | undefined {
  const jornadas = pessoas.map((pessoa) => jornadaDe(config, pessoa));
  const inicio = Math.max(...jornadas.map(([de]) => de));
  const fim = Math.min(...jornadas.map(([, ate]) => ate), inicio + tetoDoDia(config) + minutosDeAlmoco(config));
  const passado = minutoPassado(dia);
  for (let t = inicio; t + duracao <= fim; t += PASSO) {
    const trabalho: Intervalo = [t, t + duracao];
    if (t > passado && !caiNoAlmoco(config, trabalho) && !ocupados.some((outro) => seCruzam(trabalho, outro))) return t;
  }
  return undefined;
}

/** The next free starts for a job: one per day and, where people work on their own, per technician. */
export async function proximosHorarios(
  bd: Banco,
  minutos?: Minutos,
  tecnicoId?: Id,
  desde?: string | null,
  quantos = 6,
  destino?: Lugar | null,
  auxiliares: readonly number[] = [],
): Promise<SugestaoHorario[]> {
  const config = await lerAgendaConfig(bd);
  const duracao = duracaoDe(config, minutos);
  const primeiro = desde || diaCivilISO();
  const ultimo = somarDias(primeiro, DIAS_A_FRENTE);
  const ativos = await lerTecnicos(bd);
  const ajudantes = ativos.filter(({ id }) => auxiliares.includes(id));
  if (ajudantes.length < new Set(auxiliares).size) throw new Error('Equipe auxiliar inválida ou inativa');
  const folgas = await lerFolgas(bd, primeiro, ultimo);
  const marcados = await lerMarcados(bd, primeiro, ultimo);

  const independentes = config.modo_equipe === 'independente';
  const todos = independentes && ativos.length > 0 ? ativos : [null];
  const candidatos = tecnicoId ? ativos.filter(({ id }) => id === tecnicoId) : todos;

  const sugerir = (dia: string, tecnico: Tecnico | null): SugestaoHorario[] => {
    const pessoas = [tecnico, ...ajudantes];
    const falta = (pessoa: Tecnico | null) => deFolga(folgas(dia), pessoa?.id) || !minutosDoDia(config, dia, pessoa);
    if (pessoas.some(falta)) return [];
    const grupo = pessoas.flatMap((pessoa) => pessoa?.id ?? []);
    const noCaminho = marcados(dia).filter(
      (marcado) => !independentes || grupo.length === 0 || pessoasDe(marcado).some((id) => grupo.includes(id)),
    );
    const { intervalos, lacunas, comViagem } = ocupacoes(config, noCaminho, destino);
    const inicio = primeiroLivre(config, dia, pessoas, duracao, intervalos);
    if (inicio === undefined) return [];
    if (!minutos) lacunas.push('Duração pelo padrão da agenda');
    if (!destino) lacunas.push('Destino sem coordenadas: deslocamento não calculado');
    const viagens = comViagem ? ' Intervalos entre endereços reservados por estimativa de distância.' : '';
    return [
      {
        data: dia,
        hora: comoHora(inicio),
        fim: comoHora(inicio + duracao),
        tecnicoId: tecnico?.id ?? null,
        tecnicoNome: tecnico?.nome ?? null,
        diaLabel: diaLabel(meioDia(dia)),
        motivo: `Janela de ${duracao} min dentro do expediente, fora do almoço e das ocupações da equipe.${viagens}`,
        lacunas,
        deslocamentoEstimado: comViagem,
        duracaoEstimada: !minutos,
      },
    ];
  };

  const sugestoes: SugestaoHorario[] = [];
  for (let dia = primeiro; dia <= ultimo && sugestoes.length < quantos; dia = somarDias(dia, 1))
    for (const tecnico of candidatos) sugestoes.push(...sugerir(dia, tecnico));
  return sugestoes.slice(0, quantos);
}

/** Active or not. */
const lerTecnico = async (bd: Banco, id: Id): Promise<Tecnico | undefined> =>
  id ? (await tentarLer<Tecnico>(bd, `SELECT ${COLUNAS_DO_TECNICO} FROM tecnicos WHERE id = ?`, [id]))[0] : undefined;

const sai = ([inicio, fim]: Intervalo, [de, ate]: Intervalo) => inicio < de || fim > ate;

/** The first thing that speaks against a day and a time. */
export async function avisoDaData(
  bd: Banco,
  dia: string,
  hora?: string | null,
  tecnicoId?: Id,
  minutos?: Minutos,
): Promise<AvisoData | null> {
  const config = await lerAgendaConfig(bd);
  const tecnico = await lerTecnico(bd, tecnicoId);
  const folga = folgaDe((await lerFolgas(bd, dia))(dia), tecnicoId);
  if (folga) return { tipo: folga.quem ? 'folga_tecnico' : 'folga', texto: textoDaFolga(folga, tecnico?.nome) };

  const feriado = feriadoDoDia(config, dia);
  if (feriado && !config.trabalha_feriado) return { tipo: 'feriado', texto: `${diaEMes(dia)} é feriado: ${feriado}.` };
  if (!feriado && !minutosDoDia(config, dia, tecnico))
    return { tipo: 'fora_dia', texto: `${DIAS_DA_SEMANA[meioDia(dia).getDay()]} não é dia de trabalho.` };

  if (hora) {
    const trabalho: Intervalo = [horaMin(hora), horaMin(hora) + duracaoDe(config, minutos)];
    const jornada = jornadaDe(config, tecnico);
    if (sai(trabalho, jornada))
      return { tipo: 'fora_hora', texto: `Fora do expediente (${jornada.map(comoHora).join(' às ')}).` };
    if (caiNoAlmoco(config, trabalho))
      return { tipo: 'almoco', texto: `Esse horário cai no almoço (${config.almoco_inicio} às ${config.almoco_fim}).` };
  }

  const [amanha, ontem] = [1, -1].map((dias) => feriadoDoDia(config, somarDias(dia, dias)));
  if (amanha) return { tipo: 'ponte', texto: `Véspera de feriado — amanhã é ${amanha}. Muita gente emenda e remarca.` };
  return ontem ? { tipo: 'ponte', texto: `Dia seguinte a ${ontem} — muita gente emenda e remarca.` } : null;
}

/**
 * The half hours of a day, for a job of this length. Whether all of it fits before the work that follows is checked only for
 * a chosen technician. Nothing is in the way of an `item` that takes no time.
 */
export async function slotsDoDia(
  bd: Banco,
  dia: string,
  tecnicoId?: Id,
  minutos?: Minutos,
  item?: ItemDaAgenda | null,
): Promise<SlotDia[]> {
  const config = await lerAgendaConfig(bd);
  const duracao = duracaoDe(config, minutos);
  const tecnico = await lerTecnico(bd, tecnicoId);
  const reserva = !item || reservaHorario(item);
  const soAsDele = config.modo_equipe === 'independente' && tecnicoId;
  const marcados = (reserva ? (await lerMarcados(bd, dia))(dia) : []).filter(
    ({ visita, tecnico_id }) => !visita || !soAsDele || tecnico_id === tecnicoId,
  );
  const conflito =
    reserva && tecnicoId
      ? await lerConflitosDoDia(bd, { id: tecnicoId, nome: tecnico?.nome }, dia).catch(() => () => SEM_CONFIRMACAO)
      : undefined;

  const passado = minutoPassado(dia);
  const slots: SlotDia[] = [];
  for (let t = horaMin(config.hora_min || '07:00'); t < horaMin(config.hora_max || '20:00'); t += PASSO) {
    const hora = comoHora(t);
    const trabalho: Intervalo = [t, t + duracao];
    const fora = sai(trabalho, jornadaDe(config, tecnico)) || caiNoAlmoco(config, trabalho);
    const ocupante =
      marcados.find((marcado) => seCruzam([t, t + PASSO], ocupa(config, marcado))) ??
      (fora ? null : conflito?.(hora, duracao));
    slots.push({
      hora,
      livre: !ocupante && !fora && t > passado,
      titulo: ocupante ? ocupante.titulo || 'Ocupado' : null,
      fora,
    });
  }
  return slots;
}

/** A time that could not be checked does not count as free. */
const SEM_CONFIRMACAO = { titulo: 'Sem confirmacao' };
