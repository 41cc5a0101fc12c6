import { composicaoDaVersao, paraTotais } from '@/negocio/orcamentos/totais';
import { qrSvg } from '@/ui/documentos/qr';
import { type Layout, PDF_LAYOUT_DEFAULT } from './layout/layout';
import { buildOrcamentoPDF } from './modelo/buildOrcamentoPDF';
import type { Empresa, Item, Orcamento } from './modelo/tipos';

// A quote with everything that a document can show, for tests and measurements.

const desenho = (largura: number, altura: number, formas: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${largura}" height="${altura}">${formas}</svg>`)}`;
const TRACO = desenho(
  300,
  100,
  '<path d="M10 80C60-30 70 130 110 50S150 90 190 45S240 80 290 30" fill="none" stroke="#123" stroke-width="3"/>',
);
const FOTO = desenho(
  800,
  600,
  '<path d="M0 0h800v600H0z" fill="#9cc3de"/><path d="M0 460l300-250 220 170 120-90 160 140v170H0z" fill="#48705a"/>',
);
const NOMES = [
  'Instalação e configuração de câmera externa',
  'Câmera IP 4 MP com visão noturna',
  'Cabo de rede blindado para área externa',
];

export const EMPRESA: Empresa = {
  nome: 'Horizonte Segurança Eletrônica e Energia Solar',
  slogan: 'Tranquilidade que se vê',
  cnpj: '12.345.678/0001-95',
  email: 'contato@horizonte.example',
  telefone: '(31) 99812-4407',
  instagram: '@casa.solar',
  logo_url: desenho(
    120,
    120,
    '<path d="M0 0h120v120H0z" fill="#0b6b7a"/><path d="M25 75a35 35 0 0 1 70 0zM15 85h90v8H15z" fill="#fc3"/>',
  ),
  assinatura_nome: 'Marina Duarte',
  assinatura_cargo: 'Diretora técnica',
  assinatura_imagem_url: TRACO,
};

export function orcamentoDeTeste(linhas: number, mais: Orcamento = {}) {
  const itens = Array.from(
    { length: linhas },
    (_, n): Item => ({
      tipo: n % 3 ? 'produto' : 'servico',
      descricao: NOMES[n % 3],
      quantidade: 2,
      preco_unit: 180 + n * 7,
      total: 360 + n * 14,
      ...(n % 6 === 0 && { detalhes: 'Inclui fixação, vedação e ajuste de foco', duracao_estimada: '2 horas' }),
    }),
  );
  const campos: Orcamento = {
    numero: '15',
    status: 'aprovado',
    referencia: 'Monitoramento da loja e do depósito',
    criado_em: '2026-01-31 15:00:00',
    validade_dias: 30,
    cliente_nome: 'Padaria Central',
    cliente_doc_snapshot: '11.222.333/0001-81',
    cliente_telefone_snapshot: '(31) 3222-1000',
    atend_rua: 'Rua da Bahia',
    atend_numero: '1200',
    atend_cidade: 'Belo Horizonte',
    prazo_execucao: '5 dias úteis',
    garantia: '12 meses',
    desconto_servico_tipo: 'percentual',
    desconto_servico_valor: 10,
    desconto_somente_avista: 1,
    taxa_entrega: 40,
    escopo_inclui: 'Passagem de cabos\nTreinamento',
    escopo_nao_inclui: 'Pintura',
    observacoes: 'Trabalho fora do horário comercial.',
    clausulas: JSON.stringify([
      { titulo: 'Objeto & escopo', texto: 'Os serviços do orçamento {numero}.\n\nE nada mais.' },
      { titulo: 'Acesso', texto: 'O cliente libera o local.' },
    ]),
    ...mais,
  };
  const composicao = composicaoDaVersao(paraTotais(itens), campos, null);
  return {
    itens,
    composicao,
    orcamento: { ...campos, ...composicao },
    condicoes: [
      { titulo: 'À vista em PIX', descricao: 'Com desconto' },
      { titulo: '3× no cartão', descricao: 'Sem juros\nPrimeira em 30 dias' },
    ],
    fotos: ['Fachada', 'Caixa', 'Depósito', 'Telhado'].map((titulo) => ({
      uri: FOTO,
      titulo,
      data_foto: '2026-01-30',
    })),
  };
}

type Opcoes = {
  linhas?: number;
  preview?: boolean;
  layout?: Layout;
  empresa?: Empresa;
  orcamento?: Orcamento;
  traco?: string;
};

export function documentoDeTeste(
  template: string,
  { linhas = 60, preview, layout, empresa, traco = TRACO, ...mais }: Opcoes = {},
) {
  const { orcamento, itens, condicoes, fotos } = orcamentoDeTeste(linhas, mais.orcamento);
  const link = 'https://servico.example/aprovar/k3J9';
  const aprovacao = { nome_completo: 'João Batista', assinatura_img: traco, data: '02/02/2026 10:00' };
  const conta = {
    banco_codigo: '001',
    banco_nome: 'Banco do Brasil',
    agencia: '1234',
    conta: '56789-0',
    tipo_conta: 'corrente',
    chave_pix: '12.345.678/0001-95',
  };
  const qr = qrSvg(link);
  const cliente = null;
  const comAnotacoes = false;
  const comAssinaturaDaEmpresa = true;
  const comSlogan = true;
  const projeto = null;
  return buildOrcamentoPDF(
    orcamento,
    itens,
    cliente,
    { ...EMPRESA, ...empresa },
    template,
    condicoes,
    fotos,
    comAnotacoes,
    { ...PDF_LAYOUT_DEFAULT, ...layout },
    link,
    preview,
    aprovacao,
    comAssinaturaDaEmpresa,
    comSlogan,
    conta,
    qr,
    projeto,
    qr,
  );
}
