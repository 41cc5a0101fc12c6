export const emNavegador = false;
export const reservarBanco = async () => {};
