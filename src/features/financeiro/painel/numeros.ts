import { diaCivilISO, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { arredondar } from '@/core/numeros';
import { type Base, COM_PRECOS, entre, RECIBOS, somar, totalDe, totalDoMes } from '../consultas';
import { inicioDaComparacao, seisMeses } from '../periodos';
import { variacao } from '../regras';

type Lancado = { dia: string; tipo: string; categoria: string; total: number };

function porCategoria(despesas: readonly Lancado[], anteriores: readonly Lancado[]) {
  const de = (linhas: readonly Lancado[], v: string) => totalDe(linhas.filter(({ categoria }) => categoria === v));
  const tudo = totalDe(despesas);
  return [...new Set(despesas.map(({ categoria }) => categoria))]
    .map((v) => {
      const total = de(despesas, v);
      return { v, total, pct: tudo ? Math.round((total * 100) / tudo) : 0, vr: variacao(total, de(anteriores, v), 0) };
    })
    .sort((a, b) => b.total - a.total);
}

/** `desde` is the earliest day that any of the figures looks at. */
export async function lerPainel(bd: Banco, { hoje, ini, recibos, $precos }: Base, desde: string) {
  const lancados = await bd.getAllAsync<Lancado>(
    `SELECT data AS dia, tipo, coalesce(nullif(categoria, ''), 'outros') AS categoria, total(valor) AS total
     FROM lancamentos WHERE data >= ? AND _deleted = 0 GROUP BY 1, 2, 3`,
    [desde],
  );
  // Quotes in state "aprovado" alone, on purpose. One null among the receipts' quotes, and NOT IN would find nothing.
  const aFaturar = await bd.getFirstAsync<{ valor: number; qtd: number }>(
    `${COM_PRECOS} SELECT total(preco) AS valor, count(*) AS qtd FROM vivos
     WHERE status = 'aprovado' AND id NOT IN (SELECT id_orcamento FROM ${RECIBOS} AND id_orcamento IS NOT NULL)`,
    { $precos },
  );
  const lancadas = lancados.filter(({ tipo }) => tipo === 'receita');
  const entradas = [...recibos, ...lancadas];
  const saidas = lancados.filter(({ tipo }) => tipo === 'despesa');
  const receitas = totalDe(entre(entradas, ini));
  const despesas = totalDe(entre(saidas, ini));
  const antes = inicioDaComparacao(ini, hoje);
  return {
    receitas,
    despesas,
    saldo: arredondar(receitas - despesas),
    // Of the same income, what clients still owe has not been received.
    recebido: arredondar(somar(entre(recibos, ini), ({ pago }) => pago) + totalDe(entre(lancadas, ini))),
    aReceber: arredondar(aFaturar?.valor ?? 0),
    pipelineQtd: aFaturar?.qtd ?? 0,
    variacaoReceitas: variacao(receitas, totalDe(entre(entradas, antes, ini)), 1),
    categorias: porCategoria(entre(saidas, ini, somarDias(diaCivilISO(hoje), 1)), entre(saidas, antes, ini)),
    meses: seisMeses(hoje).map(({ chave, label }) => ({
      label,
      receita: totalDoMes(entradas, chave),
      despesa: totalDoMes(saidas, chave),
    })),
  };
}

export type NumerosDoPainel = Awaited<ReturnType<typeof lerPainel>>;
