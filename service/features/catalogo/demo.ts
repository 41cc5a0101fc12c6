/*
 * Enriches the demo's catalogue items, which must exist already, with brands, a promotion, related
 * products, a stock history and kits. Items are found by the beginning of their description, so
 * renaming one in the demo data can stop the seeding with an error. Fields are added to an item by
 * reading its stored record and writing it back whole.
 */
import { dia, momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';

const MARCAS: Readonly<Record<string, string>> = {
  Câmeras: 'Vigiatec',
  Cabos: 'Fiobrás',
  Elétrica: 'Voltamax',
  Solar: 'Solaris',
  Climatização: 'Friolar',
};

/**
 * The keys of pecas are beginnings of item descriptions, and the values are quantities.
 */
const KITS = [
  {
    nome: 'Câmeras para residência',
    descricao: '4 câmeras com gravador',
    tipo: 'produto',
    pecas: { 'Câmera bullet': 4, 'Gravador digital 8': 1, 'Disco rígido': 1, 'Fonte colmeia': 1 },
  },
  {
    nome: 'Instalação de 4 câmeras',
    tipo: 'servico',
    preco_fixo_total: 900,
    pecas: { 'Instalação de câmera': 4, 'Passagem de cabo': 4, 'Configuração de gravador': 1 },
  },
];

/** Brands, a promotion, related products, a stock history and kits. */
export function semearVitrine({ armazem, gravar, itens }: Demo) {
  // Returns the first match, so a beginning shared by several items picks the earliest. Failing
  // here is better than seeding a link to no item.
  const item = (inicio: string) => {
    const achado = itens.find(({ descricao }) => descricao.startsWith(inicio));
    if (!achado) throw new Error(`The demo has no item "${inicio}".`);
    return achado;
  };
  // Reads the stored record each time, so a second call for the same item keeps what the first one
  // added, as with the brand and then the promotion.
  const completar = (id: number, campos: Record<string, unknown>) =>
    gravar('catalogo', { ...armazem.ler(EMPRESA_DEMO, 'catalogo', id), ...campos });

  for (const { id, tipo, categoria } of itens)
    if (tipo === 'produto') completar(id, { marca: MARCAS[categoria] ?? null });
  const promocao = { preco_promocional: 99.9, promocao_nome: 'Mês da iluminação', promocao_fim: dia(20) };
  completar(item('Refletor').id, { ...promocao, termos_busca: 'holofote, projetor' });

  const relacionados = { 'Câmera dome': 'alternativa', 'Câmera IP': 'alternativa', Balun: 'complemento' };
  for (const [ordem, [outro, tipo]] of Object.entries(relacionados).entries())
    gravar('catalogo_relacionados', {
      item_id: item('Câmera bullet').id,
      item_relacionado_id: item(outro).id,
      tipo,
      ordem,
    });

  // Passing no fields changes nothing; the call serves to get the stored record with its stock.
  const { id: catalogo_id, estoque_atual } = completar(item('Câmera dome').id, {});
  const saldo = Number(estoque_atual);
  // Works back from the current stock so that the history ends at it: with 10 in stock, 14 came in
  // from 0 and then 4 went out.
  for (const [dias, tipo, antes, depois, motivo] of [
    [-12, 'entrada', 0, saldo + 4, 'Compra NF 4821'],
    [-3, 'saida', saldo + 4, saldo, 'Instalação na padaria'],
  ] as const)
    gravar('catalogo_movimentacoes', {
      catalogo_id,
      tipo,
      motivo,
      criado_em: momento(dias, '13:20'),
      quantidade: Math.abs(depois - antes),
      estoque_antes: antes,
      estoque_depois: depois,
    });

  // The pieces are split off because they become rows of their own, which need the id that saving
  // the kit returns.
  for (const { pecas, ...kit } of KITS) {
    const { id: kit_id } = gravar('kits', kit);
    for (const [inicio, quantidade] of Object.entries(pecas)) {
      const { id, descricao, tipo, unidade, preco } = item(inicio);
      gravar('kit_itens', {
        kit_id,
        catalogo_id: id,
        descricao,
        quantidade,
        tipo,
        unidade,
        preco_unit: preco,
        modo_preco: 'catalogo',
      });
    }
  }
}
