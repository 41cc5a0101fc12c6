import type { LocationObject } from 'expo-location';

// Stands in for the library: each phone that is switched on has its own receiver, which a test moves.

type Ouvinte = (leitura: LocationObject) => unknown;

export const Accuracy = { Low: 2, Balanced: 3, High: 4 };

const ouvintes = new Set<Ouvinte>();

export const receptor = {
  permitido: true,
  /** The user chose "approximate", until he is asked for more. */
  aproximado: false,
  segundoPlano: false,
  ligado: true,
  /** A position takes until this is settled. */
  espera: Promise.resolve() as Promise<unknown>,
  leitura: null as LocationObject | null,
  /** Inside a building nothing new is found. */
  semCeu: false,
  vigias: () => ouvintes.size,
  /** Puts the phone there, and tells whoever watches. */
  async mover(latitude: number, longitude: number, timestamp = Date.now()) {
    const vazio = { altitude: null, altitudeAccuracy: null, heading: null, speed: null };
    const leitura = { coords: { latitude, longitude, accuracy: 12.4, ...vazio }, timestamp };
    receptor.leitura = leitura;
    await Promise.all([...ouvintes].map((ouvinte) => ouvinte(leitura)));
  },
};

export const getForegroundPermissionsAsync = async () => ({
  granted: receptor.permitido,
  android: { accuracy: receptor.aproximado ? 'coarse' : 'fine' },
});
export async function requestForegroundPermissionsAsync() {
  receptor.aproximado = false;
  return getForegroundPermissionsAsync();
}
export const getBackgroundPermissionsAsync = async () => ({ granted: receptor.segundoPlano, canAskAgain: true });
export const requestBackgroundPermissionsAsync = getBackgroundPermissionsAsync;
export const hasServicesEnabledAsync = async () => receptor.ligado;
export const enableNetworkProviderAsync = async () => undefined;
export const getLastKnownPositionAsync = async () => receptor.leitura;
export async function getCurrentPositionAsync() {
  await receptor.espera;
  if (receptor.semCeu || !receptor.leitura) throw new Error('Current location is unavailable.');
  return receptor.leitura;
}

export async function watchPositionAsync(_opcoes: unknown, ouvinte: Ouvinte) {
  ouvintes.add(ouvinte);
  return { remove: () => void ouvintes.delete(ouvinte) };
}
