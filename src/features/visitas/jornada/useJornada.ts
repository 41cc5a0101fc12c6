import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { VisitaDaJornada } from './jornada';
import { useAcoesDaJornada } from './useAcoesDaJornada';
import { useDiaDaJornada } from './useDiaDaJornada';

/** The technician's day, all that can be done in it, and which of its sheets are open; every view draws from this. */
export function useJornada() {
  const dia = useDiaDaJornada();
  const acoes = useAcoesDaJornada(dia);
  const [aEncerrar, encerrar] = useState<VisitaDaJornada | null>(null);
  const [comAcoes, setComAcoes] = useState<number | null>(null);
  const [prontidaoAberta, setProntidaoAberta] = useState(false);
  useFocusEffect(useCallback(() => () => setComAcoes(null), []));

  const passos = { sair: acoes.sair, chegar: acoes.chegar, encerrar, feita: () => undefined };
  return {
    ...dia,
    ...acoes,
    acaoPrincipal: (visita: VisitaDaJornada) => passos[dia.etapa(visita)](visita),
    /** The visit whose result is being written. */
    aEncerrar,
    encerrar,
    /** The visit whose further actions are on show. */
    comAcoes: dia.achar(comAcoes),
    mostrarAcoes: (visita: VisitaDaJornada | null) => setComAcoes(visita?.id ?? null),
    prontidaoAberta,
    alternarProntidao: () => setProntidaoAberta(!prontidaoAberta),
  };
}

export type Jornada = ReturnType<typeof useJornada>;
