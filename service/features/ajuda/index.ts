/*
 * Assembles the help feature from its route sets and demo content, and names the paths that need
 * no session or answer refusals in a form of their own.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDosArtigos } from './artigos';
import { rotasDoAssistente } from './assistente';
import { rotasDosChamados } from './chamados';
import { rotasDoConteudo } from './conteudo';
import { semearAjuda } from './demo';
import { rotasDasIdeias } from './ideias';

export const ajuda: Funcionalidade = {
  rotas: [rotasDosArtigos, rotasDoConteudo, rotasDasIdeias, rotasDoAssistente, rotasDosChamados],
  semSessao: ['/api/app/help'],
  recusas: { erro: ['/api/app/dev/conteudo/*'], mensagem: ['/api/app/ia/*'] },
  demo: semearAjuda,
};
