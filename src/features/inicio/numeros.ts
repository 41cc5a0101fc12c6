import AsyncStorage from '@react-native-async-storage/async-storage';
import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { configGet } from '@/core/db/config';
import { lerCompleto, lerRegistro } from '@/core/json';
import { COPIA_DOS_PEDIDOS } from '@/features/site/pedidos/copia';
import { PAGO } from '@/negocio/recibos/recebidos';
import { SQL_SEM_PRAZO } from '@/registros/status/orcamentos';
import { SQL_ENCERRADAS } from '@/registros/status/ordens';
import { fimDaJanelaDeGarantias, mesAnterior } from './regras';

export type DadosPainel = {
  faturamentoMes: number;
  faturamentoMesAnterior: number;
  kpiOrcVencidos: number;
  kpiOSAndamento: number;
  kpiOSAtrasada: number;
  hojeOS: { id: number; numero: string | null; cliente_nome: string }[];
  pvGarantias: number;
  /** Null while this phone has never seen the site's orders. */
  pvPedidoSite: number | null;
};

export const VIVO = 'COALESCE(_deleted,0)=0';
export const OS_ABERTA = `status NOT IN ${SQL_ENCERRADAS} AND ${VIVO}`;
/** An order's planned day with its hour, which stands in it or beside it. */
export const QUANDO = `replace(COALESCE(substr(data_prevista,1,10) || ' ' || NULLIF(hora_prevista,''), data_prevista), 'T', ' ')`;

async function contar(bd: Banco, sql: string, params: string[] = []) {
  return (await bd.getFirstAsync<{ n: number | null }>(sql, params))?.n ?? 0;
}

export async function pedidosNovosDoSite(): Promise<number | null> {
  try {
    const copia = lerCompleto<{ contagens: { novos: number } }>(
      await AsyncStorage.getItem(COPIA_DOS_PEDIDOS),
      'contagens',
    );
    return copia && (Number(copia.contagens.novos) || 0);
  } catch {
    return null; // an unreadable copy is none
  }
}

/** The home page's figures, from what the phone knows. */
export async function loadDash(banco?: Banco): Promise<DadosPainel> {
  const bd = banco ?? (await getDb());
  const hoje = diaCivilISO();
  const mes = hoje.slice(0, 7);
  const faturado = (doMes: string) =>
    contar(bd, `SELECT TOTAL(valor) AS n FROM recibos WHERE data_emissao BETWEEN ? AND ? AND ${PAGO}`, [
      doMes,
      `${doMes}-32`,
    ]);
  const [faturamentoMes, faturamentoMesAnterior, kpiOrcVencidos, kpiOSAndamento, kpiOSAtrasada, hojeOS, pvGarantias] =
    await Promise.all([
      faturado(mes),
      faturado(mesAnterior(mes)),
      // A renewed quote has a new last day, and still the days that it was first given.
      contar(
        bd,
        `SELECT COUNT(*) AS n FROM orcamentos WHERE status NOT IN ${SQL_SEM_PRAZO} AND ${VIVO} AND CASE
           WHEN COALESCE(validade,'') <> '' THEN substr(validade,1,10)
           WHEN validade_dias>0 THEN date(substr(criado_em,1,10),'+' || validade_dias || ' days') END < ?`,
        [hoje],
      ),
      contar(bd, `SELECT COUNT(*) AS n FROM os WHERE status='em_andamento' AND ${VIVO}`),
      contar(bd, `SELECT COUNT(*) AS n FROM os WHERE ${OS_ABERTA} AND data_prevista<>'' AND data_prevista<?`, [hoje]),
      bd.getAllAsync<DadosPainel['hojeOS'][number]>(
        `SELECT id, numero, COALESCE(cliente_nome,'—') AS cliente_nome FROM os
         WHERE substr(data_prevista,1,10)=? AND ${OS_ABERTA} ORDER BY ${QUANDO} LIMIT 5`,
        [hoje],
      ),
      contar(bd, `SELECT COUNT(*) AS n FROM garantias WHERE ${VIVO} AND data_fim >= ? AND data_fim <= ?`, [
        hoje,
        fimDaJanelaDeGarantias(),
      ]).catch(() => 0),
    ]);
  const pvPedidoSite = await pedidosNovosDoSite();
  return {
    faturamentoMes,
    faturamentoMesAnterior,
    kpiOrcVencidos,
    kpiOSAndamento,
    kpiOSAtrasada,
    hojeOS,
    pvGarantias,
    pvPedidoSite,
  };
}

export type ComLogo = { logo_url?: string | null };

export async function lerLogo(bd: Banco): Promise<string | null> {
  for (const chave of ['empresa_config_cache', 'empresa_pdf_cache']) {
    const { logo_url } = lerRegistro<ComLogo>(await configGet(bd, chave));
    if (logo_url) return logo_url;
  }
  return null;
}
