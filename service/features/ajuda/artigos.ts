import type { Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';
import { agrupar } from '@/features/ajuda/central/regras';
import type { Bloco } from '@/features/ajuda/formatos';
import { fmt } from '@/ui/textos/formatos';
import { COLECOES, comImagens, lerArtigos, mostrarBanners } from './acervo';

const PALAVRAS_POR_MINUTO = 150;

const textosDe = (blocos: unknown): string[] =>
  ((blocos ?? []) as Bloco[]).flatMap((bloco) =>
    bloco.tipo === 'secao'
      ? [bloco.titulo, ...textosDe(bloco.blocos)]
      : 'texto' in bloco && bloco.tipo !== 'botao'
        ? bloco.texto
        : [],
  );

function resumir({ id, slug, titulo, resumo, colecao, blocos }: Registro) {
  const secoes = agrupar(blocos as Bloco[]).secoes.filter((secao) => secao.titulo);
  return {
    id,
    slug,
    titulo,
    resumo,
    colecao,
    colecao_titulo: COLECOES.find(({ chave }) => chave === colecao)?.titulo ?? '',
    minutos_leitura: Math.ceil(textosDe(blocos).join(' ').split(/\s+/).length / PALAVRAS_POR_MINUTO),
    passos: secoes.filter(({ num }) => num !== null).length,
    topicos: secoes.length,
  };
}

/** What everybody may read: the published articles and the banners that are on the air. */
export const rotasDosArtigos: Rotas = ({ app, armazem }) => {
  const publicados = () => lerArtigos(armazem).filter(({ publicado }) => publicado);
  function achar(slug: string) {
    const artigo = publicados().find((um) => um.slug === slug);
    if (!artigo) throw new ErroDoServico(404, 'Este artigo não existe.');
    return artigo;
  }
  const contar = (artigo: Registro, campo: string) =>
    armazem.gravar(PLATAFORMA, 'ajuda_artigos', { ...artigo, [campo]: (Number(artigo[campo]) || 0) + 1 });

  app.get('/api/app/banners', (c) =>
    c.json({ banners: mostrarBanners(c, armazem).filter(({ situacao }) => situacao === 'no_ar') }),
  );

  app.get('/api/app/ajuda-artigos', (c) => {
    const artigos = publicados();
    return c.json({
      artigos: artigos.map(resumir),
      colecoes: COLECOES.map((colecao) => ({
        ...colecao,
        total: artigos.filter((um) => um.colecao === colecao.chave).length,
      })),
      mais_lidos: artigos
        .filter(({ leituras }) => leituras)
        .sort((a, b) => Number(b.leituras) - Number(a.leituras))
        .slice(0, 4)
        .map(({ id, slug, titulo }) => ({ id, slug, titulo })),
    });
  });

  app.get('/api/app/ajuda-artigos/:slug', (c) => {
    const artigo = contar(achar(c.req.param('slug')), 'leituras');
    return c.json({
      artigo: {
        ...resumir(artigo),
        blocos: comImagens(c, artigo.blocos),
        atualizado_em: fmt.date(String(artigo.atualizado_em)),
      },
      relacionados: publicados()
        .filter(({ colecao }) => colecao === artigo.colecao)
        .map(resumir),
    });
  });

  app.post('/api/app/ajuda-artigos/:slug/voto', async (c) => {
    const { voto } = await c.req.json();
    if (!['nao', 'meio', 'sim'].includes(voto)) throw new ErroDoServico(422, 'Voto inválido.');
    contar(achar(c.req.param('slug')), `votos_${voto}`);
    return c.json({ ok: true });
  });

  app.get('/central-de-ajuda', (c) => {
    const guias = publicados().map(
      ({ titulo, blocos }) =>
        html`<details><summary>${titulo}</summary>${textosDe(blocos).map((texto) => html`<p>${texto.replaceAll('**', '')}</p>`)}</details>`,
    );
    return c.html(pagina('Central de ajuda', html`${guias}`));
  });
};
