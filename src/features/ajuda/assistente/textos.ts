import { porExtenso } from '@/ui/textos/formatos';
import type { RespostaDoSuporte } from './ia';

/** An operator's answer, as it stands in the conversation. */
export const falaDoSuporte = ({ pergunta_original, resposta }: Omit<RespostaDoSuporte, 'ticket_id'>) =>
  `O suporte técnico respondeu sua pergunta "${pergunta_original}":\n\n${resposta}`;

const FERRAMENTAS: Record<string, string | undefined> = {
  abrir_ticket: 'Suporte',
  buscar_cliente: 'Clientes',
  consultar_agenda: 'Agenda',
  listar_contratos: 'Contratos',
  listar_orcamentos: 'Orçamentos',
  listar_recibos: 'Recibos',
  orientar: 'Ajuda',
  ranking_vendedores: 'Ranking de vendedores',
  resposta_pronta: 'Resposta pronta',
};

/** What people read of a tool that gave an answer. One that is new here is told in its own words. */
export const nomeDaFerramenta = (tool: string) => FERRAMENTAS[tool] ?? porExtenso(tool);
