import type { Registro } from '@/core/db/linhas';

const CAMPOS = ['apelido', 'banco_codigo', 'agencia', 'conta', 'chave_pix'];
const texto = (valor: unknown) => String(valor ?? '').trim();

/**
 * The bank account that an unanswered creation has made after all. The company's service need not know the creation's
 * key, so its list tells: the same values, under an id above all that this phone knew by then.
 */
export const contaJaCriada = (contas: readonly Registro[], conta: Registro, depoisDe: number) =>
  contas.find(
    (outra) => Number(outra.id) > depoisDe && CAMPOS.every((campo) => texto(outra[campo]) === texto(conta[campo])),
  );
