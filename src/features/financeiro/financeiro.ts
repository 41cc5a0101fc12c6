import type { Banco } from '@/core/db/banco';
import { type Base, lerPrecosDasVersoes, recibosPorDia } from './consultas';
import { type FiltroDeLancamentos, listarMovimentos, ultimosMovimentos } from './lancamentos/lancamentos';
import { lerPainel } from './painel/numeros';
import { inicioDaComparacao, type Periodo, periodoRange, seisMeses } from './periodos';
import { lerRelatorios } from './relatorios/numeros';

type Pedido = { periodo: Periodo; filtro: FiltroDeLancamentos; hoje?: Date };

/** What the panel and the reports begin with; `desde` is the earliest day that any of their figures looks at. */
async function lerBase(bd: Banco, { periodo, hoje = new Date() }: Pedido): Promise<Base & { desde: string }> {
  const { ini, ant_ini } = periodoRange(periodo, hoje);
  const [desde = ini] = [ant_ini, inicioDaComparacao(ini, hoje), `${seisMeses(hoje)[0]?.chave}-01`].sort();
  const recibos = await recibosPorDia(bd, desde);
  return { hoje, ini, ant_ini, desde, recibos, $precos: await lerPrecosDasVersoes(bd) };
}

/** What each tab shows. In a large company the figures take a moment: nobody waits for another tab's. */
export const LER_ABA = {
  async painel(bd: Banco, pedido: Pedido) {
    const { desde, ...base } = await lerBase(bd, pedido);
    return { painel: await lerPainel(bd, base, desde), ultimos: await ultimosMovimentos(bd) };
  },
  async lancamentos(bd: Banco, { periodo, filtro, hoje }: Pedido) {
    return { movimentos: await listarMovimentos(bd, periodoRange(periodo, hoje).ini, filtro) };
  },
  async relatorios(bd: Banco, pedido: Pedido) {
    return { relatorios: await lerRelatorios(bd, await lerBase(bd, pedido)) };
  },
};
