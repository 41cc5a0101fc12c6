import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { soDigitos, telefoneLocal } from '@/ui/textos/mascaras';
import type { Armazem, Registro } from './armazem';

type Sessao = {
  /** An operator looks through this user's eyes: nothing counts as seen, read or delivered. */
  simulada?: boolean;
};

export type Conta = { id: number; empresa: number; email: string; usuario: Registro } & Sessao;

/** A code or link that was mailed: only its digest is kept, and it expires. */
export type Segredo = { resumo: string; vence: number; erros: number };

/** What the service knows of an account's access, besides its password. */
export type Acesso = {
  /** The e-mail was never confirmed: the next sign-in asks for the mailed code. */
  emailPendente?: boolean;
  primeiroLogin?: boolean;
  /** Ended by its user or by an administrator, until the next sign-in. */
  derrubado?: boolean;
  dispositivo?: string;
  ip?: string;
  vistoEm?: string;
  ultimoLogin?: string;
  codigo?: Segredo | undefined;
  link?: Segredo | undefined;
};

type Linha = { id: number; empresa: number; email: string; senha: string };

export const resumo = (texto: string) => createHash('sha256').update(texto).digest('hex');

function cifrarSenha(senha: string, sal = randomBytes(12).toString('hex')) {
  return `${sal}:${scryptSync(senha, sal, 32).toString('hex')}`;
}

export function senhaConfere(armazem: Armazem, conta: Conta, senha: string) {
  const linha = armazem.db.prepare<[number], Linha>('SELECT * FROM contas WHERE id = ?').get(conta.id);
  const [sal = ''] = linha?.senha.split(':') ?? [];
  return !!linha && timingSafeEqual(Buffer.from(cifrarSenha(senha, sal)), Buffer.from(linha.senha));
}

const SENHAS_COMUNS = ['Senha123', 'Mudar123', 'Brasil123', 'Teste123', 'Abc12345', 'Qwerty123'];

/** Why a new password is refused; an empty list accepts it. */
export function queixasDaSenha(senha: string): string[] {
  if (senha.length < 8) return ['A senha precisa ter pelo menos 8 caracteres.'];
  if (!/\p{L}/u.test(senha) || !/\d/.test(senha)) return ['A senha precisa misturar letras e números.'];
  return SENHAS_COMUNS.includes(senha) ? ['Esta senha é muito usada e fácil de descobrir. Escolha outra.'] : [];
}

/** Whoever was signed in with the old password has to sign in again. */
export function trocarSenha(armazem: Armazem, id: number, senha: string) {
  armazem.db.prepare('UPDATE contas SET senha = ? WHERE id = ?').run(cifrarSenha(senha), id);
  encerrarSessoes(armazem, id);
}

export function criarConta(armazem: Armazem, conta: { id: number; empresa: number; email: string; senha: string }) {
  armazem.db
    .prepare('INSERT INTO contas (id, empresa, email, senha) VALUES (?, ?, ?, ?)')
    .run(conta.id, conta.empresa, conta.email, cifrarSenha(conta.senha));
}

/** Whoever works on service orders has one record as a professional: by it he is booked and joins an order's team. */
export function registrarProfissional(armazem: Armazem, empresa: number, { id, nome, telefone }: Registro) {
  if (armazem.listar(empresa, 'tecnicos').some(({ usuario_id }) => usuario_id === id)) return;
  armazem.gravar(empresa, 'tecnicos', { nome, telefone, usuario_id: id, usuario_nome: nome, ativo: 1 });
}

/** A number that no company has had: one without accounts still has its records. */
function numeroDeEmpresa(armazem: Armazem): number {
  const usado = armazem.db.prepare<[number]>('SELECT 1 FROM registros WHERE empresa = ? LIMIT 1');
  for (;;) {
    const numero = armazem.proximo('empresas');
    if (!usado.get(numero)) return numero;
  }
}

/** How a company stands with the platform. */
type Situacao = { status: 'ativa' | 'pendente' | 'bloqueada'; created_at?: string };

export const lerSituacao = (armazem: Armazem, empresa: number): Situacao =>
  armazem.lembrar<Situacao>(empresa, 'situacao') ?? { status: 'ativa' };

export const mudarSituacao = (armazem: Armazem, empresa: number, mudancas: Partial<Situacao>) =>
  armazem.anotar(empresa, 'situacao', { ...lerSituacao(armazem, empresa), ...mudancas });

