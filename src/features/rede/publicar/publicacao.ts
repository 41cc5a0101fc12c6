import { api, naoExiste } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import { epocaAtual } from '@/core/session/sessao';
import { excluirPost } from '../post/post';
import { type MidiaEscolhida, paraEnvio, type Rascunho } from './rascunho';

function enviarMidia(post_id: number, ordem: number, { uri, tipo }: MidiaEscolhida) {
  const [extensao, formato] = tipo === 'video' ? ['mp4', 'video/mp4'] : ['jpg', 'image/jpeg'];
  const arquivo = { campo: 'midia', uri, nome: `midia_${ordem}.${extensao}`, tipo: formato };
  return enviarArquivos('/feed/midia', arquivo, { textos: { post_id, ordem }, timeout: 60_000 });
}

/**
 * Publishes one form. A post is public before its files have arrived, so a second try must not make a second post: it
 * sends what is missing or, when the form has changed, first deletes the unfinished one. So does giving up.
 */
export function criarPublicacao() {
  let inacabado: { id: number; conteudo: string; enviadas: number } | undefined;
  let tentativa: Promise<unknown> | undefined;
  let abandonada = false;
  const epoca = epocaAtual();

  async function desfazer() {
    if (!inacabado) return;
    await excluirPost(inacabado.id).catch((erro) => {
      if (!naoExiste(erro)) throw erro;
    });
    inacabado = undefined;
  }

  async function enviar(rascunho: Rascunho) {
    const { post, midias } = paraEnvio(rascunho);
    const conteudo = JSON.stringify([post, midias]);
    if (inacabado?.conteudo !== conteudo) await desfazer();
    inacabado ??= { id: (await api.post<{ post: { id: number } }>('/feed', post)).data.post.id, conteudo, enviadas: 0 };
    for (const midia of midias.slice(inacabado.enviadas)) {
      await enviarMidia(inacabado.id, inacabado.enviadas, midia);
      inacabado.enviadas += 1;
    }
    if (!abandonada) inacabado = undefined;
  }

  return {
    publicar(rascunho: Rascunho) {
      const envio = enviar(rascunho);
      tentativa = envio.catch(() => undefined); // told to who published
      return envio;
    },
    /** A try that is under way runs to its end first; what it has published goes, too. */
    async desistir() {
      abandonada = true;
      await tentativa;
      if (epoca === epocaAtual()) await desfazer();
    },
  };
}
