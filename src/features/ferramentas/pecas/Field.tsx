import { Input, type InputProps } from '@/ui/campos/Input';
import { fontSize, fontWeight } from '@/ui/tema/tema';

type Props = Pick<InputProps, 'label' | 'dica' | 'helper' | 'leftIcon' | 'containerStyle' | 'rowStyle'> & {
  value: string;
  onChange: (texto: string) => void;
};

/** A typed number. Touching a filled one selects all of it, so that the next number replaces it. */
export function Field({ onChange, ...campo }: Props) {
  return (
    <Input
      {...campo}
      onChangeText={onChange}
      keyboardType="decimal-pad"
      selectTextOnFocus={campo.value !== ''}
      maxLength={12}
      style={{ fontSize: fontSize.xl, fontWeight: fontWeight.bold }}
    />
  );
}
