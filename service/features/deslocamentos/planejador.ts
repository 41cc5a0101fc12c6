/*
 * Works out the timetable of a day's route and looks for a cheaper order of its stops. cronometrar
 * walks the stops once and yields times, delays and whether the day is feasible; custo turns that
 * into one number; sugerirOrdem compares this number for every order that is one move away. It all
 * depends only on the arguments, with no access to the store, so a plan can be recomputed when it
 * is applied. Times are minutes since midnight inside and HH:MM outside.
 */
import { encerradoNaAgenda, osEncerrada } from '@service/base/estados';
import { type Coordenada, kmEntre, minutosEntre } from '@/core/distancias';
import { comoHora, horaMin } from '@/core/horas';
import { arredondar } from '@/core/numeros';
import { chaveParada, type ParadaRota } from '@/features/deslocamentos/paradas';
import type {
  AtrasoPrevisto,
  CronogramaRota,
  ItemDoCronograma,
  PontoRota,
} from '@/features/deslocamentos/planejar/plano';

// A plain planner: straight lines with a detour in place of roads, and one stop moved at a time.

export type Parada = ParadaRota & Coordenada;

export type Condicoes = {
  origem: PontoRota;
  /** HH:MM. */
  jornada: string;
  /**
   * Null means no lunch is planned, while a null `ponto` means lunch is taken wherever the
   * technician happens to be.
   */
  almoco: { inicio: string; duracao_min: number; ponto: PontoRota | null } | null;
  /**
   * Null ends the day at the last stop, with no way back counted.
   */
  final: PontoRota | null;
  rigor: string;
};

const paradaAberta = ({ status }: ParadaRota) => !encerradoNaAgenda(status) && !osEncerrada(status);

const TOLERANCIA_MIN = 15;

/**
 * With 'avisar' every delay needs a confirmation. With 'flexivel' a delay of 15 minutes is
 * tolerated and one of 16 blocks the plan. Any other value blocks at the first minute.
 */
function situacaoDe(atraso: number, rigor: string) {
  if (rigor === 'avisar') return 'confirmar';
  return rigor === 'flexivel' && atraso <= TOLERANCIA_MIN ? 'tolerado' : 'bloqueado';
}

