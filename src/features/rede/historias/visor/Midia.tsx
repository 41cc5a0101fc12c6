import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import type { Story } from '../tipos';

type Props = { pausado: boolean; aoTerminar: () => void };

export function Midia({ story, ...video }: Props & { story: Story }) {
  const uri = resolveMediaUrl(story.url);
  if (!uri) return null;
  if (story.tipo === 'video') return <Video uri={uri} {...video} />;
  return (
    <ImagemAutenticada source={{ uri }} contentFit="cover" accessibilityLabel="Foto do story" style={estilos.cheia} />
  );
}

function Video({ uri, pausado, aoTerminar }: Props & { uri: string }) {
  const player = useVideoPlayer(uri);
  useEffect(() => {
    if (pausado) player.pause();
    else player.play();
  }, [player, pausado]);
  useEffect(() => {
    const fim = player.addListener('playToEnd', aoTerminar);
    return () => fim.remove();
  }, [player, aoTerminar]);
  // A texture follows the drag and its fading; Android's default surface does not.
  return (
    <VideoView
      player={player}
      contentFit="cover"
      nativeControls={false}
      surfaceType="textureView"
      playsInline
      style={estilos.cheia}
    />
  );
}

const estilos = StyleSheet.create({ cheia: { position: 'absolute', width: '100%', height: '100%' } });
