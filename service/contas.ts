import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Armazem, Registro } from './armazem';
import { ErroDoServico, type Rotas } from './rotas';

export type Conta = { id: number; empresa: number; email: string; usuario: Registro };

const resumo = (token: string) => createHash('sha256').update(token).digest('hex');

export function cifrarSenha(senha: string, sal = randomBytes(12).toString('hex')) {
  return `${sal}:${scryptSync(senha, sal, 32).toString('hex')}`;
}

export function senhaConfere(senha: string, cifrada: string) {
  const [sal = ''] = cifrada.split(':');
  return timingSafeEqual(Buffer.from(cifrarSenha(senha, sal)), Buffer.from(cifrada));
}

export function criarConta(armazem: Armazem, conta: { id: number; empresa: number; email: string; senha: string }) {
  armazem.db
    .prepare('INSERT INTO contas (id, empresa, email, senha) VALUES (?, ?, ?, ?)')
    .run(conta.id, conta.empresa, conta.email, cifrarSenha(conta.senha));
}

export function abrirSessao(armazem: Armazem, usuario: number) {
  const token = randomBytes(24).toString('base64url');
  armazem.db.prepare('INSERT INTO sessoes VALUES (?, ?, ?, ?)').run(resumo(token), usuario, armazem.agora(), '{}');
  return token;
}

/** The account behind a token; an inactive user's token is worth nothing. */
export function contaDoToken(armazem: Armazem, token: string): Conta | undefined {
  const conta = armazem.db
    .prepare<[string], { id: number; empresa: number; email: string }>(
      'SELECT c.id, c.empresa, c.email FROM sessoes s JOIN contas c ON c.id = s.usuario WHERE s.token = ?',
    )
    .get(resumo(token));
  const usuario = conta && armazem.ler(conta.empresa, 'usuarios', conta.id);
  return conta && usuario?.ativo ? { ...conta, usuario } : undefined;
}

export function respostaDeEntrada(armazem: Armazem, conta: Conta) {
  const empresa = armazem.lerAjuste<Record<string, unknown>>(conta.empresa, 'empresa');
  const { id, nome, papel = null, acesso_plataforma = null } = conta.usuario;
  return {
    ok: true,
    token: abrirSessao(armazem, conta.id),
    usuario: { id, nome, email: conta.email, papel, acesso_plataforma },
    empresa: { id: conta.empresa, nome: empresa?.nome ?? '' },
    primeiro_login: false,
  };
}

export const rotasDeContas: Rotas = ({ app, armazem }) => {
  app.post('/api/app/login', async (c) => {
    const { login, senha } = await c.req.json();
    const linha = armazem.db
      .prepare<[string], { id: number; empresa: number; email: string; senha: string }>(
        'SELECT id, empresa, email, senha FROM contas WHERE email = ?',
      )
      .get(String(login ?? '').trim());
    if (!linha || !senhaConfere(String(senha ?? ''), linha.senha))
      throw new ErroDoServico(401, 'E-mail ou senha incorretos.');
    const usuario = armazem.ler(linha.empresa, 'usuarios', linha.id);
    if (!usuario?.ativo) throw new ErroDoServico(403, 'Este acesso foi desativado pela empresa.');
    return c.json(respostaDeEntrada(armazem, { ...linha, usuario }));
  });

  app.post('/api/app/logout', (c) => {
    armazem.db.prepare('DELETE FROM sessoes WHERE token = ?').run(resumo(c.get('token')));
    return c.json({ ok: true });
  });
};
