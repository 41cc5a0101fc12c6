import { guardarArquivo } from '@service/base/arquivos';
import { lerEmpresa } from '@service/base/contas';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { empresaDoSite, enderecoDoSite, lerSite } from './site';

export const MODELOS = [
  {
    slug: 'privacidade',
    titulo: 'Política de privacidade',
    desc: 'Diz ao visitante quais dados você recebe pelo site e o que faz com eles.',
    texto: (nome: string) =>
      `## Quais dados recebemos\n\nA **${nome}** recebe só o que você escreve nos formulários:\n\n- nome\n- telefone e e-mail\n\n## Fale conosco\n\n[contato do responsável pelos dados]`,
  },
  {
    slug: 'termos',
    titulo: 'Termos de uso',
    desc: 'As regras de pedidos, preços e prazos de quem compra pelo seu site.',
    texto: (nome: string) =>
      `## Pedidos\n\nUm pedido só vale depois do orçamento da **${nome}**.\n\n## Prazos\n\n[seus prazos de entrega e instalação]`,
  },
  {
    slug: 'quem-somos',
    titulo: 'Quem somos',
    desc: 'A história da empresa e a região que ela atende.',
    texto: (nome: string) => `## Nossa história\n\nA **${nome}** atende [sua região] desde [ano].`,
  },
];

const PAGINAS = '/api/app/paginas';
const TABELA = 'site_paginas';

/** The site's text pages, and the pictures of its banners. */
export const rotasDePaginasDoSite: Rotas = ({ app, armazem }) => {
  app.get(PAGINAS, (c) => {
    const empresa = empresaDoSite(c);
    const site = enderecoDoSite(c, lerSite(armazem, empresa));
    const paginas = armazem
      .listar(empresa, TABELA)
      .sort((a, b) => a.id - b.id)
      .map((pagina) => ({ ...pagina, url: `${site}/p/${pagina.id}` }));
    return c.json({ paginas, modelos: MODELOS.map(({ texto: _texto, ...modelo }) => modelo) });
  });

  app.post(PAGINAS, async (c) => {
    const empresa = empresaDoSite(c);
    const pedido = await c.req.json<{ modelo?: string; titulo?: string }>();
    const modelo = MODELOS.find(({ slug }) => slug === pedido.modelo);
    const titulo = modelo?.titulo ?? pedido.titulo;
    if (!titulo) throw new ErroDoServico(422, 'Dê um nome à página.');
    const conteudo = modelo?.texto(String(lerEmpresa(armazem, empresa).razao_social ?? '[sua empresa]')) ?? null;
    const { id } = armazem.gravar(empresa, TABELA, {
      titulo,
      conteudo,
      modelo: modelo?.slug,
      status: 'rascunho',
      revisada: false,
    });
    return c.json({ ok: true, id });
  });

  app.put(`${PAGINAS}/:id`, async (c) => {
    const empresa = empresaDoSite(c);
    const antes = lerDoUsuario(armazem, c.get('conta'), TABELA, c.req.param('id'));
    const { titulo, conteudo, status = antes.status } = await c.req.json<Record<string, unknown>>();
    armazem.gravar(empresa, TABELA, {
      ...antes,
      titulo,
      conteudo,
      status,
      revisada: antes.revisada || conteudo !== antes.conteudo,
    });
    return c.json({ ok: true });
  });

  app.delete(`${PAGINAS}/:id`, (c) => {
    armazem.excluir(empresaDoSite(c), TABELA, Number(c.req.param('id')));
    return c.json({ ok: true });
  });

  app.post('/api/app/site-banners/imagem', async (c) => {
    const caminho = await guardarArquivo(armazem, empresaDoSite(c), 'banners', (await c.req.parseBody()).foto);
    return c.json({ ok: true, url: `/storage/${caminho}` });
  });
};
