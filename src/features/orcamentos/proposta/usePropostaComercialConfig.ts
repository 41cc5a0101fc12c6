import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { PROPOSTA_COMERCIAL_DEFAULT } from './conteudo';
import { lojaDeProposta, useEnviosDeProposta, usePropostas } from './loja';

/** The proposal texts of the quote with this server id; without one, the company's. */
export function usePropostaComercialConfig(orcamentoId?: number | null) {
  const serverId = orcamentoId && orcamentoId > 0 ? orcamentoId : null;
  const loja = useMemo(() => lojaDeProposta(serverId), [serverId]);
  const { chave, update, setSalvarComoModelo, save } = loja;
  const entrada = usePropostas((propostas) => propostas[chave]);
  const saving = useEnviosDeProposta((envios) => Boolean(envios[chave]));
  const [tentada, setTentada] = useState<string>();

  useFocusEffect(
    useCallback(() => {
      loja
        .lerDoAparelho()
        .then(loja.renovar, loja.renovar)
        .catch(() => undefined) // without signal, what this phone knows goes on
        .then(() => setTentada(loja.chave));
    }, [loja]),
  );

  const hasOverride = entrada?.hasOverride ?? false;
  return {
    config: entrada?.config ?? PROPOSTA_COMERCIAL_DEFAULT,
    hasOverride,
    salvarComoModelo: !hasOverride,
    /** A phone that has never seen these texts waits for the service's first answer. */
    loading: !entrada && tentada !== chave,
    saving,
    semIdDeServidor: orcamentoId != null && serverId === null,
    update,
    setSalvarComoModelo,
    save,
  };
}
