/** Decimals in one spelling. Whole digits stay as they are: they may be a code, in which a leading zero counts. */
function canonico(valor: unknown): string {
  if (typeof valor === 'boolean') return valor ? '1' : '0';
  const texto = typeof valor === 'object' && valor !== null ? JSON.stringify(valor) : String(valor ?? '').trim();
  return /^-?(\d+\.\d*|\.\d+)$/.test(texto) ? String(Number(Number(texto).toFixed(6))) : texto;
}

/** Whether two people mean the same, however their phones write it: 10 and "10.0", true and 1, nothing and "". */
export const mesmoValor = (a: unknown, b: unknown) => canonico(a) === canonico(b);
