// What the rules of diagnoses and of procedures share. Their input is whatever a form or a page holds.

export type Entrada = Readonly<Record<string, unknown>>;

export const comoEntrada = (valor: unknown): Entrada => (valor && typeof valor === 'object' ? { ...valor } : {});

export function exigir(condicao: unknown, queixa: string): asserts condicao {
  if (!condicao) throw new Error(queixa);
}

export const ehChave = <Tabela extends object>(tabela: Tabela, chave: unknown): chave is keyof Tabela =>
  typeof chave === 'string' && Object.hasOwn(tabela, chave);

export const ehId = (valor: unknown): valor is number => Number.isSafeInteger(valor) && Number(valor) > 0;

export const informado = (valor: unknown) => valor !== undefined && valor !== null && valor !== '';

export function texto(valor: unknown, limite: number): string {
  const dado = valor ?? '';
  exigir(typeof dado === 'string', 'Texto inválido.');
  const aparado = dado.trim();
  exigir(aparado.length <= limite, `Texto acima do limite de ${limite} caracteres.`);
  return aparado;
}

/** These fields as texts, checked in this order. */
export const textos = <Campo extends string>(entrada: Entrada, campos: readonly Campo[], limite: number) =>
  Object.fromEntries(campos.map((campo) => [campo, texto(entrada[campo], limite)])) as Record<Campo, string>;
