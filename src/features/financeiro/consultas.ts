// What the panel and the reports both read.
import type { Banco } from '@/core/db/banco';
import { arredondar } from '@/core/numeros';
import { lerPrecos } from '@/negocio/orcamentos/precos';
import { PAGO } from '@/negocio/recibos/recebidos';

export const RECIBOS = 'recibos WHERE NOT coalesce(_deleted, 0)';

/** `pago` is the part of the total that has come. */
export type SomaDoDia = { dia: string; total: number; pago: number; qtd: number };

/** Every total of receipts on the screen is a sum of some of these days. */
export const recibosPorDia = (bd: Banco, desde: string) =>
  bd.getAllAsync<SomaDoDia>(
    `SELECT data_emissao AS dia, total(valor) AS total, total(iif(${PAGO}, valor, 0)) AS pago, count(*) AS qtd
     FROM ${RECIBOS} AND data_emissao >= ? GROUP BY data_emissao`,
    [desde],
  );

export const somar = <Linha>(linhas: readonly Linha[], valor: (linha: Linha) => number) =>
  arredondar(linhas.reduce((soma, linha) => soma + valor(linha), 0));

/** From a day on, and up to but without another. */
export const entre = <Linha extends { dia: string }>(dias: readonly Linha[], de: string, antesDe?: string) =>
  dias.filter(({ dia }) => dia >= de && (!antesDe || dia < antesDe));

export const totalDe = (linhas: readonly { total: number }[]) => somar(linhas, ({ total }) => total);

export const totalDoMes = (dias: readonly { dia: string; total: number }[], mes: string) =>
  totalDe(dias.filter(({ dia }) => dia.startsWith(mes)));

/** The quotes that are not deleted, each with its price as `preco`. A query over it passes `lerPrecosDasVersoes`. */
export const COM_PRECOS = `
  WITH precos AS MATERIALIZED (SELECT value ->> 0 AS orcamento, value ->> 1 AS valor FROM json_each($precos)),
    vivos AS (SELECT o.*, coalesce(p.valor, o.total) AS preco
      FROM orcamentos o LEFT JOIN precos p ON p.orcamento = o.id WHERE o._deleted = 0)`;

/** The stored total of a quote with versions adds them all up. One that is still open counts with its cheapest. */
export async function lerPrecosDasVersoes(bd: Banco): Promise<string> {
  const precoDe = await lerPrecos(bd);
  const comVersoes = await bd.getAllAsync<{ id: number; total: number }>(
    `SELECT id, total FROM orcamentos
     WHERE id IN (SELECT orcamento_id FROM orcamento_pacotes GROUP BY orcamento_id HAVING count(*) > 1)`,
  );
  return JSON.stringify(comVersoes.map((orcamento) => [orcamento.id, precoDe(orcamento).min]));
}

export type Base = { hoje: Date; ini: string; ant_ini: string; recibos: SomaDoDia[]; $precos: string };
