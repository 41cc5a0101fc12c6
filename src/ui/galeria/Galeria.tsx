import { NavigationContainer } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Perguntas } from '@/ui/folhas/Perguntas';
import { carregarIcones } from '@/ui/widgets/Ico';
import { GaleriaScreen, type Secoes } from './GaleriaScreen';

/** Only a browser has it. */
declare const location: { search: string } | undefined;

/** Opened with "/?galeria" in the browser; EXPO_PUBLIC_GALERIA=1 builds it in place of the app, for a phone. */
export const galeriaPedida =
  !!process.env.EXPO_PUBLIC_GALERIA || (typeof location === 'object' && /[?&]galeria/.test(location.search));

/** The gallery in place of the app, without a sign-in. Features add the widgets that they share. */
export function Galeria({ outras }: { outras: Secoes }) {
  const [pronta, setPronta] = useState(false);
  useEffect(() => {
    void carregarIcones().then(() => setPronta(true));
  }, []);
  return (
    <SafeAreaProvider>
      <NavigationContainer>{pronta && <GaleriaScreen outras={outras} />}</NavigationContainer>
      <Perguntas />
    </SafeAreaProvider>
  );
}
