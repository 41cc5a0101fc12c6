import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { buildHtml, estadoDaMensagem } from '@/platform/paginaDoYoutube';
import { tagsDoFeed } from './feed/feed';
import { idade } from './idade';
import { criarContadorDeView, formatViews } from './post/visualizacoes';
import { addTag, paraEnvio, queixaDo, RASCUNHO_VAZIO, type Rascunho } from './publicar/rascunho';

test.each([
  [-5, 'agora', 'agora'],
  [60, '1min', '1min'],
  [3599, '59min', '59min'],
  [86_399, '23h', '23h'],
  [604_799, '6d', '6d'],
  [604_800, '05 de mar.', '7d'],
])('after %d s a post is "%s" old and a comment "%s"', (segundos, post, comentario) => {
  const agora = Date.UTC(2025, 2, 5, 12) + segundos * 1000;
  expect(idade('2025-03-05 12:00:00', 'post', agora)).toBe(post);
  expect(idade('2025-03-05 12:00:00', 'comentario', agora)).toBe(comentario);
});

test('view counts are short', () => {
  expect([999, 1000, 1500, 10_000, 2_340_000].map(formatViews)).toEqual(['999', '1mil', '1.5mil', '10mil', '2.3mi']);
});

test('a view counts once, after half a minute without a break', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const registrar = vi.fn();
  const { aoMudarEstado } = criarContadorDeView(registrar);
  const tocar = (segundos: number) => {
    aoMudarEstado(1);
    vi.advanceTimersByTime(segundos * 1000);
    aoMudarEstado(2);
    return registrar.mock.calls.length;
  };
  expect([20, 29, 30, 40].map(tocar)).toEqual([0, 0, 1, 1]);
});

test("only a video's id reaches the player's script, and only a state comes back", () => {
  expect(buildHtml('abcDEF123_-')).toContain("videoId: 'abcDEF123_-'");
  expect(buildHtml("'+alert()+'")).toBe('');
  expect(['{"state":1}', 'null', '<'].map(estadoDaMensagem)).toEqual([1, undefined, undefined]);
});

const FOTO = { uri: 'file:///a.jpg', tipo: 'imagem' } as const;

test.each<[Partial<Rascunho>, RegExp | false]>([
  [{ corpo: '  ' }, /Escreva algo/],
  [{ midias: [FOTO] }, false],
  [{ tipo: 'poll', opcoes: ['a', ' ', ''] }, /2 opções/],
  [{ tipo: 'youtube', link: 'https://youtube.com/shorts/abcDEF123_-' }, false],
  [{ tipo: 'youtube', link: 'https://youtu.be/curto' }, /link válido/],
  [{ tipo: 'youtube', link: 'https://outro.com/watch?v=abcDEF123_-' }, /link válido/],
])('%j is refused with %s', (campos, queixa) => {
  expect(queixaDo({ ...RASCUNHO_VAZIO, ...campos })).toEqual(queixa && expect.stringMatching(queixa));
});

test('only what the form shows is published', () => {
  const rascunho: Rascunho = { ...RASCUNHO_VAZIO, tipo: 'poll', opcoes: ['a', '', 'b'], midias: [FOTO], link: 'x' };
  expect(paraEnvio(rascunho)).toEqual({
    post: { tipo: 'poll', corpo: null, tags: [], poll_opcoes: ['a', 'b'] },
    midias: [],
  });
});

test('a tag gets its sign and is added once, in its own case', () => {
  expect(['CFTV', '#CFTV', '', 'cftv'].reduce(addTag, [])).toEqual(['#CFTV', '#cftv']);
});

test("the feed's tags begin with the trending ones, each once", () => {
  expect(tagsDoFeed(['#solar', '#cftv']).slice(0, 3)).toEqual(['#solar', '#cftv', '#Elétrica']);
});

