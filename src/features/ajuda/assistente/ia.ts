import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';

// The assistant lives at the service. Reading and deleting never fail here: they give nothing, or false.

export const ZOVU_NOME = 'IVRENA';
const JANELA = 20;

export type Turno = { role: 'user' | 'assistant'; content: string };
export type Ferramenta = { tool: string };

export type RespostaDaIa = {
  sucesso: boolean;
  resposta?: string;
  mensagem_usuario_id?: number | null;
  mensagem_ivrena_id?: number | null;
  tools_chamadas?: Ferramenta[];
  mensagem?: string;
};

export type MensagemGuardada = {
  id: number;
  origem: string;
  corpo: string | null;
  excluida?: boolean;
  tools_chamadas?: Ferramenta[] | null;
};

export type ResumoDaConversa = {
  existe: boolean;
  arquivada?: boolean;
  ultima_mensagem?: string;
  ultima_em?: string;
  nao_lidas?: number;
};

export type RespostaDoSuporte = { ticket_id: number; pergunta_original: string; resposta: string };

const ler = <T>(caminho: string, params?: object) =>
  api.get<T | '' | null>(caminho, { params }).then(
    ({ data }) => data || undefined,
    () => undefined,
  );

const deuCerto = (pedido: Promise<unknown>) =>
  pedido.then(
    () => true,
    () => false,
  );

export async function enviarMensagemIa(mensagem: string, historico: readonly Turno[]) {
  const corpo = { mensagem, historico: historico.slice(-JANELA) };
  return (await api.post<RespostaDaIa>('/ia/chat', corpo, { timeout: 60_000 })).data;
}

/** The newest first. */
export async function buscarHistoricoIa(cursor?: number | string) {
  const pagina = await ler<{ mensagens?: MensagemGuardada[]; has_more?: boolean }>('/ia/mensagens', { cursor });
  return { mensagens: pagina?.mensagens ?? [], hasMore: pagina?.has_more ?? false };
}

export const buscarResumoConversaIa = async (): Promise<ResumoDaConversa> =>
  (await ler<ResumoDaConversa>('/ia/resumo-conversa')) ?? { existe: false };

export const buscarRespostasSuportePendentes = async () =>
  (await ler<{ respostas?: RespostaDoSuporte[] }>('/ia/respostas-pendentes'))?.respostas ?? [];

export const excluirMensagemIa = (id: number) => deuCerto(api.delete(`/ia/mensagens/${id}`));
export const limparConversaIa = () => deuCerto(api.post('/ia/conversa/limpar'));
export const arquivarConversaIa = (arquivar: boolean) => deuCerto(api.post('/ia/conversa/arquivar', { arquivar }));

export const transcreverAudio = (uri: string) =>
  enviarArquivos<{ sucesso?: boolean; texto?: string; sem_config?: boolean; mensagem?: string }>(
    '/ia/transcribe',
    { campo: 'audio', uri, nome: 'audio.m4a', tipo: 'audio/m4a' },
    { timeout: 30_000 },
  );
