import { agenda } from './agenda';
import { catalogo } from './catalogo';
import type { Cena } from './cena';
import { clientes } from './clientes';
import { compras } from './compras';
import { deslocamentos } from './deslocamentos';
import { editorDeOrcamento } from './editorDeOrcamento';
import { orcamentos } from './orcamentos';
import { ordens } from './ordens';
import { projetos } from './projetos';
import { recibos } from './recibos';
import { site } from './site';
import { visitas } from './visitas';

export type { Cena };

/** What people do on their phones, with or without signal. */
export const TELAS = {
  ...clientes,
  ...catalogo,
  ...orcamentos,
  ...editorDeOrcamento,
  ...ordens,
  ...agenda,
  ...visitas,
  ...deslocamentos,
  ...recibos,
  ...compras,
  ...site,
  ...projetos,
} satisfies Record<string, (cena: Cena) => Promise<unknown>>;

export type Tela = keyof typeof TELAS;
