import fc from 'fast-check';
import { type Gesto, MOTIVOS, type Passo } from './mundo';
import type { Sorte } from './rede';
import { TELAS, type Tela } from './telas';

// What a random day is made of.

const numero = fc.nat({ max: 50 });
const [exclusoes, resto] = [true, false].map((exclui) =>
  fc.constantFrom(...(Object.keys(TELAS) as Tela[]).filter((tela) => tela.startsWith('excluir') === exclui)),
) as [fc.Arbitrary<Tela>, fc.Arbitrary<Tela>];
const gesto: fc.Arbitrary<Gesto> = fc.record({
  // Who deletes as often as he creates soon has nothing left to disagree about.
  tela: fc.oneof({ weight: 1, arbitrary: exclusoes }, { weight: 9, arbitrary: resto }),
  a: numero,
  b: numero,
});
const sorte = fc.constantFrom<Sorte[]>('bem', 'bem', 'sem sinal', 'resposta perdida', 'fora do ar', 'recusada');
const noMeio = fc.record({
  // Most synchronisations end within 60 statements, the longest take 300.
  apos: fc.oneof(fc.nat({ max: 60 }), fc.nat({ max: 300 })),
  acontece: fc.oneof(fc.constant('queda' as const), fc.constant('saída' as const), gesto),
});
const recusa = fc.record({ qual: fc.nat({ max: 5 }), motivo: fc.constantFrom(...MOTIVOS) });
const fone = fc.nat({ max: 2 });
const passo: fc.Arbitrary<Passo> = fc.oneof(
  { weight: 8, arbitrary: fc.record({ fone, faz: fc.constant('usar' as const), gesto }) },
  {
    weight: 5,
    arbitrary: fc.record({
      fone,
      faz: fc.constantFrom('fullSync' as const, 'push' as const, 'pull' as const),
      sortes: fc.array(sorte, { maxLength: 4 }),
      durante: fc.option(gesto, { nil: undefined }),
      enviando: fc.option(fc.nat({ max: 60 }), { nil: undefined, freq: 2 }),
      noMeio: fc.option(noMeio, { nil: undefined, freq: 2 }),
      recusa: fc.option(recusa, { nil: undefined, freq: 2 }),
    }),
  },
  { weight: 1, arbitrary: fc.record({ fone, faz: fc.constantFrom('religar' as const, 'sair' as const) }) },
  {
    weight: 2,
    arbitrary: fc.record({ fone, faz: fc.constant('rever' as const), qual: numero, insiste: fc.boolean() }),
  },
);
export const dia = fc.array(passo, { maxLength: 80, size: 'max' });
export const fones = fc.integer({ min: 2, max: 3 });
