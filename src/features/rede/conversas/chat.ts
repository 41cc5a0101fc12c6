import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';

export type Mensagem = {
  id: number;
  minha: boolean;
  /** "texto", "imagem" or "video"; anything else is a document. */
  tipo: string;
  corpo: string | null;
  anexo_url: string | null;
  anexo_nome?: string | null;
  anexo_tamanho?: number | null;
  criado_em: string;
  lida: boolean;
  excluida: boolean;
  resposta: { id: number; minha: boolean; trecho: string } | null;
};

export type ArquivoDoChat = { uri: string; nome: string; tipo: string };

/** The newest first; the next page holds the older ones. */
export async function buscarMensagens(conversaId: number, antesDe?: number) {
  const { data } = await api.get<{ mensagens?: Mensagem[]; has_more?: boolean }>(`/chat/${conversaId}/mensagens`, {
    params: antesDe === undefined ? undefined : { cursor: String(antesDe) },
  });
  const itens = data.mensagens ?? [];
  return { itens, proxima: data.has_more ? itens.at(-1)?.id : undefined };
}

/** The newest messages, down to those that the open conversation holds: after a long absence, more than a page. */
export async function buscarNovas(conversaId: number, lidas: readonly Mensagem[]) {
  const { itens, proxima } = await buscarMensagens(conversaId);
  let cursor = proxima;
  while (cursor !== undefined && !lidas.some(({ id }) => id === cursor)) {
    const pagina = await buscarMensagens(conversaId, cursor);
    itens.push(...pagina.itens);
    cursor = pagina.proxima;
  }
  return itens;
}

/** Puts them into the conversation, which may have grown at both ends while they were on their way. */
export function juntarNovas(lidas: readonly Mensagem[], novas: readonly Mensagem[]) {
  const relidas = new Set(novas.map(({ id }) => id));
  const primeira = lidas.findIndex(({ id }) => relidas.has(id));
  const depois = lidas.slice(0, Math.max(primeira, 0));
  return [...depois, ...novas, ...lidas.slice(depois.length).filter(({ id }) => !relidas.has(id))];
}

export async function enviarTexto(conversaId: number, corpo: string, respostaId: number | null) {
  const pedido = { corpo, resposta_id: respostaId };
  return (await api.post<{ mensagem: Mensagem }>(`/chat/${conversaId}/mensagens/texto`, pedido)).data.mensagem;
}

export async function enviarAnexo(conversaId: number, arquivo: ArquivoDoChat, respostaId: number | null) {
  const { mensagem } = await enviarArquivos<{ mensagem: Mensagem }>(
    `/chat/${conversaId}/mensagens/anexo`,
    { campo: 'arquivo', ...arquivo },
    { textos: { resposta_id: respostaId }, timeout: 60_000 },
  );
  return mensagem;
}

export const apagarMensagem = (id: number) => api.delete(`/chat/mensagens/${id}`);

export const buscarNaConversa = async (conversaId: number, q: string) =>
  (await api.get<{ mensagens?: Mensagem[] }>(`/chat/${conversaId}/buscar`, { params: { q } })).data.mensagens ?? [];
