import { aoEncerrarSessao } from '@/core/session/sessao';

const abertos = new Set<number>();
const liberados = new Set<number>();
// The next account's quotes count from the same ids.
aoEncerrarSessao(() => liberados.clear());

/** While its editor is mounted, nobody clears a draft away. */
export const marcarEditorAberto = (orcId: number) => void abertos.add(orcId);
export const desmarcarEditorAberto = (orcId: number) => void abertos.delete(orcId);
export const editorEstaAberto = (orcId: number) => abertos.has(orcId);

/** The user has given this draft up elsewhere: its editor may go without a question. */
export const liberarSaidaDoEditor = (orcId: number) => void liberados.add(orcId);
export const saidaDoEditorLiberada = (orcId: number) => liberados.has(orcId);
