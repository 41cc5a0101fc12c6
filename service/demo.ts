import type { Armazem } from './armazem';
import { criarConta } from './contas';

export const EMPRESA_DEMO = 1;
export const SENHA_DEMO = 'brovela123';

const MODULOS = ['orcamentos', 'os', 'contratos', 'clientes', 'catalogo', 'recibos', 'compras', 'rede', 'relatorios'];

/** One user of each kind that the app treats differently. */
export const USUARIOS_DEMO = [
  {
    id: 1,
    nome: 'Marina Duarte',
    email: 'marina@demo.com.br',
    papel: 'administrador',
    is_admin: true,
    proprietario: true,
    permissoes: MODULOS,
  },
  {
    id: 2,
    nome: 'Rafael Nogueira',
    email: 'rafael@demo.com.br',
    papel: 'vendedor',
    permissoes: ['orcamentos', 'clientes', 'catalogo', 'agenda', 'pipeline', 'valores_ver'],
  },
  {
    id: 3,
    nome: 'Cícero Batista',
    email: 'cicero@demo.com.br',
    papel: 'tecnico',
    permissoes: ['os', 'clientes', 'agenda', 'os_finalizar'],
    escopos: { os: 'assigned' },
  },
  {
    id: 4,
    nome: 'Helena Prado',
    email: 'helena@demo.com.br',
    papel: 'gerente',
    permissoes: [
      ...MODULOS,
      'agenda',
      'financeiro',
      'projetos',
      'garantias',
      'comissoes',
      'pipeline',
      'os_gerenciar',
      'os_finalizar',
      'orcamento_aprovar',
      'pagamento_receber',
      'equipe_gerenciar',
      'valores_ver',
    ],
  },
] as const;

const PESSOAS = [
  'Ana Beatriz Moura',
  'Antônio Carlos Ferreira',
  'Bruna Tavares',
  'Caio Lacerda',
  'Dalva Rezende',
  'Eduardo Kimura',
  'Fátima Siqueira',
  'Gilberto Amorim',
  'Heloísa Brandão',
  'Ivan Prates',
  'Joana D’Ávila',
  'João Pedro Assunção',
  'Lúcia Helena Vasconcelos de Albuquerque',
  'Marcelo Teles',
  'Nádia Correia',
  'Otávio Guimarães',
  'Paula Cristina Rocha',
  'Renato Siqueira',
];
const EMPRESAS = [
  ['Padaria Pão da Serra Ltda', 'Padaria Pão da Serra'],
  ['Clínica Veterinária Bicho Solto Ltda', 'Bicho Solto'],
  ['Condomínio Edifício Jatobá', 'Edifício Jatobá'],
  ['Auto Peças Três Irmãos Ltda', 'Três Irmãos'],
  ['Colégio Semear Educação Infantil Ltda', 'Colégio Semear'],
  ['Mercado Bom Preço do Bairro Ltda', 'Bom Preço'],
  ['Pousada Recanto das Águas Ltda', 'Recanto das Águas'],
  ['Academia Movimento Certo Ltda', 'Movimento Certo'],
  ['Laticínios Vale Verde S.A.', 'Vale Verde'],
  ['Farmácia Santa Rita Ltda', 'Santa Rita'],
  ['Oficina do Zé Serviços Automotivos Ltda', 'Oficina do Zé'],
  ['Transportadora Rota Mineira Ltda', 'Rota Mineira'],
] as const;
const LUGARES = [
  ['Rua dos Ipês', 'Savassi', 'Belo Horizonte', 'MG', '30140-060', '31'],
  ['Avenida Brasil', 'Centro', 'Juiz de Fora', 'MG', '36010-020', '32'],
  ['Rua Sete de Setembro', 'Centro', 'Contagem', 'MG', '32017-170', '31'],
  ['Alameda das Palmeiras', 'Jardim Europa', 'Uberlândia', 'MG', '38414-020', '34'],
  ['Rua Coronel Tavares', 'Boa Vista', 'Campinas', 'SP', '13015-100', '19'],
] as const;

/** Check digits of a CPF (11 digits) or CNPJ (14). */
function comDigitos(base: string) {
  let numero = base;
  for (let i = 0; i < 2; i++) {
    const soma = [...numero].reverse().reduce((total, digito, posicao) => {
      const peso = base.length === 9 ? posicao + 2 : (posicao % 8) + 2;
      return total + Number(digito) * peso;
    }, 0);
    const resto = (soma * 10) % 11;
    numero += resto === 10 ? 0 : resto;
  }
  return numero;
}

