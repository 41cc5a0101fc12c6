// Rules and documents are tested without a screen: always light.
export const definirAparencia = () => {};
export const useEscuro = () => false;
