import type { Demo } from '@service/demo/elenco';
import { semearConversas } from './conversas';
import { semearGente } from './gente';
import { semearStories } from './stories';

export function semearRede({ armazem }: Demo) {
  semearGente(armazem);
  semearConversas(armazem);
  semearStories(armazem);
}
