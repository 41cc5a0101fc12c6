/** A draft quote from the ticked lines of the list of materials. */

import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { idNoServico } from '@/core/db/ids';
import { inserir, type Registro } from '@/core/db/linhas';
import type { LinhaDeOrcamento } from '@/engenharia/protocolo';
import { totalDoItem } from '@/negocio/orcamentos/itens';
import { avisoSemPreco } from '@/negocio/orcamentos/precos';
import { somarValores } from '@/negocio/orcamentos/totais';
import { numeroProvisorio } from '@/registros/numeros';
import { juntar, plural } from '@/ui/textos/formatos';
import type { Projeto } from '../projetos';
import { itemPor } from './catalogo';

export async function perguntaDoOrcamento(
  bd: Banco,
  { id_cliente, cliente_nome }: Projeto,
  linhas: readonly LinhaDeOrcamento[],
): Promise<string> {
  const cliente = id_cliente
    ? `, com ${cliente_nome} já vinculado`
    : `. O cliente ${cliente_nome} não está disponível neste aparelho: o orçamento sai sem cliente, para você escolher depois`;
  const itens = plural(linhas.length, 'item', 'itens');
  const precos = await Promise.all(linhas.map(async (linha) => (await comPreco(bd, linha)).preco_unit));
  return juntar(
    [
      `Cria um orçamento em rascunho com ${itens} da lista de materiais${cliente_nome ? cliente : ''}.`,
      avisoSemPreco(precos.filter((preco) => preco === 0).length),
    ],
    '\n\n',
  );
}

/** Units that hold another number of metres, or none, also with their size: "rolo 100 m". */
const OUTRA_MEDIDA =
  /^\s*(cx|caixa|p[cç]|pe[cç]a|pct|pacote|kg|vb|rl|rolo|bob|bobina|br|barra|vr|vara|km)s?(?![a-zç])/i;

async function comPreco(bd: Banco, { id_item, id_item_local, nome, un, qtd }: LinhaDeOrcamento) {
  const item = await (id_item ? itemPor(bd, 'server_id', id_item) : itemPor(bd, 'id', id_item_local));
  const quantidade = Number(qtd) || 1;
  const unidade = item?.unidade || (un === 'm' ? 'm' : 'un');
  // 40 m of a cable are not 40 boxes of it: the price of a metre remains to be typed.
  const emCaixas = un === 'm' && OUTRA_MEDIDA.test(unidade);
  const preco_unit = emCaixas ? 0 : Number(item?.preco) || 0;
  return {
    catalogo_id: item?.id ?? null,
    tipo: item?.tipo === 'servico' ? 'servico' : 'produto',
    descricao: item?.descricao || nome,
    unidade: emCaixas ? 'm' : unidade,
    detalhes: item?.detalhes || null,
    quantidade,
    preco_unit,
    total: totalDoItem({ quantidade, preco_unit }),
  };
}

/** Gives the quote's id. */
export const gerarOrcamento = (bd: Banco, projeto: Projeto, empresaId: number, linhas: readonly LinhaDeOrcamento[]) =>
  bd.transacao(async (tx) => {
    const itens: Awaited<ReturnType<typeof comPreco>>[] = [];
    for (const linha of linhas) itens.push(await comPreco(tx, linha));
    const subtotal = somarValores(itens.map(({ total }) => total));
    const orcamento = {
      numero: numeroProvisorio(),
      status: 'rascunho',
      cliente_id: projeto.id_cliente,
      cliente_nome: projeto.cliente_nome,
      projeto_2d_id: idNoServico(projeto),
      subtotal,
      total: subtotal,
    };
    const agora = agoraISO();
    const id = await inserir(tx, 'orcamentos', {
      ...orcamento,
      validade_dias: 0,
      desconto: 0,
      projeto_2d_local_pendente: orcamento.projeto_2d_id ? null : projeto.id,
      empresa_id: empresaId,
      criado_em: agora,
      atualizado_em: agora,
      _dirty: 1,
    });
    const enviados: Registro[] = [];
    for (const [ordem, { preco_unit, ...item }] of itens.entries()) {
      // By this id the answer names the line; without it, the next pull would bring each line a second time.
      const local_id = await inserir(tx, 'orcamento_itens', {
        ...item,
        preco_unit,
        ordem,
        orcamento_id: id,
        _dirty: 1,
      });
      enviados.push({ ...item, preco_unitario: preco_unit, ordem, local_id });
    }
    await enqueueSync(tx, 'orcamentos', id, 'create', { ...orcamento, itens: enviados });
    return id;
  });
