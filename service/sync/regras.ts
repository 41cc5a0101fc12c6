import type { Regra } from './regra';
import * as agenda from './regras/agenda';
import * as catalogo from './regras/catalogo';
import * as clientes from './regras/clientes';
import * as empresa from './regras/empresa';
import { garantias } from './regras/garantias';
import * as orcamentos from './regras/orcamentos';
import { os, os_fotos, os_pendencias, os_tecnicos } from './regras/os';
import { recibos } from './regras/recibos';

/** By kind of record, as phones name it in their changes. */
export const REGRAS: Readonly<Record<string, Regra>> = {
  ...agenda,
  ...catalogo,
  ...clientes,
  ...empresa,
  ...orcamentos,
  garantias,
  os,
  os_fotos,
  os_pendencias,
  os_tecnicos,
  recibos,
};
