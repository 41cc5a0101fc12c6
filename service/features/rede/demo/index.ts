import type { Demo } from '@service/demo/elenco';
import { semearGente } from './gente';

export function semearRede({ armazem }: Demo) {
  semearGente(armazem);
}
