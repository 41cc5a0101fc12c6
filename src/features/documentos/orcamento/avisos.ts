import { soDigitos } from '@/ui/textos/mascaras';
import type { Documento } from '../documento';

const DE_OUTRO_TOTAL = 'valores de um total anterior';

/** What the seller must know of conditions that were written for another total. */
export function avisoDasCondicoes({ vencidas, omitidas }: { vencidas: number; omitidas: number }) {
  if (vencidas === 0) return undefined;
  const tinham = vencidas === 1 ? 'Uma condição de pagamento tinha' : `${vencidas} condições de pagamento tinham`;
  if (omitidas === 0)
    return `${tinham} ${DE_OUTRO_TOTAL} e ${vencidas === 1 ? 'foi recalculada' : 'foram recalculadas'} para este documento. Revise antes de enviar.`;
  if (omitidas === vencidas)
    return `${tinham} ${DE_OUTRO_TOTAL} e saíram SEM valores: a taxa da maquininha não fica guardada na condição. Reabra e salve a condição para os valores voltarem.`;
  return `${tinham} ${DE_OUTRO_TOTAL}: ${vencidas - omitidas} foram recalculadas e ${omitidas} saíram sem valores (taxa de maquininha). Reabra e salve essas condições antes de enviar.`;
}

export const semDadoParaConferir = ({ cliente }: Documento) =>
  soDigitos(cliente?.cpf_cnpj).length < 11 &&
  [cliente?.celular, cliente?.telefone].every((fone) => soDigitos(fone).length < 8);

export const semTaxasParaSimular = ({ config }: Documento) =>
  ['', 'null', '[]'].includes(String(config.sim_taxa_credito ?? '').trim()) || (config.sim_base_parcelado ?? 0) <= 0;
