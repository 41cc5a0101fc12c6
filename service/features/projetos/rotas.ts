/*
 * Serves the 2D projects over HTTP: reading, creating, saving, deleting and restoring them, with
 * the plan's picture, the equipment records and the photos that belong to them. Apart from
 * restoring, a handler for a given project first fetches it with `lerDoUsuario` for the calling
 * account. Saving works by revisions: the phone names the one it began from, and the outcome is no
 * change, the next revision or a separate copy. Requests may arrive twice, so creating and copying
 * go through `umaVez` under a key.
 */
import { createHash } from 'node:crypto';
import { guardarArquivo } from '@service/base/arquivos';
import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { guardarFoto } from '@service/features/ordens/fotos';
import { listarLixeira, moverParaLixeira, restaurar } from './lixeira';

/**
 * The fields a phone may set. The same list decides whether a save changes anything, so a field
 * added here joins both.
 */
const CONTEUDO = ['nome', 'dados', 'status', 'id_cliente'] as const;

/** 2D projects, which phones send whole, and the equipment recorded in them. */
export const rotasDeProjetos: Rotas = ({ app, armazem }) => {
  // Registered first, because Hono runs handlers in order; the pattern also covers /projetos
  // itself.
  app.use('/api/app/projetos/*', async (c, seguir) => {
    exigir(pode(c.get('conta'), 'projetos'));
    await seguir();
  });

  const ler = async (requisicao: { json(): Promise<Record<string, unknown>> }) => {
    const { chave_criacao, base_revisao, ...corpo } = await requisicao.json();
    // A field left out becomes null, not undefined: the project arrives whole, so absence clears
    // the stored value.
    const conteudo = Object.fromEntries(CONTEUDO.map((campo) => [campo, corpo[campo] ?? null]));
    return { chave_criacao, base_revisao: Number(base_revisao) || 0, conteudo };
  };

  const nomeDoCliente = (empresa: number, id: unknown) => {
    const cliente = armazem.ler(empresa, 'clientes', Number(id));
    return { cliente_nome: cliente?.nome_fantasia || cliente?.nome || null };
  };

  // Must stand before the route with :id, which would otherwise take "lixeira" for an id.
  app.get('/api/app/projetos/lixeira', (c) => c.json({ ok: true, projetos: listarLixeira(armazem, c.get('conta')) }));

  app.post('/api/app/projetos/:id/restaurar', (c) => {
    if (!restaurar(armazem, c.get('conta'), Number(c.req.param('id'))))
      throw new ErroDoServico(404, 'Este projeto não está mais na lixeira.');
    return c.json({ ok: true });
  });

  app.get('/api/app/projetos/:id', (c) => {
    const { _criador, ...projeto } = lerDoUsuario(armazem, c.get('conta'), 'projetos_2d', c.req.param('id'));
    return c.json({ ok: true, projeto });
  });

  app.post('/api/app/projetos', async (c) => {
    const { empresa, id: _criador } = c.get('conta');
    const { chave_criacao, conteudo } = await ler(c.req);
    const agora = armazem.agora();
    const comuns = { ...nomeDoCliente(empresa, conteudo.id_cliente), criado_em: agora, atualizado_em: agora };
    const criar = () => armazem.gravar(empresa, 'projetos_2d', { ...conteudo, ...comuns, revisao: 1, _criador }).id;
    // A repeated request with the same key gets the id of the first. Without a key, undefined is
    // passed on and there is nothing to recognise a repeat by.
    const id = armazem.umaVez(empresa, chave_criacao && `projetos_2d:${chave_criacao}`, criar);
    // Read back from the store, since by the time of a repeat the project may have moved past
    // revision 1.
    return c.json({ ok: true, id, revisao: armazem.ler(empresa, 'projetos_2d', id)?.revisao ?? 1 });
  });

  /** A drawing can't be merged: one that began from an older revision becomes a project of its own. */
  app.post('/api/app/projetos/:id', async (c) => {
    const conta = c.get('conta');
    const { empresa } = conta;
    const atual = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const { base_revisao, conteudo } = await ler(c.req);
    // Compared before the revision: a save from 4 that made 5, sent again with base 4, answers 5
    // and does not create a conflict copy. The comparison is by JSON text, so another key order
    // inside `dados` counts as a change.
    const igual = CONTEUDO.every((campo) => JSON.stringify(atual[campo]) === JSON.stringify(conteudo[campo]));
    if (igual) return c.json({ ok: true, revisao: atual.revisao }); // sent again after a lost answer
    const atualizado_em = armazem.agora();
    // Done ahead of the branch, so that both the copy and the normal save carry the current
    // client's name.
    Object.assign(conteudo, nomeDoCliente(empresa, conteudo.id_cliente));
    if (base_revisao !== atual.revisao) {
      // The digest of the content is part of the key: the same stale save sent twice yields one
      // copy, while a different drawing from the same old revision yields another.
      const resumo = createHash('sha256').update(JSON.stringify(conteudo)).digest('hex');
      const nome = `${conteudo.nome} (conflito)`;
      const copia = { ...conteudo, nome, revisao: 0, criado_em: atualizado_em, atualizado_em, _criador: conta.id };
      const copiar = () => armazem.gravar(empresa, 'projetos_2d', copia).id;
      const copia_id = armazem.umaVez(empresa, `projetos_2d:${atual.id}-${base_revisao}-${resumo}`, copiar);
      return c.json({ ok: true, conflito: true, copia_id });
    }
    const revisao = base_revisao + 1;
    // `atual` goes first, so id, creation date and creator survive, and the sent content overrides
    // the rest.
    armazem.gravar(empresa, 'projetos_2d', { ...atual, ...conteudo, revisao, atualizado_em });
    return c.json({ ok: true, revisao });
  });

  app.post('/api/app/projetos/:id/delete', (c) => {
    const conta = c.get('conta');
    moverParaLixeira(armazem, conta, lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id')));
    return c.json({ ok: true });
  });

  /** The plan as a picture, for the documents of the project's quotes. */
  app.post('/api/app/projetos/:id/snapshot', async (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const { snapshot } = await c.req.parseBody();
    const caminho = await guardarArquivo(armazem, conta.empresa, 'projeto_snapshots', snapshot);
    // The note is keyed by the project's id and needs the path, so the file is stored before it.
    armazem.anotar(conta.empresa, `projeto_snapshot:${id}`, caminho);
    return c.json({ ok: true, url: `/storage/${caminho}` });
  });

  app.get('/api/app/projetos/:id/fotos', (c) => {
    const conta = c.get('conta');
    const projeto = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const fotos = armazem
      .listar(conta.empresa, 'projeto_equip_fotos')
      .filter(({ projeto_id }) => projeto_id === projeto.id)
      .map(({ id, uri, equip_uid, tipo }) => ({ id, url: uri, equip_uid, tipo }));
    return c.json({ ok: true, fotos });
  });

  const equipamento = '/api/app/projetos/:id/equipamentos/:uid';

  app.post(`${equipamento}/ficha`, async (c) => {
    const conta = c.get('conta');
    const projeto = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const equip_uid = c.req.param('uid');
    const { id: escolhida, ...ficha } = await c.req.json();
    const fichas = armazem.listar(conta.empresa, 'equipamentos_instalados');
    // The record now tied to this device of the drawing; removed ones don't count.
    const ligada = fichas.find(
      (f) => f.id_projeto === projeto.id && f.equip_uid === equip_uid && f.status !== 'removido',
    );
    // A record chosen by id is accepted only if it belongs to the project's client. Otherwise the
    // tied one is updated, and if there is none either, a new one is made.
    const antes = fichas.find((f) => f.id === escolhida && f.id_cliente === projeto.id_cliente) ?? ligada;
    // When another record takes over the device, the former one is released but kept, so the
    // device doesn't end up with two.
    if (ligada && ligada !== antes)
      armazem.gravar(conta.empresa, 'equipamentos_instalados', { ...ligada, id_projeto: null, equip_uid: null });
    // The order of the spreads matters: sent fields override the old record, while the id and the
    // links come last, so the body can't change them. Without an earlier record the id is
    // undefined and a new row is made.
    const { id } = armazem.gravar(conta.empresa, 'equipamentos_instalados', {
      ...(antes ?? { status: 'ativo', criado_em: armazem.agora() }),
      ...ficha,
      id: antes?.id,
      id_cliente: projeto.id_cliente ?? 0,
      id_projeto: projeto.id,
      equip_uid,
      atualizado_em: armazem.agora(),
    });
    return c.json({ ok: true, equipamento: { id } });
  });

  app.post(`${equipamento}/fotos`, async (c) => {
    const conta = c.get('conta');
    const { id: projeto_id } = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const formulario = await c.req.parseBody();
    const { tipo = 'instalada', chave } = formulario;
    const destino = { tabela: 'projeto_equip_fotos', pasta: 'projetos', chave };
    // Project and device come from the path and not from the form, so the photo belongs to the
    // project just fetched.
    const dados = { projeto_id, equip_uid: c.req.param('uid'), tipo };
    const foto = await guardarFoto(armazem, conta, destino, formulario, dados);
    return c.json({ ok: true, foto: { id: foto.id, url: foto.uri } });
  });
};
