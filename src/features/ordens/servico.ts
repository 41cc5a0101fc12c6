import { api, SERVER_URL } from '@/core/session/api';

// What only the service can tell of an order, or do to it. Each takes the order's id at the service.

export type Briefing = {
  prazo?: { estado: string; texto: string } | null;
  carga?: { quantidade: number | string; unidade?: string; descricao: string; parcial?: boolean }[];
  cliente?: {
    total_os?: number;
    ultima?: { id: number; quando: string; titulo?: string | null; numero?: string } | null;
    garantias?: { id: number; ate: string; acionada?: boolean }[];
    equipamentos?: {
      nome: string;
      local?: string;
      instalado_em?: string;
      serie?: string;
      na_garantia?: boolean;
      garantia_ate?: string;
    }[];
  } | null;
};

export type EtapaDoServico = {
  chave: string;
  titulo: string;
  feito?: boolean;
  detalhe?: string | null;
  porque?: string | null;
  obrigatorio?: boolean;
  acao?: string | null;
};

export type Resultado = Record<
  'margem' | 'receita' | 'custo' | 'material' | 'mao_obra' | 'deslocamento' | 'comissao' | 'recebido',
  number
> & {
  margem_pct: number | null;
  detalhe?: Record<'horas' | 'km' | 'itens', number>;
  parcial?: boolean;
  lacunas?: string[];
};

/** An answer without `ok` fails, so that the last good one stays on the screen. */
async function consultar<T>(id: number | null, assunto: string): Promise<T> {
  const { data } = await api.get<T & { ok?: boolean }>(`/os/${id}/${assunto}`);
  if (!data.ok) throw new Error('O servidor não respondeu sobre esta OS.');
  return data;
}

export const buscarBriefing = (id: number | null) => consultar<Briefing>(id, 'briefing');
export const buscarEntrega = (id: number | null) => consultar<{ etapas?: EtapaDoServico[] }>(id, 'entrega');
export const buscarResultado = (id: number | null) => consultar<Resultado>(id, 'resultado');

export type TipoDeMensagem = 'confirmar' | 'a_caminho' | 'concluido';

export const buscarMensagem = async (id: number, tipo: TipoDeMensagem) =>
  (
    await api.get<{ ok?: boolean; whatsapp?: string | null; texto?: string }>(`/os/${id}/mensagem`, {
      params: { tipo },
    })
  ).data;

export const confirmarVisita = async (id: number) =>
  (await api.post<{ ok?: boolean; marcada?: boolean }>(`/os/${id}/confirmar-visita`, {}, { leOk: true })).data;

/** Where the client confirms the service. Without an answer, the page's plain address serves. */
export async function gerarLinkDeConclusao(id: number): Promise<string> {
  const resposta = await api.post<{ link?: string }>(`/os/${id}/gerar-link-conclusao`).catch(() => undefined);
  return resposta?.data.link || `${SERVER_URL}/os/${id}/conclusao`;
}

export const linkDeAvaliacao = (hash: string) => `${SERVER_URL}/avaliacao/os/${hash}`;
