import { APP_CONFIG } from '@/ui/textos/appConfig';

/** Professionals come from the service alone: nobody in the company can make one. */
export const QUEM_VINCULA = `O vínculo é feito pelo suporte do ${APP_CONFIG.name}: ${APP_CONFIG.supportEmail}.`;
