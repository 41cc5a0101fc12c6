const FORA_DO_ASCII = /[^\0-\x7f]/;

const simplificar = (texto: string) =>
  texto
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[’‘´]/g, "'");

/**
 * A text as searches compare it: in lower case, without accents, and with one kind of apostrophe, as few keyboards have
 * that of "D’Ávila". Most texts have nothing of this, and `normalize` is slow.
 */
export const semAcento = (texto: string) => (FORA_DO_ASCII.test(texto) ? simplificar(texto) : texto).toLowerCase();

/** Whether a search finds its words in a text: "camera" finds "Câmera". */
export const contem = (texto: string | null | undefined, procurado: string) =>
  semAcento(texto ?? '').includes(semAcento(procurado));
