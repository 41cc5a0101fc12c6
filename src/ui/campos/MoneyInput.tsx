import type { StyleProp, ViewStyle } from 'react-native';
import { TextInput } from 'react-native';
import { useTheme } from '@/ui/tema/tema';
import { soDigitos } from '@/ui/textos/mascaras';
import { centsToDisplay, centsToFloat, floatToCents } from './centavos';
import { Input, type InputProps } from './Input';
import { useDigitado } from './useDigitado';

type Props = Omit<InputProps, 'value' | 'onChangeText' | 'defaultValue'> & {
  /** A decimal amount with a point or a comma; empty for none. */
  value: string;
  /** Gets a plain decimal with a point: "1.5". */
  onChangeValue: (value: string) => void;
  containerStyle?: StyleProp<ViewStyle>;
  /** Hands out an empty text in place of "0" when there are no digits. */
  vazioEhVazio?: boolean;
};

/** An amount typed in cents: each digit enters from the right. */
export function MoneyInput({ value, onChangeValue, vazioEhVazio = false, ...campo }: Props) {
  const tema = useTheme();
  const [centavos, digitar] = useDigitado(value, floatToCents);
  const valor = {
    keyboardType: 'decimal-pad',
    ...campo,
    value: centsToDisplay(centavos),
    onChangeText(texto: string) {
      const novo = soDigitos(texto);
      const entregue = vazioEhVazio && !novo ? '' : centsToFloat(novo);
      digitar(novo, entregue);
      onChangeValue(entregue);
    },
  } satisfies InputProps;
  if (campo.label) return <Input {...valor} />;
  return <TextInput placeholderTextColor={tema.textMuted} {...valor} style={[{ color: tema.text }, campo.style]} />;
}
