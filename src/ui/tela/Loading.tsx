import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';

type Props = { label?: string; fullscreen?: boolean };

export function Loading({ label, fullscreen = false }: Props) {
  const tema = useTheme();
  return (
    <View style={[estilos.bloco, fullscreen && { flex: 1, backgroundColor: tema.bg }]}>
      <ActivityIndicator size="large" color={tema.brand} accessibilityLabel={label ?? 'Carregando'} />
      {label ? (
        <Texto cor="secundario" centro>
          {label}
        </Texto>
      ) : null}
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { alignItems: 'center', justifyContent: 'center', padding: spacing.xxl, gap: spacing.md },
});
