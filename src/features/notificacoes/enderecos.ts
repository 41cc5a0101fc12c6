import type { Navegacao, TelaInterna } from '@/ui/navegacao/rotas';

const DESTINOS: [RegExp, (numero: number) => TelaInterna][] = [
  [/\/rede\/post\/(\d+)/, (postId) => ({ screen: 'FeedPostDetail', params: { postId } })],
  [/\/rede\/perfil\/(\d+)/, (userId) => ({ screen: 'PerfilUsuario', params: { userId } })],
  [/\/mensagens\?abrir=\d/, () => ({ screen: 'ChatList' })],
];

/** The address of the professionals' network that a notification carries, if any. */
export const enderecoDaRede = (url: unknown) =>
  typeof url === 'string' && /^\/(rede|mensagens)/.test(url) ? url : undefined;

/** Opens an address of the professionals' network, with the feed beneath it; false when it leads nowhere. */
export function abrirDestinoDaNotificacao({ navigate }: Pick<Navegacao, 'navigate'>, endereco: string): boolean {
  for (const [padrao, destino] of DESTINOS) {
    const achado = padrao.exec(endereco);
    if (!achado) continue;
    navigate('Feed', { ...destino(Number(achado[1])), initial: false });
    return true;
  }
  if (endereco.startsWith('/rede')) navigate('Feed', { screen: 'FeedList', pop: true });
  return endereco.startsWith('/rede');
}
