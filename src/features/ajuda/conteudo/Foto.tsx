/*
 * Shows the current picture and a button that picks and uploads another. Foto keeps no picture
 * itself: the uploaded path and url go to aoEnviar, and the new preview appears when the caller
 * passes them back as props. The perfil travels with the upload and also decides how the preview
 * is drawn.
 */
import { Image } from 'expo-image';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import { escolherImagem } from '@/ui/imagens/escolherImagem';
import { useAcao } from '@/ui/tela/useAcao';
import { radius } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { erroDe } from './conteudo';

type Enviada = { path: string; url: string };

/** Picks an image and uploads it; nothing when the operator gives up. */
async function enviarFoto(perfil: 'banner' | 'midia') {
  const foto = await escolherImagem({ qualidade: 0.85 });
  // Giving up is no error: the undefined ends the action in Foto without calling aoEnviar, so the
  // old picture stays.
  if (!foto) return undefined;
  const anexo = { campo: 'foto', uri: foto.uri, nome: foto.nome ?? 'imagem.jpg', tipo: foto.tipo };
  const { path, url } = await enviarArquivos<Enviada>('/dev/conteudo/upload', anexo, { textos: { perfil } });
  return { path, url };
}

/**
 * Fixed at 3:1, so a width of 360 gives a height of 120; cover crops an image of another shape.
 */
export const ImagemDoBanner = ({ url }: { url: string }) => (
  <Image source={{ uri: url }} contentFit="cover" style={{ aspectRatio: 3, borderRadius: radius.md }} />
);

type Props = {
  rotulo?: string;
  /** What the button calls it. */
  nome?: string;
  perfil: 'banner' | 'midia';
  /**
   * Decides the button's wording: with a path it offers to replace, without one to choose.
   */
  path: string | null;
  /**
   * Decides whether a preview is drawn, independently of path.
   */
  url: string | null;
  /** May be called long after the tap: it must change the form as that is by then. */
  aoEnviar: (foto: Enviada) => void;
};

export function Foto({ rotulo, nome = 'imagem', perfil, path, url, aoEnviar }: Props) {
  const enviar = useAcao(
    async () => {
      const foto = await enviarFoto(perfil);
      if (foto) aoEnviar(foto);
    },
    { titulo: 'Envio da imagem', mensagem: erroDe },
  );
  return (
    <Coluna>
      {rotulo && <Texto tipo="rotulo">{rotulo}</Texto>}
      {url && perfil === 'banner' ? <ImagemDoBanner url={url} /> : null}
      {url && perfil === 'midia' ? <Image source={{ uri: url }} contentFit="contain" style={{ height: 150 }} /> : null}
      <Button
        title={`${path ? 'Trocar' : 'Escolher'} ${nome}`}
        icone="image-outline"
        variant="secondary"
        loading={enviar.ocupada}
        onPress={enviar.executar}
      />
    </Coluna>
  );
}
