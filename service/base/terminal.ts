/** For texts that anybody may have written: control characters in them would command the terminal. */
export const semControles = (texto: string) => texto.replace(/[^\P{Cc}\n]/gu, '\uFFFD');
