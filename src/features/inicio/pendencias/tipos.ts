import type { Caminho } from '@/ui/navegacao/rotas';
import type { RegistroPendente } from './pendencias';

type Abertura = (id: number, registro: RegistroPendente) => Caminho;
type Tipo = { tabela: string; detalhes: Abertura; principal?: Abertura };

const orcamento: Abertura = (id) => ['PendenciaOrcamentos', { screen: 'OrcamentoDetail', params: { id } }];
export const ordem = (id: number): Caminho => ['PendenciaOS', { screen: 'OSDetail', params: { id } }];

/** Where each kind's records lie on the phone, and what their two buttons open, all within the home stack. */
export const TIPOS = new Map<string, Tipo>(
  Object.entries({
    semos: { tabela: 'orcamentos', detalhes: orcamento },
    semrec: {
      tabela: 'orcamentos',
      detalhes: orcamento,
      principal: (id_orcamento, { cliente }) => [
        'PendenciaRecibos',
        { screen: 'ReciboCreate', params: { id_orcamento, cliente_nome: cliente } },
      ],
    },
    vencidos: {
      tabela: 'orcamentos',
      detalhes: orcamento,
      principal: (id) => ['PendenciaOrcamentos', { screen: 'OrcamentoEdit', params: { id } }],
    },
    atraso: { tabela: 'os', detalhes: ordem, principal: (id) => ['PendenciaOS', { screen: 'OSEdit', params: { id } }] },
    areceber: { tabela: 'recibos', detalhes: (id) => ['PendenciaRecibos', { screen: 'ReciboDetail', params: { id } }] },
    compras: {
      tabela: 'pedidos_compra',
      detalhes: (id) => ['PendenciaCompras', { screen: 'CompraDetail', params: { id } }],
    },
    garantias: { tabela: 'garantias', detalhes: (abrir) => ['PendenciaGarantias', { abrir }] },
  } satisfies Record<string, Tipo>),
);

export const ROTULOS_DE_STATUS = new Map(
  Object.entries({
    aprovado: 'Aprovado',
    a_receber: 'A receber',
    em_atraso: 'Em atraso',
    rascunho: 'Rascunho',
    pendente: 'Pendente',
    aguardando: 'Aguardando',
    pedido: 'Pedido novo',
    aberta: 'Aberta',
    em_andamento: 'Em andamento',
    ativa: 'Ativa',
  }),
);
