import { contaPorEmail, criarEmpresa, lerAcesso, mudarAcesso, queixasDaSenha } from '@service/base/contas';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { enderecoDe } from '@service/features/empresa/rotas';
import { html } from 'hono/html';
import { soDigitos, validateCNPJ, validateCPF } from '@/ui/textos/mascaras';
import { entrar } from './acessos';
import { contaDoLink, enviarCodigo, enviarLink, linkVencido } from './confirmacao';

const JA_TEM_CADASTRO = 'Este e-mail já tem cadastro. Entre com a sua senha ou recupere o acesso.';

const queixa = (ha: boolean, mensagem: string) => (ha ? [mensagem] : []);
const queixasDoNome = (nome: string) => queixa(nome.length < 2, 'Informe seu nome.');
const queixasDoEmail = (email: string) =>
  queixa(!/^[^\s@]+@[^\s@][^\s@.]*\.[^\s@]{2,}$/.test(email), 'Este e-mail não existe. Confira o endereço.');

const soComQueixa = (campos: Record<string, string[]>) =>
  Object.fromEntries(Object.entries(campos).filter(([, mensagens]) => mensagens.length > 0));

/** What a form tells of a company, and whether its document exists. */
export function lerFormularioDaEmpresa({
  tipo_pessoa,
  razao_social = '',
  nome_fantasia = '',
  ...form
}: Record<string, string | null | undefined>) {
  const pj = tipo_pessoa === 'pj';
  const documento = soDigitos(form.documento);
  const endereco = {
    endereco_rua: form.logradouro,
    endereco_numero: form.numero,
    // Only one of the forms asks for these.
    ...(form.bairro && { endereco_bairro: form.bairro }),
    ...(form.cep && { cep: form.cep }),
    endereco_cidade: form.cidade,
    endereco_uf: form.estado,
  };
  return {
    rotulo: pj ? 'CNPJ' : 'CPF',
    valido: pj ? validateCNPJ(documento) : validateCPF(documento),
    empresa: {
      nome: nome_fantasia || razao_social,
      tipo_pessoa,
      documento,
      cnpj: pj ? documento : '',
      razao_social,
      nome_fantasia,
      ...endereco,
      endereco: enderecoDe(endereco),
    },
  };
}

/** New accounts. */
export const rotasDeCadastro: Rotas = ({ app, armazem, site }) => {
  app.post('/api/cadastro-evento', async (c) => {
    const { evento, etapa, plataforma, sessao } = await c.req.json();
    armazem.gravar(0, 'cadastro_eventos', { evento, etapa, plataforma, sessao });
    return c.json({ ok: true });
  });

  app.post('/api/cadastro-rapido', async (c) => {
    const { nome = '', email = '', senha = '' }: Record<string, string> = await c.req.json();
    const campos = soComQueixa({
      nome: queixasDoNome(nome),
      email: queixasDoEmail(email),
      senha: queixasDaSenha(senha),
    });
    if (Object.keys(campos).length > 0) throw new ErroDoServico(422, 'Confira os campos.', { campos });
    if (contaPorEmail(armazem, email)) throw new ErroDoServico(409, JA_TEM_CADASTRO);
    const conta = criarEmpresa(armazem, { nome, email, senha }, { nome }, { emailPendente: true, primeiroLogin: true });
    enviarCodigo(armazem, conta);
    // The platform may want the code before the first session, instead of letting people in at once.
    return armazem.lerAjuste(0, 'cadastro_exige_codigo')
      ? c.json({ ok: true, message: `Enviamos um código para ${email}. Digite-o para entrar.` })
      : c.json(entrar(armazem, c, conta));
  });

  app.post('/api/register', async (c) => {
    const corpo: Record<string, string | undefined> = await c.req.json();
    const { admin_nome = '', senha = '' } = corpo;
    const email = corpo.admin_email?.trim() ?? '';
    const { rotulo, valido, empresa } = lerFormularioDaEmpresa(corpo);
    const errors = soComQueixa({
      documento: queixa(!valido, `${rotulo} inválido. Confira os números.`),
      admin_nome: queixasDoNome(admin_nome),
      admin_email: [...queixasDoEmail(email), ...queixa(!!contaPorEmail(armazem, email), JA_TEM_CADASTRO)],
      senha: [...queixasDaSenha(senha), ...queixa(senha !== corpo.senha_confirmation, 'As senhas não conferem.')],
    });
    if (Object.keys(errors).length > 0) throw new ErroDoServico(422, 'Confira os dados.', { errors });
    const conta = criarEmpresa(
      armazem,
      { nome: admin_nome, email, senha, telefone: corpo.admin_telefone, cargo: corpo.admin_cargo },
      empresa,
      { emailPendente: true, primeiroLogin: true },
    );
    enviarLink(armazem, conta, '/confirmar-email', site);
    return c.json({ ok: true, email_sent: true });
  });

  app.post('/api/resend-verification', async (c) => {
    const conta = contaPorEmail(armazem, String((await c.req.json()).email));
    if (!conta) throw new ErroDoServico(404, 'Não encontramos um cadastro com este e-mail.');
    if (!lerAcesso(armazem, conta.id).emailPendente)
      return c.json({ ok: true, message: 'Este e-mail já foi confirmado. Você já pode entrar.' });
    enviarLink(armazem, conta, '/confirmar-email', site);
    return c.json({ ok: true });
  });

  app.get('/confirmar-email', (c) => {
    const conta = contaDoLink(armazem, '/confirmar-email', c.req.query());
    if (!conta) return c.html(linkVencido);
    mudarAcesso(armazem, conta.id, { link: undefined, emailPendente: false });
    return c.html(pagina('E-mail confirmado', html`<p>Volte ao aplicativo e entre com seu e-mail e sua senha.</p>`));
  });
};
