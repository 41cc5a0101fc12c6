import { paraMs } from '@/core/datas';
import { arredondar } from '@/core/numeros';
import { nomeDaOs, semOs } from '@/registros/numeros';
import { fmtMin } from '@/ui/textos/duracoes';
import { comMilhares } from '@/ui/textos/formatos';

type Numero = number | null | undefined;

function umaCasa(valor: Numero) {
  const [inteiro = '', decimo] = arredondar(valor || 0, 1)
    .toFixed(1)
    .split('.');
  return `${comMilhares(inteiro)},${decimo}`;
}

export const fmtKm = (km: Numero) => `${umaCasa(km)}\u00a0km`;
export const fmtLitros = (litros: Numero) => `${umaCasa(litros)}\u00a0L`;

/** "850 m", "1,3 km". */
export function fmtDistancia(metros: Numero) {
  if (!metros || metros <= 0) return '—';
  return metros < 1000 ? `${Math.round(metros)} m` : `${umaCasa(metros / 1000)} km`;
}

export const fmtDuracao = (horas: Numero) => (horas && horas > 0 ? fmtMin(horas * 60) : '—');

/** How long ago. */
export function desde(momento: string | null | undefined, agora = Date.now()) {
  const ms = paraMs(momento);
  if (ms === null) return '—';
  return agora - ms < 60_000 ? 'agora' : fmtMin(Math.floor((agora - ms) / 60_000));
}

/** "OS 77"; a number without "OS" stands alone. */
export function osDaViagem(numero: string | number | null | undefined) {
  if (!numero) return 'OS';
  return semOs(numero) === String(numero) ? String(numero) : nomeDaOs(numero);
}
