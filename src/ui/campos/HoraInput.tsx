import { lerHora, mascaraHora } from '@/core/horas';
import { Input, type InputProps } from './Input';
import { useDigitado } from './useDigitado';

type Props = Omit<InputProps, 'value' | 'onChangeText' | 'onBlur' | 'defaultValue'> & {
  value: string;
  /** Gets HH:MM, or what was typed while that is no time yet. */
  onChangeValue: (hora: string) => void;
};

/** A time as people type it: "9:30", "930", "9h". Leaving the field shows what was understood. */
export function HoraInput({ value, onChangeValue, ...campo }: Props) {
  const [texto, digitar] = useDigitado(value, String);
  return (
    <Input
      keyboardType="numbers-and-punctuation"
      maxLength={5}
      {...campo}
      value={texto}
      onBlur={() => digitar(value, value)}
      onChangeText={(digitado) => {
        const novo = mascaraHora(digitado);
        const hora = lerHora(novo) ?? novo;
        digitar(novo, hora);
        onChangeValue(hora);
      }}
    />
  );
}
