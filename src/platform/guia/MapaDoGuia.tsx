import { lazy, Suspense } from 'react';
import { GuiaSimples } from './GuiaSimples';
import type { PropsDoGuia } from './tipos';

/** Whether the kit is part of this build, which then shows the next turn and the arrival time by itself. */
export const COM_MANOBRAS: boolean = Boolean(process.env.EXPO_PUBLIC_CHAVE_NAVEGACAO);

// Where it is not linked, the kit throws as soon as it is loaded.
const GuiaDoKit = lazy(async () => ({ default: (await import('./GuiaDoKit')).GuiaDoKit }));

export const MapaDoGuia = (props: PropsDoGuia) => (
  <Suspense>{COM_MANOBRAS ? <GuiaDoKit {...props} /> : <GuiaSimples {...props} />}</Suspense>
);
