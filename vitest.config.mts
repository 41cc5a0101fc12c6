import { defineConfig } from 'vitest/config';

export default defineConfig({
  resolve: {
    alias: [
      { find: 'expo-sqlite', replacement: new URL('./tests/node/expo-sqlite.ts', import.meta.url).pathname },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
    extensions: ['.node.ts', '.web.ts', '.web.tsx', '.ts', '.tsx', '.js', '.json'],
  },
  test: { include: ['src/**/*.test.ts', 'service/**/*.test.ts'] },
});
