import { enderecoDaOs, enderecoDoCliente } from '@/registros/endereco';

/** A form, how it is reached, and the button that saves it. */
export type Formulario = {
  /** The stack, where it stands in one, and the route. */
  rota: string;
  /** Of the record that it edits. */
  tabela?: string;
  /** Which record: an SQL condition. */
  onde?: string;
  params?: object;
  /** The buttons that lead from the screen to the form. */
  passos?: string[];
  /** Parts of the form that open one at a time. */
  partes?: string[];
  salvar: string;
  /** Choices and fields that stay: they would make it another form, or are not for the service. */
  menos?: RegExp;
  /** Columns for which the form has a value of its own while the record has none. */
  propoe?: string[];
  /** Columns for which it must show a field. */
  pede?: readonly string[];
};

const EM_ANDAMENTO = { tabela: 'os', onde: "status = 'em_andamento'" };
const PRODUTO = { rota: 'Catalogo/CatalogoItem', tabela: 'catalogo', onde: "tipo = 'produto'" };

export const FORMULARIOS: Formulario[] = [
  {
    rota: 'Recibos/ReciboEdit',
    tabela: 'recibos',
    onde: 'assinado_em IS NULL',
    salvar: 'Salvar alterações',
    menos: /^Informações adicionais/,
    propoe: ['status_recibo', 'data_emissao', 'data_pagamento'],
  },
  {
    rota: 'Clientes/ClienteCreate',
    salvar: '✓  Salvar',
    menos: /tem WhatsApp|Jurídica/,
    pede: enderecoDoCliente.lista,
  },
  {
    rota: 'Clientes/ClienteEdit',
    tabela: 'clientes',
    salvar: 'Salvar alterações',
    menos: /Tem WhatsApp|Jurídica/,
    pede: enderecoDoCliente.lista,
  },
  {
    rota: 'OS/OSCreate',
    passos: ['Novo cliente'],
    salvar: 'Salvar e selecionar',
    menos: /Jurídica/,
    pede: enderecoDoCliente.lista,
  },
  { rota: 'Clientes/EquipamentoForm', params: { clienteId: 1, clienteNome: '' }, salvar: '+ Registrar equipamento' },
  { rota: 'OS/OSCreate', salvar: 'Criar Ordem de Serviço', pede: enderecoDaOs.lista },
  {
    rota: 'OS/OSEdit',
    tabela: 'os',
    onde: "status = 'aberta'",
    salvar: 'Salvar alterações',
    menos: /Conclu|Cancel|Fatur/,
    propoe: ['tipo', 'prioridade'],
    pede: enderecoDaOs.lista,
  },
  { rota: 'OS/OSItens', ...EM_ANDAMENTO, passos: ['＋ Adicionar'], salvar: '＋ Adicionar item' },
  { rota: 'OS/OSItens', ...EM_ANDAMENTO, passos: ['Registrar quantidade'], salvar: 'Salvar' },
  {
    rota: 'Usuarios/UsuarioDetail',
    tabela: 'usuarios',
    onde: 'id = 3',
    passos: ['Editar'],
    salvar: 'Salvar alterações',
  },
  { rota: 'Usuarios/UsuarioCreate', salvar: 'Criar usuário' },
  { rota: 'EmpresaConfig/CategoriaEdit', tabela: 'catalogo_categorias', salvar: 'Salvar alterações' },
  { rota: 'Catalogo/KitEdit', tabela: 'kits', salvar: 'Salvar', menos: /Catálogo|Desconto|Fixo|FECHADO/ },
  {
    ...PRODUTO,
    partes: ['Preço', 'Ficha', 'Controle de estoque'],
    salvar: 'Salvar alterações',
    menos: /Ligado/,
    propoe: ['controla_estoque'],
  },
  { ...PRODUTO, passos: ['Controle de estoque', 'Movimentar'], salvar: 'Confirmar', menos: /Saída|Ajuste/ },
  { rota: 'OS/OSEquipamentos', ...EM_ANDAMENTO, passos: ['Novo equipamento'], salvar: 'Salvar' },
  { rota: 'OS/CompraCreate', salvar: 'Criar Solicitação' },
  { rota: 'Recibos/ContasBancarias', passos: ['Nova conta'], salvar: 'Adicionar conta', menos: /^Conta$/ },
  { rota: 'Orcamentos/ClausulasBanco', passos: ['Nova cláusula'], salvar: 'Salvar' },
  { rota: 'GestaoEquipe', passos: ['Novo membro'], salvar: 'Salvar membro' },
  {
    rota: 'Agenda',
    tabela: 'agenda_compromissos',
    onde: 'id = 2',
    params: { abrirCompromisso: 2 },
    passos: ['Editar'],
    salvar: 'Salvar alterações',
    menos: /^\d|DIA TODO/,
    propoe: ['duracao_min', 'status', 'notificacao_min'],
  },
  { rota: 'Relatorios', params: { openLancamento: true }, salvar: 'Salvar' },
  {
    rota: 'Orcamentos/OrcamentoEdit',
    tabela: 'orcamentos',
    onde: "status = 'rascunho'",
    salvar: 'Salvar',
    propoe: ['validade', 'validade_dias'],
  },
];
