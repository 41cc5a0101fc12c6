import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';

type Props = {
  title: string;
  description?: string;
  icon?: NomeIcone;
  iconName?: NomeIcone;
  actionLabel?: string;
  onAction?: () => void;
};

export function EmptyState({ title, description, icon, iconName, actionLabel, onAction }: Props) {
  const tema = useTheme();
  return (
    <View style={estilos.bloco}>
      <Ico name={iconName ?? icon ?? 'inbox-outline'} size={44} color={tema.textMuted} />
      <Text style={[estilos.titulo, { color: tema.text }]}>{title}</Text>
      {description ? <Text style={[estilos.texto, { color: tema.textSecond }]}>{description}</Text> : null}
      {actionLabel && onAction ? <Button title={actionLabel} onPress={onAction} style={estilos.acao} /> : null}
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing['3xl'], gap: spacing.sm },
  titulo: { fontSize: fontSize.xl, fontWeight: fontWeight.bold, textAlign: 'center', marginTop: spacing.sm },
  texto: { fontSize: fontSize.base, lineHeight: 20, textAlign: 'center', maxWidth: 320 },
  acao: { marginTop: spacing.md },
});
