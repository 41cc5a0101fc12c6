import { comoHora, horaMin, type Intervalo, seCruzam } from '@/core/horas';
import type { AgendaConfig } from '@/negocio/agenda/configuracao';
import { primeiroNome } from '@/ui/textos/nomes';
import { colunasDoMes, DIAS_CURTOS, diaDaSemana, diaDoMes, diasDaSemana, diasSeguidos } from '../calendario';
import { type CapacidadeDia, type CapacidadeTecnico, capMostra, type Nivel } from '../capacidade';
import type { EventoAgenda } from '../eventos';
import type { TecnicoAgenda } from '../tecnicos';
import type { Visao } from '../visoes';

// What stands where on the time axis.

export const HORA_INICIO_GRADE = 6;
export const HORA_FIM_GRADE = 22;
export const PX_POR_HORA = 54;
export const LARGURA_CALHA = 44;
export const LARGURA_MIN_COLUNA = 96;
const ALTURA_MINIMA = 22;

export function diasDaGrade(dia: string, visao: Visao, primeiroDia = 0, comFds = true): string[] {
  if (visao !== 'semana') return diasSeguidos(dia, visao === 'tresdias' ? 3 : 1);
  const mostrados = colunasDoMes(primeiroDia, comFds);
  return diasDaSemana(dia, primeiroDia).filter((outro) => mostrados.includes(diaDaSemana(outro)));
}

export type ColunaGrade = {
  chave: string;
  /** Of a day's column; a technician's has `tecnicoId`; that of the work without anybody has neither. */
  dia?: string;
  tecnicoId?: number;
  label: string;
  circulo: string;
  cor?: string;
  destaque: boolean;
  agora: boolean;
  cap?: { rotulo: string; nivel: Nivel };
  eventos: EventoAgenda[];
};

const colunasDosDias = (
  dias: readonly string[],
  eventos: readonly EventoAgenda[],
  hoje: string,
  capacidade: Readonly<Record<string, CapacidadeDia | undefined>>,
) =>
  dias.map((dia): ColunaGrade => {
    const cap = capacidade[dia];
    return {
      chave: dia,
      dia,
      label: DIAS_CURTOS[diaDaSemana(dia)]?.toUpperCase() ?? '',
      circulo: String(diaDoMes(dia)),
      destaque: dia === hoje,
      agora: dia === hoje,
      cap: cap && capMostra(cap) ? { rotulo: cap.rotuloCurto, nivel: cap.nivel } : undefined,
      eventos: eventos.filter(({ data }) => data === dia),
    };
  });

/** An event stands under all who go; under "Sem técnico" where no active technician leads it. */
function colunasDoDespacho(
  tecnicos: readonly TecnicoAgenda[],
  eventos: readonly EventoAgenda[],
  agora: boolean,
  capacidade: Readonly<Record<number, CapacidadeTecnico | undefined>>,
): ColunaGrade[] {
  const colunas = tecnicos.map(({ id, nome, iniciais, cor }): ColunaGrade => {
    const cap = capacidade[id];
    return {
      chave: `t${id}`,
      tecnicoId: id,
      label: primeiroNome(nome),
      circulo: iniciais,
      cor,
      destaque: true,
      agora,
      cap: cap && { rotulo: cap.medidor, nivel: cap.nivel },
      eventos: eventos.filter(({ tecnico_id, auxiliares }) => Number(tecnico_id) === id || auxiliares?.includes(id)),
    };
  });
  const semDono = eventos.filter(({ tecnico_id }) => !tecnicos.some(({ id }) => id === Number(tecnico_id)));
  if (semDono.length === 0) return colunas;
  return [
    ...colunas,
    { chave: 'sem', label: 'Sem técnico', circulo: '—', cor: '#64748b', destaque: true, agora, eventos: semDono },
  ];
}

type Quadro = {
  visao: Visao;
  hoje: string;
  tecnicos: readonly TecnicoAgenda[];
  porDia: Parameters<typeof colunasDosDias>[3];
  porTecnico: Parameters<typeof colunasDoDespacho>[3];
};

/** A column for each day; in the dispatch view, for each technician on its one day. */
export const colunasGrade = (dias: readonly string[], eventos: readonly EventoAgenda[], quadro: Quadro) =>
  quadro.visao === 'despacho'
    ? colunasDoDespacho(quadro.tecnicos, eventos, dias[0] === quadro.hoje, quadro.porTecnico)
    : colunasDosDias(dias, eventos, quadro.hoje, quadro.porDia);

const ocupa = ({ hora, duracao_min }: EventoAgenda): Intervalo => [
  horaMin(hora),
  horaMin(hora) + Math.max(15, duracao_min),
];