describe('with the service', () => {
  let servico: Servico;
  beforeEach(async () => {
    servico = await abrirServico();
  });

  async function ligar(nome = 'marina') {
    const telefone = await ligarTelefone(servico.endereco, `${nome}@demo.com.br`);
    const { api } = await import('@/core/session/api');
    const { escreverTexto, pastaCache } = await import('@/platform/arquivos');
    const feed = await import('./feed/feed');
    const uri = `${pastaCache}foto.jpg`;
    await escreverTexto(uri, 'foto');
    return {
      ...telefone,
      ...feed,
      api,
      foto: { uri, tipo: 'imagem' } as const,
      ...(await import('./post/post')),
      ...(await import('./pessoas/pessoas')),
      ...(await import('./perfil/perfil')),
      ...(await import('./publicar/publicacao')),
      posts: async (tag?: string) =>
        (await feed.buscarFeed({ aba: 'principal', filtro: 'tudo', salvos: false, tag })).itens,
    };
  }

  test.each([
    ['an unchanged form sends only what is missing', 'Obra', ['/feed/midia']],
    ['a changed form replaces the unfinished post', 'Obra pronta', ['/feed/N', '/feed', '/feed/midia', '/feed/midia']],
  ])('after a failed upload, %s', async (_, corpo, pedidos) => {
    const t = await ligar();
    const feitos: string[] = [];
    t.api.interceptors.request.use((pedido) => {
      if (feitos.push(String(pedido.url).replace(/\d+/, 'N')) === 3)
        servico.falhas.preparar({ caminho: '/midia', tipo: 'cair' });
      return pedido;
    });
    const rascunho: Rascunho = {
      ...RASCUNHO_VAZIO,
      tipo: 'foto',
      corpo: 'Obra',
      tags: ['#Nova'],
      midias: [t.foto, t.foto],
    };
    const { publicar } = t.criarPublicacao();
    await expect(publicar(rascunho)).rejects.toThrow();
    await publicar({ ...rascunho, corpo });
    expect(feitos.slice(3)).toEqual(pedidos);
    expect(await t.posts('nova')).toMatchObject([{ corpo, empresa_estado: 'MG', midias: [{ id: 1 }, { id: 2 }] }]);
  });

  test('a post whose form is left before it is published is taken back, whatever becomes of its upload', async () => {
    const t = await ligar();
    const nova = { ...RASCUNHO_VAZIO, tags: ['#Nova'], midias: [t.foto] };
    for (const tipo of ['cair', 'demorar'] as const) {
      servico.falhas.preparar({ caminho: '/midia', tipo, ms: 50 });
      const { publicar, desistir } = t.criarPublicacao();
      await Promise.allSettled([publicar(nova), desistir()]);
      expect(await t.posts('nova')).toEqual([]);
    }
    const { publicar, desistir } = t.criarPublicacao();
    await publicar(nova);
    await desistir();
    expect(await t.posts('nova')).toHaveLength(1);
  });

  test('a reaction given twice is withdrawn; three people hide a post, and its author asks for a review', async () => {
    const { id } = (await (await ligar()).posts()).find(({ meu_post }) => meu_post) ?? { id: 0 };
    for (const nome of ['rafael', 'cicero', 'helena']) {
      const t = await ligar(nome);
      expect((await t.reagir(id, 'fogo')).minha_reacao).toBe('fogo');
      expect((await t.reagir(id, 'fogo')).minha_reacao).toBeNull();
      await t.denunciarPost(id, 'Spam');
      if (nome !== 'helena') await t.denunciarPost(id, 'Spam');
      expect((await t.posts()).some((post) => post.id === id)).toBe(nome !== 'helena');
    }
    const autora = await ligar();
    await autora.pedirRevisao({ tipo: 'post', id });
    expect(await autora.buscarOcultos()).toMatchObject([{ tipo: 'post', id, revisao_pedida_em: expect.any(String) }]);
  });

  test('blocked people vanish both ways, and no longer follow each other', async () => {
    await (await ligar('cicero')).bloquear(1);
    const marina = await ligar();
    await expect(marina.visitarPerfil(3)).rejects.toThrow();
    expect((await marina.posts('#CFTV')).map(({ user_id }) => user_id)).toEqual([7, 7]);
    const cicero = await ligar('cicero');
    await cicero.api.delete('/rede/bloqueios/1');
    expect((await cicero.visitarPerfil(1)).relacao).toBe('nenhum');
  });

  test('a logo sent from the company page drops the older one that waits, but only once it has arrived', async () => {
    const t = await ligar();
    const { mudarLogo } = await import('./empresa/formulario');
    const fila = () => t.ler("SELECT payload FROM sync_queue WHERE entidade = 'empresa_logo'");
    await t.enqueueSync(t.bd, 'empresa_logo', 1, 'update', { uri: 'antiga' });
    servico.falhas.preparar({ caminho: '/empresa/logo', tipo: 'cair' });
    await expect(mudarLogo(t.foto.uri)).rejects.toThrow();
    expect(await fila()).toEqual([{ payload: '{"uri":"antiga"}' }]);
    expect((await mudarLogo(t.foto.uri)).logo).toMatch(/^http.*\/logos\/.*\?v=\d+$/);
    expect(await fila()).toEqual([]);
  });

  test("the company's networks fill only the links that have no address", async () => {
    await ligar();
    const { usarRedesDaEmpresa } = await import('./perfil/formulario');
    const links = (...pares: [string, string][]) => pares.map(([tipo, url]) => ({ tipo, url }));
    expect(
      usarRedesDaEmpresa(links(['facebook', ' '], ['instagram', 'meu']), links(['instagram', 'a'], ['facebook', 'b'])),
    ).toEqual(links(['instagram', 'meu'], ['facebook', 'b']));
  });
});
