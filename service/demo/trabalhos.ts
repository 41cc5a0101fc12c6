import { arredondar } from '@/core/numeros';
import type { ItemDemo } from './catalogo';
import { escolher } from './semeador';

/** How many of the catalogue's item whose name begins so. */
export type Pedido = Readonly<Record<string, number>>;

/** What such a company sells. `versoes` are an essential and a complete way of finishing the job. */
const TRABALHOS: readonly { titulo: string; itens: Pedido; versoes?: readonly [Pedido, Pedido] }[] = [
  {
    titulo: 'Câmeras para a casa',
    itens: { 'Gravador digital 8': 1, 'Disco rígido': 1, 'Instalação de câmera': 4 },
    versoes: [{ 'Câmera bullet': 4 }, { 'Câmera IP': 4 }],
  },
  {
    titulo: 'Troca do quadro de distribuição',
    itens: { 'Quadro de': 1, 'Disjuntor monopolar': 8, 'Dispositivo DR': 1, 'Instalação de quadro': 1 },
  },
  {
    titulo: 'Ar-condicionado na recepção',
    itens: { 'Ar-condicionado split 12': 1, 'Tubo de cobre 1/4': 5, Suporte: 1, 'Instalação de split até': 1 },
  },
  {
    titulo: 'Wi-Fi no escritório',
    itens: { 'Roteador Wi-Fi': 2, 'Passagem de cabo': 6 },
    versoes: [{ 'Cabo de rede CAT5e': 120 }, { 'Cabo de rede CAT6': 120 }],
  },
  {
    titulo: 'Iluminação do estacionamento',
    itens: { Refletor: 6, 'Cabo flexível 2,5': 90, 'Disjuntor bipolar': 1, 'Passagem de cabo': 6 },
  },
  {
    titulo: 'Energia solar no telhado',
    itens: { 'Módulo foto': 8, 'Inversor solar 5': 1, 'Kit fixação': 2, 'Instalação de módulo': 8, Projeto: 1 },
  },
  {
    titulo: 'Climatização dos quartos',
    itens: { Suporte: 2, 'Instalação de split até': 2 },
    versoes: [{ 'Ar-condicionado split 9': 2 }, { 'Ar-condicionado split 12': 2 }],
  },
  {
    titulo: 'Fibra até o galpão',
    itens: { 'Cabo óptico': 180, 'Conector óptico': 4, 'Fusão de fibra': 4, Certificação: 2 },
  },
  {
    titulo: 'Câmeras do depósito',
    itens: { 'Câmera dome': 8, 'Gravador digital 16': 1, 'Instalação de câmera': 8, 'Configuração de gravador': 1 },
  },
  {
    titulo: 'Aterramento e proteção',
    itens: { Aterramento: 1, 'Dispositivo DPS': 3 },
    versoes: [{ 'Visita técnica': 1 }, { Laudo: 1 }],
  },
  {
    titulo: 'Circuito novo para o chuveiro',
    itens: { 'Cabo flexível 6': 36, 'Disjuntor bipolar': 1, 'Instalação de chuveiro': 1, 'Passagem de cabo': 1 },
  },
  { titulo: 'Revisão dos aparelhos de ar', itens: { Higienização: 3, 'Carga de gás': 1, 'Visita técnica': 1 } },
];

export type Linha = ItemDemo & { quantidade: number; total: number };
export const somar = (linhas: readonly Linha[]) => arredondar(linhas.reduce((soma, { total }) => soma + total, 0));

export const emLinhas = (catalogo: readonly ItemDemo[], pedido: Pedido, porte = 1) =>
  Object.entries(pedido).map(([nome, usual]): Linha => {
    const quantidade = usual > 1 ? Math.round(usual * porte) : usual;
    const item = catalogo.find(({ descricao }) => descricao.startsWith(nome));
    if (!item) throw new Error(`The demo's catalogue has no "${nome}".`);
    return { ...item, quantidade, total: arredondar(item.preco * quantidade) };
  });

/**
 * One of the jobs, in lines of the catalogue. `vendidas` are those of its complete version. `porte` makes it larger or
 * smaller; what it needs only one of stays one.
 */
export function trabalho(catalogo: readonly ItemDemo[], i: number, porte = 1) {
  const { titulo, itens, versoes } = escolher(TRABALHOS, i);
  const [comuns, ...porVersao] = [
    emLinhas(catalogo, itens, porte),
    ...(versoes ?? []).map((versao) => emLinhas(catalogo, versao, porte)),
  ];
  return { titulo, comuns, versoes: porVersao, vendidas: [...comuns, ...(porVersao.at(-1) ?? [])] };
}

export type Trabalho = ReturnType<typeof trabalho>;

/** So many days ago each of the last half year's jobs was done, the oldest first. */
export const FEITOS_HA = [172, 160, 141, 133, 118, 104, 96, 85, 77, 64, 58, 49, 41, 34, 27, 19, 12, 6];

/** The state of the receipts that are not paid yet, by the days since their job. */
export const POR_PAGAR: Readonly<Record<number, string>> = { 49: 'em_atraso', 34: 'a_receber' };
