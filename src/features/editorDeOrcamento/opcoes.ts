// What the editor's sections and sheets offer to choose from.
import { unidadesPara } from '@/features/catalogo/regras';
import { CREDITO, DEBITO } from './condicoes/textos';

export const MEIOS_DE_PAGAMENTO = [
  { key: 'pix', icone: 'rhombus-medium', label: 'PIX', pista: /pix/ },
  { key: 'boleto', icone: 'file-document-outline', label: 'Boleto bancário', pista: /boleto/ },
  { key: 'credito', icone: 'credit-card-outline', label: CREDITO, pista: /cr[ée]d/ },
  { key: 'debito', icone: 'credit-card-outline', label: DEBITO, pista: /d[ée]b/ },
  { key: 'transfer', icone: 'bank-outline', label: 'Transferência bancária', pista: /transfer/ },
  { key: 'dinheiro', icone: 'cash-multiple', label: 'Dinheiro', pista: /dinheiro/ },
  { key: 'cheque', icone: 'note-edit-outline', label: 'Cheque', pista: /cheque/ },
] as const;

export const FORMAS_DE_PAGAMENTO = ['PIX', 'Dinheiro', CREDITO, DEBITO, 'Transferência bancária', 'Boleto', 'Cheque'];
export const FORMAS_DE_PARCELAS = [CREDITO, 'Boleto', 'Cheque'];
export const NUMEROS_DE_PARCELAS = ['2', '3', '4', '5', '6', '8', '10', '12'];

export const PRAZOS_DE_GARANTIA = {
  dias: { 30: '30 dias', 60: '60 dias', 90: '90 dias', 180: '180 dias', 365: '1 ano' },
  meses: { 1: '1 mês', 3: '3 meses', 6: '6 meses', 12: '12 meses', 24: '24 meses' },
  anos: { 1: '1 ano', 2: '2 anos', 3: '3 anos', 5: '5 anos' },
};

export const MODELOS_DE_GARANTIA = [
  'Cobre defeitos de instalação. Não inclui mau uso ou danos causados por terceiros.',
  'Garantia contra defeitos de fabricação e instalação. Excluí danos por descarga elétrica, umidade ou uso inadequado.',
  'Prestação de serviço garantida. Em caso de defeito, retornaremos sem custo adicional dentro do prazo.',
];

const UNIDADES: Readonly<Record<string, string>> = {
  un: 'un — Unidade',
  serv: 'serv — Serviço',
  h: 'h — Hora',
  m: 'm — Metro',
  m2: 'm² — Metro quadrado',
  m3: 'm³ — Metro cúbico',
  d: 'd — Dia',
  km: 'km — Quilômetro',
  sem: 'sem — Semana',
  vb: 'vb — Verba',
  kg: 'kg — Quilograma',
  cx: 'cx — Caixa',
  pc: 'pc — Peça',
};

export const opcoesDeUnidade = (tipo: string) =>
  unidadesPara(tipo).map((key) => ({ key, label: UNIDADES[key] ?? key }));

export const CATEGORIA_PADRAO = 'Disposições Gerais';
export const CATEGORIAS_DE_CLAUSULA = [
  'Objeto e Escopo',
  'Prazo e Entrega',
  'Pagamento',
  'Garantia',
  'Responsabilidades',
  'Limitações',
  'Rescisão',
  'Proteção de Dados',
  CATEGORIA_PADRAO,
];
