import { diasEntre, meioDia } from '@/core/datas';
import { comVirgula } from '@/core/numeros';
import { comMilhares, diaEMes, plural } from '@/ui/textos/formatos';
import { linkWhatsApp } from '@/ui/textos/links';
import { soDigitos } from '@/ui/textos/mascaras';

/** "R$ 1.234", "R$ 12,5 mil", "R$ 2,3 mi". */
export function moedaCurta(valor: number | null | undefined) {
  const tamanho = Number.isFinite(valor) ? Math.abs(valor ?? 0) : 0;
  const inicio = `${(valor ?? 0) < 0 ? '-' : ''}R$ `;
  const em = (unidade: number) => comVirgula(Math.round(tamanho / (unidade / 10)) / 10);
  if (tamanho >= 1_000_000) return `${inicio}${em(1_000_000)} mi`;
  if (tamanho >= 10_000) return `${inicio}${em(1000)} mil`;
  return inicio + comMilhares(String(Math.round(tamanho)));
}

const DIAS = ['dom', 'seg', 'ter', 'qua', 'qui', 'sex', 'sáb'];

/** "hoje 14:30", "amanhã", "sex 14/03 08:30". */
export function quandoVisita(prevista: string, hoje: string) {
  const relogio = /[T ](\d\d:\d\d)/.exec(prevista)?.[1];
  const hora = relogio && relogio !== '00:00' ? ` ${relogio}` : '';
  const outroDia = `${DIAS[meioDia(prevista).getDay()]} ${diaEMes(prevista)}`;
  return (['hoje', 'amanhã'][diasEntre(hoje, prevista)] ?? outroDia) + hora;
}

export function venceEm(fim: string, hoje: string) {
  const dias = diasEntre(hoje, fim);
  if (dias < 0) return `venceu há ${plural(-dias, 'dia')}`;
  return ['vence hoje', 'vence amanhã'][dias] ?? `vence em ${dias} dias`;
}

/** None for a number without its area code. */
export const linkWhatsapp = (telefone: string | null | undefined, mensagem?: string) =>
  soDigitos(telefone ?? '').length >= 10 ? linkWhatsApp(telefone ?? '', mensagem) : null;

export const textoVariacao = (variacao: number | null) =>
  variacao === null ? null : `${variacao > 0 ? '+' : variacao < 0 ? '−' : ''}${Math.abs(variacao)}%`;
