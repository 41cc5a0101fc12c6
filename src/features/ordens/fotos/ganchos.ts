import type { Ganchos } from '@/core/sync/ganchos';
import { limparCopiaFoto } from './arquivos';
import { prepararFotosOsOffline } from './offline';
import { aplicarFotosOsPull, capturarContextoFotosPull } from './pull';

/** What synchronising asks of the service orders' photos. */
export const ganchosDasFotos: Partial<Ganchos> = {
  capturarContextoFotosPull,
  aplicarFotosOsPull,
  limparCopiaFoto,
  prepararFotosOsOffline,
};
