/*
 * Gathers the stops of a route from visits, orders and appointments, gives them one common shape,
 * and puts a day's stops in the order saved for it. tecnicoDaRota settles whose route is meant and
 * refuses those without the right; its result goes into lerDia, which does not check that again.
 * lerDia takes the stops of all days from listarParadas, narrows them to the date, and then looks
 * up the saved rows of the route's owner. The point a route starts from by default is worked out
 * here too, from the company's settings.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { criarAlcance, escopoDe, exigir, pode, tecnicoDe } from '@service/base/direitos';
import { fechaAtendimento } from '@service/base/estados';
import { auxiliaresDe } from '@service/features/agenda/visitaDaOs';
import { temCoordenada } from '@/core/distancias';
import { lerCoordenada } from '@/features/deslocamentos/marcadores';
import {
  type OsDaParada,
  ordenarParadas,
  type ParadaRota,
  type PosicaoSalva,
  paradaDaOs,
  paradaDaVisita,
  type VisitaDaParada,
} from '@/features/deslocamentos/paradas';
import type { OrigemRota } from '@/features/deslocamentos/planejar/plano';
import { ms, veEquipe } from './viagens';

export type LinhaDaOrdem = PosicaoSalva & { id: number; data: string; tecnico_id: number };

/**
 * The saved orders of all days and technicians are one list under one key, so whoever writes it
 * must put back the rows that are not being changed.
 */
export const ordensSalvas = (armazem: Armazem, empresa: number) =>
  armazem.lembrar<LinhaDaOrdem[]>(empresa, 'rota_ordem_dia') ?? [];

/** Whose route is meant: the chosen technician's, the user's own, or (undefined) everybody's. */
export function tecnicoDaRota(armazem: Armazem, conta: Conta, pedido: unknown) {
  exigir(pode(conta, 'agenda') || pode(conta, 'os'));
  const proprio = tecnicoDe(armazem, conta)?.id;
  // A request that is missing, zero or not a number falls back to the default: everybody for those
  // who see the team, the user's own technician for others.
  const tecnico = Number(pedido) || (veEquipe(conta) ? undefined : proprio);
  // Without the team view, only the user's own id passes, unless the agenda scope is 'all'. A user
  // with no technician record ends up with undefined here, which only that scope lets through, as
  // it means everybody.
  exigir(
    veEquipe(conta) ||
      (tecnico !== undefined && tecnico === proprio) ||
      (pode(conta, 'agenda') && escopoDe(conta, 'agenda') === 'all'),
  );
  return tecnico;
}

const DESFEITOS: readonly unknown[] = ['cancelado', 'convertido', 'cancelada'];

/**
 * Without a technician every record takes part; with one, being the helper counts as much as being
 * in charge.
 */
const participa = (registro: Registro, tecnico: number | undefined) =>
  !tecnico || registro.tecnico_id === tecnico || auxiliaresDe(registro).includes(tecnico);

