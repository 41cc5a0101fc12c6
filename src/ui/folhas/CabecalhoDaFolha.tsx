import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';

type Props = {
  titulo: string;
  subtitulo: string;
  aoFechar: () => void;
  /** Beneath the texts: a badge. */
  children?: ReactNode;
};

/** The head of a tall sheet. */
export function CabecalhoDaFolha({ titulo, subtitulo, aoFechar, children }: Props) {
  const tema = useTheme();
  return (
    <View style={estilos.topo}>
      <View style={{ flex: 1, gap: 2 }}>
        <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
          {titulo}
        </Text>
        <Text style={{ color: tema.textSecond, fontSize: fontSize.base }}>{subtitulo}</Text>
        {children}
      </View>
      <Pressable role="button" aria-label="Fechar" onPress={aoFechar} style={estilos.fechar}>
        <Ico name="close" size={24} color={tema.textSecond} />
      </Pressable>
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { flexDirection: 'row', alignItems: 'center', marginBottom: spacing.sm },
  titulo: { fontSize: fontSize.xl, fontWeight: fontWeight.bold },
  fechar: { width: 44, height: 44, marginRight: -10, alignItems: 'center', justifyContent: 'center' },
});
