import type { ScrollView } from 'react-native';

/** The `ref` of a row that scrolls sideways. A finger needs no help with it. */
export function rolagemLateral(_fileira: ScrollView | null): (() => void) | undefined {
  return undefined;
}
