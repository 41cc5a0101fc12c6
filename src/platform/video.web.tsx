import type { PropsDoVideo } from './video.tipos';

/** A browser does not tell where a frame goes; the sandbox keeps it from opening windows or leaving the frame. */
export const VideoIncorporado = ({ endereco }: PropsDoVideo) => (
  <iframe
    title="Vídeo"
    src={endereco}
    allowFullScreen
    sandbox="allow-scripts allow-same-origin allow-presentation"
    style={{ border: 0, width: '100%', height: '100%' }}
  />
);
