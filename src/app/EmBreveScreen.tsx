import { View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { AppBar } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useTheme } from '@/ui/tema/tema';

/** Where routes lead whose feature is not built yet. */
export function EmBreveScreen() {
  const { goBack } = useNavegacao();
  return (
    <View style={{ flex: 1, backgroundColor: useTheme().bg }}>
      <AppBar title="Em breve" onBackPress={goBack} />
      <EmptyState
        iconName="progress-wrench"
        title="Em breve"
        description="Esta parte do aplicativo ainda está em construção."
        actionLabel="Voltar"
        onAction={goBack}
      />
    </View>
  );
}
