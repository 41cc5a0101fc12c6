import { useAppStore } from '@/core/session/estado';

/** Whether a push runs. One that sends only projects and photos tells no screen of its end in another way. */
export const useEnviando = () => useAppStore(({ syncEstado }) => syncEstado.enviando);
