/** A phone runs the app once; a browser may have it open in several tabs, and only one of them can use the database. */
export const emNavegador: boolean = false;
export const reservarBanco = async (_nome: string) => {};
