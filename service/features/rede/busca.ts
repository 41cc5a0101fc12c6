import type { Rotas } from '@service/base/http';
import { semAcento } from '@/ui/textos/semAcento';
import { afastadosDe, comoPessoa, lerPerfil, membro, membros, nomesDasAreas, seguidoresDe } from './membros';
import { postsVisiveis } from './posts';

const palavrasDe = (texto: string) => semAcento(texto).match(/[a-z0-9]+/g) ?? [];

/** Each word that was typed begins a word of the text: "ar" finds "Ar-condicionado", and not "solar". */
function combina(q: string, texto: string) {
  const buscadas = palavrasDe(q);
  const palavras = palavrasDe(texto);
  return buscadas.length > 0 && buscadas.every((buscada) => palavras.some((palavra) => palavra.startsWith(buscada)));
}

export const rotasDeBusca: Rotas = ({ app, armazem }) => {
  app.get('/api/app/rede/busca', (c) => {
    const eu = c.get('conta').id;
    const q = c.req.query('q') ?? '';
    const fora = [eu, ...afastadosDe(armazem, eu)];
    const pessoas = membros(armazem)
      .filter(({ id, usuario }) => !fora.includes(id) && !usuario.acesso_plataforma)
      .map((outro) => comoPessoa(armazem, eu, outro))
      .filter(({ user_id, nome, cargo, empresa_nome, local }) => {
        const areas = nomesDasAreas(lerPerfil(armazem, user_id).especialidades);
        return combina(q, [nome, cargo, empresa_nome, local, ...areas].join(' '));
      });

    const tags = new Map<string, { tag: string; total: number }>();
    for (const escrita of postsVisiveis(armazem, eu).flatMap((post) => post.tags)) {
      const tag = escrita.replace(/^#/, '');
      if (combina(q, tag)) tags.set(tag.toLowerCase(), { tag, total: (tags.get(tag.toLowerCase())?.total ?? 0) + 1 });
    }
    return c.json({ ok: true, pessoas, tags: [...tags.values()].sort((a, b) => b.total - a.total) });
  });

  // Those who still wait to be followed back, the latest first.
  app.get('/api/app/rede/novos-seguidores', (c) => {
    const eu = c.get('conta').id;
    const seguidores = seguidoresDe(armazem, eu)
      .reverse()
      .flatMap((id) => membro(armazem, id) ?? [])
      .map((outro) => comoPessoa(armazem, eu, outro))
      .filter(({ status }) => status === 'seguidor');
    return c.json({ ok: true, seguidores });
  });
};
