import { agenda } from './agenda';
import { aparelho } from './aparelho';
import { catalogo } from './catalogo';
import { clientes } from './clientes';
import { compras } from './compras';
import { contratos } from './contratos';
import type { Familia } from './declaracao';
import { deslocamentos } from './deslocamentos';
import { editorDeOrcamento } from './editorDeOrcamento';
import { empresa } from './empresa';
import { equipe } from './equipe';
import { financeiro } from './financeiro';
import { garantias } from './garantias';
import { notificacoes } from './notificacoes';
import { orcamentos } from './orcamentos';
import { ordens } from './ordens';
import { pipeline } from './pipeline';
import { projetos } from './projetos';
import { recibos } from './recibos';
import { rede } from './rede';
import { site } from './site';
import { visitas } from './visitas';

/** Every kind of record that the app keeps or sends, by the name of its table. */
export const REGISTROS: Familia = {
  ...aparelho,
  ...empresa,
  ...notificacoes,
  ...rede,
  ...ordens,
  ...visitas,
  ...agenda,
  ...deslocamentos,
  ...equipe,
  ...orcamentos,
  ...editorDeOrcamento,
  ...clientes,
  ...garantias,
  ...catalogo,
  ...site,
  ...recibos,
  ...contratos,
  ...financeiro,
  ...compras,
  ...pipeline,
  ...projetos,
};

const tabelasDe = (modulo: string) => Object.keys(REGISTROS).filter((tabela) => REGISTROS[tabela]?.modulo === modulo);

/** Device tables of each module: their rows leave the phone of a user who loses the module. */
export const TABELAS_POR_MODULO: Readonly<Record<string, readonly string[]>> = Object.fromEntries(
  Object.values(REGISTROS).flatMap(({ modulo }) => (modulo ? [[modulo, tabelasDe(modulo)]] : [])),
);
