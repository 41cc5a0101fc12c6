import type { ImageSourcePropType } from 'react-native';

/** The pictures of the menu and of the "+" sheet. */
export const figuras = {
  afiliado: require('../../../assets/icons/afiliado.png'),
  agenda: require('../../../assets/icons/agenda.png'),
  assistente_ia: require('../../../assets/icons/assistente_ia.png'),
  catalogo: require('../../../assets/icons/catalogo.png'),
  clientes: require('../../../assets/icons/clientes.png'),
  comissoes_novo: require('../../../assets/icons/comissoes_novo.png'),
  compras: require('../../../assets/icons/compras.png'),
  feed: require('../../../assets/icons/feed.png'),
  feed_rede: require('../../../assets/icons/feed_rede.png'),
  ferramentas_novo: require('../../../assets/icons/ferramentas_novo.png'),
  financeiro: require('../../../assets/icons/financeiro.png'),
  garantias: require('../../../assets/icons/garantias.png'),
  gestao_equipe: require('../../../assets/icons/gestao_equipe.png'),
  mensagens: require('../../../assets/icons/mensagens.png'),
  orcamentos: require('../../../assets/icons/orcamentos.png'),
  pipeline_crm: require('../../../assets/icons/pipeline_crm.png'),
  projetos: require('../../../assets/icons/projetos.png'),
  recibos: require('../../../assets/icons/recibos.png'),
} satisfies Record<string, ImageSourcePropType>;

export type Figura = keyof typeof figuras;
