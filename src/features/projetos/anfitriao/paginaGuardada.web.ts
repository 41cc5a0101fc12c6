/**
 * What "@editor/pagina" is in a browser. A phone has the editor among the app's files and reads it when a project
 * opens; so that a browser can do the same, also without signal, it keeps the editor's file in its storage.
 */
import ENDERECO from '@editor/arquivo';
import { umaVez } from '@/core/umaVez';

export let EDITOR_HTML = '';
export let BIBLIOTECA_3D: readonly string[] = [];

const GAVETA = 'editor-de-projetos';

/** Once for each version of the editor, which then takes the place of the one before. */
export const guardarEditor = umaVez(async () => {
  const gaveta = await caches.open(GAVETA);
  if (await gaveta.match(ENDERECO)) return;
  for (const antigo of await gaveta.keys()) await gaveta.delete(antigo);
  await gaveta.add(ENDERECO);
});

export async function carregarEditor() {
  if (EDITOR_HTML) return;
  const guardado = await guardarEditor()
    .then(() => caches.match(ENDERECO))
    .catch(() => undefined); // a storage that is full: the file serves straight from the network
  ({ EDITOR_HTML, BIBLIOTECA_3D } = await (guardado ?? (await fetch(ENDERECO))).json());
}
