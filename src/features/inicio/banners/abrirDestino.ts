import { abrirLink } from '@/platform/abrirLink';
import { abrirNoInicio } from '@/ui/navegacao/abrir';
import type { Navegacao } from '@/ui/navegacao/rotas';
import { destinoAbre, TELAS_DESTINO, type Texto } from './destinos';

/** Follows a banner, or an article's button. */
export function abrirDestino(navegacao: Navegacao, tipo: Texto, valor: Texto) {
  if (!valor || !destinoAbre(tipo, valor)) return;
  const tela = TELAS_DESTINO[valor];
  if (tipo === 'artigo') navegacao.navigate('AjudaArtigo', { slug: valor });
  else if (tipo === 'externo') abrirLink(valor);
  else if (typeof tela === 'string') abrirNoInicio(navegacao, tela);
  else if (tela) navegacao.navigate(...tela);
}
