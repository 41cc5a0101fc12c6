import { lerJson } from '@/core/json';

/** A client's tags as a list of distinct texts, whether they came as a list, as JSON or separated by commas. */
export function tagsCliente(valor: unknown): string[] {
  let lista = valor;
  if (typeof valor === 'string') {
    lista = lerJson(valor);
    if (!Array.isArray(lista)) lista = valor.split(',');
  }
  if (!Array.isArray(lista)) return [];
  return [...new Set(lista.map((tag) => String(tag ?? '').trim()).filter(Boolean))];
}
