/** Built from editor/ by scripts/editor-pagina.mjs. */
declare module '@editor/pagina' {
  /** The whole page, with its five start-up placeholders. */
  export const EDITOR_HTML: string;
  /** The 3D library, its orbit controls and its transform controls: classic scripts, in loading order. */
  export const BIBLIOTECA_3D: readonly [string, string, string];
  /** Await it before using either. */
  export function carregarEditor(): Promise<void>;
  /** Sees to it that they can be loaded without signal. */
  export function guardarEditor(): Promise<void>;
}

/** The address of the same two as a file of JSON, for browsers. */
declare module '@editor/arquivo' {
  const endereco: string;
  export default endereco;
}
