/** Whether the address is a file of this phone; in the browser those have a scheme of their own. */
export const ehArquivoLocal = (endereco: string | null | undefined) => /^(file|arquivo):\/\//.test(endereco ?? '');
