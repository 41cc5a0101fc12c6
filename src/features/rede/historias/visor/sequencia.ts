import type { GrupoDeStories } from '../tipos';

/** The groups in playing order, and the indices of what is shown. */
export type Sequencia = { grupos: readonly GrupoDeStories[]; grupo: number; story: number };

export const storyDe = ({ grupos, grupo, story }: Sequencia) => grupos[grupo]?.stories[story];

/** Past the last story there is none to show. */
export function avancar(atual: Sequencia): Sequencia {
  const seguinte = { ...atual, story: atual.story + 1 };
  return storyDe(seguinte) ? seguinte : { ...atual, grupo: atual.grupo + 1, story: 0 };
}

export function voltar(atual: Sequencia): Sequencia {
  if (atual.story > 0) return { ...atual, story: atual.story - 1 };
  const anterior = atual.grupos[atual.grupo - 1];
  return anterior ? { ...atual, grupo: atual.grupo - 1, story: anterior.stories.length - 1 } : atual;
}

/** What is shown stays, unless it is the story that goes. */
export function semStory(atual: Sequencia, id: number): Sequencia {
  const grupos = atual.grupos
    .map((grupo) => ({ ...grupo, stories: grupo.stories.filter((story) => story.id !== id) }))
    .filter(({ stories }) => stories.length > 0);
  const mostrado = storyDe(atual)?.id;
  for (const [grupo, { stories }] of grupos.entries()) {
    const story = stories.findIndex((outro) => outro.id === mostrado);
    if (story >= 0) return { grupos, grupo, story };
  }
  const ficou = grupos.length === atual.grupos.length && grupos[atual.grupo];
  if (ficou) return { ...atual, grupos, story: Math.min(atual.story, ficou.stories.length - 1) };
  return { grupos, grupo: Math.min(atual.grupo, grupos.length - 1), story: 0 };
}
