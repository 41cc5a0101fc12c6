import { View } from 'react-native';
import { AppBar } from '../ui/AppBar';
import { EmptyState } from '../ui/EmptyState';
import { useNavegacao } from '../ui/rotas';
import { useTheme } from '../ui/tema';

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
