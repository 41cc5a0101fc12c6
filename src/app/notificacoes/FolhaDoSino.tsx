import { useAppStore } from '@/core/session/estado';
import { NotificacoesSheet } from '@/features/notificacoes/NotificacoesSheet';

/** Any bell opens this one sheet, through the global state. */
export function FolhaDoSino() {
  const aberta = useAppStore(({ notifSheetOpen }) => notifSheetOpen);
  const escopo = useAppStore(({ notifEscopo }) => notifEscopo);
  const abrir = useAppStore(({ setNotifSheetOpen }) => setNotifSheetOpen);
  return aberta && <NotificacoesSheet visible escopo={escopo} onClose={() => abrir(false)} />;
}
