/*
 * Draws a themed strip with a search input, a magnifier on its left and, while there is text, a
 * button on its right that clears it. The text lives with the caller: typing and clearing both go
 * through onChangeText, and the field changes once the new value comes back.
 */
import { Pressable, StyleSheet, type TextInputProps, View } from 'react-native';
import { Ico } from './Ico';
import { Input } from './Input';
import { spacing, useTheme } from './tema';

/**
 * These picked props are spread before the fixed ones, so a caller cannot replace the label, the
 * icons or the switched-off autocorrection.
 */
type Props = Pick<TextInputProps, 'placeholder' | 'autoFocus' | 'autoCapitalize'> & {
  value: string;
  onChangeText: (texto: string) => void;
};

/** The search field above a list. */
export function CampoDeBusca({ value, onChangeText, autoCapitalize = 'none', ...campo }: Props) {
  const tema = useTheme();
  return (
    <View style={[estilos.faixa, { backgroundColor: tema.bgCard, borderBottomColor: tema.border }]}>
      <Input
        {...campo}
        accessibilityLabel="Buscar"
        value={value}
        onChangeText={onChangeText}
        autoCapitalize={autoCapitalize}
        autoCorrect={false}
        returnKeyType="search"
        leftIcon={<Ico name="magnify" size={20} color={tema.textSecond} />}
        rightIcon={
          value ? (
            <Pressable role="button" aria-label="Limpar busca" hitSlop={12} onPress={() => onChangeText('')}>
              <Ico name="close-circle" size={20} color={tema.textSecond} />
            </Pressable>
          ) : null
        }
      />
    </View>
  );
}

const estilos = StyleSheet.create({
  faixa: {
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
});
