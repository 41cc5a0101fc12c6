import type { Registro } from '@service/base/armazem';
import type { Dados, Envio } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Mudanca } from '@service/sync/regra';
import { mesmoValor } from '@service/sync/valores';
import { estaAprovado } from './aprovacao';

// What the client approved stays as he saw it. Phones learn of an approval late, and their changes carry no earlier
// values that would show the clash.

const APROVADO =
  'O cliente já aprovou este orçamento: itens, preços e situação não mudam mais. Duplique-o para alterar.';

const VALORES = [
  'subtotal',
  'desconto',
  'total',
  'taxa_entrega',
  'outras_taxas',
  'desconto_valor',
  'desconto_servico_valor',
  'desconto_produto_valor',
];
const TIPOS = ['desconto_tipo', 'desconto_servico_tipo', 'desconto_produto_tipo'];

export function protegerAprovado(antes: Registro, novo: Dados, dados: Dados) {
  if (!estaAprovado(antes)) return;
  const mudou = (padrao: unknown) => (campo: string) => !mesmoValor(antes[campo] ?? padrao, novo[campo] ?? padrao);
  if (!estaAprovado(novo) || dados.itens || VALORES.some(mudou(0)) || TIPOS.some(mudou('valor')))
    throw new Recusa(APROVADO);
}

export function recusarSeAprovado({ armazem, empresa }: Envio, { orcamento_id }: Dados) {
  const orcamento = armazem.ler(empresa, 'orcamentos', Number(orcamento_id));
  if (orcamento && estaAprovado(orcamento)) throw new Recusa(APROVADO);
}

/** A line, a version or a payment condition may only be sent again as it is. */
export function protegerParte(envio: Envio, novo: Dados, { antes }: Mudanca): Dados {
  const igual = (campo: string) => campo === 'atualizado_em' || mesmoValor(antes?.[campo] || null, novo[campo] || null);
  if (!antes || !Object.keys(novo).every(igual)) recusarSeAprovado(envio, novo);
  return {};
}
