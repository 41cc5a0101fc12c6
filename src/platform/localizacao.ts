import * as Location from 'expo-location';

export type Leitura = Location.LocationObject;

export type PosicaoAtual =
  | { ok: true; lat: number; lng: number; precisao: number | null }
  | { ok: false; motivo: 'permissao' | 'gps_off' | 'falhou' };

/** Asks the user only while it is not granted; for an exact one, also while Android gives one that is kilometres off. */
export async function permitirLocalizacao(exata = false) {
  const { granted, android } = await Location.getForegroundPermissionsAsync();
  if (granted && !(exata && android?.accuracy === 'coarse')) return true;
  return (await Location.requestForegroundPermissionsAsync()).granted;
}

/** Where the phone's location is off, asks the user to turn it on. Tells whether it is on then. */
export async function ligarLocalizacao() {
  if (await Location.hasServicesEnabledAsync()) return true;
  await Location.enableNetworkProviderAsync().catch(() => undefined); // the user said no
  return Location.hasServicesEnabledAsync();
}

const BUSCAS = {
  comum: { accuracy: Location.Accuracy.Balanced, esperaMs: 8000, anterior: { maxAge: 300_000 } },
  /** Worth asking the user to turn the location on. */
  exata: { accuracy: Location.Accuracy.High, esperaMs: 10_000, anterior: { maxAge: 60_000, requiredAccuracy: 100 } },
};

/** Where the phone is, within a time limit; when that is over, where it was a moment ago. Never fails. */
export async function posicaoAtual(busca: keyof typeof BUSCAS = 'comum'): Promise<PosicaoAtual> {
  const { accuracy, esperaMs, anterior } = BUSCAS[busca];
  let relogio: ReturnType<typeof setTimeout> | undefined;
  try {
    if (!(await permitirLocalizacao())) return { ok: false, motivo: 'permissao' };
    const ligada = await (busca === 'exata' ? ligarLocalizacao() : Location.hasServicesEnabledAsync());
    if (!ligada) return { ok: false, motivo: 'gps_off' };
    const limite = new Promise<null>((passou) => {
      relogio = setTimeout(() => passou(null), esperaMs);
    });
    // Android fails where it finds no position, as inside a building.
    const atual = Location.getCurrentPositionAsync({ accuracy }).catch(() => null);
    const leitura = (await Promise.race([atual, limite])) ?? (await Location.getLastKnownPositionAsync(anterior));
    if (!leitura) return { ok: false, motivo: 'falhou' };
    const { latitude, longitude, accuracy: precisao } = leitura.coords;
    return { ok: true, lat: latitude, lng: longitude, precisao: precisao ?? null };
  } catch {
    return { ok: false, motivo: 'falhou' };
  } finally {
    clearTimeout(relogio);
  }
}

/** Where the phone was last seen. It asks for nothing, waits for nothing and never fails. */
export const ultimaPosicao = () =>
  Location.getLastKnownPositionAsync().then(
    (leitura) => leitura?.coords ?? null,
    () => null,
  );

/** How closely the phone is followed: the closer, the more battery. */
export const RITMOS = {
  /** A vehicle on a map in sight. */
  aoVivo: { accuracy: Location.Accuracy.High, distanceInterval: 5, timeInterval: 1000 },
  trajeto: { accuracy: Location.Accuracy.Balanced, distanceInterval: 100, timeInterval: 60_000 },
  economico: { accuracy: Location.Accuracy.Low, distanceInterval: 500, timeInterval: 300_000 },
};

export type Vigia = { remove(): void };

export const vigiarPosicao = (ritmo: keyof typeof RITMOS, aoMudar: (leitura: Leitura) => void): Promise<Vigia> =>
  Location.watchPositionAsync({ ...RITMOS[ritmo] }, aoMudar);

/** "Allow all the time". */
export const permissaoDeSegundoPlano = () => Location.getBackgroundPermissionsAsync();
export const pedirSegundoPlano = async () => (await Location.requestBackgroundPermissionsAsync()).granted;
