/*
 * Resolves a stored photo address and draws the picture at a fixed size. A loading error sets
 * `falhou`, and the next render takes the same branch as a missing address.
 */
import { useState } from 'react';
import { resolveMediaUrl } from '@/core/session/api';
import { iniciais } from '@/ui/textos/nomes';
import { Avatar } from '@/ui/widgets/Avatar';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';

/**
 * With `size` 44 the corner radius is 22, a circle; `quadrado` makes it 44 × 0.32 = 14.08.
 */
type Props = { uri?: string | null; nome: string; size: number; quadrado?: boolean };

/** An author's photo, or the initials when there is none or it does not load. */
export function FotoAutor({ uri, nome, size, quadrado }: Props) {
  const [falhou, setFalhou] = useState(false);
  const endereco = resolveMediaUrl(uri);
  if (!endereco || falhou) return <Avatar letras={iniciais(nome)} size={size} tom="marca" quadrado={quadrado} />;
  return (
    <ImagemAutenticada
      source={{ uri: endereco }}
      contentFit="cover"
      onError={() => setFalhou(true)}
      style={{ width: size, height: size, borderRadius: size * (quadrado ? 0.32 : 0.5) }}
    />
  );
}
