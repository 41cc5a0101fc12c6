import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { Input, type InputProps } from './Input';

type Props = Pick<
  InputProps,
  'placeholder' | 'autoFocus' | 'autoCapitalize' | 'accessibilityLabel' | 'containerStyle'
> & {
  value: string;
  onChangeText: (texto: string) => void;
  /** Shows that an answer is on its way. */
  buscando?: boolean;
};

/** The search field above a list. */
export function CampoDeBusca(props: Props) {
  const tema = useTheme();
  return (
    <View style={[estilos.faixa, { backgroundColor: tema.bgCard, borderBottomColor: tema.border }]}>
      <EntradaDeBusca {...props} />
    </View>
  );
}

/** The field alone. */
export function EntradaDeBusca({ value, onChangeText, buscando = false, autoCapitalize = 'none', ...campo }: Props) {
  const tema = useTheme();
  return (
    <Input
      accessibilityLabel="Buscar"
      {...campo}
      value={value}
      onChangeText={onChangeText}
      autoCapitalize={autoCapitalize}
      autoCorrect={false}
      returnKeyType="search"
      leftIcon={<Ico name="magnify" size={20} color={tema.textSecond} />}
      rightIcon={
        buscando ? (
          <ActivityIndicator size="small" color={palette.brand} />
        ) : value ? (
          <Pressable role="button" aria-label="Limpar busca" hitSlop={12} onPress={() => onChangeText('')}>
            <Ico name="close-circle" size={20} color={tema.textSecond} />
          </Pressable>
        ) : null
      }
    />
  );
}

const estilos = StyleSheet.create({
  faixa: {
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
});
