import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { type Coordenada, rumoDoVeiculo } from '@/core/distancias';
import { permitirLocalizacao, posicaoAtual, vigiarPosicao } from '@/platform/localizacao';
import type { Ponto } from '@/platform/mapa.tipos';

const VALIDADE_MS = 900_000;

/** Where the phone is, as a route's start: fetched once for each `pedido`, and dropped when it has grown old. */
export function usePosicaoDePartida(pedido: string | null) {
  const [obtida, setObtida] = useState<{ pedido: string; gps: Coordenada } | null>(null);
  useEffect(() => {
    if (pedido === null) return;
    let vale = true;
    let validade: ReturnType<typeof setTimeout> | undefined;
    void posicaoAtual('exata').then((posicao) => {
      if (!vale || !posicao.ok) return;
      setObtida({ pedido, gps: { lat: posicao.lat, lng: posicao.lng } });
      validade = setTimeout(() => setObtida(null), VALIDADE_MS);
    });
    return () => {
      vale = false;
      clearTimeout(validade);
      setObtida(null);
    };
  }, [pedido]);
  return obtida?.pedido === pedido ? obtida.gps : null;
}

/** The user's own vehicle, followed only while the screen is in sight. */
export function useVeiculo(seguir: boolean) {
  const [veiculo, setVeiculo] = useState<Ponto & { rumo: number }>();
  useFocusEffect(
    useCallback(() => {
      if (!seguir) return;
      let vale = true;
      const vigiar = async () =>
        (await permitirLocalizacao()) && vale
          ? vigiarPosicao('aoVivo', ({ coords: { latitude, longitude, heading } }) => {
              const ponto = { latitude, longitude };
              if (vale) setVeiculo((antes) => ({ ...ponto, rumo: rumoDoVeiculo(heading, ponto, antes) }));
            })
          : undefined;
      const vigia = vigiar().catch(() => undefined); // then the map has no vehicle
      return () => {
        vale = false;
        void vigia.then((ligada) => ligada?.remove());
        setVeiculo(undefined);
      };
    }, [seguir]),
  );
  return veiculo;
}
