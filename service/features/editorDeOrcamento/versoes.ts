import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { estaAprovado } from '../orcamentos/aprovacao';

/** Moves a line into one of its quote's versions; 0 stands for all of them. */
export const rotasDeVersoes: Rotas = ({ app, armazem }) => {
  app.post('/api/app/orcamentos/:orcamento/itens/:item/pacote', async (c) => {
    const conta = c.get('conta');
    const { pacote_id } = await c.req.json();
    const orcamento = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('orcamento'));
    const parte = (tabela: string, id: unknown) => {
      const achada = armazem.filhos(conta.empresa, tabela, [orcamento.id]).find((uma) => uma.id === Number(id));
      if (!achada) throw new ErroDoServico(404, 'Este item ou esta versão não faz parte do orçamento.');
      return achada;
    };
    if (estaAprovado(orcamento)) throw new ErroDoServico(409, 'O cliente já aprovou este orçamento.');
    armazem.gravar(conta.empresa, 'orcamento_itens', {
      ...parte('orcamento_itens', c.req.param('item')),
      pacote_id: pacote_id ? parte('orcamento_pacotes', pacote_id).id : null,
    });
    return c.json({ ok: true });
  });
};
