import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { palette, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { ALVO, BotaoDeIcone } from '@/ui/widgets/Toque';
import { Input, type InputProps } from './Input';

type Props = Pick<
  InputProps,
  | 'placeholder'
  | 'autoFocus'
  | 'autoCapitalize'
  | 'accessibilityLabel'
  | 'containerStyle'
  | 'maxLength'
  | 'onSubmitEditing'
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
  return (
    <Input
      accessibilityLabel="Buscar"
      {...campo}
      value={value}
      onChangeText={onChangeText}
      autoCapitalize={autoCapitalize}
      autoCorrect={false}
      returnKeyType="search"
      leftIcon={<Ico name="magnify" size={20} color="secundario" />}
      rightIcon={
        buscando ? (
          <ActivityIndicator size="small" color={palette.brand} />
        ) : value ? (
          <BotaoDeIcone
            icone="close-circle"
            tamanho={20}
            rotulo="Limpar busca"
            onPress={() => onChangeText('')}
            style={estilos.limpar}
          />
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
  // It takes no more room than its icon.
  limpar: { margin: (20 - ALVO) / 2 },
});
