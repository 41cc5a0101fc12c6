import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';

test('the local service starts in plain Node: no rule that it shares with the app asks for a phone', () => {
  const carregar = "import('./service/funcionalidades.ts').then(() => console.log('pronto'))";
  expect(execFileSync(process.execPath, ['--import', 'tsx', '-e', carregar], { encoding: 'utf8' })).toBe('pronto\n');
});
