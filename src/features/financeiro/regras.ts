export const CORES = { entrada: '#16a34a', saida: '#ef4444', espera: '#d97706' };

export const corDoSaldo = (saldo: number) => (saldo >= 0 ? CORES.entrada : CORES.saida);

/** In percent, with halves going up; nothing where there was nothing before. Whole cents keep a half exact. */
export function variacao(agora: number, antes: number, casas: 0 | 1): number | null {
  const novo = Math.round(agora * 100);
  const velho = Math.round(antes * 100);
  return velho > 0 ? Math.round(((novo - velho) * 100 * 10 ** casas) / velho) / 10 ** casas : null;
}

/** "▲ 12.5%" */
export const comSeta = (percentual: number) => `${percentual >= 0 ? '▲' : '▼'} ${Math.abs(percentual)}%`;

export const emMilhares = (valor: number) => `${Math.round(valor / 1000)}k`;

/** The month's end at the pace so far; its first four days tell too little. */
export function projetarMes(receitas: number, despesas: number, hoje = new Date()) {
  const dia = hoje.getDate();
  const dias = new Date(hoje.getFullYear(), hoje.getMonth() + 1, 0).getDate();
  if (dia < 5 || (receitas <= 0 && despesas <= 0)) return null;
  const noFim = (valor: number) => (valor / dia) * dias;
  return { dia, dias, receitas: noFim(receitas), despesas: noFim(despesas), saldo: noFim(receitas - despesas) };
}
