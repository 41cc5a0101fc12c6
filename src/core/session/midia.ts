import { ehArquivoLocal } from '@/core/arquivoLocal';
import { baixar, enderecoVisivel } from '@/platform/arquivos';
import type { OpcoesDownload } from '@/platform/arquivos.tipos';
import { resolveMediaUrl, SERVER_URL } from './api';
import { getToken } from './login';
import { epocaAtual, pararSeSessaoMudou, SessaoEncerrada, sessaoEncerrando } from './sessao';

const PROTEGIDA = /^\/storage\/(os_fotos|projetos|projeto_snapshots|fotos_orcamento|assinaturas)\//;

/** What an image takes to show a file of this phone, a path of the service or any other address. */
export function enderecoDaImagem(endereco: string): string {
  if (ehArquivoLocal(endereco)) return enderecoVisivel(endereco);
  return /^[a-z]+:/i.test(endereco) ? endereco : (resolveMediaUrl(endereco) ?? endereco);
}

/**
 * Whether the service gives this address only to a signed-in user. The session's token goes nowhere else. A relative
 * address belongs to the service.
 */
export function midiaExigeAutenticacao(endereco: string, enderecoServidor: string): boolean {
  if (endereco.startsWith('data:')) return false; // a whole picture: too long for the parser
  try {
    const servidor = new URL(enderecoServidor);
    const { origin, username, password, pathname } = new URL(endereco, servidor);
    return origin === servidor.origin && !username && !password && PROTEGIDA.test(pathname);
  } catch {
    return false;
  }
}

/** Headers with which an image or a file may be fetched. */
export async function cabecalhosMidia(endereco: string): Promise<Record<string, string>> {
  if (!midiaExigeAutenticacao(endereco, SERVER_URL)) return {};
  const epoca = epocaAtual();
  const token = await getToken();
  pararSeSessaoMudou(epoca);
  if (!token || sessaoEncerrando()) throw new SessaoEncerrada();
  return { Authorization: `Bearer ${token}` };
}

/** Downloads an image or a file of the service, or from anywhere else, to a local file. */
export async function baixarImagem(endereco: string, arquivoLocal: string, opcoes: OpcoesDownload = {}) {
  const epoca = epocaAtual();
  const cabecalhos = { ...opcoes.cabecalhos, ...(await cabecalhosMidia(endereco)) };
  await baixar(endereco, arquivoLocal, { ...opcoes, cabecalhos });
  pararSeSessaoMudou(epoca);
}
