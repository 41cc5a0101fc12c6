import { enviarArquivos } from '@/core/session/enviarArquivos';
import { escolherImagem } from '@/ui/imagens/escolherImagem';

export type TipoDeArte = 'desktop' | 'mobile';

/** Lets the user pick a picture and uploads it. Gives its address at the service, if all that happened. */
export async function escolherArte(qual: TipoDeArte): Promise<string | undefined> {
  const imagem = await escolherImagem({ qualidade: 0.85 });
  if (!imagem) return undefined;
  const foto = { campo: 'foto', uri: imagem.uri, nome: imagem.nome ?? `banner-${qual}.jpg`, tipo: imagem.tipo };
  return (await enviarArquivos<{ url?: string }>('/site-banners/imagem', foto, { textos: { qual } })).url;
}
