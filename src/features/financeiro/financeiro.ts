import type { Banco } from '@/core/db/banco';
import { lerPrecosDasVersoes, recibosPorDia } from './consultas';
import { type FiltroDeLancamentos, listarMovimentos, ultimosMovimentos } from './lancamentos/lancamentos';
import { lerPainel } from './painel/numeros';
import { inicioDaComparacao, type Periodo, periodoRange, seisMeses } from './periodos';
import { lerRelatorios } from './relatorios/numeros';

/** The figures of all three tabs. */
export async function carregarFinanceiro(bd: Banco, periodo: Periodo, filtro: FiltroDeLancamentos, hoje = new Date()) {
  const { ini, ant_ini } = periodoRange(periodo, hoje);
  const [desde = ini] = [ant_ini, inicioDaComparacao(ini, hoje), `${seisMeses(hoje)[0]?.chave}-01`].sort();
  const base = { hoje, ini, ant_ini, recibos: await recibosPorDia(bd, desde), $precos: await lerPrecosDasVersoes(bd) };
  return {
    painel: await lerPainel(bd, base, desde),
    ultimos: await ultimosMovimentos(bd),
    movimentos: await listarMovimentos(bd, ini, filtro),
    relatorios: await lerRelatorios(bd, base),
  };
}
