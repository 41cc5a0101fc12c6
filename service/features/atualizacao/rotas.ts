/*
 * Stores app packages with their build numbers and tells a phone whether one newer than its own
 * exists. Publishing saves the file first, since the version's record holds its path, from which
 * the route later builds the download address.
 */
import type { Armazem } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import { PLATAFORMA } from '@service/base/correio';
import type { Rotas } from '@service/base/http';

type VersaoDoApp = { build: number; versao: string; itens: string[] };

/** Offers phones a newer app. */
export async function publicarVersao(armazem: Armazem, versao: VersaoDoApp, pacote: File) {
  const arquivo = await guardarArquivo(armazem, PLATAFORMA, 'pacotes', pacote);
  armazem.gravar(PLATAFORMA, 'versoes_do_app', { ...versao, arquivo, bytes: pacote.size });
}

/** Phones ask before anybody has signed in, too. */
export const rotasDeAtualizacao: Rotas = ({ app, armazem }) => {
  app.get('/api/app/atualizacao', (c) => {
    // Without a usable build this is NaN; no comparison with it is true, so nothing is offered.
    const instalado = Number(c.req.query('build'));
    const versoes = armazem
      .listar(PLATAFORMA, 'versoes_do_app')
      .map(({ build, versao, itens, arquivo, bytes }) => ({ build: Number(build), versao, itens, arquivo, bytes }))
      .filter(({ build }) => build > instalado)
      .sort((a, b) => b.build - a.build);
    // The highest build is the one to install, but the answer lists all the newer ones: a phone at
    // 5, with 6 and 7 published, is offered 7 and the notes of both.
    const [nova] = versoes;
    if (!nova) return c.json({ disponivel: false });
    return c.json({
      disponivel: true,
      versao: nova.versao,
      build: nova.build,
      bytes: nova.bytes,
      url: `${new URL(c.req.url).origin}/storage/${nova.arquivo}`,
      versoes: versoes.map(({ build, versao, itens }) => ({ build, versao, itens })),
    });
  });
};
