import type { Armazem } from '@service/base/armazem';

/** The company's next quote number of this year. */
export function numeroNovo(armazem: Armazem, empresa: number): string {
  const ano = new Date().getFullYear();
  for (;;) {
    const numero = `ORC-${String(armazem.proximo(`orcamentos:${empresa}:${ano}`)).padStart(4, '0')}-${ano}`;
    if (armazem.buscar(empresa, 'orcamentos', numero).length === 0) return numero;
  }
}
