import { vi } from 'vitest';
import { novaMemoria } from './memoria';

/**
 * Switches on a phone that talks to the service at this address: modules imported from now on (with `await import`) are
 * fresh copies, with a session, a database and a storage of their own. Phones switched on earlier keep working. Given
 * what this returned before, the same phone starts again: what it kept is there, and its former modules are cut off.
 */
export function ligarAparelho(servico: string, memoria = novaMemoria()) {
  vi.resetModules();
  vi.stubEnv('EXPO_PUBLIC_SERVER_URL', servico);
  // A timer that still runs in the former modules must not write any more, as in the database.
  const { chaves, segredos, arquivos } = memoria;
  Object.assign(memoria, { chaves: new Map(chaves), segredos: new Map(segredos), arquivos: new Map(arquivos) });
  globalThis.memoriaDoAparelho = memoria;
  return memoria;
}

/** Hands the core what the features send and store by ways of their own, as the app does when it starts. */
export async function ligarFuncionalidades() {
  const [{ preencherGanchos }, { envios }, { gravarPdfLayoutDoSync }, { corrigirSomas }] = await Promise.all([
    import('@/core/sync/ganchos'),
    import('@/app/envios'),
    import('@/features/documentos/layout/pull'),
    import('@/features/editorDeOrcamento/somas'),
  ]);
  preencherGanchos({ envios, gravarPdfLayoutDoSync, corrigirSomas });
}
