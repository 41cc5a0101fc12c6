import { desdeODia } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { arredondar } from '@/core/numeros';
import { SQL_APROVADOS, SQL_PERDIDOS } from '@/registros/status/orcamentos';
import { SQL_ENCERRADAS, SQL_FECHADAS } from '@/registros/status/ordens';
import { type Base, COM_PRECOS, entre, RECIBOS, somar, totalDe, totalDoMes } from '../consultas';
import { seisMeses } from '../periodos';
import { variacao } from '../regras';

/** For the figures by type and by category. The others count "aprovado" alone, on purpose. */
const APROVADO = `status IN ${SQL_APROVADOS}`;
const concluidas = (ini: string) =>
  `os WHERE _deleted = 0 AND status IN ${SQL_FECHADAS} AND ${desdeODia('data_conclusao', ini)}`;

/** Approved quotes, and as `Prev` the open ones, among which the reports count those that a client has refused. */
export type GrupoDeOrcamentos = { nome: string; qtd: number; total: number; qtdPrev: number; totalPrev: number };

type Parcial = Omit<GrupoDeOrcamentos, 'nome'> & { tipo: string; categoria: string | null };

function agrupar(parciais: readonly Parcial[], por: 'tipo' | 'categoria'): GrupoDeOrcamentos[] {
  return [...new Set(parciais.map((parcial) => parcial[por] ?? ''))]
    .filter(Boolean)
    .map((nome) => {
      const seus = parciais.filter((parcial) => parcial[por] === nome);
      const soma = (medida: Exclude<keyof GrupoDeOrcamentos, 'nome'>) => somar(seus, (parcial) => parcial[medida]);
      return { nome, qtd: soma('qtd'), total: soma('total'), qtdPrev: soma('qtdPrev'), totalPrev: soma('totalPrev') };
    })
    .sort((a, b) => b.total - a.total || b.totalPrev - a.totalPrev);
}

/** Only what was contracted: the common items and the approved version's, options when accepted. */
const porCategoriaDeProduto = (ini: string) => `
  SELECT coalesce(nullif(c.categoria, ''), 'Sem categoria') AS categoria, count(*) AS qtd_itens, total(i.total) AS total
  FROM orcamentos o JOIN orcamento_itens i ON i.orcamento_id = o.id LEFT JOIN catalogo c ON c.id = i.catalogo_id
  WHERE o._deleted = 0 AND o.status = 'aprovado' AND ${desdeODia('o.atualizado_em', ini)}
    AND NOT coalesce(i._deleted, 0) AND (NOT coalesce(i.opcional, 0) OR i.aceito)
    AND (i.pacote_id IS NULL OR i.pacote_id = coalesce(
      (SELECT id FROM orcamento_pacotes WHERE orcamento_id = o.id AND o.pacote_aprovado_id IN (id, server_id)),
      (SELECT id FROM orcamento_pacotes WHERE orcamento_id = o.id AND nome = o.pacote_aprovado_nome),
      (SELECT id FROM orcamento_pacotes WHERE orcamento_id = o.id ORDER BY recomendado DESC, ordem, abs(id)),
      i.pacote_id))
  GROUP BY 1 ORDER BY 3 DESC LIMIT 8`;

export async function lerRelatorios(bd: Banco, { hoje, ini, ant_ini, recibos: dias, $precos }: Base) {
  const ler = <Linha>(sql: string, valores = {}) => bd.getAllAsync<Linha>(sql, valores);
  const [contagens] = await ler<Record<'osAbertas' | 'osConcluidas' | 'orcAprovados', number>>(
    `SELECT (SELECT count(*) FROM os WHERE _deleted = 0 AND status NOT IN ${SQL_ENCERRADAS}) AS osAbertas,
       (SELECT count(*) FROM ${concluidas(ini)}) AS osConcluidas,
       (SELECT count(*) FROM orcamentos WHERE _deleted = 0 AND status = 'aprovado' AND ${desdeODia('criado_em', ini)}) AS orcAprovados`,
  );
  const orcamentos = await ler<Parcial>(
    `${COM_PRECOS} SELECT coalesce(nullif(tipo_servico, ''), 'sem_tipo') AS tipo, categoria,
       count(*) FILTER (WHERE ${APROVADO}) AS qtd, total(preco) FILTER (WHERE ${APROVADO}) AS total,
       count(*) FILTER (WHERE NOT ${APROVADO}) AS qtdPrev, total(preco) FILTER (WHERE NOT ${APROVADO}) AS totalPrev
     FROM vivos WHERE ${desdeODia('criado_em', ini)} AND (status NOT IN ${SQL_PERDIDOS} OR status = 'recusado')
     GROUP BY 1, 2`,
    { $precos },
  );
  const faturado = totalDe(entre(dias, ini));
  const faturadoAnt = totalDe(entre(dias, ant_ini, ini));
  const recibos = somar(entre(dias, ini), ({ qtd }) => qtd);
  return {
    osAbertas: 0,
    osConcluidas: 0,
    orcAprovados: 0,
    ...contagens,
    faturado,
    faturadoAnt,
    recibos,
    variacao: variacao(faturado, faturadoAnt, 1),
    ticketMedio: recibos ? arredondar(faturado / recibos) : 0,
    tipos: agrupar(orcamentos, 'tipo'),
    categorias: agrupar(orcamentos, 'categoria'),
    produtos: await ler<{ categoria: string; qtd_itens: number; total: number }>(porCategoriaDeProduto(ini)),
    meses: seisMeses(hoje).map(({ chave, label }) => ({ label, total: totalDoMes(dias, chave) })),
    clientes: await ler<{ nome: string; total: number }>(
      `SELECT coalesce(cliente_nome, '—') AS nome, total(valor) AS total FROM ${RECIBOS} AND data_emissao >= $ini
       GROUP BY 1 ORDER BY 2 DESC LIMIT 5`,
      { $ini: ini },
    ),
    tecnicos: await ler<{ id: number | null; nome: string; concluidas: number; valor: number }>(
      `SELECT tecnico_id AS id, coalesce(max(tecnico_nome), '—') AS nome, count(*) AS concluidas, total(valor_final) AS valor
       FROM ${concluidas(ini)} GROUP BY tecnico_id ORDER BY concluidas DESC LIMIT 8`,
    ),
  };
}

export type NumerosDosRelatorios = Awaited<ReturnType<typeof lerRelatorios>>;
