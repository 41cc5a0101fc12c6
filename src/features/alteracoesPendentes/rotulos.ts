import { REGISTROS } from '@/registros/todos';

/** What a kind of record is called; one without a name of its own goes by the table's. */
export const rotuloEntidade = (entidade: string): string => REGISTROS[entidade]?.rotulo ?? entidade;

export const precisamDeDecisao = (quantas: number): string =>
  quantas === 1 ? 'Uma alteração precisa da sua decisão.' : `${quantas} alterações precisam da sua decisão.`;