/** The day in this order. Who comes early waits for the promised time. */
export function cronometrar(paradas: readonly Parada[], { origem, jornada, almoco, final, rigor }: Condicoes) {
  const itens: ItemDoCronograma[] = [];
  const atrasos: AtrasoPrevisto[] = [];
  // The last entry is also the current position, so the origin must be in it before the first
  // move.
  const caminho: Coordenada[] = [origem];
  // The clock, the path and the pending lunch are shared by the two helpers below, which change
  // them; the order of their calls is therefore part of the result.
  let agora = horaMin(jornada);
  let pausa = almoco;

  function ir({ lat, lng }: Coordenada) {
    const de = caminho.at(-1) ?? origem;
    const km = kmEntre(de.lat, de.lng, lat, lng);
    // Stops at the same point follow each other without travel time.
    const deslocamento_min = km > 0 ? minutosEntre(de.lat, de.lng, lat, lng) : 0;
    caminho.push({ lat, lng });
    agora += deslocamento_min;
    return { km, deslocamento_min, chegada: comoHora(agora) };
  }
  /** At the first gap from its time on. */
  function almocarAntesDe(minuto: number) {
    // Lunch is set to null once taken, so later calls return here and it happens once at most.
    if (!pausa || minuto < horaMin(pausa.inicio)) return;
    // Travelling there moves the clock, so it has to come before the start is worked out. Arriving
    // at 11:50 for a 60-minute lunch from 12:00 gives 12:00 to 13:00.
    const trecho = pausa.ponto && { ...ir(pausa.ponto), rotulo: pausa.ponto.rotulo };
    const inicio = Math.max(agora, horaMin(pausa.inicio));
    agora = inicio + pausa.duracao_min;
    itens.push({ tipo: 'almoco', ...trecho, inicio: comoHora(inicio), fim: comoHora(agora) });
    pausa = null;
  }

  for (const parada of paradas) {
    const { promessa } = parada;
    const chave = chaveParada(parada);
    const desde = promessa?.inicio ? horaMin(promessa.inicio) : 0;
    // Lunch goes first if its time has come, or would come during the wait for this stop. At
    // 11:20, with lunch at 12:00, a stop promised from 13:00 gives 12:59, so lunch comes first.
    // One promised from 12:00 gives 11:59, and the stop comes first; that is what the `- 1` is
    // for.
    almocarAntesDe(Math.max(agora, desde - 1));
    const trecho = ir(parada);
    // Must follow `ir`, as it compares the arrival with the end of the promise: 14:20 against
    // 14:00 is 20 minutes. Stops already closed cannot be late.
    const atraso_min = promessa?.fim && paradaAberta(parada) ? agora - horaMin(promessa.fim) : 0;
    if (atraso_min > 0)
      atrasos.push({
        chave,
        promessa,
        chegada_prevista: trecho.chegada,
        atraso_min,
        situacao: situacaoDe(atraso_min, rigor),
      });
    // Arriving at 08:40 for a promise from 09:00 with 30 minutes of work gives 09:00 to 09:30.
    const inicio = Math.max(agora, desde);
    agora = inicio + parada.duracao_min;
    itens.push({ tipo: 'parada', chave, ...trecho, inicio: comoHora(inicio), fim: comoHora(agora) });
  }
  if (final) itens.push({ tipo: 'retorno', ...ir(final), rotulo: final.rotulo });

  const somar = (campo: 'km' | 'deslocamento_min') =>
    arredondar(itens.reduce((soma, item) => soma + (item[campo] ?? 0), 0));
  // A day ending at 23:59 still passes; from minute 1,440 on it is not feasible.
  const impedimentos = agora >= 24 * 60 ? [{ motivo: 'passa_da_meia_noite' }] : [];
  return {
    totais: { km: somar('km'), deslocamento_min: somar('deslocamento_min'), termino: comoHora(agora) },
    itens,
    atrasos,
    impedimentos,
    pontos: caminho.map(({ lat, lng }): [number, number] => [lat, lng]),
    ordem: paradas.map(chaveParada),
    viavel: impedimentos.length === 0 && atrasos.every(({ situacao }) => situacao !== 'bloqueado'),
    requer_confirmacao: atrasos.filter(({ situacao }) => situacao === 'confirmar').map(({ chave }) => chave),
  } satisfies CronogramaRota;
}

/** In kilometres: an hour of delay is worth three, and a broken rule more than any day has. */
function custo(paradas: readonly Parada[], condicoes: Condicoes) {
  // For example, 42 km with 30 minutes of delay cost 43.5, or 100,043.5 if the plan is not
  // feasible. Orders that are not feasible can still be compared with each other, so the search
  // can work its way out of them.
  const { totais, atrasos, viavel } = cronometrar(paradas, condicoes);
  return totais.km + atrasos.reduce((soma, { atraso_min }) => soma + atraso_min / 20, 0) + (viavel ? 0 : 100_000);
}

/** A better order, or the same. Stops that are fixed or done keep their places. */
export function sugerirOrdem(
  paradas: readonly Parada[],
  fixas: readonly string[],
  condicoes: Condicoes,
): readonly Parada[] {
  const solta = (parada: Parada) => paradaAberta(parada) && !fixas.includes(chaveParada(parada));
  const soltas = paradas.filter(solta);
  // Each loose stop is tried in each loose place, so n of them mean n² timetables per round.
  const vizinhas = soltas.flatMap((movida) =>
    soltas.map((_, lugar) => {
      const fila = soltas.filter((outra) => outra !== movida);
      fila.splice(lugar, 0, movida);
      // Fixed stops keep their index and the loose places are filled from the queue. With A, F, B,
      // C and F fixed, moving C to the front makes the queue C, A, B and the result C, F, A, B.
      const ordem = paradas.map((parada) => (solta(parada) && fila.shift()) || parada);
      return { ordem, custo: custo(ordem, condicoes) };
    }),
  );
  const [melhor] = vizinhas.sort((a, b) => a.custo - b.custo);
  // Each round must gain more than 0.05, which keeps rounding differences from prolonging the
  // search and lets it end. Without a gain the very array passed in is returned, and the planning
  // route relies on that identity.
  return melhor && melhor.custo < custo(paradas, condicoes) - 0.05
    ? sugerirOrdem(melhor.ordem, fixas, condicoes)
    : paradas;
}
