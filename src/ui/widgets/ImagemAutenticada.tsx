import { Image, type ImageProps, type ImageSource } from 'expo-image';
import { type Ref, useEffect, useState } from 'react';
import { SERVER_URL } from '@/core/session/api';
import { type UsuarioSessao, useAppStore } from '@/core/session/estado';
import { cabecalhosMidia, enderecoDaImagem, midiaExigeAutenticacao } from '@/core/session/midia';

type Props = Omit<ImageProps, 'source'> & {
  source: ImageSource | ImageSource[] | null | undefined;
  ref?: Ref<Image>;
};

const protegida = ({ uri }: ImageSource) => uri !== undefined && midiaExigeAutenticacao(uri, SERVER_URL);

/**
 * An image that may be one of the service's protected media: those are fetched with the user's token, and nothing shows
 * until it is there. Other sources, this phone's files among them, show at once.
 */
export function ImagemAutenticada({ source, ...props }: Props) {
  const user = useAppStore((estado) => estado.user);
  const lista = [source ?? []]
    .flat()
    .map((fonte) => (fonte.uri ? { ...fonte, uri: enderecoDaImagem(fonte.uri) } : fonte));
  const chave = lista.some(protegida) ? JSON.stringify(lista) : '';
  const [pronta, setPronta] = useState<{ chave: string; user: UsuarioSessao; fontes: ImageSource[] }>();

  useEffect(() => {
    if (!chave || !user) return;
    const pedidas: ImageSource[] = JSON.parse(chave);
    let atual = true;
    cabecalhosMidia(pedidas.find(protegida)?.uri ?? '').then(
      (cabecalhos) => {
        const autenticar = (fonte: ImageSource) =>
          protegida(fonte) ? { ...fonte, headers: { ...fonte.headers, ...cabecalhos } } : fonte;
        if (atual) setPronta({ chave, user, fontes: pedidas.map(autenticar) });
      },
      () => undefined, // the session has ended: the image stays empty
    );
    return () => {
      atual = false;
    };
  }, [chave, user]);

  const fontes = pronta?.chave === chave && pronta.user === user ? pronta.fontes : null;
  return <Image {...props} source={chave ? fontes : lista} />;
}
