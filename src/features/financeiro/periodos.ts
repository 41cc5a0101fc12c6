import { diaCivilISO, diasEntre, meioDia, somarDias } from '@/core/datas';
import { MESES } from '@/ui/textos/formatos';

export type Periodo = 'mes' | '3m' | '6m' | 'ano';

const MESES_DO_PERIODO = { mes: 1, '3m': 3, '6m': 6, ano: 12 };

/** A day that the month lacks rolls over into the next: three months before 31 May is 3 March. */
const mesesAntes = (data: Date, meses: number) =>
  diaCivilISO(new Date(data.getFullYear(), data.getMonth() - meses, data.getDate(), 12));

export function periodoIni(periodo: Periodo, hoje = new Date()): string {
  if (periodo === '3m' || periodo === '6m') return mesesAntes(hoje, MESES_DO_PERIODO[periodo]);
  return periodo === 'mes' ? `${diaCivilISO(hoje).slice(0, 7)}-01` : `${hoje.getFullYear()}-01-01`;
}

/** The period's first day, and the whole window before it; `ant_fim` is not in it. */
export function periodoRange(periodo: Periodo, hoje = new Date()) {
  const ini = periodoIni(periodo, hoje);
  return { ini, ant_ini: mesesAntes(meioDia(ini), MESES_DO_PERIODO[periodo]), ant_fim: ini };
}

/** Where the days before the period begin that are as many as it has had so far. */
export function inicioDaComparacao(ini: string, hoje: Date): string {
  const passados = diasEntre(ini, diaCivilISO(hoje));
  return somarDias(ini, -Math.max(1, passados + 1));
}

/** The current month last. */
export const seisMeses = (hoje: Date) =>
  [5, 4, 3, 2, 1, 0].map((antes) => {
    const mes = new Date(hoje.getFullYear(), hoje.getMonth() - antes, 1, 12);
    return { chave: diaCivilISO(mes).slice(0, 7), label: MESES[mes.getMonth()]?.slice(0, 3) ?? '' };
  });
