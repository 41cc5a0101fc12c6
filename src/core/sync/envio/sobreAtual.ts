import { mesmoNaColuna } from '@/core/db/diferencas';
import type { Registro } from '@/core/db/linhas';

/**
 * What goes to a service that takes only the whole record: its own, read just before, with the user's changes over it. A
 * field that the service did not give keeps the phone's value. A change that an older app queued names no `mudados`: it
 * goes as it is.
 */
export const sobreAtual = <Dados extends Registro>(
  atual: Registro | undefined,
  dados: Dados,
  mudados: readonly string[] | undefined,
): Dados =>
  atual && mudados
    ? (Object.fromEntries(
        Object.entries(dados).map(([campo, valor]) => [
          campo,
          campo in atual && !mudados.includes(campo) ? atual[campo] : valor,
        ]),
      ) as Dados)
    : dados;

/** The same for a form: what differs from `aoAbrir`, the values with which it opened, is the user's change. */
export const formularioSobreAtual = <Dados extends Registro>(
  atual: Registro | undefined,
  dados: Dados,
  aoAbrir: Registro,
): Dados =>
  sobreAtual(
    atual,
    dados,
    Object.keys(dados).filter((campo) => !mesmoNaColuna(dados[campo], aoAbrir[campo])),
  );