/** A new company with its owner, who may do everything. */
export function criarEmpresa(
  armazem: Armazem,
  dono: { nome: string; email: string; senha: string; telefone?: string; cargo?: string },
  empresa: Record<string, unknown>,
  acesso: Acesso,
): Conta {
  return armazem.transacao(() => {
    const numero = numeroDeEmpresa(armazem);
    const { senha, ...pessoa } = dono;
    const usuario = armazem.gravar(numero, 'usuarios', {
      ...pessoa,
      papel: 'administrador',
      is_admin: true,
      proprietario: true,
      permissoes: [],
      ativo: true,
      empresa_id: numero,
    });
    const conta = { id: usuario.id, empresa: numero, email: dono.email, usuario };
    armazem.gravarAjuste(numero, 'empresa', { id: numero, email: dono.email, ...empresa });
    mudarSituacao(armazem, numero, { created_at: armazem.agora() });
    criarConta(armazem, { ...conta, senha });
    mudarAcesso(armazem, usuario.id, acesso);
    registrarProfissional(armazem, numero, usuario);
    return conta;
  });
}

export function lerAcesso(armazem: Armazem, id: number): Acesso {
  const linha = armazem.db.prepare<[number], { dados: string }>('SELECT dados FROM contas WHERE id = ?').get(id);
  return JSON.parse(linha?.dados ?? '{}');
}

export function mudarAcesso(armazem: Armazem, id: number, mudancas: Acesso) {
  const dados = JSON.stringify({ ...lerAcesso(armazem, id), ...mudancas });
  armazem.db.prepare('UPDATE contas SET dados = ? WHERE id = ?').run(dados, id);
}

const comUsuario = (armazem: Armazem, linha: Omit<Linha, 'senha'> | undefined): Conta | undefined => {
  const usuario = linha && armazem.ler(linha.empresa, 'usuarios', linha.id);
  return usuario && { id: linha.id, empresa: linha.empresa, email: linha.email, usuario };
};

export const contasDaEmpresa = (armazem: Armazem, empresa: number) =>
  armazem.db
    .prepare<[number], Linha>('SELECT * FROM contas WHERE empresa = ? ORDER BY id')
    .all(empresa)
    .flatMap((linha) => comUsuario(armazem, linha) ?? []);

export const contaPorEmail = (armazem: Armazem, email: string) =>
  comUsuario(armazem, armazem.db.prepare<[string], Linha>('SELECT * FROM contas WHERE email = ?').get(email.trim()));

/** Finds an account by e-mail, or by a telephone or document: a company's document leads to its owner. */
export function acharConta(armazem: Armazem, identificador: string): Conta | undefined {
  const numero = soDigitos(identificador);
  const telefone = telefoneLocal(identificador);
  if (identificador.includes('@') || numero.length < 10) return contaPorEmail(armazem, identificador);
  const linhas = armazem.db.prepare<[], Linha>('SELECT * FROM contas ORDER BY id').all();
  return linhas
    .flatMap((linha) => comUsuario(armazem, linha) ?? [])
    .find(({ empresa, usuario }) => {
      const { cnpj, documento } = usuario.proprietario ? lerEmpresa(armazem, empresa) : {};
      return (
        telefoneLocal(String(usuario.telefone ?? '')) === telefone ||
        [cnpj, documento].some((valor) => soDigitos(String(valor ?? '')) === numero)
      );
    });
}

export const lerEmpresa = (armazem: Armazem, empresa: number) =>
  armazem.lerAjuste<Record<string, unknown>>(empresa, 'empresa') ?? {};

function abrirSessao(armazem: Armazem, usuario: number, sessao: Sessao) {
  const token = randomBytes(24).toString('base64url');
  armazem.db
    .prepare('INSERT INTO sessoes VALUES (?, ?, ?, ?)')
    .run(resumo(token), usuario, armazem.agora(), JSON.stringify(sessao));
  return token;
}

export const encerrarSessao = (armazem: Armazem, token: string) =>
  void armazem.db.prepare('DELETE FROM sessoes WHERE token = ?').run(resumo(token));

export const encerrarSessoes = (armazem: Armazem, usuario: number) =>
  void armazem.db.prepare('DELETE FROM sessoes WHERE usuario = ?').run(usuario);

/** The account behind a token; an inactive user's token is worth nothing. */
export function contaDoToken(armazem: Armazem, token: string): Conta | undefined {
  const linha = armazem.db
    .prepare<[string], Linha & { sessao: string }>(
      'SELECT c.*, s.dados AS sessao FROM sessoes s JOIN contas c ON c.id = s.usuario WHERE s.token = ?',
    )
    .get(resumo(token));
  const conta = comUsuario(armazem, linha);
  return conta?.usuario.ativo ? { ...conta, ...(JSON.parse(linha?.sessao ?? '{}') as Sessao) } : undefined;
}

export function respostaDeEntrada(armazem: Armazem, conta: Conta, sessao: Sessao = {}) {
  const { nome, papel = null, acesso_plataforma = null } = conta.usuario;
  return {
    ok: true,
    token: abrirSessao(armazem, conta.id, sessao),
    usuario: { id: conta.id, nome, email: conta.email, papel, acesso_plataforma },
    empresa: { id: conta.empresa, nome: lerEmpresa(armazem, conta.empresa).nome ?? '' },
    primeiro_login: lerAcesso(armazem, conta.id).primeiroLogin === true,
  };
}
