import type { RespostaDoSuporte } from './ia';

/** An operator's answer, as it stands in the conversation. */
export const falaDoSuporte = ({ pergunta_original, resposta }: Omit<RespostaDoSuporte, 'ticket_id'>) =>
  `O suporte técnico respondeu sua pergunta "${pergunta_original}":\n\n${resposta}`;
