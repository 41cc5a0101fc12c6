import { expect, test, vi } from 'vitest';
import { contraste, tomDe } from './cores';
import { darkTheme, lightTheme } from './tema';

vi.mock('@/platform/aparencia', () => ({}));

test.each(['marca', 'aviso', 'sucesso', '#facc15', '#1e1b4b', '#25D366'])('%s can be read in light and dark', (cor) => {
  expect(contraste(tomDe(cor, false).texto, lightTheme.bgCard)).toBeGreaterThanOrEqual(4.5);
  expect(contraste(tomDe(cor, true).texto, darkTheme.bgCard)).toBeGreaterThanOrEqual(4.5);
  expect(contraste(tomDe(cor, true).cheio, '#ffffff')).toBeGreaterThanOrEqual(4.5);
});

test.each(['#ffffff', 'rgba(255,255,255,.6)'])('%s is meant for a dark ground, and stays', (cor) => {
  expect(tomDe(cor, false).texto).toBe(cor);
});
