import { StatusBar } from 'expo-status-bar';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fontSize, fontWeight, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';
import { useAcento } from './acento';

export type Cabecalho = { titulo: string; subtitulo?: string; icone: NomeIcone };

export function FerramentaHeader({ titulo, subtitulo, icone, onBack }: Cabecalho & { onBack: () => void }) {
  const tema = useTheme();
  const escuro = useEscuro();
  const { cor } = useAcento();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[estilos.faixa, { paddingTop: top + 10, backgroundColor: tema.bgCard, borderBottomColor: cor }]}>
      <StatusBar style={escuro ? 'light' : 'dark'} />
      <Pressable role="button" aria-label="Voltar" hitSlop={12} onPress={onBack}>
        <Ico name="arrow-left" size={24} color={tema.textSecond} />
      </Pressable>
      <View style={estilos.textos}>
        <View style={estilos.linha}>
          <Ico name={icone} size={22} color={cor} />
          <Text role="heading" numberOfLines={1} style={[estilos.titulo, { color: tema.text }]}>
            {titulo}
          </Text>
        </View>
        {subtitulo ? (
          <Text numberOfLines={1} style={{ color: tema.textMuted, fontSize: fontSize.xs }}>
            {subtitulo}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  faixa: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingBottom: 10,
    borderBottomWidth: 3,
  },
  textos: { flex: 1, gap: 2 },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  titulo: { flex: 1, fontSize: fontSize.lg, fontWeight: fontWeight.black },
});
