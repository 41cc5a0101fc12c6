import type { Banco } from '@/core/db/banco';
import { dias, nosDias } from '@/negocio/agenda/ocupacao';
import { SQL_DESFEITOS_NA_AGENDA } from '@/registros/status/agenda';
import { SQL_ENCERRADAS } from '@/registros/status/ordens';
import { limitesDoMes } from '../calendario';
import { CORES_FONTE } from '../eventos';

/** By day, the colours of the sources that have something on it. */
export type Marcas = Readonly<Record<string, readonly string[] | undefined>>;

const OS_EM_DIA = '#1d4ed8';

const marcar = (ordem: number, cor: string, coluna: string, de: string) =>
  `SELECT DISTINCT ${ordem} AS ordem, substr(${coluna}, 1, 10) AS dia, ${cor} AS cor FROM ${de} AND ${nosDias(coluna)}`;

const VIVO = 'coalesce(_deleted, 0) = 0';

const MARCAS = [
  marcar(
    1,
    `CASE WHEN data_prevista < $hoje AND status NOT IN ${SQL_ENCERRADAS} THEN '${CORES_FONTE.os}' ELSE '${OS_EM_DIA}' END`,
    'data_prevista',
    'os WHERE _deleted = 0',
  ),
  marcar(2, `'${CORES_FONTE.contrato_visita}'`, 'data_prevista', `contrato_visitas WHERE ${VIVO}`),
  marcar(
    3,
    `'${CORES_FONTE.orcamento_agendamento}'`,
    'data_execucao',
    `orcamento_agendamentos WHERE ${VIVO}
       AND EXISTS (SELECT 1 FROM orcamentos o WHERE o.id = orcamento_id AND o._deleted = 0)`,
  ),
  marcar(4, `'${CORES_FONTE.compromisso}'`, 'data', `agenda_compromissos WHERE ${VIVO}`),
  marcar(
    5,
    `'${CORES_FONTE.agenda_visita}'`,
    'data',
    `agenda_visitas WHERE ${VIVO} AND coalesce(status, '') NOT IN ${SQL_DESFEITOS_NA_AGENDA}`,
  ),
].join(' UNION ALL ');

/** Of everybody's work in the month of this day, whatever the filters say. */
export async function lerMarcas(bd: Banco, doMes: string, hoje: string): Promise<Marcas> {
  const linhas = await bd.getAllAsync<{ dia: string; cor: string }>(`${MARCAS} ORDER BY ordem`, {
    ...dias(...limitesDoMes(doMes)),
    $hoje: hoje,
  });
  const marcas: Record<string, string[] | undefined> = {};
  for (const { dia, cor } of linhas) marcas[dia] = [...(marcas[dia] ?? []), cor];
  return marcas;
}
