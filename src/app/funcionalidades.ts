import { afiliado } from '@/features/afiliado/rotas';
import { agenda } from '@/features/agenda/rotas';
import { ajuda } from '@/features/ajuda/rotas';
import { alteracoesPendentes } from '@/features/alteracoesPendentes/rotas';
import { busca } from '@/features/busca/rotas';
import { catalogo } from '@/features/catalogo/rotas';
import { clientes } from '@/features/clientes/rotas';
import { compras } from '@/features/compras/rotas';
import { contratos } from '@/features/contratos/rotas';
import { deslocamentos } from '@/features/deslocamentos/rotas';
import { documentos } from '@/features/documentos/rotas';
import { editorDeOrcamento } from '@/features/editorDeOrcamento/rotas';
import { empresa } from '@/features/empresa/rotas';
import { equipamentos } from '@/features/equipamentos/rotas';
import { ferramentas } from '@/features/ferramentas/rotas';
import { financeiro } from '@/features/financeiro/rotas';
import { garantias } from '@/features/garantias/rotas';
import { inicio } from '@/features/inicio/rotas';
import { login } from '@/features/login/rotas';
import { notificacoes } from '@/features/notificacoes/rotas';
import { operacao } from '@/features/operacao/rotas';
import { orcamentos } from '@/features/orcamentos/rotas';
import { ordens } from '@/features/ordens/rotas';
import { perfil } from '@/features/perfil/rotas';
import { pipeline } from '@/features/pipeline/rotas';
import { plataforma } from '@/features/plataforma/rotas';
import { projetos } from '@/features/projetos/rotas';
import { recibos } from '@/features/recibos/rotas';
import { rede } from '@/features/rede/rotas';
import { site } from '@/features/site/rotas';
import { visitas } from '@/features/visitas/rotas';
import type { Funcionalidade } from '@/ui/navegacao/rotas';

/** Every feature of the app; each registers its screens in its own `rotas.ts`. */
export const funcionalidades: Funcionalidade[] = [
  login,
  inicio,
  busca,
  clientes,
  equipamentos,
  garantias,
  notificacoes,
  alteracoesPendentes,
  perfil,
  ferramentas,
  catalogo,
  empresa,
  site,
  orcamentos,
  editorDeOrcamento,
  documentos,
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
