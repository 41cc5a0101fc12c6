import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { View } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OSInicio: { destino?: 'CentralOperacoes' | 'MinhaJornada' } | undefined;
    OSList: undefined;
  }
}

/**
 * The first screen of the service orders, which have no list of their own. It leaves the navigator that holds it, so
 * that neither "back" nor the home page leads here, and hands over to the operations centre or the technician's day.
 */
export function EntradaOsCentral({ navigation, route }: PropsTela<'OSInicio'> | PropsTela<'OSList'>) {
  useFocusEffect(
    useCallback(() => {
      const dona = navigation.getParent();
      if (dona?.canGoBack()) dona.goBack();
      if (route.name === 'OSList') navigation.navigate('CentralOperacoes', { aba: 'atendimentos' });
      else navigation.navigate(route.params?.destino ?? 'CentralOperacoes');
    }, [navigation, route]),
  );
  return <View />;
}
