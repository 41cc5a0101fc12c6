export type Evento =
  /** The drawing has changed, and the change is complete. Records held from before may be stale: find them again. */
  | 'mudou'
  /** The change was an undo or a redo; told before "mudou". */
  | 'historico'
  /** The drawing changes under a finger. */
  | 'arrastando'
  /** A field of the drawing holds text that it has not handed over yet. */
  | 'digitando'
  | 'andar'
  /** read-only or editable */
  | 'modo'
  /** unsaved or saved */
  | 'situacao'
  | 'selecao'
  | 'ferramenta'
  /** what is shown of the drawing: layers, cones, night */
  | 'exibicao'
  /** A sheet has opened or closed. */
  | 'folhas'
  /** A frame of the plan was painted. */
  | 'quadro';

const ouvintes = new Map<Evento, Set<() => void>>();

/** Listens until the returned function is called. */
export function ouvir(eventos: Evento | Evento[], ouvinte: () => void) {
  const lista = [eventos].flat();
  for (const evento of lista) ouvintes.set(evento, (ouvintes.get(evento) ?? new Set()).add(ouvinte));
  return () => {
    for (const evento of lista) ouvintes.get(evento)?.delete(ouvinte);
  };
}

export function emitir(evento: Evento) {
  for (const ouvinte of [...(ouvintes.get(evento) ?? [])]) ouvinte();
}
