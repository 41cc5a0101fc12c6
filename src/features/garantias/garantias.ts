import { diaCivilISO, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import {
  SQL_GARANTIAS_ACIONADAS,
  SQL_GARANTIAS_ENCERRADAS,
  SQL_GARANTIAS_VIGENTES,
} from '@/registros/status/garantias';

type Texto = string | null;

/** A row of `garantia_itens`. */
export type ItemDaGarantia = {
  id: number;
  garantia_id: number;
  descricao: Texto;
  tipo: Texto;
  meses: number;
  data_fim: Texto;
  /** Whether the item is covered at all. */
  tem_garantia: number;
};

/** A row of `garantias` with its covered items. */
export type Garantia = {
  /** Negative until the service has the warranty. */
  id: number;
  id_orcamento: number | null;
  id_os: number | null;
  cliente_nome: Texto;
  status: Texto;
  /** Civil days. */
  data_inicio: Texto;
  data_fim: Texto;
  observacoes: Texto;
  itens: ItemDaGarantia[];
};

const VIGENTE = `status IN ${SQL_GARANTIAS_VIGENTES}`;

/** What people filter by; days compare as text. */
export const FILTROS = [
  { rotulo: 'Ativas', sql: `${VIGENTE} AND (coalesce(data_fim, '') = '' OR data_fim >= $hoje)` },
  { rotulo: 'Vencendo', sql: `${VIGENTE} AND data_fim BETWEEN $hoje AND $limite` },
  { rotulo: 'Acionadas', sql: `status IN ${SQL_GARANTIAS_ACIONADAS}` },
  {
    rotulo: 'Expiradas',
    sql: `(status IN ${SQL_GARANTIAS_ENCERRADAS} OR ${VIGENTE} AND data_fim <> '' AND data_fim < $hoje)`,
  },
  { rotulo: 'Todas', sql: '1' },
] as const;
export type Filtro = (typeof FILTROS)[number];

async function ler(bd: Banco, condicao: string, valores: Record<string, string | number>): Promise<Garantia[]> {
  const linhas = await bd.getAllAsync<Omit<Garantia, 'itens'>>(
    `SELECT * FROM garantias WHERE _deleted = 0 AND ${condicao} ORDER BY data_fim`,
    Object.fromEntries(Object.entries(valores).filter(([nome]) => condicao.includes(nome))),
  );
  const garantias = new Map(linhas.map((linha): [number, Garantia] => [linha.id, { ...linha, itens: [] }]));
  const itens = await bd.getAllAsync<ItemDaGarantia>(
    `SELECT * FROM garantia_itens WHERE tem_garantia = 1 AND garantia_id IN (SELECT value FROM json_each(?))
     ORDER BY abs(id)`,
    [JSON.stringify([...garantias.keys()])],
  );
  for (const item of itens) garantias.get(item.garantia_id)?.itens.push(item);
  return [...garantias.values()];
}

export const listarGarantias = (bd: Banco, filtro: Filtro, agora = new Date()) =>
  ler(bd, filtro.sql, {
    $hoje: diaCivilISO(agora),
    $limite: somarDias(diaCivilISO(agora), 30),
  });

export async function buscarGarantia(bd: Banco, id: number): Promise<Garantia | undefined> {
  const [garantia] = await ler(bd, 'id = $id', { $id: id });
  return garantia;
}
