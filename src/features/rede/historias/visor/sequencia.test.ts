/*
 * Checks the moves through a sequence by the id of the story they end on, not by indices.
 * `mostrando` builds a sequence from bare ids, and each test applies a step to it and reads the
 * result with `storyDe`.
 */
import { expect, test } from 'vitest';
import { avancar, type Sequencia, semStory, storyDe, voltar } from './sequencia';

/** Groups of story ids, with one of them shown. */
function mostrando(id: number, ids = [[1, 2, 3], [4], [5, 6], [7]]): Sequencia {
  // For id 5 in the default groups this finds group 2, and the position within it is then 0.
  const grupo = ids.findIndex((doGrupo) => doGrupo.includes(id));
  const grupos = ids.map((doGrupo, user_id) => ({
    user_id,
    user_nome: '',
    todos_vistos: false,
    stories: doGrupo.map((outro) => ({ id: outro, url: '', tipo: 'foto', criado_em: '' })),
  }));
  return { grupos, grupo, story: ids[grupo]?.indexOf(id) ?? 0 };
}

// At the two ends the moves differ: going back from 1 stays on 1, while going on from 7 leaves no
// story.
test.each([
  [1, 1, 2],
  [3, 2, 4],
  [4, 3, 5],
  [7, 6, undefined],
])('story %i lies between %s and %s', (id, antes, depois) => {
  expect([voltar, avancar].map((passo) => storyDe(passo(mostrando(id)))?.id)).toEqual([antes, depois]);
});

// In the row with 7 twice, its group vanishes with it, so the group index drops from 3 to 2 and
// the first story there, 5, is shown.
test.each([
  [2, 2, 3],
  [3, 3, 2],
  [4, 4, 5],
  [7, 7, 5],
  // The viewer moved on while it asked.
  [1, 2, 2],
  [4, 6, 6],
])('deleting %i while %i is shown leaves %i', (excluido, mostrado, fica) => {
  expect(storyDe(semStory(mostrando(mostrado), excluido))?.id).toBe(fica);
});

test('deleting the only story leaves nothing to show', () => {
  expect(storyDe(semStory(mostrando(1, [[1]]), 1))).toBeUndefined();
});
