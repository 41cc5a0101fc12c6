import { momento } from '@service/base/dias';
import { semAcento } from '@/ui/textos/semAcento';
import type { Gravar } from './semeador';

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

const ESPECIFICACOES: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  'Câmera bullet 2 MP infravermelho 20 m': { Resolução: '1920 × 1080', Lente: '2,8 mm', Proteção: 'IP66' },
  'Câmera IP 4 MP com áudio': { Resolução: '2560 × 1440', Alimentação: 'PoE', Proteção: 'IP67' },
  'Módulo fotovoltaico 550 W': { Eficiência: '21,3%', Dimensões: '2279 × 1134 mm', Peso: '28 kg' },
  'Inversor solar 5 kW monofásico': { Tensão: '220 V', 'Entradas MPPT': '2' },
  'Ar-condicionado split 12.000 BTU/h inverter': { Tensão: '220 V', Ciclo: 'Quente e frio', Gás: 'R-32' },
};

const FORNECEDORES = [
  ['Distribuidora Minas Segurança', '(31) 3344-8120'],
  ['Eletro Atacado Contagem', '(31) 3396-5571'],
  ['Solar Sul Distribuição', '(19) 3251-7740'],
] as const;

/** The dearer a product, the fewer of it lie on the shelf. */
function estoque(i: number, preco: number) {
  if (preco > 1000) return { estoque_atual: 2 + (i % 2), estoque_minimo: 1 };
  if (preco > 300) return { estoque_atual: 8 + (i % 6), estoque_minimo: 2 };
  return { estoque_atual: (i * 13) % 60, estoque_minimo: 5 };
}

/** Sixty products and services, as a company that installs and maintains sells them. */
export function semearCatalogo(gravar: Gravar) {
  const categorias = new Set([...PRODUTOS, ...SERVICOS].map(([, categoria]) => categoria));
  const ids = new Map(
    [...categorias].map((nome, ordem) => [
      nome,
      gravar('catalogo_categorias', { nome, tipo: 'outros', ativo: 1, ordem }).id,
    ]),
  );
  for (const [nome, telefone] of FORNECEDORES) gravar('fornecedores', { nome, telefone });

  const item = (i: number, [descricao, categoria, preco, custo = 0]: readonly [string, string, number, number?]) => {
    const tipo = custo ? 'produto' : 'servico';
    const gravado = gravar('catalogo', {
      tipo,
      codigo: `${semAcento(categoria).slice(0, 3).toUpperCase()}-${String(i + 1).padStart(3, '0')}`,
      descricao,
      categoria,
      preco,
      custo,
      markup_percent: custo ? Math.round((1 - custo / preco) * 1000) / 10 : 0,
      unidade: descricao.includes('(metro)') ? 'm' : 'un',
      controla_estoque: custo ? 1 : 0,
      ...(custo ? estoque(i, preco) : { estoque_atual: 0, estoque_minimo: 0 }),
      fornecedor: custo ? FORNECEDORES[i % FORNECEDORES.length]?.[0] : null,
      garantia_meses: custo ? 12 : 3,
      publicar_no_site: custo && i % 5 === 0 ? 1 : 0,
      ativo: 1,
      atualizado_em: momento(-40, '12:00'),
    });
    gravar('catalogo_item_categoria', { catalogo_id: gravado.id, categoria_id: ids.get(categoria) });
    for (const [ordem, [chave, valor]] of Object.entries(ESPECIFICACOES[descricao] ?? {}).entries())
      gravar('catalogo_specs', { catalogo_id: gravado.id, chave, valor, ordem });
    return { id: gravado.id, tipo, descricao, categoria, preco, unidade: String(gravado.unidade) };
  };
  return [...PRODUTOS, ...SERVICOS].map((linha, i) => item(i, linha));
}

export type ItemDemo = ReturnType<typeof semearCatalogo>[number];
