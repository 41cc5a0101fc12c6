import { useState } from 'react';
import { alertar } from '@/platform/alertas';
import { dataPendente, dateDisplayToISO, isoToDateDisplay, maskDate, validateDate } from '@/ui/textos/mascaras';
import { Input, type InputProps } from './Input';
import { useDigitado } from './useDigitado';

type Props = Omit<InputProps, 'value' | 'onChangeText' | 'onBlur' | 'defaultValue' | 'error' | 'dica'> & {
  /** YYYY-MM-DD, a text that begins with it, or a half-typed date. */
  value: string | null | undefined;
  /**
   * Gets YYYY-MM-DD, or an empty text while the date is incomplete or wrong. A form that would lose what was typed keeps
   * `dia || digitado` and asks `recusarData` before it saves.
   */
  onChangeValue: (dia: string, digitado: string) => void;
};

/** Before a form is saved: a half-typed day is refused with a sentence. True when it was. */
export function recusarData(data: string) {
  if (dataPendente(data)) alertar('Confira a data', 'Complete a data ou apague o campo.');
  return dataPendente(data);
}

const escrever = (value: string) => isoToDateDisplay(value) || (/^[\d/]+$/.test(value) ? maskDate(value) : '');

/** A day typed as DD/MM/YYYY. */
export function DateInput({ value, onChangeValue, ...campo }: Props) {
  const [texto, digitar] = useDigitado(value ?? '', escrever);
  const [digitando, setDigitando] = useState(false);
  const queixa = texto.length === 10 ? 'Data inválida' : digitando ? undefined : 'Data incompleta';
  return (
    <Input
      dica="DD/MM/AAAA"
      placeholder="DD/MM/AAAA"
      keyboardType="number-pad"
      maxLength={10}
      {...campo}
      value={texto}
      error={dataPendente(texto) ? queixa : undefined}
      onBlur={() => setDigitando(false)}
      onChangeText={(digitado) => {
        const novo = maskDate(digitado);
        const dia = validateDate(novo) ? dateDisplayToISO(novo) : '';
        setDigitando(true);
        digitar(novo, dia);
        onChangeValue(dia, novo);
      }}
    />
  );
}
