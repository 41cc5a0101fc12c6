import { temCoordenada } from '@/core/distancias';
import { tentarAbrirLink } from '@/platform/abrirLink';
import { alertar } from '@/platform/alertas';
import { linkRota } from '@/ui/textos/links';

/** Directions in the phone's map app: to the position, else to the address. */
export function abrirRota(lat: unknown, lng: unknown, endereco: string | null | undefined, navegar = false) {
  const destino = temCoordenada({ lat, lng }) ? `${lat},${lng}` : endereco?.trim();
  if (!destino) return;
  tentarAbrirLink(linkRota(destino, navegar)).catch(() =>
    alertar('Rota', 'Não foi possível abrir o mapa neste aparelho.'),
  );
}
