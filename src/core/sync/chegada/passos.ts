import { ehRegistro, registros } from '@/core/db/linhas';
import { ganchos } from '@/core/sync/ganchos';
import { receberFichas } from '@/core/sync/nomes/fichasSemResposta';
import { _upsertComServerId, substituirLinhas } from './aplicar';
import { esconderValores, gravarAcesso, removerModulosPerdidos } from './familias/acesso';
import { _aplicarExclusoesAgenda, conferirVisitasMovidas, configDaAgenda } from './familias/agenda';
import { adiarPedidosDeCompra } from './familias/compras';
import { _upsertLancamentos, adiarContas } from './familias/financeiro';
import { reconhecerGarantias } from './familias/garantias';
import { notificacoes } from './familias/notificacoes';
import {
  _upsertOrcamentoConfig,
  bancoDeFotos,
  desistirDePartesSemNome,
  orcamentosEnviados,
  reconhecerClausulas,
} from './familias/orcamentos';
import {
  esquecerPendenciasProvisorias,
  fotosDaOs,
  osInteiras,
  reconhecerPendenciasDasVisitas,
} from './familias/ordens';
import { _upsertProjetos2d } from './familias/projetos';
import {
  _removerSumidosDoServidor,
  limparSobraFilhosOs,
  marcarExcluidos,
  removerForaDoAlcance,
  removerFotosSemOs,
  removerOsExcluidas,
} from './remover';
import { inteiros, lista, type Passo, partes, secoes, secoesInteiras } from './secoes';
import { tagsCliente } from './tagsCliente';

/** The order in which an answer is stored: what others point at comes first. */
export const PASSOS: readonly Passo[] = [
  (c) => _upsertComServerId(c, 'clientes', undefined, (cliente) => ({ ...cliente, tags: tagsCliente(cliente.tags) })),
  (c) => marcarExcluidos(c, 'clientes', c.resposta.clientes_excluidos),
  esconderValores,
  secoes('catalogo'),
  (c) => marcarExcluidos(c, 'catalogo', c.resposta.catalogo_excluidos, ', ativo = 0'),
  async ({ resposta: { taxas_cartao } }) => {
    if (Array.isArray(taxas_cartao) && taxas_cartao.length > 0) await ganchos.syncSaveAdminTaxas(taxas_cartao);
  },

  async (c) => {
    c.mapaOs = await _upsertComServerId(c, 'os');
  },
  removerOsExcluidas,
  ({ bd, resposta, mapaOs }) => ganchos.aplicarAtendimentoPull(bd, resposta, mapaOs),
  fotosDaOs,

  async (c) => {
    c.mapaOrcamentos = await _upsertComServerId(c, 'orcamentos');
  },
  partes(['orcamento_pacotes', 'orcamento_itens'], orcamentosEnviados),
  (c) => substituirLinhas(c, 'orcamento_item_composicao', c.resposta.orcamentos),
  reconhecerClausulas,
  partes(['orcamento_condicoes_pagamento', 'orcamento_fotos', 'orcamento_clausulas'], orcamentosEnviados),
  async (c) => {
    if (lista(c.resposta.clausulas_biblioteca).length > 0) await secoesInteiras('clausulas_biblioteca')(c);
  },
  secoes('condicoes_pagamento'),
  (c) => marcarExcluidos(c, 'orcamentos', c.resposta.orcamentos_excluidos_ids),
  desistirDePartesSemNome,
  // Nobody will take these photos any more.
  ({ bd }) =>
    bd.runAsync(
      `DELETE FROM orcamento_fotos WHERE coalesce(enviada, 0) = 0
         AND orcamento_id IN (SELECT id FROM orcamentos WHERE _deleted = 1 AND _dirty = 0)`,
    ),

  secoes('catalogo_movimentacoes', 'catalogo_categorias'),
  partes(['catalogo_specs', 'catalogo_item_categoria'], inteiros('catalogo', 'catalogo_completos_ids'), true),
  secoes('catalogo_relacionados', 'orcamento_alteracoes', 'orcamento_visitas'),
  secoes('kits'),
  partes(['kit_itens'], inteiros('kits', 'kits_completos_ids')),
  (c) => _removerSumidosDoServidor(c, 'kits'),
  ({ bd }) => bd.runAsync('DELETE FROM kit_itens WHERE kit_id NOT IN (SELECT id FROM kits)'),
  secoes('condicoes_pagamento_favoritas', 'fornecedores', 'contratos', 'contrato_visitas', 'recibos'),
  (c) => substituirLinhas(c, 'recibo_pagamentos'),

  partes(['os_tecnicos', 'os_itens'], osInteiras),
  secoes('parceiros', 'usuarios', 'cargos'),
  ({ bd, resposta }) => ganchos.gravarPdfLayoutDoSync(bd, resposta.pdf_layout),
  gravarAcesso,
  removerModulosPerdidos,
  notificacoes,
  secoes('pipeline_colunas', 'pipeline_cards'),
  secoesInteiras('empresa_clausulas'),
  secoes('garantias', 'garantia_itens', 'forum_topicos', 'forum_respostas', 'padroes_catalogo_material'),
  reconhecerGarantias,
  reconhecerPendenciasDasVisitas,
  partes(['os_pendencias', 'os_checklist', 'os_apontamentos', 'os_equipamentos', 'os_notas'], osInteiras),
  ({ bd }) => limparSobraFilhosOs(bd),

  secoes('agenda_compromissos', 'agenda_visitas'),
  _aplicarExclusoesAgenda,
  esquecerPendenciasProvisorias,
  conferirVisitasMovidas,
  ({ bd, resposta }) => ganchos.vincularVisitaLocalDosTrechos(bd, resposta.os_apontamentos),
  secoes('agenda_dias_nao_uteis'),
  async ({ bd, confirmados, resposta: { rota_config } }) => {
    if (ehRegistro(rota_config) && !confirmados.get('rota_config')?.has(1))
      await ganchos.aplicarRotaConfigPull(bd, rota_config);
  },
  ({ bd, resposta }) => ganchos.aplicarOrdemPull(bd, lista(resposta.rota_ordem_dia)),
  configDaAgenda,
  secoes('equipe_membros', 'equipe_disponibilidade', 'orcamento_agendamentos', 'contas_bancarias'),
  adiarContas,
  _upsertOrcamentoConfig,
  bancoDeFotos,
  _upsertLancamentos,
  (c) => _removerSumidosDoServidor(c, 'catalogo_categorias'),
  ({ bd, resposta }) => receberFichas(bd, registros(resposta.equipamentos_instalados)),
  secoes('pipeline_interacoes', 'site_banners', 'catalogo_marcas', 'equipamentos_instalados'),
  _upsertProjetos2d,
  secoes('pedidos_compra'),
  adiarPedidosDeCompra,
  (c) => substituirLinhas(c, 'pedido_compra_itens'),
  secoes('tecnicos'),
  secoesInteiras('equipes'),
  secoes('comissoes'),
  removerForaDoAlcance,
  ({ bd }) => removerFotosSemOs(bd),
];
