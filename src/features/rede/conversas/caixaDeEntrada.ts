import { paraMs } from '@/core/datas';
import { api } from '@/core/session/api';
import { buscarResumoConversaIa, type ResumoDaConversa, ZOVU_NOME } from '@/features/ajuda/assistente/ia';
import { contem } from '@/ui/textos/semAcento';

export type Conversa = {
  conversa_id: number;
  outro_nome: string;
  outro_empresa: string | null;
  outro_foto_url: string | null;
  ultima_mensagem: string | null;
  ultima_em: string | null;
  nao_lidas: number;
};

export type Entrada = {
  key: string;
  nome: string;
  empresa: string | null;
  fotoUrl: string | null;
  preview: string | null;
  ultimaEm: string | null;
  naoLidas: number;
} & ({ tipo: 'ivrena' } | { tipo: 'social'; conversa: Conversa });

/** The assistant, whatever its age, and then the most recent conversations. */
export function montarEntradas(conversas: readonly Conversa[], assistente: ResumoDaConversa): Entrada[] {
  const sociais = conversas
    .map(
      (conversa): Entrada => ({
        tipo: 'social',
        key: `social-${conversa.conversa_id}`,
        nome: conversa.outro_nome,
        empresa: conversa.outro_empresa,
        fotoUrl: conversa.outro_foto_url,
        preview: conversa.ultima_mensagem,
        ultimaEm: conversa.ultima_em,
        naoLidas: conversa.nao_lidas,
        conversa,
      }),
    )
    .sort((a, b) => (paraMs(b.ultimaEm) ?? 0) - (paraMs(a.ultimaEm) ?? 0));
  if (!assistente.existe || assistente.arquivada) return sociais;
  const ivrena: Entrada = {
    tipo: 'ivrena',
    key: 'ivrena',
    nome: ZOVU_NOME,
    empresa: null,
    fotoUrl: null,
    preview: assistente.ultima_mensagem ?? null,
    ultimaEm: assistente.ultima_em ?? null,
    naoLidas: assistente.nao_lidas ?? 0,
  };
  return [ivrena, ...sociais];
}

/** Without the conversations, the assistant's entry shows alone; with nothing to show, this fails. */
export async function buscarEntradas() {
  const assistente = buscarResumoConversaIa();
  try {
    const { data } = await api.get<{ conversas?: Conversa[] }>('/chat/conversas');
    return montarEntradas(data.conversas ?? [], await assistente);
  } catch (erro) {
    const sozinho = montarEntradas([], await assistente);
    if (sozinho.length === 0) throw erro;
    return sozinho;
  }
}

export function filtrarEntradas(entradas: readonly Entrada[], filtro: string) {
  const texto = filtro.trim();
  return entradas.filter(
    ({ tipo, nome, empresa }) => tipo === 'ivrena' || contem(nome, texto) || contem(empresa, texto),
  );
}
