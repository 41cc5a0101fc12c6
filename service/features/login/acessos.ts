import { getConnInfo } from '@hono/node-server/conninfo';
import type { Armazem } from '@service/base/armazem';
import {
  acharConta,
  type Conta,
  contaPorEmail,
  encerrarSessao,
  lerAcesso,
  lerSituacao,
  mudarAcesso,
  queixasDaSenha,
  respostaDeEntrada,
  senhaConfere,
  trocarSenha,
} from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import type { Context } from 'hono';
import { html } from 'hono/html';
import { confirmarCodigo, contaDoLink, enviarCodigo, enviarLink, linkVencido } from './confirmacao';

const MINUTO = 60_000;
const haMinutos = (minutos: number) => new Date(Date.now() - minutos * MINUTO).toISOString();

function aparelhoDe(agente = '') {
  if (/okhttp/i.test(agente)) return 'Aplicativo Android';
  const navegador = /Edg|Firefox|Chrome|Safari/.exec(agente)?.[0].replace('Edg', 'Edge');
  const sistema = /Android|iPhone|Windows|Mac OS|Linux/.exec(agente)?.[0];
  return navegador && sistema ? `${navegador} no ${sistema}` : '';
}

const origemDe = (c: Context) => ({
  dispositivo: aparelhoDe(c.req.header('user-agent')),
  ip: getConnInfo(c).remote.address ?? '',
});

type Motivo = 'senha' | 'nao_verificado' | 'inativo' | 'bloqueio';

/** Adds to the history that the security screen shows; no reason means that the person got in. */
function anotar(armazem: Armazem, c: Context, { id, empresa, email, usuario }: Conta, motivo: Motivo | null) {
  armazem.gravar(empresa, 'acessos', {
    ...origemDe(c),
    usuario_id: id,
    usuario_nome: usuario.nome,
    email,
    sucesso: motivo === null,
    motivo,
    origem: 'app',
    created_at: armazem.agora(),
  });
}

/** Five wrong passwords, or as many as the operators set, in ten minutes close an account for as long. */
function bloqueada(armazem: Armazem, { id, empresa }: Conta) {
  const recentes = armazem.listar(empresa, 'acessos', haMinutos(10)).filter(({ usuario_id }) => usuario_id === id);
  const falhas = recentes.slice(recentes.findLastIndex(({ sucesso }) => sucesso) + 1);
  const limite = armazem.lerAjuste<number | null>(PLATAFORMA, 'tentativas_de_senha');
  return limite !== null && falhas.filter(({ motivo }) => motivo === 'senha').length >= (limite ?? 5);
}

/** Opens a session for somebody who has proved who they are. */
export function entrar(armazem: Armazem, c: Context, conta: Conta) {
  if (!conta.usuario.ativo) {
    anotar(armazem, c, conta, 'inativo');
    throw new ErroDoServico(403, 'Este acesso foi desativado pela empresa.');
  }
  if (lerSituacao(armazem, conta.empresa).status === 'bloqueada')
    throw new ErroDoServico(403, 'O acesso desta empresa está bloqueado. Fale com o suporte.');
  if (armazem.lerAjuste(PLATAFORMA, 'modo_manutencao') && !conta.usuario.acesso_plataforma)
    throw new ErroDoServico(
      403,
      armazem.lerAjuste<string>(PLATAFORMA, 'manutencao_mensagem') ?? 'Estamos em manutenção. Volte em instantes.',
    );
  anotar(armazem, c, conta, null);
  const resposta = respostaDeEntrada(armazem, conta);
  mudarAcesso(armazem, conta.id, { derrubado: false, ultimoLogin: armazem.agora() });
  return resposta;
}

/** Passwords, codes, recovery: how a person with an account gets in. */
export const rotasDeAcessos: Rotas = ({ app, armazem, site }) => {
  app.use('/api/app/*', async (c, seguir) => {
    const conta = c.get('conta');
    if (conta && !conta.simulada) {
      const { vistoEm = '', primeiroLogin } = lerAcesso(armazem, conta.id);
      // Keeps "last seen" for the security screen, at most once a minute.
      if (vistoEm < haMinutos(1)) mudarAcesso(armazem, conta.id, { ...origemDe(c), vistoEm: armazem.agora() });
      // The answer to a sign-in may be lost on its way: somebody has entered once he uses his session.
      if (primeiroLogin) mudarAcesso(armazem, conta.id, { primeiroLogin: false });
    }
    await seguir();
  });

  app.post('/api/app/login', async (c) => {
    const { login, senha } = await c.req.json();
    const conta = acharConta(armazem, String(login));
    if (conta && bloqueada(armazem, conta)) {
      anotar(armazem, c, conta, 'bloqueio');
      throw new ErroDoServico(429, 'Muitas tentativas com a senha errada. Aguarde 10 minutos ou recupere a senha.');
    }
    if (!conta || !senhaConfere(armazem, conta, String(senha))) {
      if (conta) anotar(armazem, c, conta, 'senha');
      throw new ErroDoServico(401, 'E-mail ou senha incorretos.');
    }
    if (lerAcesso(armazem, conta.id).emailPendente) {
      anotar(armazem, c, conta, 'nao_verificado');
      enviarCodigo(armazem, conta);
      throw new ErroDoServico(403, 'Confirme seu e-mail para entrar.', { precisa_codigo: true, email: conta.email });
    }
    return c.json(entrar(armazem, c, conta));
  });

  app.post('/api/app/logout', (c) => {
    encerrarSessao(armazem, c.get('token'));
    return c.json({ ok: true });
  });

  app.post('/api/confirmar-email-publico', async (c) => {
    const { email, codigo } = await c.req.json();
    confirmarCodigo(armazem, contaPorEmail(armazem, String(email)), codigo);
    return c.json({ ok: true });
  });

  app.post('/api/reenviar-codigo-publico', async (c) => {
    const conta = contaPorEmail(armazem, String((await c.req.json()).email));
    if (!conta) throw new ErroDoServico(404, 'Não encontramos um cadastro com este e-mail.');
    enviarCodigo(armazem, conta);
    return c.json({ ok: true, message: `Enviamos um código novo para ${conta.email}.` });
  });

  app.post('/api/app/password/send', async (c) => {
    const conta = acharConta(armazem, String((await c.req.json()).login));
    if (!conta) throw new ErroDoServico(404, 'Não encontramos uma conta com esses dados.');
    enviarLink(armazem, conta, '/redefinir-senha', site);
    return c.json({ ok: true });
  });

  const formulario = (queixa = '') =>
    pagina(
      'Nova senha',
      html`<form method="post">
        <p class="erro" role="alert">${queixa}</p>
        <input name="senha" type="password" autocomplete="new-password" aria-label="Nova senha" required />
        <button class="principal">Salvar nova senha</button>
      </form>`,
    );
  app.on(['GET', 'POST'], '/redefinir-senha', async (c) => {
    const conta = contaDoLink(armazem, '/redefinir-senha', c.req.query());
    if (!conta) return c.html(linkVencido);
    if (c.req.method === 'GET') return c.html(formulario());
    const senha = String((await c.req.parseBody()).senha);
    const [queixa] = queixasDaSenha(senha);
    if (queixa) return c.html(formulario(queixa));
    trocarSenha(armazem, conta.id, senha);
    // Whoever reads the mails of an address has proved that it is theirs.
    mudarAcesso(armazem, conta.id, { link: undefined, emailPendente: false });
    return c.html(pagina('Senha alterada', html`<p>Volte ao aplicativo e entre com a nova senha.</p>`));
  });
};
