/*
 * Carries messages both ways between the platform and its users: requests for help leave as
 * e-mail, news is read, and ideas are stored and later answered by an operator. All ideas lie
 * under PLATAFORMA, whichever company they come from, so the users' list narrows them to the
 * account's own, while the operators' routes call exigirOperador before they read or change any.
 * The three lists share paginar.
 */
import type { Registro } from '@service/base/armazem';
import { enviarEmail, PLATAFORMA } from '@service/base/correio';
import { exigirOperador } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { novidadesPublicadas } from '@service/features/notificacoes/rotas';
import type { Context } from 'hono';

const POR_PAGINA = 10;

/** The asked page of what the filter lets through, the newest first. */
function paginar(c: Context, registros: Registro[], filtro = '') {
  // Without a filter name, or with no value for it in the query, this is falsy and every record
  // passes.
  const escolhido = filtro && c.req.query(filtro);
  // The filter makes a new array, so sorting leaves the caller's list alone. Dates are compared as
  // text, which works only while they share a format that sorts by time.
  const todos = registros
    .filter((registro) => !escolhido || registro[filtro] === escolhido)
    .sort((a, b) => String(b.created_at).localeCompare(String(a.created_at)));
  // A missing page, text or 0 becomes 1, and so does a negative number.
  const pagina = Math.max(1, Number(c.req.query('page')) || 1);
  // With 21 records there are 3 pages, and page 3 takes the slice from 20 to 30, which holds one.
  // An empty list still counts as one page.
  const last_page = Math.max(1, Math.ceil(todos.length / POR_PAGINA));
  return c.json({ data: todos.slice((pagina - 1) * POR_PAGINA, pagina * POR_PAGINA), last_page });
}

/** What the platform tells its users, and what they tell it. */
export const rotasDasIdeias: Rotas = ({ app, armazem }) => {
  const ideias = () => armazem.listar(PLATAFORMA, 'ideias');

  app.post('/api/app/help', async (c) => {
    const { nome, contato, mensagem } = await c.req.json();
    if (!nome || !contato || !mensagem) throw new ErroDoServico(422, 'Preencha todos os campos.');
    enviarEmail(armazem, {
      para: armazem.lerAjuste<string>(PLATAFORMA, 'suporte_email') ?? 'suporte@demo.com.br',
      assunto: `Ajuda para ${nome}`,
      texto: `${contato}\n\n${mensagem}`,
    });
    return c.json({ ok: true });
  });

  app.get('/api/app/novidades', (c) => paginar(c, novidadesPublicadas(armazem), 'categoria'));

  app.get('/api/app/ideias', (c) =>
    paginar(
      c,
      ideias().filter(({ id_usuario }) => id_usuario === c.get('conta').id),
    ),
  );

  app.post('/api/app/ideias', async (c) => {
    const { id: id_usuario, empresa: id_empresa } = c.get('conta');
    const { tipo, titulo, descricao } = await c.req.json();
    if (!titulo || !descricao) throw new ErroDoServico(422, 'Informe o título e a descrição.');
    // The owner, the status and the time are set here, not taken from the request.
    const { id } = armazem.gravar(PLATAFORMA, 'ideias', {
      tipo,
      titulo,
      descricao,
      id_usuario,
      id_empresa,
      origem: 'app',
      status: 'recebida',
      created_at: armazem.agora(),
    });
    return c.json({ id });
  });

  app.get('/api/app/dev/ideias', (c) => {
    exigirOperador(c.get('conta'));
    return paginar(c, ideias(), 'status');
  });

  app.post('/api/app/dev/ideias/:id', async (c) => {
    exigirOperador(c.get('conta'));
    const { status, resposta } = await c.req.json();
    const ideia = armazem.ler(PLATAFORMA, 'ideias', Number(c.req.param('id')));
    if (!ideia) throw new ErroDoServico(404, 'Esta mensagem não existe.');
    // The old record is spread first, so that its author, text and date survive the answer.
    armazem.gravar(PLATAFORMA, 'ideias', { ...ideia, status, resposta });
    return c.json({ ok: true });
  });
};