/** The stops of all days: visits, orders without one, and appointments to which somebody goes. */
export function listarParadas(armazem: Armazem, conta: Conta, tecnico: number | undefined) {
  const alcance = criarAlcance(armazem, conta);
  const valendo = (tabela: string) =>
    armazem.listar(conta.empresa, tabela).filter(({ status }) => !DESFEITOS.includes(status));
  const suas = (tabela: string) =>
    valendo(tabela).filter((registro) => participa(registro, tecnico) && alcance.ve(tabela, registro));
  // Built from all live visits and not only those in view: an order whose visit belongs to another
  // technician must not turn up as a second stop. A cancelled visit is not in the set, so its
  // order can be a stop by itself again. Visits of other origins add `false`, which equals no id.
  const agendadas = new Set(valendo('agenda_visitas').map((visita) => visita.origem_tipo === 'os' && visita.origem_id));
  const de = ({ tecnico_id }: Registro, chave: string, parada: ParadaRota) => ({ ...parada, chave, tecnico_id });

  const visitas = suas('agenda_visitas').map((visita) => {
    const os = visita.origem_tipo === 'os' ? armazem.ler(conta.empresa, 'os', Number(visita.origem_id)) : undefined;
    const parada = paradaDaVisita(
      { ...(visita as Registro & VisitaDaParada), os_local_id: os?.id },
      os as OsDaParada | undefined,
    );
    // Check-in at 09:00 and check-out at 09:45 give 45. The `>= 0` test is false for NaN and for a
    // negative span, and then realizado_min is not set.
    const levou = Math.round((ms(visita.check_out_em) - ms(visita.check_in_em)) / 60_000);
    return de(visita, `v:${visita.id}`, { ...parada, ...(levou >= 0 && { realizado_min: levou }) });
  });
  // An order is a stop by itself only with a planned date, without a live visit, and while its
  // service is still open.
  const ordens = suas('os')
    .filter(({ id, data_prevista, status }) => data_prevista && !agendadas.has(id) && !fechaAtendimento(status))
    .map((os) => de(os, `os:${os.id}`, paradaDaOs(os, String(os.data_prevista).slice(0, 10))));
  // An appointment without the presencial field still counts as attended in person; only an
  // explicit 0 rules it out. A written place is enough, even without coordinates.
  const compromissos = suas('agenda_compromissos')
    .filter(({ tipo, presencial, local, latitude }) => tipo !== 'lembrete' && presencial !== 0 && (local || latitude))
    .map((compromisso) => {
      const { id, hora, duracao_min, local } = compromisso;
      // Gives the appointment the field names of an order so that paradaDaOs can build the stop.
      // Afterwards os_id is set to null and compromisso_id filled, or the appointment's id could
      // be taken for an order's.
      const comoOs: Registro = {
        ...compromisso,
        hora_prevista: hora,
        duracao_prevista_min: duracao_min,
        endereco: local,
      };
      return de(compromisso, `c:${id}`, {
        ...paradaDaOs(comoOs, String(compromisso.data)),
        os_id: null,
        compromisso_id: id,
      });
    });
  // Hours written as HH:MM sort correctly as text, and '99:99' puts stops without an hour last.
  // The sort is stable, so at the same hour visits come before orders, and orders before
  // appointments.
  return [...visitas, ...ordens, ...compromissos].sort((a, b) => (a.hora ?? '99:99').localeCompare(b.hora ?? '99:99'));
}

/** One day's stops, in the order that was applied last. */
export function lerDia(armazem: Armazem, conta: Conta, data: unknown, tecnico: number | undefined) {
  // All days are read, not just the one asked for, because `datas` lists every date that has
  // stops.
  const todas = listarParadas(armazem, conta, tecnico);
  const doDia = todas.filter((parada) => parada.data === data);
  // Where everybody's day is one route, its order is kept under the technician of its first stop.
  const umaRota = armazem.lerAjuste<{ modo_equipe?: string }>(conta.empresa, 'agenda_config')?.modo_equipe === 'junta';
  const tecnicos = new Set(doDia.map(({ tecnico_id }) => Number(tecnico_id)).filter(Boolean));
  // With stops of technicians 4 and 7 and nobody chosen, the owner is 4 in the 'junta' mode if the
  // earliest stop is theirs. In other modes it stays undefined, so no saved row matches and the
  // planning routes ask for a technician.
  const dono = tecnico ?? (umaRota || tecnicos.size === 1 ? [...tecnicos][0] : undefined);
  const ordem = ordensSalvas(armazem, conta.empresa).filter(
    (linha) => linha.data === data && linha.tecnico_id === dono,
  );
  const paradas = ordenarParadas(doDia, ordem);
  return {
    dono,
    ordem,
    paradas: paradas.filter((parada) => temCoordenada(parada)),
    sem_coordenada: paradas.filter((parada) => !temCoordenada(parada)),
    datas: [...new Set(todas.map((parada) => parada.data))].sort(),
  };
}

export const configDaRota = (armazem: Armazem, empresa: number) =>
  armazem.lerAjuste<Record<string, unknown>>(empresa, 'rota_config') ?? {};

export function origemDaEmpresa(armazem: Armazem, empresa: number): OrigemRota | null {
  const config = configDaRota(armazem, empresa);
  // The address base counts only when it is the chosen type and its coordinates can be read;
  // otherwise the company's own point is used. With neither, the result is null and callers must
  // cope with a missing origin.
  const base = config.origem_tipo === 'endereco' && lerCoordenada(config.lat_base, config.lng_base);
  const ponto = base || lerCoordenada(config.lat_empresa, config.lng_empresa);
  // The label has to follow the point that was really used, hence the test on `base` and not on
  // the configured type.
  const rotulo = String((base ? config.endereco_base : config.rotulo_empresa) ?? 'Endereço da empresa');
  return ponto && { ...ponto, rotulo, fonte: 'base' };
}
