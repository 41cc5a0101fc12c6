import type { Conta } from '@service/base/contas';
import { lerDoUsuario, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

const TABELA = 'catalogo_relacionados';
const ENDERECO = '/api/app/catalogo/:item/relacionados';

/** What a client may take in place of an item, or with it. */
export const rotasDeRelacionados: Rotas = ({ app, armazem }) => {
  const vinculosDe = (conta: Conta, item: string) => {
    const { id } = lerDoUsuario(armazem, conta, 'catalogo', item);
    return armazem.listar(conta.empresa, TABELA).filter(({ item_id }) => item_id === id);
  };

  app.get(ENDERECO, (c) => {
    const conta = c.get('conta');
    const data = vinculosDe(conta, c.req.param('item')).flatMap(({ id, tipo, item_relacionado_id }) => {
      const outro = armazem.ler(conta.empresa, 'catalogo', Number(item_relacionado_id));
      if (!outro) return [];
      const preco_venda = pode(conta, 'valores_ver') ? (outro.preco ?? null) : null;
      const { descricao: nome, marca = null } = outro;
      return [{ id_relacionado: id, tipo, id_item: outro.id, nome, marca, preco_venda }];
    });
    return c.json({ ok: true, data });
  });

  app.post(ENDERECO, async (c) => {
    const conta = c.get('conta');
    const { id_item_relacionado, tipo } = await c.req.json();
    const item_id = Number(c.req.param('item'));
    const vinculos = vinculosDe(conta, c.req.param('item'));
    const { id: outro } = lerDoUsuario(armazem, conta, 'catalogo', id_item_relacionado);
    if (tipo !== 'alternativa' && tipo !== 'complemento')
      throw new ErroDoServico(422, 'Escolha entre alternativa e complemento.');
    if (outro === item_id) throw new ErroDoServico(422, 'Um produto não pode ser vinculado a ele mesmo.');
    if (vinculos.some(({ item_relacionado_id }) => item_relacionado_id === outro))
      throw new ErroDoServico(422, 'Este produto já está vinculado.');
    const ordem = Math.max(-1, ...vinculos.map((vinculo) => Number(vinculo.ordem))) + 1;
    armazem.gravar(conta.empresa, TABELA, { item_id, item_relacionado_id: outro, tipo, ordem });
    return c.json({ ok: true });
  });

  app.delete(`${ENDERECO}/:id`, (c) => {
    const conta = c.get('conta');
    const vinculo = vinculosDe(conta, c.req.param('item')).find(({ id }) => id === Number(c.req.param('id')));
    if (vinculo) armazem.excluir(conta.empresa, TABELA, vinculo.id);
    return c.json({ ok: true });
  });
};
