import { createHash } from 'node:crypto';
import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { guardarFoto } from '@service/features/ordens/fotos';

const CONTEUDO = ['nome', 'dados', 'status', 'id_cliente'] as const;

/** 2D projects, which phones send whole, and the equipment recorded in them. */
export const rotasDeProjetos: Rotas = ({ app, armazem }) => {
  app.use('/api/app/projetos/*', async (c, seguir) => {
    exigir(pode(c.get('conta'), 'projetos'));
    await seguir();
  });

  const ler = async (requisicao: { json(): Promise<Record<string, unknown>> }) => {
    const { chave_criacao, base_revisao, ...corpo } = await requisicao.json();
    const conteudo = Object.fromEntries(CONTEUDO.map((campo) => [campo, corpo[campo] ?? null]));
    return { chave_criacao, base_revisao: Number(base_revisao) || 0, conteudo };
  };

  app.post('/api/app/projetos', async (c) => {
    const { empresa, id: _criador } = c.get('conta');
    const { chave_criacao, conteudo } = await ler(c.req);
    const agora = armazem.agora();
    const datas = { criado_em: agora, atualizado_em: agora };
    const criar = () => armazem.gravar(empresa, 'projetos_2d', { ...conteudo, ...datas, revisao: 1, _criador }).id;
    const id = armazem.umaVez(empresa, chave_criacao && `projetos_2d:${chave_criacao}`, criar);
    return c.json({ ok: true, id, revisao: armazem.ler(empresa, 'projetos_2d', id)?.revisao ?? 1 });
  });

  /** A drawing can't be merged: one that began from an older revision becomes a project of its own. */
  app.post('/api/app/projetos/:id', async (c) => {
    const conta = c.get('conta');
    const { empresa } = conta;
    const atual = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const { base_revisao, conteudo } = await ler(c.req);
    const igual = CONTEUDO.every((campo) => JSON.stringify(atual[campo]) === JSON.stringify(conteudo[campo]));
    if (igual) return c.json({ ok: true, revisao: atual.revisao }); // sent again after a lost answer
    const atualizado_em = armazem.agora();
    if (base_revisao !== atual.revisao) {
      const resumo = createHash('sha256').update(JSON.stringify(conteudo)).digest('hex');
      const nome = `${conteudo.nome} (conflito)`;
      const copia = { ...conteudo, nome, revisao: 0, criado_em: atualizado_em, atualizado_em, _criador: conta.id };
      const copiar = () => armazem.gravar(empresa, 'projetos_2d', copia).id;
      const copia_id = armazem.umaVez(empresa, `projetos_2d:${atual.id}:${base_revisao}:${resumo}`, copiar);
      return c.json({ ok: true, conflito: true, copia_id });
    }
    const revisao = base_revisao + 1;
    armazem.gravar(empresa, 'projetos_2d', { ...atual, ...conteudo, revisao, atualizado_em });
    return c.json({ ok: true, revisao });
  });

  app.post('/api/app/projetos/:id/delete', (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    armazem.excluir(conta.empresa, 'projetos_2d', id);
    return c.json({ ok: true });
  });

  const equipamento = '/api/app/projetos/:id/equipamentos/:uid';

  app.post(`${equipamento}/ficha`, async (c) => {
    const conta = c.get('conta');
    const projeto = lerDoUsuario(armazem, conta, 'projetos_2d', c.req.param('id'));
    const equip_uid = c.req.param('uid');
    const { id: _id, ...ficha } = await c.req.json();
    const fichas = armazem.listar(conta.empresa, 'equipamentos_instalados');
    const antes = fichas.find((f) => f.id_projeto === projeto.id && f.equip_uid === equip_uid);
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
    const dados = { projeto_id, equip_uid: c.req.param('uid'), tipo };
    const foto = await guardarFoto(armazem, conta, destino, formulario, dados);
    return c.json({ ok: true, foto: { id: foto.id, url: foto.uri } });
  });
};
