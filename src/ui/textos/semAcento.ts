const FORA_DO_ASCII = /[^\0-\x7f]/;

/** A text as searches compare it: in lower case and without accents. Most have none, and `normalize` is slow. */
export const semAcento = (texto: string) =>
  (FORA_DO_ASCII.test(texto) ? texto.normalize('NFD').replace(/[\u0300-\u036f]/g, '') : texto).toLowerCase();

/** Whether a search finds its words in a text: "camera" finds "Câmera". */
export const contem = (texto: string | null | undefined, procurado: string) =>
  semAcento(texto ?? '').includes(semAcento(procurado));
