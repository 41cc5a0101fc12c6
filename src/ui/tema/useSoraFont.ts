import { Sora_600SemiBold } from '@expo-google-fonts/sora/600SemiBold';
import { Sora_700Bold } from '@expo-google-fonts/sora/700Bold';
import { Sora_800ExtraBold } from '@expo-google-fonts/sora/800ExtraBold';
import { loadAsync, useFonts } from 'expo-font';

const SORA = { Sora_600SemiBold, Sora_700Bold, Sora_800ExtraBold };

/** At start-up: in the browser, adding a font fetches the icons' font again, which fails once the signal is gone. */
export const carregarSora = () => loadAsync(SORA).catch(() => undefined); // the system's font shows

/** The font of headings and large numbers; without a name until it is loaded, so that the system's font shows. */
export function useSoraFont() {
  const [carregada] = useFonts(SORA);
  return carregada
    ? { fSora600: 'Sora_600SemiBold', fSora700: 'Sora_700Bold', fSora800: 'Sora_800ExtraBold' }
    : { fSora600: undefined, fSora700: undefined, fSora800: undefined };
}
