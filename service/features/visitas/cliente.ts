import { createHash, randomBytes } from 'node:crypto';
import { lerEmpresa } from '@service/base/contas';
import { enviarEmail, PLATAFORMA } from '@service/base/correio';
import { escopoDe, exigir, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';
import { rotuloDe } from '@/negocio/ordens/regras';
import { SITUACOES_DA_OS } from '@/registros/status/ordens';
import {
  type Atendimento,
  atendimentoDe,
  conferir,
  gerencia,
  INTERACOES,
  lerChave,
  lerMensagem,
  PREPARACAO,
  registrarInteracao,
  umaVezNaOs,
} from './interacoes';

// What reaches the client: messages by e-mail, and the page that an invitation opens.

const resumir = (texto: string) => createHash('sha256').update(texto).digest('hex');

export function destinatarioDe({ armazem, empresa, os }: Atendimento) {
  const destinatario = String(armazem.ler(empresa, 'clientes', Number(os.cliente_id))?.email || os.cliente_email || '');
  return {
    destinatario,
    assunto: `Sobre o seu atendimento ${os.numero}`,
    disponivel: destinatario !== '',
    destinatario_hash: resumir(destinatario),
  };
}

const VALIDADE_MS = 7 * 86_400_000;

type Convite = { empresa: number; cliente: number; expira: number };

/** A client has one invitation at a time; an empty key revokes it. */
function trocarConvite({ armazem, conta, empresa, os }: Atendimento, chave: string) {
  exigir(gerencia(conta) && pode(conta, 'clientes') && escopoDe(conta, 'os') === 'all');
  conferir(os.cliente_id, 'Vincule um cliente à OS antes de convidar.');
  const convite: Convite = { empresa, cliente: Number(os.cliente_id), expira: Date.now() + VALIDADE_MS };
  armazem.anotar(empresa, `convite_do_cliente:${convite.cliente}`, chave && resumir(chave));
  if (chave) armazem.anotar(PLATAFORMA, `convite_de_cliente:${resumir(chave)}`, convite);
}

export const rotasDoCliente: Rotas = ({ app, armazem }) => {
  app.post(`${PREPARACAO}/comunicacao`, async (c) => {
    const corpo = await c.req.json();
    // Tells the phone that a refusal came before anything was sent.
    c.header('x-os-envio-iniciado', '0');
    c.header('access-control-expose-headers', 'x-os-envio-iniciado');
    const atendimento = atendimentoDe(armazem, c);
    exigir(gerencia(atendimento.conta));
    const client_uuid = lerChave(corpo.client_uuid);
    const { status } = umaVezNaOs(atendimento, client_uuid, () => {
      const mensagem = lerMensagem(corpo.mensagem);
      const { destinatario, assunto, disponivel, destinatario_hash } = destinatarioDe(atendimento);
      conferir(
        disponivel && destinatario_hash === corpo.destinatario_hash,
        'O destinatário mudou. Consulte-o de novo.',
      );
      enviarEmail(armazem, { para: destinatario, assunto, texto: mensagem });
      const dados = { destinatario, pedido: { mensagem } };
      return registrarInteracao(atendimento, 'comunicacao', dados, { client_uuid, status: 'aceita_transporte' });
    });
    c.header('x-os-envio-iniciado', '1');
    return c.json({ ok: true, status });
  });

  app.post(`${PREPARACAO}/convite`, (c) => {
    const chave = randomBytes(24).toString('hex');
    trocarConvite(atendimentoDe(armazem, c), chave);
    return c.json({ ok: true, url: new URL(`/area-do-cliente/${chave}`, c.req.url).href });
  });

  app.post(`${PREPARACAO}/revogar`, (c) => {
    trocarConvite(atendimentoDe(armazem, c), '');
    return c.json({ ok: true });
  });

  app.get('/area-do-cliente/:chave', (c) => {
    const resumo = resumir(c.req.param('chave'));
    const convite = armazem.lembrar<Convite>(PLATAFORMA, `convite_de_cliente:${resumo}`);
    const vigente = convite && armazem.lembrar(convite.empresa, `convite_do_cliente:${convite.cliente}`) === resumo;
    if (!vigente || convite.expira < Date.now())
      return c.html(pagina('Convite indisponível', html`<p>Peça um novo convite à empresa.</p>`), 404);
    const publicados = armazem.listar(convite.empresa, INTERACOES).filter(({ tipo }) => tipo === 'entrega_publica');
    const atendimentos = armazem
      .listar(convite.empresa, 'os')
      .filter(({ cliente_id }) => cliente_id === convite.cliente)
      .map((os) => {
        const resumos = publicados.filter(({ id_os }) => id_os === os.id);
        return html`<h2>${os.titulo ?? os.numero}</h2>
          <p>${os.numero} · ${rotuloDe(SITUACOES_DA_OS, String(os.status))}</p>
          ${resumos.map(({ dados_json }) => html`<p>${JSON.parse(String(dados_json)).mensagem}</p>`)}`;
      });
    return c.html(pagina('Seus atendimentos', html`${atendimentos}`, lerEmpresa(armazem, convite.empresa)));
  });
};
