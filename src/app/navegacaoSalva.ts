import AsyncStorage from '@react-native-async-storage/async-storage';
import type { InitialState } from '@react-navigation/native';
import { lerRegistro } from '@/core/json';

const CHAVE = 'nav_estado';
export const VALIDADE_MS = 30 * 60_000;

type Estado = InitialState;
type Rota = Estado['routes'][number];

const ehObjeto = (valor: unknown): valor is Record<string, unknown> => typeof valor === 'object' && valor !== null;
const ehSimples = (valor: unknown) => typeof valor !== 'function' && !ehObjeto(valor);

/**
 * The route as it can be opened again, or nothing: functions would be lost, and a whole record would come back as it
 * was then. A route that holds a navigator says by its state where the user is, so what it was asked to open goes.
 */
function rotaQueVolta(rota: Rota): Rota | undefined {
  if (rota.state) return { ...rota, params: undefined, state: estadoQueVolta(rota.state) };
  return Object.values(rota.params ?? {}).every(ehSimples) ? rota : undefined;
}

/** In a stack, what was opened on top of a lost route goes with it. */
function estadoQueVolta(estado: Estado): Estado | undefined {
  const atual = estado.index ?? estado.routes.length - 1;
  const empilha = estado.type === 'stack';
  const todas = estado.routes.map(rotaQueVolta);
  const perdida = todas.indexOf(undefined);
  const routes = todas.slice(0, empilha && perdida >= 0 ? perdida : undefined).filter((rota) => rota !== undefined);
  if (routes.length === 0) return undefined;
  const mesma = routes.findIndex(({ name }) => name === estado.routes[atual]?.name);
  return { ...estado, routes, index: empilha ? Math.min(atual, routes.length - 1) : Math.max(mesma, 0) };
}

export async function guardarNavegacao(estado: Estado | undefined): Promise<void> {
  try {
    const util = estado && estadoQueVolta(estado);
    if (util) await AsyncStorage.setItem(CHAVE, JSON.stringify({ em: Date.now(), estado: util }));
  } catch {}
}

export const limparNavegacao = () => AsyncStorage.removeItem(CHAVE).catch(() => undefined);

export function aindaVale(em: number, agora = Date.now()): boolean {
  return Number.isFinite(em) && em > 0 && agora >= em && agora - em <= VALIDADE_MS;
}

/** The state saved last, if it is recent and passes `validar`. */
export async function lerNavegacao(
  validar?: (estado: Estado) => boolean | Promise<boolean>,
): Promise<Estado | undefined> {
  try {
    const { em, estado } = lerRegistro<{ em: number; estado: Estado }>(await AsyncStorage.getItem(CHAVE));
    if (!estado || typeof em !== 'number') return undefined;
    if (!aindaVale(em)) {
      await limparNavegacao();
      return undefined;
    }
    return !validar || (await validar(estado)) ? estado : undefined;
  } catch {
    return undefined;
  }
}

/** The local id of the service order that the state shows, or null. */
export function osAbertaNoEstado(estado: unknown): number | null {
  let aberta: number | null = null;
  const visitar = (no: unknown) => {
    if (!ehObjeto(no)) return;
    const id = no.name === 'OSDetail' && ehObjeto(no.params) ? no.params.id : undefined;
    if (id) aberta = Number.isNaN(Number(id)) ? null : Number(id);
    for (const rota of Array.isArray(no.routes) ? no.routes : []) {
      visitar(rota);
      if (ehObjeto(rota)) visitar(rota.state);
    }
  };
  visitar(estado);
  return aberta;
}
