/*
 * Holds the catalogue of the five calculator categories as plain data: an accent colour for each,
 * and a hub entry with its route, icon, texts and calculators. The key list at the top drives the
 * rest: the category type is read from it and both records are keyed by that type. A key added to
 * the list therefore stops the build until it has a colour and a hub, and a key left out of the
 * list is refused in the records. Nothing is computed here, so texts that depend on one another
 * have to be kept in step by hand.
 */
import type { RotaSemParametros } from '@/ui/navegacao/rotas';
import { palette } from '@/ui/tema/tema';
import type { NomeIcone } from '@/ui/widgets/Ico';

/**
 * Without `as const` this would be a plain string array, the derived type would widen to string,
 * and the two records below would accept any key and miss none.
 */
export const CATEGORIAS = ['cftv', 'eletrica', 'solar', 'ac', 'fibra'] as const;
export type Categoria = (typeof CATEGORIAS)[number];

/**
 * Colours are plain strings, so a hex literal, as for ac, serves as well as a palette entry. Keep
 * the six-digit hex form: calculator pieces append two alpha digits to their accent colour.
 */
export const CAT_COLORS: Record<Categoria, string> = {
  cftv: palette.brand,
  eletrica: palette.yellow,
  solar: palette.orange,
  ac: '#0ea5e9',
  fibra: palette.green,
};

/**
 * Hubs and calculators share this shape, so code that draws an entry can take either. The route
 * and icon types turn a misspelt name into a compile error.
 */
export type Entrada = { rota: RotaSemParametros; icone: NomeIcone; titulo: string; descricao: string };

/**
 * A hub is itself an entry, so it can be listed and opened like a calculator, and it carries the
 * texts and the list that its own screen needs.
 */
export type Hub = Entrada & {
  /** Beneath the title of the category's own screen. */
  subtitulo: string;
  /**
   * Written by hand and not counted from the list, so adding a fifth entry to eletrica means
   * changing "4 calculadoras" here too.
   */
  quantas: string;
  /**
   * Plain entries, not hubs, which keeps the menu two levels deep.
   */
  calculadoras: Entrada[];
};

/**
 * Routes are distinct across hubs and calculators, but icons are not: eletrica, ac and fibra each
 * share theirs with their first calculator, so an icon can't identify an entry. The CFTV and
 * electrical screens write their title and icon again as literals, so a renamed calculator has to
 * be changed in both places.
 */
export const HUBS: Record<Categoria, Hub> = {
  cftv: {
    rota: 'CftvHub',
    icone: 'video-outline',
    titulo: 'CFTV / Câmeras',
    descricao: 'Armazenamento e bandwidth',
    subtitulo: 'Calculadoras para sistemas de segurança',
    quantas: '2 calculadoras',
    calculadoras: [
      {
        rota: 'CftvArmazenamento',
        icone: 'content-save-outline',
        titulo: 'Armazenamento em HD',
        descricao: 'Dias de gravação por câmera, resolução e tamanho do HD',
      },
      {
        rota: 'CftvBandwidth',
        icone: 'satellite-uplink',
        titulo: 'Largura de Banda',
        descricao: 'Bandwidth total do sistema de câmeras em Mbps',
      },
    ],
  },
  eletrica: {
    rota: 'EletricaHub',
    icone: 'lightning-bolt',
    titulo: 'Elétrica',
    descricao: 'Ohm, queda de tensão, fios e cargas',
    subtitulo: 'Calculadoras para instalações elétricas',
    quantas: '4 calculadoras',
    calculadoras: [
      {
        rota: 'LeiOhm',
        icone: 'lightning-bolt',
        titulo: 'Lei de Ohm',
        descricao: 'V, I, R e P — calculadora interativa com qualquer par',
      },
      {
        rota: 'QuedaTensao',
        icone: 'trending-down',
        titulo: 'Queda de Tensão',
        descricao: 'Perda por comprimento e bitola do cabo (NBR 5410)',
      },
      {
        rota: 'DimensionamentoFio',
        icone: 'power-plug-outline',
        titulo: 'Dimensionamento de Fio',
        descricao: 'Bitola mínima pela corrente, método e temperatura',
      },
      {
        rota: 'DemandaCarga',
        icone: 'chart-bar',
        titulo: 'Demanda de Carga',
        descricao: 'Somatória de equipamentos, kWh/mês e disjuntor geral',
      },
    ],
  },
  solar: {
    rota: 'SolarHub',
    icone: 'white-balance-sunny',
    titulo: 'Energia Solar',
    descricao: 'Dimensionamento e payback',
    subtitulo: 'Calculadoras para sistemas fotovoltaicos',
    quantas: '2 calculadoras',
    calculadoras: [
      {
        rota: 'SolarDimensionamento',
        icone: 'brightness-6',
        titulo: 'Dimensionamento Solar',
        descricao: 'kWp, painéis, área e irradiação por estado brasileiro',
      },
      {
        rota: 'SolarPayback',
        icone: 'trending-up',
        titulo: 'Cálculo de Payback',
        descricao: 'Retorno do investimento com projeção de 25 anos e inflação',
      },
    ],
  },
  ac: {
    rota: 'AcHub',
    icone: 'snowflake',
    titulo: 'Ar Condicionado',
    descricao: 'BTU por ambiente e conversões',
    subtitulo: 'Calculadoras para climatização',
    quantas: '2 calculadoras',
    calculadoras: [
      {
        rota: 'AcBtu',
        icone: 'snowflake',
        titulo: 'Cálculo de BTU',
        descricao: 'Dimensionamento por ambiente com tabela de modelos e elétrica',
      },
      {
        rota: 'AcConversor',
        icone: 'refresh',
        titulo: 'Conversor BTU / kW / TR',
        descricao: 'Conversão entre unidades de refrigeração com tabela de referência',
      },
    ],
  },
  fibra: {
    rota: 'FibraHub',
    icone: 'web',
    titulo: 'Fibra Óptica',
    descricao: 'Orçamento de perda e distância',
    subtitulo: 'Calculadoras para enlaces ópticos',
    quantas: '2 calculadoras',
    calculadoras: [
      {
        rota: 'FibraOrcamento',
        icone: 'web',
        titulo: 'Orçamento de Perda Óptica',
        descricao: 'Power budget, perda total e breakdown com gráfico',
      },
      {
        rota: 'FibraMaxDistancia',
        icone: 'ruler',
        titulo: 'Distância Máxima do Enlace',
        descricao: 'Alcance máximo em km por equipment power budget',
      },
    ],
  },
};
