export { GuiaSimples as MapaDoGuia } from './GuiaSimples';

export const COM_MANOBRAS: boolean = false;
