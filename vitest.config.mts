import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import { moduloDoEditor } from './scripts/editor-pagina.mjs';

const daRaiz = (caminho: string) => fileURLToPath(new URL(caminho, import.meta.url));
const emNode = (arquivo: string) => daRaiz(`tests/node/${arquivo}`);

const EDITOR = '@editor/pagina';

process.env.TZ = 'America/Sao_Paulo'; // the tests count days as the phones do, wherever this machine stands

export default defineConfig({
  plugins: [
    {
      name: 'pagina-do-editor',
      resolveId: (id) => (id === EDITOR ? `\0${EDITOR}` : null),
      load: (id) => (id === `\0${EDITOR}` ? moduloDoEditor() : null),
    },
  ],
  resolve: {
    alias: [
      { find: 'expo-sqlite', replacement: emNode('expo-sqlite.ts') },
      { find: 'expo-location', replacement: emNode('expo-location.ts') },
      { find: '@react-native-async-storage/async-storage', replacement: emNode('async-storage.ts') },
      { find: /^.*\/platform\/arquivos$/, replacement: emNode('arquivos.ts') },
      { find: /^.*\/platform\/segredos$/, replacement: emNode('segredos.ts') },
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^@\//, replacement: daRaiz('src/') },
      { find: /^@(service|tests)\//, replacement: daRaiz('$1/') },
      { find: /^@editor\/(?!pagina$)/, replacement: daRaiz('editor/') },
    ],
    extensions: ['.node.ts', '.web.ts', '.web.tsx', '.ts', '.tsx', '.js', '.json'],
  },
  test: {
    // A phone with its service takes seconds to start on a busy machine, in a test or in the hook before it.
    testTimeout: 30_000,
    hookTimeout: 30_000,
    // A phone's automatic push may still warn while its file ends; relayed, that message would fail the whole run.
    disableConsoleIntercept: true,
    include: ['{src,editor,service,tests/convergencia}/**/*.test.ts'],
    // For modules that only need to load; tests that talk to a service give its address to `ligarAparelho`.
    env: { EXPO_PUBLIC_SERVER_URL: 'http://servico.invalid' },
  },
});
