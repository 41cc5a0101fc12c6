import { api, exigirLista } from '@/core/session/api';

type Rotulos = Readonly<Record<string, string>>;

export const CATEGORIAS: Rotulos = {
  novidade: 'Novidades',
  melhoria: 'Melhorias',
  correcao: 'Correções',
  manutencao: 'Manutenção',
};
export const SITUACOES: Rotulos = {
  recebida: 'Recebida',
  em_analise: 'Em análise',
  planejada: 'Planejada',
  em_andamento: 'Em andamento',
  concluida: 'Concluída',
  nao_prevista: 'Não prevista',
};
export const TIPOS: Rotulos = { ideia: 'Ideia', problema: 'Problema', reclamacao: 'Reclamação' };

/** A piece of news, or a user's message to the platform. */
export type Item = { id: number; titulo: string; created_at: string } & Partial<{
  resumo: string | null;
  conteudo: string;
  categoria: string;
  tipo: string;
  descricao: string;
  status: string;
  resposta: string | null;
  id_empresa: number;
  id_usuario: number;
  origem: string;
}>;

type Modo = {
  caminho: string;
  barra: string;
  titulo: string;
  intro: string;
  vazio: string;
  filtro?: [nome: string, Rotulos];
};

const DAS_IDEIAS = { titulo: 'Ideias e problemas', vazio: 'Nenhuma mensagem por enquanto.' };

export const MODOS: Record<'novidades' | 'ideias' | 'dev', Modo> = {
  novidades: {
    caminho: '/novidades',
    barra: 'Novidades',
    titulo: 'Novidades',
    intro: 'Novos recursos, melhorias e correções para facilitar seu dia a dia.',
    vazio: 'Nenhuma atualização nesta categoria por enquanto.',
    filtro: ['categoria', CATEGORIAS],
  },
  ideias: {
    ...DAS_IDEIAS,
    caminho: '/ideias',
    barra: 'Ideias e problemas',
    intro:
      'Envie sua ideia ou conte o que aconteceu. Sua mensagem é privada: apenas você e a equipe da plataforma têm acesso.',
  },
  dev: {
    ...DAS_IDEIAS,
    caminho: '/dev/ideias',
    barra: 'Painel dev · Ideias',
    intro: 'Mensagens dos usuários. O status e a resposta ficam disponíveis ao autor.',
    filtro: ['status', SITUACOES],
  },
};

export async function buscarPagina({ caminho, filtro }: Modo, page: number, escolhido: string) {
  const params = { page, ...(filtro && escolhido ? { [filtro[0]]: escolhido } : {}) };
  const { data } = await api.get<{ data?: Item[]; last_page?: number }>(caminho, { params });
  return { itens: exigirLista(data.data), ultima: data.last_page ?? 1 };
}

/** Gives the protocol number. */
export const enviarIdeia = async (ideia: { tipo: string; titulo: string; descricao: string }) =>
  (await api.post<{ id: number }>('/ideias', ideia)).data.id;

export const responderIdeia = (id: number, resposta: { status: string; resposta: string }) =>
  api.post(`/dev/ideias/${id}`, resposta);
