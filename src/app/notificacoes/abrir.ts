import { useAppStore } from '../../core/session/estado';
import type { Navegador } from './useToques';

const ENDERECOS: [RegExp, (numero: number) => { screen: string; params?: object }][] = [
  [/\/rede\/post\/(\d+)/, (postId) => ({ screen: 'FeedPostDetail', params: { postId } })],
  [/\/rede\/perfil\/(\d+)/, (userId) => ({ screen: 'PerfilUsuario', params: { userId } })],
  [/\/mensagens\?abrir=\d/, () => ({ screen: 'ChatList' })],
];

/** Opens an address of the professionals' network, with the feed beneath it; false when it leads nowhere. */
export function abrirDestinoDaNotificacao(navegador: Navegador, endereco: string): boolean {
  for (const [padrao, destino] of ENDERECOS) {
    const achado = padrao.exec(endereco);
    if (!achado) continue;
    navegador.navigate('Feed', { ...destino(Number(achado[1])), initial: false });
    return true;
  }
  if (endereco.startsWith('/rede')) navegador.navigate('Feed', { screen: 'FeedList', pop: true });
  return endereco.startsWith('/rede');
}

/** Opens what a tapped notification is about, if anything. */
export async function abrirNotificacao(navegador: Navegador, { url }: Record<string, unknown>) {
  if (!useAppStore.getState().isAuthenticated) return;
  if (typeof url === 'string') abrirDestinoDaNotificacao(navegador, url);
}
