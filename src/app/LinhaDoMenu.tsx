import { Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { useCor } from '@/ui/tema/cores';
import { figuras } from '@/ui/tema/figuras';
import { fontSize, fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import type { Entrada } from './menu';

type Props = Pick<Entrada, 'rotulo' | 'icone' | 'figura'> & {
  ativa?: boolean;
  /** The colour of an entry that asks for attention, with a dot at its end. */
  aviso?: string;
  onPress: () => void;
};

/** An entry of the menu. */
export function LinhaDoMenu({ rotulo, icone, figura, ativa = false, aviso, onPress }: Props) {
  const tema = useTheme();
  const marca = useCor('marca');
  const cor = aviso ?? (ativa ? marca : tema.text);
  return (
    <Pressable
      role="button"
      aria-label={rotulo}
      aria-selected={ativa}
      onPress={onPress}
      style={({ pressed }) => [
        estilos.linha,
        ativa && { backgroundColor: `${tema.brand}18` },
        pressed && { backgroundColor: tema.bgMuted },
      ]}
    >
      {figura ? (
        <Image source={figuras[figura]} style={estilos.figura} />
      ) : (
        <View style={[estilos.figura, { backgroundColor: tema.bgMuted }]}>
          <Ico name={icone} size={18} color={aviso ?? (ativa ? marca : tema.textSecond)} />
        </View>
      )}
      <Text numberOfLines={1} style={[estilos.rotulo, { color: cor }, ativa && estilos.rotuloAtivo]}>
        {rotulo}
      </Text>
      {ativa && <View style={[estilos.marca, { backgroundColor: tema.brand }]} />}
      {aviso && <View style={[estilos.ponto, { backgroundColor: aviso }]} />}
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  linha: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 46,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
  },
  figura: { width: 30, height: 30, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
  rotulo: { flex: 1, fontSize: fontSize.base, fontWeight: fontWeight.medium },
  rotuloAtivo: { fontWeight: fontWeight.bold },
  marca: { width: 4, height: 20, borderRadius: 2 },
  ponto: { width: 8, height: 8, borderRadius: 4 },
});
