import { temColuna } from '@/core/db/esquema';
import { REGISTROS } from '@/registros/todos';

/** People hear of rows that are stuck in this order; those of newer tables follow. */
const PRIMEIRAS = `
  projetos_2d orcamentos os clientes catalogo contratos recibos parceiros kits kit_itens os_itens os_tecnicos
  contrato_visitas empresa_clausulas garantias lancamentos catalogo_categorias os_apontamentos os_checklist
  os_equipamentos os_notas os_pendencias equipamentos_instalados catalogo_specs catalogo_item_categoria
  site_banners pipeline_interacoes orcamento_agendamentos orcamento_config agenda_compromissos agenda_visitas
  agenda_dias_nao_uteis equipe_membros equipe_disponibilidade agenda_config rota_config padroes_catalogo_material
  contas_bancarias condicoes_pagamento_favoritas fornecedores orcamento_itens orcamento_condicoes_pagamento
  orcamento_fotos orcamento_clausulas orcamento_pacotes
`;

/** The tables whose local changes are marked with `_dirty` until the service confirms them. */
export const DIRTY_TRACKED: ReadonlySet<string> = new Set([
  ...PRIMEIRAS.trim().split(/\s+/),
  ...Object.keys(REGISTROS).filter((tabela) => temColuna(tabela, '_dirty') && REGISTROS[tabela]?.acompanhada !== false),
]);
