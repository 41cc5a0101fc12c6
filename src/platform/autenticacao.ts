import { openAuthSessionAsync } from 'expo-web-browser';

/**
 * Shows a page on which the user proves who they are. Gives the address at which the page ended, which begins with
 * `retorno`, or null when the user closed it.
 */
export async function abrirAutenticacao(endereco: string, retorno: string): Promise<string | null> {
  const resultado = await openAuthSessionAsync(endereco, retorno);
  return resultado.type === 'success' ? resultado.url : null;
}
