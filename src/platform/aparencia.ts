import { Appearance, useColorScheme } from 'react-native';
import type { Aparencia } from './aparencia.tipos';

/** Forces light or dark on the whole app; "system" hands the choice back to the phone. */
export const definirAparencia = (aparencia: Aparencia) =>
  Appearance.setColorScheme(aparencia === 'system' ? 'unspecified' : aparencia);

/** Whether the app is dark now; the component is drawn again when that changes. */
export const useEscuro = () => useColorScheme() === 'dark';
