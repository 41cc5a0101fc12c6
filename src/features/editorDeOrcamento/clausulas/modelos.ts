import type { Clausula } from '@/negocio/orcamentos/clausulas';
import { numeroDefinitivo } from '@/registros/numeros';
import { diaOuTexto } from '@/ui/textos/mascaras';
import { brlCond } from '../condicoes/textos';

export type { Clausula };

type Textos = 'cliente' | 'empresa' | 'numero' | 'validade' | 'data_emissao' | 'prazo_execucao' | 'garantia';
export type ContextoDaClausula = Partial<Record<Textos | 'cidade_empresa', string | null>> & { total?: number };

/** Fills the names in braces. One without a value stays, so that a document can still put the final number in. */
export function renderClausula(modelo: string, contexto: ContextoDaClausula): string {
  const { cliente, empresa, numero, total, prazo_execucao, garantia, cidade_empresa } = contexto;
  const valores = new Map([
    ['cliente', cliente ?? ''],
    ['empresa', empresa || null],
    ['numero', numeroDefinitivo(numero) || null],
    ['total', brlCond(total ?? 0)],
    ['validade', diaOuTexto(contexto.validade)],
    ['data_emissao', diaOuTexto(contexto.data_emissao)],
    ['prazo_execucao', prazo_execucao || 'a combinar'],
    ['garantia', garantia || 'conforme contrato'],
    ['cidade_empresa', cidade_empresa || null],
  ]);
  return modelo.replace(/\{([a-z_]+)\}/g, (inteiro, nome: string) => valores.get(nome) ?? inteiro);
}
