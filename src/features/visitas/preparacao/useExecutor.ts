import { useEffect, useState } from 'react';
import { criarEpoca } from '@/core/epoca';
import { getErrorMessage } from '@/core/session/api';
import { vigiarConta } from '@/core/session/conta';
import { useAppStore } from '@/core/session/estado';
import { useAcao } from '@/ui/tela/useAcao';
import { useEstavel } from '@/ui/tela/useEstavel';
import type { Nota } from './pecas';
import { exigir } from './validacao';

/** `vale` tells whether its result is still wanted; a text that it gives becomes the notice. */
export type Trabalho = (vale: () => boolean) => Promise<unknown>;

export const recusarSimulacao = (frase: string) => exigir(!useAppStore.getState().simulandoEmpresa, frase);

/** Runs a card's actions one at a time, and keeps the notice that tells how the last one went. */
export function useExecutor(padrao: string) {
  const [geracao] = useState(criarEpoca);
  const [vez, setVez] = useState(geracao.iniciar);
  const [nota, setNota] = useState<Nota>();

  /** Whatever still runs counts no more, and does not keep the next action from starting. */
  const recomecar = useEstavel(() => setVez(geracao.avancar()));
  useEffect(() => () => void geracao.avancar(), [geracao]);

  /** What is asked now stays wanted until the card starts afresh, goes away, or another account signs in. */
  const vigiar = useEstavel(() => {
    const marca = geracao.iniciar();
    const { mesma } = vigiarConta();
    return () => geracao.valida(marca) && mesma();
  });

  const acao = useAcao(
    async (trabalho: Trabalho) => {
      const marca = geracao.iniciar();
      const vale = vigiar();
      setNota(undefined);
      try {
        const texto = await trabalho(vale);
        if (typeof texto === 'string' && vale()) setNota({ texto });
      } catch (erro) {
        if (geracao.valida(marca))
          setNota({ texto: (erro instanceof Error && getErrorMessage(erro)) || padrao, falha: true });
      }
    },
    { porLinha: geracao.iniciar },
  );

  const queixar = useEstavel((texto: string) => setNota({ texto, falha: true }));
  return { executar: acao.executar, ocupado: acao.ocupadaEm(vez), nota, queixar, vigiar, recomecar };
}
