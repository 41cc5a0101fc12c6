/*
 * Plays a post's video in a box of fixed shape, with a spinner over it until the player has
 * loaded. Changes in the player's state feed a counter, which reports a view through
 * `registrarView`.
 */
import { useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ehIdDoYoutube } from '@/platform/paginaDoYoutube';
import { Youtube } from '@/platform/youtube';
import { palette } from '@/ui/tema/tema';
import { APP_CONFIG } from '@/ui/textos/appConfig';
import { registrarView } from './post';
import { criarContadorDeView } from './visualizacoes';

type Props = { youtubeId: string; postId: number; aspectRatio?: number };

export function YoutubeEmbed({ youtubeId, postId, aspectRatio = 16 / 9 }: Props) {
  const [carregada, setCarregada] = useState(false);
  // One counter for each post: made anew on each render, it would lose its progress when
  // `carregada` changes. The effect below stops it on unmount or when `postId` changes.
  const { aoMudarEstado, parar } = useMemo(() => criarContadorDeView(() => registrarView(postId)), [postId]);
  useEffect(() => parar, [parar]);
  // An id that fails the check draws nothing; the test stands after the hooks, whose order must
  // not vary.
  if (!ehIdDoYoutube(youtubeId)) return null;
  return (
    <View style={{ aspectRatio, backgroundColor: palette.black }}>
      <Youtube
        id={youtubeId}
        base={`https://${APP_CONFIG.domain}`}
        aoMudarEstado={aoMudarEstado}
        aoCarregar={() => setCarregada(true)}
      />
      {!carregada && <ActivityIndicator size="large" color={palette.white} style={StyleSheet.absoluteFill} />}
    </View>
  );
}
