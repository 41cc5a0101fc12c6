import type { Funcionalidade } from './base/funcionalidade';
import { afiliado } from './features/afiliado';
import { agenda } from './features/agenda';
import { ajuda } from './features/ajuda';
import { atualizacao } from './features/atualizacao';
import { busca } from './features/busca';
import { catalogo } from './features/catalogo';
import { clientes } from './features/clientes';
import { compras } from './features/compras';
import { contratos } from './features/contratos';
import { deslocamentos } from './features/deslocamentos';
import { documentos } from './features/documentos';
import { editorDeOrcamento } from './features/editorDeOrcamento';
import { empresa } from './features/empresa';
import { equipamentos } from './features/equipamentos';
import { financeiro } from './features/financeiro';
import { garantias } from './features/garantias';
import { inicio } from './features/inicio';
import { login } from './features/login';
import { notificacoes } from './features/notificacoes';
import { operacao } from './features/operacao';
import { orcamentos } from './features/orcamentos';
import { ordens } from './features/ordens';
import { perfil } from './features/perfil';
import { pipeline } from './features/pipeline';
import { plataforma } from './features/plataforma';
import { projetos } from './features/projetos';
import { recibos } from './features/recibos';
import { rede } from './features/rede';
import { site } from './features/site';
import { visitas } from './features/visitas';

/** Every feature's side of the service, in the order in which they fill the demo. */
export const funcionalidades: Funcionalidade[] = [
  login,
  perfil,
  busca,
  notificacoes,
  atualizacao,
  clientes,
  equipamentos,
  garantias,
  catalogo,
  empresa,
  site,
  orcamentos,
  editorDeOrcamento,
  documentos,
  inicio,
  ordens,
  agenda,
  visitas,
  deslocamentos,
  operacao,
  recibos,
  contratos,
  financeiro,
  compras,
  pipeline,
  projetos,
  ajuda,
  rede,
  plataforma,
  afiliado,
];
