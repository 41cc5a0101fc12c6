import { expect, test } from 'vitest';
import { useAppStore } from './estado';

test('the notification sheet goes back to its wide scope when it closes; a session’s end keeps scope and theme', () => {
  const { logout, setNotifSheetOpen, setSyncEstado, setTheme } = useAppStore.getState();
  setNotifSheetOpen(true, 'rede');
  setNotifSheetOpen(false);
  expect(useAppStore.getState().notifEscopo).toBe('todas');
  setNotifSheetOpen(true, 'rede');
  setTheme('dark');
  setSyncEstado({ baixando: true });
  setSyncEstado({ enviando: true });
  expect(useAppStore.getState().syncEstado).toMatchObject({ baixando: true, enviando: true });
  logout();
  expect(useAppStore.getState()).toMatchObject({
    notifSheetOpen: false,
    notifEscopo: 'rede',
    theme: 'dark',
    syncEstado: { baixando: false, enviando: false },
  });
});
