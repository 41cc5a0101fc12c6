import { vi } from 'vitest';

/**
 * Switches on a phone that talks to the service at this address: modules imported from now on (with `await import`) are
 * fresh copies, with a session, a database and a storage of their own. Phones switched on earlier keep working.
 */
export function ligarAparelho(servico: string) {
  vi.resetModules();
  vi.stubEnv('EXPO_PUBLIC_SERVER_URL', servico);
}
