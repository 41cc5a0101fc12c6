import AsyncStorage from '@react-native-async-storage/async-storage';
import { lerLista } from '@/core/json';
import { type PassoNaTela, useAppStore } from '@/core/session/estado';

const chave = (usuario: number, parte: 'ok' | 'feito') => `coach_marks_v2:${usuario}:${parte}`;

function usuarioAtual() {
  const id = useAppStore.getState().user?.id;
  return typeof id === 'number' && id > 0 ? id : undefined;
}

async function toursFeitos(usuario: number): Promise<unknown[]> {
  try {
    return lerLista(await AsyncStorage.getItem(chave(usuario, 'feito')));
  } catch {
    return [];
  }
}

/** Tours are for people who first signed in on this phone: the sign-in calls this before the user is published. */
export const autorizarTours = (usuario: number) =>
  AsyncStorage.setItem(chave(usuario, 'ok'), '1').catch(() => undefined);

/** Also true for people who get no tours at all. */
export async function isScreenTourDone(tela: string): Promise<boolean> {
  const usuario = usuarioAtual();
  if (!usuario) return true;
  const autorizado = await AsyncStorage.getItem(chave(usuario, 'ok')).catch(() => null);
  return autorizado !== '1' || (await toursFeitos(usuario)).includes(tela);
}

export async function markScreenTourDone(tela: string): Promise<void> {
  const usuario = usuarioAtual();
  if (!usuario) return;
  const feitos = new Set([...(await toursFeitos(usuario)), tela]);
  await AsyncStorage.setItem(chave(usuario, 'feito'), JSON.stringify([...feitos])).catch(() => undefined);
}

type Medidas = { width: number; height: number };

const ENTRE_MOLDURA_E_DICA = 14;
const NA_BORDA = 8;

/**
 * Where the lit frame, the tooltip and its pointer go. Positions of the step leave the status bar out. The tooltip
 * holds the way out, so it stays inside the window, if need be over the frame.
 */
export function geometriaDoPasso(
  { x, y, w, h, padding }: Pick<PassoNaTela, 'x' | 'y' | 'w' | 'h' | 'padding'>,
  janela: Medidas,
  barraDeStatus = 0,
  alturaDica = 0,
) {
  const left = Math.max(0, x - padding);
  const top = Math.max(0, y + barraDeStatus - padding);
  const width = Math.min(w + 2 * padding, janela.width - left);
  const height = Math.max(0, Math.min(h + 2 * padding, janela.height - top - 4));
  const meio = left + width / 2;
  const larguraDica = Math.min(janela.width - 32, 300);
  const leftDica = Math.max(16, Math.min(meio - larguraDica / 2, janela.width - larguraDica - 16));
  const embaixo = top + height + ENTRE_MOLDURA_E_DICA;
  const cabeAcima = top - ENTRE_MOLDURA_E_DICA - alturaDica >= barraDeStatus + NA_BORDA;
  const ultimo = janela.height - alturaDica - NA_BORDA;
  const abaixo = top + height < 0.55 * janela.height ? embaixo <= ultimo || !cabeAcima : !cabeAcima;
  return {
    moldura: { left, top, width, height },
    abaixo,
    dica: {
      left: leftDica,
      width: larguraDica,
      ...(abaixo ? { top: Math.min(embaixo, ultimo) } : { bottom: janela.height - top + ENTRE_MOLDURA_E_DICA }),
    },
    ponta: Math.max(12, Math.min(meio - leftDica - 8, larguraDica - 28)),
  };
}
