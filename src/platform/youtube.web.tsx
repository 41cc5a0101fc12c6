import { useEffect, useRef } from 'react';
import { estadoDaMensagem } from './paginaDoYoutube';
import type { PropsDoYoutube } from './youtube.tipos';

const ORIGEM = 'https://www.youtube.com';

/** A page of our own would run the player's script at the app's origin, so its frame is spoken to directly. */
export function Youtube({ id, aoMudarEstado, aoCarregar }: PropsDoYoutube) {
  const quadro = useRef<HTMLIFrameElement>(null);
  useEffect(() => {
    const ouvir = ({ source, data }: MessageEvent<string>) => {
      const estado = source === quadro.current?.contentWindow ? estadoDaMensagem(data) : undefined;
      if (estado !== undefined) aoMudarEstado(estado);
    };
    addEventListener('message', ouvir);
    return () => removeEventListener('message', ouvir);
  }, [aoMudarEstado]);
  return (
    <iframe
      ref={quadro}
      title="Vídeo"
      src={`${ORIGEM}/embed/${encodeURIComponent(id)}?autoplay=0&playsinline=1&rel=0&modestbranding=1&enablejsapi=1`}
      sandbox="allow-scripts allow-same-origin allow-presentation"
      onLoad={() => {
        quadro.current?.contentWindow?.postMessage(JSON.stringify({ event: 'listening' }), ORIGEM);
        aoCarregar();
      }}
      style={{ border: 0, width: '100%', height: '100%' }}
    />
  );
}
