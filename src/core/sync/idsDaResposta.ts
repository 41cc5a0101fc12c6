import { COLUNAS } from '@/core/db/esquema';
import { ehRegistro, type Registro } from '@/core/db/linhas';

const DIGITOS = /^-?\d{1,15}$/;
const CHAVE_DE_ID = /^id(_|$)|_id$/;

/** Asked of a million values in a first pull: most are told by their first letter. */
const emDigitos = (valor: unknown) =>
  typeof valor === 'string' && valor.charCodeAt(0) <= 57 && valor.length <= 16 && DIGITOS.test(valor);

function acertarRegistro(secao: string, registro: Record<string, unknown>): void {
  for (const chave in registro)
    if (emDigitos(registro[chave]) && CHAVE_DE_ID.test(chave) && !COLUNAS.get(secao)?.get(chave)?.startsWith('TEXT'))
      registro[chave] = Number(registro[chave]);
}

/**
 * The service may write ids as text. They become numbers here, in the answer itself, as it may be large; only a table
 * whose ids are texts keeps them.
 */
export function acertarIds(resposta: Registro): void {
  for (const [secao, itens] of Object.entries(resposta))
    if (Array.isArray(itens))
      itens.forEach((item: unknown, indice) => {
        if (ehRegistro(item)) acertarRegistro(secao, item);
        else if (emDigitos(item)) itens[indice] = Number(item);
      });
}
