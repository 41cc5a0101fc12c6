import { execFileSync } from 'node:child_process';
import { expect, it } from 'vitest';

it('starts in plain Node, without the stand-ins that the tests have for the phone', () => {
  const programa = "import('./service/funcionalidades.ts').then(() => console.log('de pé'))";
  expect(execFileSync(process.execPath, ['--import', 'tsx', '--eval', programa], { encoding: 'utf8' })).toBe('de pé\n');
});
