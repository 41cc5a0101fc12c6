import { Sora_600SemiBold } from '@expo-google-fonts/sora/600SemiBold';
import { Sora_700Bold } from '@expo-google-fonts/sora/700Bold';
import { Sora_800ExtraBold } from '@expo-google-fonts/sora/800ExtraBold';
import { useFonts } from 'expo-font';

/** The font of headings and large numbers; without a name until it is loaded, so that the system's font shows. */
export function useSoraFont() {
  const [carregada] = useFonts({ Sora_600SemiBold, Sora_700Bold, Sora_800ExtraBold });
  return carregada
    ? { fSora600: 'Sora_600SemiBold', fSora700: 'Sora_700Bold', fSora800: 'Sora_800ExtraBold' }
    : { fSora600: undefined, fSora700: undefined, fSora800: undefined };
}
