/** A text as searches compare it: in lower case and without accents. */
export const semAcento = (texto: string) =>
  texto
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** Whether a search finds its words in a text: "camera" finds "Câmera". */
export const contem = (texto: string | null | undefined, procurado: string) =>
  semAcento(texto ?? '').includes(semAcento(procurado));
