import fc from 'fast-check';
import { type Gesto, MOTIVOS, type Passo } from './mundo';
import type { Sorte } from './rede';
import { ASSUNTOS, type Assunto, type Tela } from './telas';

// What a random day is made of.

const numero = fc.nat({ max: 50 });

/** Who deletes as often as he creates soon has nothing left to disagree about. */
const telasDe = (assuntos: readonly Assunto[]) =>
  assuntos
    .flatMap((assunto) => Object.keys(ASSUNTOS[assunto]) as Tela[])
    .flatMap((tela) => (tela.startsWith('excluir') ? [tela] : [tela, tela]));

const sorte = fc.constantFrom<Sorte[]>('bem', 'bem', 'sem sinal', 'resposta perdida', 'fora do ar', 'recusada');
const sortes = fc.array(sorte, { maxLength: 4 });
const recusa = fc.record({ qual: fc.nat({ max: 5 }), motivo: fc.constantFrom(...MOTIVOS) });
const fone = fc.nat({ max: 2 });
const faz = fc.constantFrom('fullSync' as const, 'push' as const, 'pull' as const);
const asVezes = <T>(qual: fc.Arbitrary<T>) => fc.option(qual, { nil: undefined, freq: 2 });

function passoEm(assuntos: readonly Assunto[]): fc.Arbitrary<Passo> {
  const gesto: fc.Arbitrary<Gesto> = fc.record({ tela: fc.constantFrom(...telasDe(assuntos)), a: numero, b: numero });
  const noMeio = fc.record({
    // Most synchronisations end within 60 statements, the longest take 300.
    apos: fc.oneof(fc.nat({ max: 60 }), fc.nat({ max: 300 })),
    acontece: fc.oneof(fc.constant('queda' as const), fc.constant('saída' as const), gesto),
  });
  const aberta = asVezes(fc.record({ faz, sortes }));
  return fc.oneof(
    { weight: 8, arbitrary: fc.record({ fone, faz: fc.constant('usar' as const), gesto, sorte, aberta }) },
    { weight: 1, arbitrary: fc.record({ fone, faz: fc.constant('usar' as const), gesto, sorte, queda: numero }) },
    {
      weight: 5,
      arbitrary: fc.record({
        fone,
        faz,
        sortes,
        durante: fc.option(gesto, { nil: undefined }),
        enviando: asVezes(fc.nat({ max: 60 })),
        noMeio: asVezes(noMeio),
        recusa: asVezes(recusa),
      }),
    },
    { weight: 1, arbitrary: fc.record({ fone, faz: fc.constantFrom('religar' as const, 'sair' as const) }) },
    {
      weight: 1,
      arbitrary: fc.record({
        fone,
        faz: fc.constant('dormir' as const),
        dias: fc.oneof(fc.constant(1), fc.integer({ min: 2, max: 40 })),
      }),
    },
    {
      weight: 2,
      arbitrary: fc.record({ fone, faz: fc.constant('rever' as const), qual: numero, insiste: fc.boolean() }),
    },
  );
}

/** Faults need people who meet in the same records, so a day keeps to a few features: to these, where they are given. */
export const dia = (entre = Object.keys(ASSUNTOS) as Assunto[]) =>
  fc
    .subarray(entre, { minLength: 1, maxLength: Math.min(4, entre.length) })
    .chain((assuntos) => fc.array(passoEm(assuntos), { maxLength: 80, size: 'max' }));
export const fones = fc.integer({ min: 2, max: 3 });
