import { Input, type InputProps } from './Input';
import { dateDisplayToISO, isoToDateDisplay, maskDate, validateDate } from './mascaras';
import { useDigitado } from './useDigitado';

type Props = Omit<InputProps, 'value' | 'onChangeText' | 'defaultValue' | 'error' | 'dica'> & {
  /** YYYY-MM-DD, or a text that begins with it. */
  value: string | null | undefined;
  /** Gets YYYY-MM-DD, or an empty text while the date is incomplete or wrong. */
  onChangeValue: (value: string) => void;
};

/** A day typed as DD/MM/YYYY. */
export function DateInput({ value, onChangeValue, ...campo }: Props) {
  const [texto, digitar] = useDigitado(value ?? '', isoToDateDisplay);
  return (
    <Input
      dica="DD/MM/AAAA"
      placeholder="DD/MM/AAAA"
      keyboardType="number-pad"
      maxLength={10}
      {...campo}
      value={texto}
      error={texto.length === 10 && !validateDate(texto) ? 'Data inválida' : undefined}
      onChangeText={(digitado) => {
        const novo = maskDate(digitado);
        const dia = validateDate(novo) ? dateDisplayToISO(novo) : '';
        digitar(novo, dia);
        onChangeValue(dia);
      }}
    />
  );
}
