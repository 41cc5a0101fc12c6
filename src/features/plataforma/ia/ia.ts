import { api } from '@/core/session/api';
import { lerItens } from '../consultas';

export type Ticket = Record<'usuario_nome' | 'empresa_nome' | 'contexto' | 'resposta_dev', string | null> & {
  id: number;
  status: 'pendente' | 'respondido';
  created_at: string;
  mensagem_usuario: string;
};

export type Candidato = {
  id: number;
  origem: string;
  ocorrencias: number;
  pergunta_exemplo: string;
  resposta_sugerida: string;
};
export type Decisao = 'aprovado' | 'descartado';

export const buscarTickets = (status: Ticket['status']) => lerItens<Ticket>('/dev/ia-tickets', { status });
export const responderTicket = (id: number, resposta: string, promover_resposta_pronta: boolean) =>
  api.post(`/dev/ia-tickets/${id}/responder`, { resposta: resposta.trim(), promover_resposta_pronta });

export const buscarCandidatos = () =>
  lerItens<Candidato>('/dev/ia-respostas-prontas-candidatos', { status: 'pendente' });
export const decidirCandidato = (id: number, decisao: Decisao) =>
  api.post(`/dev/ia-respostas-prontas-candidatos/${id}/decidir`, { decisao });
