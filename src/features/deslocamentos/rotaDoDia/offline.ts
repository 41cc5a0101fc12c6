import { diaCivilISO, paraData, paraMs, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { comparar } from '@/core/listas';
import { carregarOperacao } from '@/negocio/operacao/dia';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { auxiliaresDaVisita, desfeita } from '@/negocio/visitas/visita';
import { SQL_DESFEITOS_NA_AGENDA } from '@/registros/status/agenda';
import { lerOrdemDoDia, ordenarParadas, type ParadaRota, paradaDaOs, paradasAgendaLocais } from '../paradas';
import { type Percorrido, type Realizado, somarRealizado } from './realizado';

// The day's route from the phone's database alone.

/** Who looks, and what the modules let him see. */
export type Alcance = {
  usuarioId: number;
  podeAgenda: boolean;
  escopoAgenda: string;
  podeOs: boolean;
  escopoOs: string;
};

type RotaOffline = {
  paradas: ParadaRota[];
  sem_coordenada: ParadaRota[];
  realizado: Realizado;
  /** A travel that counts is still open, or the service has not confirmed it. */
  realizadoPendente: boolean;
  /** The day holds a change that the service has not confirmed. */
  sujo: boolean;
};

const VALE = `coalesce(_deleted, 0) = 0 AND coalesce(status, '') NOT IN ${SQL_DESFEITOS_NA_AGENDA}`;

/** Travels belong to the local day on which they began, which their UTC text may not name. */
async function lerPercorridos(bd: Banco, dia: string, tecnicoId: number | null | undefined) {
  const proximos = await bd.getAllAsync<Percorrido & { os_id: number; _dirty: number | null }>(
    `SELECT a.* FROM os_apontamentos a JOIN os ON os.id = a.os_id AND coalesce(os._deleted, 0) = 0
     WHERE a.tipo = 'deslocamento' AND a.inicio >= $de AND a.inicio < $ate AND ($tecnico IS NULL OR a.id_tecnico = $tecnico)`,
    { $de: somarDias(dia, -1), $ate: somarDias(dia, 2), $tecnico: tecnicoId ?? null },
  );
  return proximos.filter(({ inicio }) => paraMs(inicio) !== null && diaCivilISO(paraData(inicio) ?? undefined) === dia);
}

export async function rotaOperacaoOffline(
  bd: Banco,
  dia: string,
  { usuarioId, podeAgenda, escopoAgenda, podeOs, escopoOs }: Alcance,
  tecnicoId?: number | null,
): Promise<RotaOffline> {
  const { hoje, osPermitidas } = await carregarOperacao(bd, dia, escopoAgenda, usuarioId, podeOs, escopoOs, tecnicoId);
  const visitas = podeAgenda ? hoje.filter((visita) => !desfeita(visita)) : [];
  const chaves = visitas.map(({ id, server_id }) => `v:${server_id ?? id}`);
  const dasVisitas = (await paradasAgendaLocais(bd, visitas)).map((parada, i) => ({ ...parada, chave: chaves[i] }));

  // An order with a visit, on whatever day and with whomever, is no stop of its own.
  const agendadas = await bd.getAllAsync<{ os_id: number | null }>(
    `SELECT DISTINCT ${sqlOsDaVisita('v')} AS os_id FROM agenda_visitas v WHERE ${VALE}`,
  );
  const previstas = osPermitidas.filter(({ data_prevista }) => data_prevista?.slice(0, 10) === dia);
  const dasOrdens = previstas
    .filter(({ id }) => !agendadas.some(({ os_id }) => os_id === id))
    .map((os) => ({ ...paradaDaOs(os, dia), chave: `os:${os.server_id ?? os.id}` }));

  const porHora = [...dasVisitas, ...dasOrdens].sort((a, b) => comparar(a.hora ?? '99:99', b.hora ?? '99:99'));
  const paradas = ordenarParadas(porHora, tecnicoId ? await lerOrdemDoDia(bd, dia, tecnicoId) : []);

  const permitidas = new Set(osPermitidas.map(({ id }) => id));
  const percorridos = (await lerPercorridos(bd, dia, tecnicoId)).filter(
    ({ os_id }) => (podeOs && escopoOs === 'all') || permitidas.has(os_id),
  );
  return {
    paradas: paradas.filter(({ lat }) => lat !== undefined),
    sem_coordenada: paradas.filter(({ lat }) => lat === undefined),
    realizado: somarRealizado(percorridos),
    realizadoPendente: percorridos.some(({ _dirty, fim }) => _dirty || !fim),
    // A visit that was cancelled here is no stop any more, while the service would still show it as open.
    sujo: [...hoje, ...previstas].some(({ _dirty }) => _dirty),
  };
}

export type Tecnico = { id: number; nome: string };

/** The days that have a visit which this user sees, of the chosen technician or of anybody. */
export async function lerDiasAgendados(
  bd: Banco,
  escopoAgenda: string,
  proprio?: number | null,
  escolhido?: number | null,
) {
  const visitas = await bd.getAllAsync<{ data: string; tecnico_id: number | null; auxiliares_json: string | null }>(
    `SELECT DISTINCT data, tecnico_id, auxiliares_json FROM agenda_visitas WHERE ${VALE}`,
  );
  const dias = visitas.flatMap((visita) => {
    const vai = (tecnico: number) =>
      Number(visita.tecnico_id) === tecnico || auxiliaresDaVisita(visita).includes(tecnico);
    const ve =
      escopoAgenda === 'all' ||
      (proprio && (escopoAgenda === 'team' ? vai(proprio) : Number(visita.tecnico_id) === proprio));
    return ve && (!escolhido || vai(escolhido)) ? visita.data : [];
  });
  return [...new Set(dias)];
}