const PRODUTOS: readonly (readonly [string, string, number, number])[] = [
  ['Câmera bullet 2 MP infravermelho 20 m', 'Câmeras', 189.9, 118],
  ['Câmera dome 2 MP interna', 'Câmeras', 169.9, 104],
  ['Câmera IP 4 MP com áudio', 'Câmeras', 429, 288],
  ['Câmera speed dome 25x', 'Câmeras', 2190, 1540],
  ['Gravador digital 8 canais', 'Câmeras', 689, 455],
  ['Gravador digital 16 canais', 'Câmeras', 1190, 812],
  ['Disco rígido 1 TB para gravação', 'Câmeras', 359, 268],
  ['Fonte colmeia 12 V 10 A', 'Câmeras', 119, 71],
  ['Balun de vídeo passivo (par)', 'Câmeras', 24.9, 11.5],
  ['Cabo de rede CAT5e (metro)', 'Cabos', 3.2, 1.65],
  ['Cabo de rede CAT6 (metro)', 'Cabos', 5.4, 2.95],
  ['Cabo flexível 2,5 mm² (metro)', 'Cabos', 3.9, 2.2],
  ['Cabo flexível 4 mm² (metro)', 'Cabos', 5.8, 3.45],
  ['Cabo flexível 6 mm² (metro)', 'Cabos', 8.6, 5.2],
  ['Cabo flexível 10 mm² (metro)', 'Cabos', 14.9, 9.1],
  ['Cabo solar 6 mm² preto (metro)', 'Solar', 11.8, 7.3],
  ['Disjuntor monopolar 20 A', 'Elétrica', 18.9, 9.7],
  ['Disjuntor bipolar 32 A', 'Elétrica', 54.9, 31],
  ['Disjuntor tripolar 63 A', 'Elétrica', 129, 78],
  ['Dispositivo DR 40 A 30 mA', 'Elétrica', 169, 108],
  ['Dispositivo DPS 275 V 45 kA', 'Elétrica', 89, 52],
  ['Quadro de distribuição 24 módulos', 'Elétrica', 219, 139],
  ['Tomada dupla 10 A com placa', 'Elétrica', 27.5, 14.8],
  ['Luminária LED painel 24 W', 'Elétrica', 59.9, 33],
  ['Refletor LED 100 W', 'Elétrica', 119, 68],
  ['Módulo fotovoltaico 550 W', 'Solar', 899, 612],
  ['Inversor solar 5 kW monofásico', 'Solar', 4890, 3580],
  ['Inversor solar 10 kW trifásico', 'Solar', 8990, 6790],
  ['Kit fixação para telhado cerâmico (4 módulos)', 'Solar', 489, 318],
  ['String box CC 2 entradas', 'Solar', 519, 344],
  ['Conector MC4 (par)', 'Solar', 19.9, 8.9],
  ['Ar-condicionado split 9.000 BTU/h inverter', 'Climatização', 2190, 1690],
  ['Ar-condicionado split 12.000 BTU/h inverter', 'Climatização', 2590, 1985],
  ['Ar-condicionado split 24.000 BTU/h inverter', 'Climatização', 4790, 3760],
  ['Tubo de cobre 1/4" (metro)', 'Climatização', 29.9, 18.4],
  ['Tubo de cobre 1/2" (metro)', 'Climatização', 54.9, 35],
  ['Suporte para condensadora 500 mm', 'Climatização', 79, 43],
  ['Cabo óptico drop 1 fibra (metro)', 'Fibra óptica', 1.9, 0.82],
  ['Conector óptico de campo SC/APC', 'Fibra óptica', 9.9, 4.3],
  ['Roteador Wi-Fi 6 AX1800', 'Fibra óptica', 459, 318],
];
const SERVICOS: readonly (readonly [string, string, number])[] = [
  ['Instalação de câmera', 'Câmeras', 120],
  ['Configuração de gravador e acesso remoto', 'Câmeras', 180],
  ['Manutenção preventiva de CFTV', 'Câmeras', 250],
  ['Troca de disco do gravador', 'Câmeras', 90],
  ['Passagem de cabo (ponto)', 'Cabos', 85],
  ['Visita técnica', 'Serviços gerais', 100],
  ['Instalação de quadro de distribuição', 'Elétrica', 480],
  ['Instalação de tomada ou interruptor', 'Elétrica', 45],
  ['Instalação de chuveiro elétrico', 'Elétrica', 110],
  ['Laudo de instalação elétrica', 'Elétrica', 650],
  ['Aterramento residencial', 'Elétrica', 890],
  ['Instalação de módulo fotovoltaico', 'Solar', 160],
  ['Projeto e homologação solar', 'Solar', 1200],
  ['Limpeza de módulos (por módulo)', 'Solar', 18],
  ['Instalação de split até 12.000 BTU/h', 'Climatização', 650],
  ['Instalação de split acima de 18.000 BTU/h', 'Climatização', 950],
  ['Higienização de split', 'Climatização', 220],
  ['Carga de gás refrigerante', 'Climatização', 320],
  ['Fusão de fibra óptica', 'Fibra óptica', 60],
  ['Certificação de ponto óptico', 'Fibra óptica', 75],
];

