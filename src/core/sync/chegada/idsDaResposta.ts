import { COLUNAS } from '@/core/db/esquema';
import { ehRegistro, type Registro } from '@/core/db/linhas';

const DIGITOS = /^-?\d{1,15}$/;
const CHAVE_DE_ID = /^id(_|$)|_id$/;

const emDigitos = (valor: unknown): valor is string =>
  typeof valor === 'string' && valor.charCodeAt(0) <= 57 && valor.length <= 16 && DIGITOS.test(valor);

/**
 * The keys under which a section's records hold ids. They are judged once, as a first pull has a million values: of a
 * section with a table, its columns alone, as nothing else of it is kept.
 */
function chavesDeId(secao: string, registros: readonly Registro[]): string[] {
  const colunas = COLUNAS.get(secao);
  const chaves = colunas?.keys() ?? new Set(registros.flatMap(Object.keys));
  return [...chaves].filter((chave) => CHAVE_DE_ID.test(chave) && !colunas?.get(chave)?.startsWith('TEXT'));
}

/**
 * The service may write ids as text. They become numbers here, in the answer itself, as it may be large; only a table
 * whose ids are texts keeps them.
 */
export function acertarIds(resposta: Registro): void {
  for (const [secao, itens] of Object.entries(resposta)) {
    if (!Array.isArray(itens)) continue;
    itens.forEach((item: unknown, indice) => {
      if (emDigitos(item)) itens[indice] = Number(item);
    });
    const registros: Record<string, unknown>[] = itens.filter(ehRegistro);
    const chaves = chavesDeId(secao, registros);
    for (const registro of registros)
      for (const chave of chaves) {
        const valor = registro[chave];
        if (emDigitos(valor)) registro[chave] = Number(valor);
      }
  }
}
