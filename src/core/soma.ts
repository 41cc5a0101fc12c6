/** A short checksum that tells two texts apart. It is no defence against somebody who wants them to match. */
export function somaDoTexto(texto: string): string {
  let soma = 0x811c9dc5;
  for (let i = 0; i < texto.length; i++) soma = Math.imul(soma ^ texto.charCodeAt(i), 0x01000193);
  return `${texto.length}-${(soma >>> 0).toString(36)}`;
}
