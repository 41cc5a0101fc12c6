import { api, SERVER_URL } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import type { Alvo } from '@/platform/paginaRemota.tipos';
import { semInternet } from '@/platform/rede';

export type Fase =
  { fase: 'carregando' } | { fase: 'offline' } | { fase: 'erro'; mensagem: string } | { fase: 'pronto'; uri: string };

/** Asks for the link that signs the web view in once. */
export async function pedirEntrada(): Promise<Fase> {
  if (await semInternet()) return { fase: 'offline' };
  try {
    const { ok, caminho } = (
      await api.post<{ ok?: boolean; caminho?: string }>('/meu-site/editor-link', undefined, { leOk: true })
    ).data;
    // Without its "/", the path could name another host.
    return ok && caminho?.startsWith('/') ? { fase: 'pronto', uri: SERVER_URL + caminho } : { fase: 'offline' };
  } catch (erro) {
    const { status } = lerRecusa(erro);
    if (!status) return { fase: 'offline' };
    const mensagem =
      status === 403
        ? 'Seu usuário não tem acesso ao Meu Site.'
        : 'Não foi possível abrir o editor agora. Tente de novo.';
    return { fase: 'erro', mensagem };
  }
}

function lerEndereco(endereco: string) {
  try {
    return /^https?:/i.test(endereco) ? new URL(endereco) : null;
  } catch {
    return null;
  }
}

/** The view stays on the service; only a whole page of another host goes to the phone's browser. */
export function destinoDe(endereco: string, alvo: Alvo): 'aqui' | 'navegador' | 'nenhum' {
  const host = lerEndereco(endereco)?.host;
  if (!host) return 'nenhum';
  return host === lerEndereco(SERVER_URL)?.host || alvo !== 'pagina' ? 'aqui' : 'navegador';
}

const PAUSA_MS = 20_000;

/** A page that lost its sign-in gets a new link, but not again and again. */
export const pedeNovaEntrada = (endereco: string, ultima: number, agora = Date.now()) =>
  Boolean(lerEndereco(endereco)?.pathname.startsWith('/login')) && agora - ultima > PAUSA_MS;