/** `col` is its place among the `cols` that its cluster of overlapping events needs. */
export type EventoPosicionado = { ev: EventoAgenda; col: number; cols: number };

export function distribuirColunas(eventos: readonly EventoAgenda[]): EventoPosicionado[] {
  const emOrdem = eventos
    .filter(({ hora }) => hora)
    .map((ev) => ({ ev, tempo: ocupa(ev) }))
    .sort((um, outro) => um.tempo[0] - outro.tempo[0] || um.tempo[1] - outro.tempo[1]);
  /** `fins`: until when each place of the cluster is taken. */
  let grupo = { fins: [] as number[] };
  const postos = emOrdem.map(({ ev, tempo: [ini, fim] }) => {
    if (grupo.fins.every((ate) => ate <= ini)) grupo = { fins: [] };
    const livre = grupo.fins.findIndex((ate) => ate <= ini);
    const col = livre < 0 ? grupo.fins.length : livre;
    grupo.fins[col] = fim;
    return { ev, col, grupo };
  });
  return postos.map(({ ev, col, grupo: { fins } }) => ({ ev, col, cols: fins.length }));
}

const entre = (valor: number, minimo: number, maximo: number) => Math.min(maximo, Math.max(minimo, valor));

/** The grid's first and last whole hour. */
export function faixaDeHoras(config: AgendaConfig | null): Intervalo {
  const inteira = (hora: string | undefined, padrao: number) => (hora ? Math.floor(horaMin(hora) / 60) : padrao);
  const horaIni = entre(inteira(config?.hora_min, HORA_INICIO_GRADE), 0, 23);
  const horaFim = entre(inteira(config?.hora_max, HORA_FIM_GRADE), horaIni + 1, 24);
  return [horaIni, horaFim];
}

export const alturaDe = (minuto: number, [inicio]: Intervalo) => (minuto / 60 - inicio) * PX_POR_HORA;

/** The half hour nearest to a height; midnight would be the next day's. */
export const minutoEm = (y: number, [inicio]: Intervalo) =>
  entre(Math.round((inicio + y / PX_POR_HORA) * 2) * 30, 0, 23 * 60 + 30);

/** What lies outside the grid's hours keeps to its edge. */
export function caixaDe({ ev, col, cols }: EventoPosicionado, faixa: Intervalo, larguraDaColuna: number) {
  const [ini, fim] = ocupa(ev);
  const corpo = alturaDe(faixa[1] * 60, faixa);
  const top = entre(alturaDe(ini, faixa), 0, corpo - ALTURA_MINIMA);
  const largura = (larguraDaColuna - 4) / cols;
  return {
    top,
    height: entre(((fim - ini) / 60) * PX_POR_HORA, ALTURA_MINIMA, corpo - top),
    left: 2 + col * largura,
    width: largura - 2,
  };
}

/** A title as at most `quantas` lines of about so many letters. A word that is longer gets a line of its own, unbroken. */
export function emLinhas(titulo: string, letras: number, quantas: number): string[] {
  const linhas: string[] = [];
  for (const palavra of titulo.split(/\s+/).filter((parte) => !/^[·—–-]?$/.test(parte))) {
    const junta = `${linhas.at(-1)} ${palavra}`;
    if (linhas.length > 0 && (junta.length <= letras || linhas.length >= quantas)) linhas[linhas.length - 1] = junta;
    else linhas.push(palavra);
  }
  return linhas;
}

export type MeiaHora = { hora: string; evento?: EventoAgenda; fechada?: 'Almoço' | 'Fora do expediente' };

/** A day as a list of half hours: taken, closed or free. */
export function meiasHoras(eventos: readonly EventoAgenda[], config: AgendaConfig | null): MeiaHora[] {
  const abre = horaMin(config?.jornada_inicio || '08:00');
  const fecha = horaMin(config?.jornada_fim || '18:00');
  const almoco = horaMin(config?.almoco_inicio);
  const volta = horaMin(config?.almoco_fim);
  const lista: MeiaHora[] = [];
  for (let t = horaMin(config?.hora_min || '07:00'); t < horaMin(config?.hora_max || '20:00'); t += 30) {
    const evento = eventos.find(
      ({ hora, duracao_min }) => hora && seCruzam([t, t + 30], [horaMin(hora), horaMin(hora) + (duracao_min || 60)]),
    );
    const fora = t < abre || t >= fecha ? 'Fora do expediente' : undefined;
    lista.push({ hora: comoHora(t), evento, fechada: almoco && t >= almoco && t < volta ? 'Almoço' : fora });
  }
  return lista;
}
