import { paraData, segundosDesde } from '@/core/datas';
import { palette } from '@/ui/tema/tema';
import { diaAbreviado } from '@/ui/textos/formatos';
import type { NomeIcone } from '@/ui/widgets/Ico';

const { brand, orange, red } = palette;
const CIANO = '#0891b2';
const VERDE = '#16a34a';

type Aspecto = { icone: NomeIcone; cor: string };
type Regra = [padrao: RegExp, icone: NomeIcone, cor: string, soNaFolha?: true];
const OUTRAS: Regra = [/(?:)/, 'bell-outline', brand];

/** The first that fits a kind's name counts. */
const REGRAS: Regra[] = [
  [/^rede_(comentario|resposta)$/, 'comment-text-outline', brand, true],
  [/^rede_reacao$/, 'thumb-up-outline', orange, true],
  [/^rede_mensagem$/, 'message-text-outline', brand, true],
  [/^rede_moderacao$/, 'shield-alert-outline', red, true],
  [/^(rede_seguidor_mutuo|usuario_seguiu)$/, 'account-plus-outline', brand, true],
  [/orc/, 'clipboard-text-outline', orange],
  [/os|ordem|servi/, 'tools', CIANO],
  [/pedido/, 'cart-outline', brand, true],
  [/pag|recib|financ/, 'cash', VERDE],
  [/venc|atras|alert|urgente/, 'alert-outline', red],
  [/agenda|visit/, 'calendar', VERDE],
  [/seguiu|seguidor/, 'account-group-outline', brand],
];

/** Icon and colour of a kind of notification; the sheet tells more kinds apart than the full list. */
export function typeInfo(tipo: string | null, naFolha = false): Aspecto {
  const nome = tipo?.toLowerCase() ?? '';
  const [, icone, cor] =
    REGRAS.find(([padrao, , , soNaFolha]) => padrao.test(nome) && (naFolha || !soNaFolha)) ?? OUTRAS;
  return { icone, cor };
}

/** How long ago, in as few letters as possible; from a week on, the day. */
export function timeAgo(valor: string | null, agora = Date.now()): string {
  const data = paraData(valor);
  if (!data) return '';
  const segundos = segundosDesde(valor, agora);
  if (segundos < 60) return 'agora';
  if (segundos < 3600) return `há ${Math.floor(segundos / 60)}min`;
  if (segundos < 86_400) return `há ${Math.floor(segundos / 3600)}h`;
  if (segundos < 172_800) return 'ontem';
  if (segundos < 604_800) return `há ${Math.floor(segundos / 86_400)} dias`;
  return diaAbreviado(data);
}
