import { PLATAFORMA } from '@service/base/correio';
import type { Demo } from '@service/demo/elenco';
import { semearConversas } from './conversas';
import { semearGente } from './gente';
import { semearPaginas, semearPublicacoes } from './publicacoes';
import { semearStories } from './stories';

export function semearRede({ armazem }: Demo) {
  armazem.gravarAjuste(PLATAFORMA, 'brovelabook_liberado', true);
  semearGente(armazem);
  semearPaginas(armazem);
  semearPublicacoes(armazem);
  semearConversas(armazem);
  semearStories(armazem);
}
