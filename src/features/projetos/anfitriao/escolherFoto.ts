import { escolherImagem } from '@/ui/imagens/escolherImagem';

export type Origem = 'camera' | 'galeria';

/** A file of this phone; nothing when the user gives up or refuses the camera. */
export async function escolherFoto(origem: Origem) {
  const semPermissao =
    origem === 'camera' ? { titulo: 'Permissão negada', texto: 'Autorize o uso da câmera.' } : undefined;
  return (await escolherImagem({ origem, qualidade: 0.7, semPermissao }))?.uri;
}
