import { TextInput } from 'react-native';
import { comVirgula, lerNumero } from '@/core/numeros';
import { useTheme } from '@/ui/tema/tema';
import { decimalDigitado, maskDecimal } from '@/ui/textos/mascaras';
import { Input, type InputProps } from './Input';
import { useDigitado } from './useDigitado';

type Props = Omit<InputProps, 'value' | 'onChangeText' | 'onBlur' | 'defaultValue'> & {
  /** A decimal number with a point or a comma; empty for none. */
  value: string;
  /** Gets a plain decimal with a point, or an empty text. */
  onChangeValue: (value: string) => void;
};

const ler = (texto: string) => String(lerNumero(decimalDigitado(texto)) ?? '');

/** A quantity or a percentage: "2" is 2, "2,5" is two and a half, "1.500" is 1500. Leaving it shows what was understood. */
export function DecimalInput({ value, onChangeValue, ...campo }: Props) {
  const tema = useTheme();
  // To some callers none is 0: that must not take away the 0 with which "0,5" begins.
  const [texto, digitar] = useDigitado(String(Number(lerNumero(value))), () => comVirgula(value));
  const mudar = (novo: string) => digitar(novo, String(Number(ler(novo))));
  const valor = {
    keyboardType: 'decimal-pad',
    selectTextOnFocus: true,
    ...campo,
    value: texto,
    onBlur: () => mudar(comVirgula(ler(texto))),
    onChangeText(digitado: string) {
      mudar(maskDecimal(digitado));
      onChangeValue(ler(digitado));
    },
  } satisfies InputProps;
  if (campo.label) return <Input {...valor} />;
  return <TextInput placeholderTextColor={tema.textMuted} {...valor} style={[{ color: tema.text }, campo.style]} />;
}
