/** What the user reads in place of a document that this phone cannot show or print. */
export const GRANDE_DEMAIS =
  'O documento ficou grande demais para este celular. Deixe menos fotos nele e gere de novo.';
