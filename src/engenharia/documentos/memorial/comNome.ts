import type { Desenho } from '@/engenharia/desenho';
import type { ResultadoEletrico } from '@/engenharia/motores/eletrico/resultado';
import { descritivoSecoes } from './descritivo';

/**
 * The sheets' data and the edited texts for a project's memorials, under its own name where nobody has typed another. An
 * edit is stored with the automatic text that the drawing alone gives, so a name that only joins in here dates none.
 */
export function comNomeDoProjeto(
  el: ResultadoEletrico,
  { folha, memorial }: Pick<Desenho, 'folha' | 'memorial'>,
  nome: string,
) {
  if (folha?.projeto) return { folha, memorial };
  const comNome = { ...folha, projeto: nome };
  const novos = descritivoSecoes(el, comNome);
  const secoes = { ...memorial?.secoes };
  for (const [i, { id, texto }] of descritivoSecoes(el, folha).entries()) {
    const edicao = secoes[id];
    if (edicao?.base === texto) secoes[id] = { ...edicao, base: novos[i]?.texto ?? texto };
  }
  return { folha: comNome, memorial: { ...memorial, secoes } };
}
