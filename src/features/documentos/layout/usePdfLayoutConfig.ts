import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { estadoDaChave, lojaDeLayout, useEnviosDeLayout, useLayouts } from './loja';

/** The layout of the quote with this server id, else the company's. Changes are refused until one is known. */
export function usePdfLayoutConfig(orcamentoId?: number | null) {
  const loja = useMemo(() => lojaDeLayout(orcamentoId || null), [orcamentoId]);
  const { chave, update, toggleBlock, setSalvarComoModelo, save } = loja;
  const entrada = useLayouts((layouts) => layouts[chave]);
  const saving = useEnviosDeLayout((envios) => Boolean(envios[chave]));
  const [lida, setLida] = useState<string>();

  useFocusEffect(
    useCallback(() => {
      loja
        .lerDoAparelho()
        .finally(() => setLida(loja.chave))
        .then(loja.renovar)
        .catch(() => undefined); // without signal, what this phone knows goes on
    }, [loja]),
  );

  const loading = !entrada && lida !== chave;
  return { ...estadoDaChave(entrada), loading, saving, update, toggleBlock, setSalvarComoModelo, save };
}
