/*
 * Seeds the demo company with two 2D projects and one default that ties a cable material to a
 * catalogue item. Clients and catalogue items are looked up by the start of their text, so they
 * must already be stored when this runs; a miss leaves the link out and the project is still
 * written.
 */
import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { casa } from './casa';
import { padaria } from './padaria';
import type { Produto } from './pecas';

export function semearProjetos({ armazem, gravar }: Demo) {
  const achar = (tabela: string, campo: string, inicio: string) =>
    armazem.listar(EMPRESA_DEMO, tabela).find((registro) => String(registro[campo]).startsWith(inicio));
  // Gives {} on a miss, so callers can spread the result into an item without a check.
  const produto: Produto = (nome) => {
    const item = achar('catalogo', 'descricao', nome);
    return item ? { id_item: item.id, produto_nome: String(item.descricao) } : {};
  };

  const projetos = [
    { nome: 'Residência Moura — elétrica e câmeras', dono: 'Ana Beatriz', status: 'rascunho', dados: casa(produto) },
    { nome: 'Pão da Serra — CFTV e alarme', dono: 'Padaria', status: 'finalizado', dados: padaria(produto) },
  ];
  // `dono` serves only to find the client and stays out of the stored row. The second project (i =
  // 1) gets offsets -32 and -9.
  for (const [i, { dono, ...projeto }] of projetos.entries()) {
    const cliente = achar('clientes', 'nome', dono);
    gravar('projetos_2d', {
      ...projeto,
      id_cliente: cliente?.id,
      cliente_nome: cliente?.nome_fantasia || cliente?.nome,
      revisao: 1,
      criado_em: momento(-12 - i * 20, '13:00'),
      atualizado_em: momento(-1 - i * 8, '18:00'),
      _criador: 1,
    });
  }

  const { id_item: catalogo_id, produto_nome: catalogo_nome } = produto('Cabo de rede CAT5e');
  const material = { material_key: 'cabo:utp', material_nome: 'Cabo de rede UTP Cat5e' };
  gravar('padroes_catalogo_material', { ...material, catalogo_id, catalogo_nome });
}
