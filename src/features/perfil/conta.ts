import { api } from '@/core/session/api';
import { acompanharNome } from '@/core/sync/chegada/empresa';
import type { corpoCompletar } from './completar';

/** What the service asks of the account; nothing while it has no usable answer. */
export type AvisoDaConta = { ok?: boolean; titulo?: string; texto?: string; botao?: string };
export const perguntar = <T extends AvisoDaConta>(caminho: string): Promise<T | undefined> =>
  api.get<T>(caminho, { timeout: 10_000 }).then(
    ({ data }) => (data.ok ? data : undefined),
    // A prompt that cannot be read is not shown; the next visit asks again.
    () => undefined,
  );

export const verificarCodigo = async (codigo: string) =>
  (await api.post<{ ok?: boolean }>('/conta/verificar-codigo', { codigo }, { leOk: true })).data.ok === true;

export const reenviarCodigo = async () => (await api.post<{ message?: string }>('/conta/reenviar-codigo')).data.message;

export const lerNomeDaConta = async () =>
  (await api.get<{ nome?: string }>('/conta/perfil-estado', { timeout: 10_000 })).data.nome;

export async function completarPerfil(corpo: ReturnType<typeof corpoCompletar>) {
  const { data } = await api.post<{ ok?: boolean }>('/conta/completar-perfil', corpo, { leOk: true });
  if (data.ok) await acompanharNome(corpo.nome_fantasia || corpo.razao_social);
  return data.ok === true;
}
