import { expect, test, vi } from 'vitest';
import { contraste, misturar, tomDe } from './cores';
import { darkTheme, lightTheme } from './tema';

vi.mock('@/platform/aparencia', () => ({}));

const CORES = ['secundario', 'apagado', 'marca', 'perigo', 'aviso', 'sucesso', '#facc15', '#1e1b4b', '#25D366'];

test.each(CORES)('%s can be read on a card, on a muted ground and on its own tint, in light and dark', (cor) => {
  for (const [tema, escuro] of [[lightTheme, false] as const, [darkTheme, true] as const]) {
    const { texto, fundo, cheio } = tomDe(cor, escuro);
    const tinta = Number.parseInt(fundo.slice(7), 16) / 255;
    const tingidos = [tema.bg, tema.bgCard].map((atras) => misturar(atras, fundo.slice(0, 7), tinta));
    for (const atras of [tema.bgCard, tema.bgMuted, ...tingidos])
      expect(contraste(texto, atras), `${texto} on ${atras}`).toBeGreaterThanOrEqual(4.5);
    expect(contraste(cheio, '#ffffff')).toBeGreaterThanOrEqual(4.5);
  }
});

test.each(['#ffffff', 'rgba(255,255,255,.6)'])('%s is meant for a dark ground, and stays', (cor) => {
  expect(tomDe(cor, false).texto).toBe(cor);
});
