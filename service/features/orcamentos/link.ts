import { randomBytes } from 'node:crypto';
import type { Armazem, Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { lerAjustes } from './valores';

// The client's page asks for no sign-in: its address is the secret.

export const PAGINA_DO_CLIENTE = '/aprovar';

const temLink = (armazem: Armazem, empresa: number, orcamento: Registro) =>
  lerAjustes(armazem, empresa, orcamento).aprovacao_online;

/** The path of a quote's page, the same from the first time on; null while its online approval is switched off. */
export function caminhoDoLink(armazem: Armazem, empresa: number, orcamento: Registro): string | null {
  if (!temLink(armazem, empresa, orcamento)) return null;
  const chave = orcamento._link ?? randomBytes(24).toString('base64url');
  if (!orcamento._link) {
    armazem.gravar(empresa, 'orcamentos', { link_gerado_em: armazem.agora(), ...orcamento, _link: chave });
    armazem.anotar(PLATAFORMA, `link:${chave}`, { empresa, id: orcamento.id });
  }
  return `${PAGINA_DO_CLIENTE}/${chave}`;
}

export type Aberto = { empresa: number; orcamento: Registro };

export function abrirLink(armazem: Armazem, chave: string): Aberto | undefined {
  const { empresa = 0, id = 0 } = armazem.lembrar<{ empresa: number; id: number }>(PLATAFORMA, `link:${chave}`) ?? {};
  const orcamento = armazem.ler(empresa, 'orcamentos', id);
  return orcamento && temLink(armazem, empresa, orcamento) ? { empresa, orcamento } : undefined;
}
