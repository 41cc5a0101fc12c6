import { agenda } from './agenda';
import { catalogo } from './catalogo';
import type { Cena, Fazer } from './cena';
import { clientes } from './clientes';
import { compras } from './compras';
import { deslocamentos } from './deslocamentos';
import { documentos } from './documentos';
import { editorDeOrcamento } from './editorDeOrcamento';
import { empresa } from './empresa';
import { equipamentos } from './equipamentos';
import { orcamentos } from './orcamentos';
import { ordens } from './ordens';
import { projetos } from './projetos';
import { recibos } from './recibos';
import { site } from './site';
import { visitas } from './visitas';

export type { Cena };

/** What people do on their phones, with or without signal, by feature. */
export const ASSUNTOS = {
  clientes,
  equipamentos,
  catalogo,
  orcamentos,
  editorDeOrcamento,
  documentos,
  ordens,
  agenda,
  visitas,
  deslocamentos,
  recibos,
  compras,
  site,
  projetos,
  empresa,
} satisfies Record<string, Record<string, Fazer>>;

export type Assunto = keyof typeof ASSUNTOS;
export type Tela = { [Qual in Assunto]: keyof (typeof ASSUNTOS)[Qual] }[Assunto];

export const TELAS: Record<Tela, Fazer> = Object.assign({}, ...Object.values(ASSUNTOS));
