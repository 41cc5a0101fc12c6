import type { Registro } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import { PLATAFORMA } from '@service/base/correio';
import { exigirOperador } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import type { Destino } from '@/features/ajuda/formatos';
import { semAcento } from '@/ui/textos/semAcento';
import { COLECOES, comImagens, emCadaBloco, enderecoDe, lerArtigos, lerBanners, mostrarBanners } from './acervo';

const GRUPOS: Record<string, Record<string, string>> = {
  Vendas: {
    inicio: 'Início',
    orcamentos: 'Orçamentos',
    clientes: 'Clientes',
    pipeline: 'Pipeline CRM',
    catalogo: 'Produtos/Serviços',
    meu_site: 'Meu Site',
  },
  Operação: {
    operacoes: 'Central de operações',
    agenda: 'Agenda',
    jornada: 'Minha jornada',
    projetos: 'Projetos 2D/3D',
    ferramentas: 'Ferramentas Técnicas',
  },
  Gestão: {
    recibos: 'Recibos',
    financeiro: 'Financeiro',
    compras: 'Compras',
    garantias: 'Garantias',
    usuarios: 'Usuários',
    empresa: 'Dados da empresa',
  },
  Ajuda: { ia: 'Assistente IA', ajuda: 'Central de ajuda', novidades: 'Novidades', ideias: 'Ideias e problemas' },
};

export const slugDe = (texto: string) =>
  semAcento(texto)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');

function completarLink<Com extends Destino>(destino: Com): Com {
  const link = destino.destino_valor?.trim();
  if (destino.destino_tipo !== 'externo' || !link) return destino;
  return { ...destino, destino_valor: `https://${link.replace(/^https?:\/\//i, '')}` };
}

/** Where the platform's operators write banners and articles. */
export const rotasDoConteudo: Rotas = ({ app, armazem }) => {
  const BASE = '/api/app/dev/conteudo';
  app.use(`${BASE}/*`, (c, seguir) => {
    exigirOperador(c.get('conta'));
    return seguir();
  });

  function ler(tabela: string, id: string | undefined): Partial<Registro> {
    const registro = id ? armazem.ler(PLATAFORMA, tabela, Number(id)) : {};
    if (!registro) throw new ErroDoServico(404, 'Este registro não existe mais.');
    return registro;
  }

  /** Puts a banner at a place, counted from 1, and numbers them all anew. */
  function colocar(banner: Partial<Registro>, lugar: number) {
    const outros: Partial<Registro>[] = lerBanners(armazem).filter(({ id }) => id !== banner.id);
    outros.splice(Math.max(0, lugar - 1), 0, banner);
    for (const [i, um] of outros.entries()) armazem.gravar(PLATAFORMA, 'banners', { ...um, posicao: i + 1 });
  }

  app.get(BASE, (c) =>
    c.json({
      banners: mostrarBanners(c, armazem),
      artigos: lerArtigos(armazem).map((artigo) => ({
        ...artigo,
        capa_url: enderecoDe(c, artigo.capa),
        blocos: comImagens(c, artigo.blocos),
      })),
      telas: Object.assign({}, ...Object.values(GRUPOS)),
      telas_grupos: Object.entries(GRUPOS).map(([grupo, telas]) => ({
        grupo,
        itens: Object.entries(telas).map(([chave, rotulo]) => ({ chave, rotulo })),
      })),
      colecoes: COLECOES,
    }),
  );

  app.post(`${BASE}/upload`, async (c) => {
    const path = await guardarArquivo(armazem, PLATAFORMA, 'conteudo', (await c.req.parseBody()).foto);
    return c.json({ path, url: enderecoDe(c, path) });
  });

  app.post(`${BASE}/banners/:id?`, async (c) => {
    const { id: _id, ...banner } = await c.req.json();
    if (!banner.titulo?.trim() || !banner.imagem) throw new ErroDoServico(422, 'Informe o nome e a imagem do banner.');
    colocar(
      { ...ler('banners', c.req.param('id')), ...completarLink(banner) },
      banner.posicao ?? Number.MAX_SAFE_INTEGER,
    );
    return c.json({ ok: true });
  });

  app.post(`${BASE}/banners/:id/mover`, async (c) => {
    const { direcao } = await c.req.json();
    const banner = ler('banners', c.req.param('id'));
    const lugar = lerBanners(armazem).findIndex(({ id }) => id === banner.id) + 1;
    colocar(banner, lugar + (direcao === 'subir' ? -1 : 1));
    return c.json({ ok: true });
  });

  app.post(`${BASE}/artigos/:id?`, async (c) => {
    const { id: _id, ...artigo } = await c.req.json();
    const antes = ler('ajuda_artigos', c.req.param('id'));
    const slug = slugDe(artigo.slug || artigo.titulo || '');
    if (!artigo.titulo?.trim() || !slug) throw new ErroDoServico(422, 'Informe o título do artigo.');
    if (lerArtigos(armazem).some((outro) => outro.slug === slug && outro.id !== antes.id))
      throw new ErroDoServico(422, 'Já existe um artigo com este endereço.');
    const blocos = emCadaBloco(artigo.blocos, (bloco) => (bloco.tipo === 'botao' ? completarLink(bloco) : bloco));
    armazem.gravar(PLATAFORMA, 'ajuda_artigos', { ...antes, ...artigo, slug, blocos, atualizado_em: armazem.agora() });
    return c.json({ ok: true });
  });

  for (const [lista, tabela] of Object.entries({ banners: 'banners', artigos: 'ajuda_artigos' }))
    app.post(`${BASE}/${lista}/:id/excluir`, (c) =>
      c.json({ ok: armazem.excluir(PLATAFORMA, tabela, Number(c.req.param('id'))) }),
    );
};
