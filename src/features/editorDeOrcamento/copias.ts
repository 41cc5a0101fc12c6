import AsyncStorage from '@react-native-async-storage/async-storage';
import { ehRegistro } from '@/core/db/linhas';
import { lerRegistro } from '@/core/json';

// What is typed into a quote outlives the app in a copy, until it is saved. A store that fails interrupts nobody.

/** What tells whether a form is worth keeping. */
export type FormComConteudo = {
  cliente?: { nome?: string | null } | null;
  items?: unknown;
  referencia?: string | null;
  observacoes?: string | null;
  anotacoes?: string | null;
};

export type Copia<Form = FormComConteudo> = {
  v: 1;
  em: number;
  /** Of a draft that was never saved. */
  novo: boolean;
  /** The quote's `atualizado_em` when the editor read it. */
  base: string | null;
  form: Form;
  /** The values that the form started from. Older copies lack them, and tell whether the editor had changed the row. */
  inicio?: Form;
  adiantou?: boolean;
};

export function formTemConteudo(form: FormComConteudo | null | undefined): boolean {
  if (!form) return false;
  const textos = [form.cliente?.nome, form.referencia, form.observacoes, form.anotacoes];
  return (Array.isArray(form.items) && form.items.length > 0) || textos.some((texto) => texto?.trim());
}

const prefixo = (usuarioId: number) => `orc_edicao:${usuarioId}:`;
const chave = (usuarioId: number, orcId: number) => `${prefixo(usuarioId)}${orcId}`;

export const gravarCopia = (usuarioId: number, orcId: number, copia: Omit<Copia<object>, 'v' | 'em'>) =>
  AsyncStorage.setItem(chave(usuarioId, orcId), JSON.stringify({ v: 1, em: Date.now(), ...copia })).catch(
    () => undefined,
  );

export async function lerCopia<Form = FormComConteudo>(usuarioId: number, orcId: number): Promise<Copia<Form> | null> {
  const copia = lerRegistro(await AsyncStorage.getItem(chave(usuarioId, orcId)).catch(() => null));
  return copia.v === 1 && ehRegistro(copia.form) ? (copia as Copia<Form>) : null;
}

export const apagarCopia = (usuarioId: number, orcId: number) =>
  AsyncStorage.removeItem(chave(usuarioId, orcId)).catch(() => undefined);

/** Gives the copy of one quote to another. While that one has a copy of its own, this one waits. */
export async function moverCopia(usuarioId: number, de: number, para: number): Promise<void> {
  const copia = await AsyncStorage.getItem(chave(usuarioId, de));
  if (!copia || (await AsyncStorage.getItem(chave(usuarioId, para)))) return;
  await AsyncStorage.setItem(chave(usuarioId, para), copia);
  await AsyncStorage.removeItem(chave(usuarioId, de));
}

/** The quotes of which this user has a copy. Fails with the store, for callers to whom "none" means "throw away". */
export async function orcamentosComCopia(usuarioId: number): Promise<number[]> {
  const inicio = prefixo(usuarioId);
  const chaves = (await AsyncStorage.getAllKeys()).filter((uma) => uma.startsWith(inicio));
  return chaves.map((uma) => Number(uma.slice(inicio.length))).filter(Number.isFinite);
}

export async function listarCopias(usuarioId: number): Promise<{ orcId: number; copia: Copia }[]> {
  const ids = await orcamentosComCopia(usuarioId).catch(() => []);
  const lidas = await Promise.all(ids.map(async (orcId) => ({ orcId, copia: await lerCopia(usuarioId, orcId) })));
  return lidas.flatMap(({ orcId, copia }) => (copia ? [{ orcId, copia }] : []));
}
