import { criarBanner, editarBanner, excluirBanner, ligarBanner } from '@/features/site/banners/banners';
import type { PaginaSite } from '@/features/site/paginas/paginas';
import { type Cena, direta, escolher, umDe, vivo } from './cena';

const NO_SERVICO = `${vivo} AND server_id IS NOT NULL`;
/** No pull tells of a deleted banner, so the phones agree only on one that never left. */
const SO_AQUI = `id IN (SELECT entidade_id FROM sync_queue
  WHERE entidade = 'site_banners' AND operacao = 'create' AND coalesce(enviado, 0) = 0)`;

const arte = (nome: string) => ({ nome, imagem: '/storage/banners/a.jpg', imagem_mobile: null, link: null });

/** The list of pages that a phone's screen shows: it stays there while colleagues save. */
const abertas = new WeakMap<Cena['app'], PaginaSite[]>();

async function verPaginas({ app }: Cena) {
  const { paginas } = await app.paginas.buscarPaginas();
  abertas.set(app, paginas);
  return paginas;
}

export const site = {
  verPaginas: direta(verPaginas),
  editarPagina: direta(async (c) => {
    const pagina = umDe(abertas.get(c.app) ?? (await verPaginas(c)), c.a);
    if (!pagina) return;
    const aoAbrir = { titulo: pagina.titulo, conteudo: pagina.conteudo ?? '' };
    await c.app.paginas.salvarPagina(
      pagina.id,
      { ...aoAbrir, [c.b % 2 ? 'titulo' : 'conteudo']: c.digitar() },
      aoAbrir,
    );
    abertas.delete(c.app);
  }),
  novoBanner: ({ bd, digitar }: Cena) => criarBanner(bd, arte(digitar())),
  async mudarBanner(c: Cena) {
    const banner = await escolher(c, 'site_banners', NO_SERVICO);
    if (!banner) return;
    if (c.b % 2) return ligarBanner(c.bd, banner.id, !banner.ativo);
    const campo = c.b % 4 ? 'nome' : 'link';
    c.esquecer(banner[campo]);
    const aoAbrir = { ...arte(String(banner.nome)), link: banner.link as string | null };
    return editarBanner(c.bd, banner.id, { ...aoAbrir, [campo]: c.digitar() }, aoAbrir);
  },
  async excluirBanner(c: Cena) {
    const banner = await escolher(c, 'site_banners', SO_AQUI);
    if (!banner) return;
    c.esquecer(banner.nome, banner.link);
    await excluirBanner(c.bd, banner.id);
  },
};