const dia = (deslocamento: number) => new Date(Date.now() + deslocamento * 86_400_000).toISOString().slice(0, 10);

/** A small company in Minas Gerais, in the middle of its month. */
export function semearDemo(armazem: Armazem) {
  const gravar = (tabela: string, registro: Record<string, unknown>) =>
    armazem.gravar(EMPRESA_DEMO, tabela, registro).id;
  armazem.gravarAjuste(EMPRESA_DEMO, 'empresa', {
    id: EMPRESA_DEMO,
    nome: 'Duarte Soluções Técnicas',
    razao_social: 'Duarte Soluções Técnicas Ltda',
    cnpj: comDigitos('482137650001'),
    telefone: '(31) 3222-4410',
    email: 'contato@demo.com.br',
    cidade: 'Belo Horizonte',
    estado: 'MG',
  });
  for (const usuario of USUARIOS_DEMO) {
    gravar('usuarios', { is_admin: false, ...usuario, ativo: true, empresa_id: EMPRESA_DEMO });
    criarConta(armazem, { id: usuario.id, empresa: EMPRESA_DEMO, email: usuario.email, senha: SENHA_DEMO });
  }

  const nomes = [...PESSOAS.map((nome) => [null, nome] as const), ...EMPRESAS];
  const clientes = nomes.map(([razao, nome], i) => {
    const [rua, bairro, cidade, estado, cep, ddd] = LUGARES[i % LUGARES.length] as (typeof LUGARES)[number];
    const documento = String(382_114_507 + i * 7_654_321).slice(0, 9);
    const celular = `${ddd}9${String(84_110_237 + i * 311_713).slice(0, 8)}`;
    return gravar('clientes', {
      nome,
      razao_social: razao,
      tipo: razao ? 'pj' : 'pf',
      cpf_cnpj: razao ? comDigitos(`${documento.slice(0, 8)}0001`) : comDigitos(documento),
      celular,
      whatsapp_numero: celular,
      celular_whatsapp: true,
      email: `${nome
        .normalize('NFD')
        .replace(/[^A-Za-z ]/g, '')
        .toLowerCase()
        .split(' ')
        .slice(0, 2)
        .join('.')}@exemplo.com.br`,
      cep,
      endereco: rua,
      numero: String(40 + i * 17),
      bairro,
      cidade,
      estado,
      ativo: true,
    });
  });

  const itens = [
    ...PRODUTOS.map(([nome, categoria, preco, custo], i) => ({
      nome,
      categoria,
      preco,
      custo,
      tipo: 'produto',
      unidade: nome.includes('(metro)') ? 'm' : 'un',
      estoque: (i * 13) % 60,
    })),
    ...SERVICOS.map(([nome, categoria, preco]) => ({
      nome,
      categoria,
      preco,
      custo: 0,
      tipo: 'servico',
      unidade: 'un',
    })),
  ].map((item) => ({ ...item, id: gravar('catalogo', { ...item, ativo: true }) }));

  const situacoes = ['rascunho', 'enviado', 'aguardando_aprovacao', 'aprovado', 'recusado'];
  for (let i = 0; i < 12; i++) {
    const linhas = [0, 1, 2].map((j) => itens[(i * 5 + j * 17) % itens.length] as (typeof itens)[number]);
    const total = linhas.reduce((soma, item, j) => soma + item.preco * (j + 1), 0);
    const orcamento = gravar('orcamentos', {
      numero: `ORC-${String(i + 1).padStart(4, '0')}/${new Date().getFullYear()}`,
      cliente_id: clientes[(i * 7) % clientes.length],
      titulo: `${linhas[0]?.categoria} — ${LUGARES[i % LUGARES.length]?.[1]}`,
      status: situacoes[i % situacoes.length],
      total: Math.round(total * 100) / 100,
      criado_em: `${dia(-i * 3)} 13:00:00`,
      validade: dia(15 - i),
    });
    for (const [j, item] of linhas.entries())
      gravar('orcamento_itens', {
        orcamento_id: orcamento,
        catalogo_id: item.id,
        descricao: item.nome,
        quantidade: j + 1,
        preco_unit: item.preco,
        total: Math.round(item.preco * (j + 1) * 100) / 100,
        ordem: j,
      });
  }
  const estados = ['aberta', 'agendada', 'em_andamento', 'concluida'];
  for (let i = 0; i < 10; i++)
    gravar('os', {
      numero: `OS-${String(i + 1).padStart(4, '0')}`,
      cliente_id: clientes[(i * 3) % clientes.length],
      titulo: SERVICOS[(i * 3) % SERVICOS.length]?.[0],
      status: estados[i % estados.length],
      tecnico_id: 3,
      data_prevista: dia(i - 4),
      criado_em: `${dia(-i - 4)} 12:00:00`,
    });
}
