import { defineConfig } from 'vitest/config';
import comum from '../../vitest.config.mjs';

// The walk is dealt out to this many workers; features that are asked for by name stay in one.
const FATIAS = process.env.FUNCIONALIDADES ? 1 : 4;

const projeto = (name: string, arquivo: string, env = {}) => ({
  resolve: comum.resolve,
  test: { name, env, include: [`tests/android/${arquivo}`], testTimeout: 300_000 },
});

export default defineConfig({
  test: {
    globalSetup: 'tests/android/empacotar.ts',
    disableConsoleIntercept: true,
    projects: [
      ...Array.from({ length: FATIAS }, (_, i) =>
        projeto(`android ${i + 1}`, 'telas.test.ts', { FATIA: `${i}/${FATIAS}` }),
      ),
      ...(process.env.FUNCIONALIDADES ? [] : [projeto('android', '{plataforma,construcao,formularios}.test.ts')]),
    ],
  },
});
