import { useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';

/** The `ref` of a list that begins with the first result whenever it is searched or filtered, wherever it stood before. */
export function useDoTopo(criterios: object) {
  const lista = useRef<FlatList>(null);
  const pedido = JSON.stringify(criterios);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is searched is of no interest here, only its change
  useEffect(() => lista.current?.scrollToOffset({ offset: 0, animated: false }), [pedido]);
  return lista;
}
