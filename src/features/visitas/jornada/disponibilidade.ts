import { comoHora, horaMin } from '@/core/horas';
import { emExecucao, fechada, hm } from '@/negocio/visitas/visita';
import { diaDaVisita, nomeDaVisita, type VisitaDoDia } from './regras';

type Hora = string | null;

export type EntradaDisponibilidade = {
  /** The person's visits of today. */
  visitas: readonly VisitaDoDia[];
  aCaminho?: boolean;
  /** A stored date-time as local HH:MM. */
  hora: (dataHora: string) => string;
  abertosAnteriores?: readonly VisitaDoDia[];
  atrasadas: readonly VisitaDoDia[];
  hojeIso: string;
  agoraHm: string;
  folga: boolean;
  /** `dias` are week days separated by commas; 0 is Sunday. */
  jornada: { dias?: string | null; inicio?: Hora; fim?: Hora; almocoInicio?: Hora; almocoFim?: Hora } | null;
  diaSemana: number;
};

export type DisponibilidadeAgora = {
  /** On the way, on site, late or left open, busy, unavailable, free. */
  tom: 'cam' | 'loc' | 'atr' | 'ocu' | 'ind' | 'liv';
  rotulo: string;
  texto: string;
  /** Out on a visit now. */
  campo: boolean;
};

const estado = (tom: DisponibilidadeAgora['tom'], rotulo: string, texto: string): DisponibilidadeAgora => ({
  tom,
  rotulo,
  texto,
  campo: tom === 'cam' || tom === 'loc',
});

const inicioDe = (visita: VisitaDoDia) => hm(visita.janela_inicio);
const fimDe = (visita: VisitaDoDia) =>
  hm(visita.janela_fim) ||
  comoHora((horaMin(visita.janela_inicio) + (Number(visita.duracao_prevista_min) || 60)) % (24 * 60));

function pelasVisitas(entrada: EntradaDisponibilidade, abertas: readonly VisitaDoDia[]) {
  const destino = abertas.find(({ status }) => status === 'a_caminho');
  if (destino || entrada.aCaminho)
    return estado('cam', 'A caminho', destino ? `Indo para ${nomeDaVisita(destino)}` : 'Deslocamento em curso');
  const atual = abertas.find(emExecucao);
  if (atual?.check_in_em)
    return estado('loc', 'No local', `Em ${nomeDaVisita(atual)} desde ${entrada.hora(atual.check_in_em)}`);
  const esquecida = entrada.abertosAnteriores?.[0];
  if (esquecida) {
    const [, mes, dia] = diaDaVisita(esquecida).split('-');
    return estado('atr', 'Atendimento aberto', `${nomeDaVisita(esquecida)} de ${dia}/${mes} sem encerramento`);
  }
  const atrasada = entrada.atrasadas.find((visita) => diaDaVisita(visita) === entrada.hojeIso);
  if (atrasada)
    return estado('atr', 'Atrasado', `Devia ter chegado em ${nomeDaVisita(atrasada)} às ${inicioDe(atrasada)}`);
  const marcada = abertas.find(
    (v) => !v.dia_inteiro && v.janela_inicio && inicioDe(v) <= entrada.agoraHm && entrada.agoraHm < fimDe(v),
  );
  if (!marcada) return undefined;
  const horario = `${inicioDe(marcada)}–${fimDe(marcada)}`;
  return estado('ocu', 'Ocupado', `${nomeDaVisita(marcada)} ${horario}, chegada ainda não registrada`);
}

function pelaJornada({ folga, jornada, diaSemana, agoraHm }: EntradaDisponibilidade, abertas: readonly VisitaDoDia[]) {
  if (folga) return estado('ind', 'Folga', 'Indisponível hoje');
  const dias = (jornada?.dias ?? '').split(',').flatMap((dia) => dia.trim() || []);
  if (dias.length > 0 && !dias.includes(String(diaSemana)))
    return estado('ind', 'Não trabalha hoje', 'Fora dos dias de trabalho');

  const [proxima] = abertas
    .map(inicioDe)
    .filter((hora) => hora && hora >= agoraHm)
    .sort();
  const depois = proxima ? `Próxima visita às ${proxima}` : 'Sem mais visitas hoje';
  const [inicio, fim] = [hm(jornada?.inicio), hm(jornada?.fim)];
  if (!inicio || !fim) return estado('ind', 'Sem jornada', `${depois}. Jornada não informada`);
  if (agoraHm < inicio || agoraHm >= fim)
    return estado('ind', 'Fora da jornada', `Jornada ${inicio}–${fim}. ${depois}`);
  const almoco = hm(jornada?.almocoInicio);
  const volta = hm(jornada?.almocoFim);
  if (almoco && almoco <= agoraHm && agoraHm < volta) return estado('ind', 'Almoço', `Até ${volta}. ${depois}`);
  const [limite] = [proxima, almoco > agoraHm && almoco, fim].filter(Boolean).sort();
  return estado('liv', 'Livre', `Livre até ${limite}`);
}

/** What one person is doing right now: the visits tell first, then the working hours. */
export function disponibilidade(entrada: EntradaDisponibilidade): DisponibilidadeAgora {
  const abertas = entrada.visitas.filter((visita) => !fechada(visita));
  return pelasVisitas(entrada, abertas) ?? pelaJornada(entrada, abertas);
}
