import fc from 'fast-check';
import { beforeEach, test, vi } from 'vitest';
import { type Gesto, type Passo, viver } from '../../tests/convergencia/mundo';
import type { Sorte } from '../../tests/convergencia/rede';
import { TELAS, type Tela } from '../../tests/convergencia/telas';

// Each lost answer is worth a warning.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue();
});

const usar = (fone: number, tela: Tela, a = 0, b = 0): Passo => ({ fone, faz: 'usar', gesto: { tela, a, b } });
const sincronizar = (fone: number, sortes: Sorte[] = [], durante?: Tela): Passo => ({
  ...{ fone, faz: 'fullSync', sortes },
  durante: durante && { tela: durante, a: 0, b: 0 },
});
const receber = (fone: number): Passo => ({ fone, faz: 'pull', sortes: [] });

test.each<[string, Passo[]]>([
  [
    'a pull comes between an edit and its late confirmation',
    [sincronizar(0), sincronizar(0, [], 'editarCliente'), sincronizar(0, ['resposta perdida', 'sem sinal'])],
  ],
  [
    'a colleague deletes the item whose stock changes here',
    [sincronizar(0), sincronizar(1), usar(0, 'excluirItem'), usar(1, 'movimentarEstoque')],
  ],
  [
    'a colleague deletes the quote that gets a line here',
    [sincronizar(0), sincronizar(1), usar(0, 'excluirOrcamento'), usar(1, 'novoItemDoOrcamento')],
  ],
  [
    'a line is edited again after the quote that it was written for is gone',
    [
      ...[sincronizar(0), usar(0, 'novoItemDoOrcamento'), usar(1, 'excluirOrcamento'), sincronizar(1)],
      sincronizar(0, [], 'novoItemDoOrcamento'),
    ],
  ],
  [
    'a colleague takes away the detail of an item that changes here',
    [
      ...[usar(1, 'especificarItem'), sincronizar(1), sincronizar(0), usar(1, 'especificarItem', 0, 9), sincronizar(1)],
      ...[usar(0, 'especificarItem', 0, 9), receber(0)],
    ],
  ],
  [
    'a line changes after its quote was deleted here in the copy that a lost answer had brought',
    [
      ...[usar(1, 'novoOrcamento'), sincronizar(1, ['sem sinal', 'resposta perdida'])],
      ...[usar(1, 'excluirOrcamento', 2), sincronizar(1, [], 'novoItemDoOrcamento')],
      usar(1, 'editarItemDoOrcamento', 1),
    ],
  ],
])('phones and service agree when %s', (_, passos) => viver(passos));

// Phones and the service live through random days. CONVERGENCIA=500 makes it 500 days instead of a few, and
// SEMENTE repeats those of a failure.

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
      queda: fc.option(fc.nat({ max: 150 }), { nil: undefined, freq: 4 }),
    }),
  },
  { weight: 1, arbitrary: fc.record({ fone, faz: fc.constantFrom('religar' as const, 'sair' as const) }) },
);
const dia = fc.array(passo, { maxLength: 80, size: 'max' });
const fones = fc.integer({ min: 2, max: 3 });

const { CONVERGENCIA: vezes = 10, SEMENTE } = process.env;
/** A day that takes longer hangs. */
const TEMPO_DO_DIA = 30_000;
/** Then the shortest failing day found so far is told. Days that were left unlived are a failure, too. */
const TEMPO = 60_000 + Number(vezes) * 3000;

test.each(SEMENTE ? [Number(SEMENTE)] : [1, Date.now() % 1e9])(
  'whatever people do and whatever fails, all end up with the same records and nothing is lost (seed %i)',
  { timeout: TEMPO + 30_000 },
  (seed) =>
    fc.assert(fc.asyncProperty(dia, fones, viver), {
      numRuns: Number(vezes),
      seed,
      timeout: TEMPO_DO_DIA,
      interruptAfterTimeLimit: TEMPO,
      markInterruptAsFailure: true,
    }),
);
