import { ehRegistro, type Registro } from '@/core/db/linhas';
import type { Trabalho } from '@/core/sync/trabalho';

const CAMPOS = ['apelido', 'banco_codigo', 'agencia', 'conta', 'chave_pix'];
const texto = (valor: unknown) => String(valor ?? '').trim();

/**
 * The id of the bank account that an unanswered creation has made after all. The company's service need not know the
 * creation's key, so its list tells: the same values, under an id above all that this phone knew by then.
 */
export async function contaJaCriada(api: Trabalho['api'], conta: Registro, depoisDe: number) {
  const { data } = await api.get<unknown>('/contas-bancarias');
  const igual = (Array.isArray(data) ? data.filter(ehRegistro) : []).find(
    (outra) => Number(outra.id) > depoisDe && CAMPOS.every((campo) => texto(outra[campo]) === texto(conta[campo])),
  );
  return igual && Number(igual.id);
}
