import { idAtual } from '@/core/sync/nomes/identidade';
import { salvarMeiosPadrao } from '@/features/editorDeOrcamento/padroes';
import { abrirFormulario as abrirConta } from '@/features/empresa/contas/regras';
import { abrirFormulario as abrirUsuario, NOVO_USUARIO } from '@/features/empresa/usuarios/regras';
import { definirAtivo, listarUsuarios, salvarUsuario } from '@/features/empresa/usuarios/usuarios';
import { gravarConfigLocal } from '@/negocio/operacao/configuracao';
import { type Cena, direta, fotografar, umDe } from './cena';

const umaConta = async ({ app, bd, a }: Cena) => umDe(await app.contas.dbListContas(bd), a);

export const empresa = {
  novaConta: direta((c) => c.app.contas.criarConta(abrirConta({ apelido: c.digitar(), padrao: c.a % 2 === 0 }))),
  editarConta: direta(async (c) => {
    const conta = await umaConta(c);
    if (!conta) return;
    await c.demorar();
    const campo = c.b % 2 ? 'chave_pix' : 'agencia';
    // A lost answer's copy may have become one with the account meanwhile: what the other row held is typed over too.
    const id = await idAtual(c.bd, 'contas_bancarias', conta.id);
    const agora = (await c.app.contas.dbListContas(c.bd)).find((outra) => outra.id === id);
    c.esquecer(conta[campo], agora?.[campo]);
    const aoAbrir = abrirConta(conta);
    await c.app.contas.editarConta(conta.id, { ...aoAbrir, [campo]: c.digitar() }, aoAbrir);
  }),
  escolherContaPadrao: direta(async (c) => {
    const conta = await umaConta(c);
    if (conta) await c.app.contas.definirPadrao(conta.id);
  }),
  excluirConta: direta(async (c) => {
    const conta = await umaConta(c);
    if (!conta) return;
    c.esquecer(conta.apelido, conta.chave_pix, conta.agencia);
    await c.app.contas.excluirConta(conta.id);
  }),
  verContas: direta((c) => c.app.contas.atualizarContas()),

  editarEmpresa: direta(async ({ app, b, esquecer, digitar }) => {
    const campo = b % 2 ? 'instagram' : 'slogan';
    esquecer((await app.empresa.comEdicoes({}))[campo]);
    await app.empresa.salvarEmpresa({ [campo]: digitar() });
  }),
  trocarImagemDaEmpresa: direta(async (c) => {
    const { enviarLogo, enviarAssinatura, gravarDesenho, removerAssinatura } = c.app.empresa;
    if (c.a % 3 === 0) await enviarLogo(await fotografar(c));
    else if (c.a % 3 === 1) await enviarAssinatura(await gravarDesenho('data:image/png;base64,AA=='));
    else await removerAssinatura();
  }),
  mudarMeiosDePagamento: ({ bd, digitar }: Cena) => salvarMeiosPadrao(bd, digitar()),
  configurarOperacao: ({ bd, a, b }: Cena) =>
    b % 2
      ? gravarConfigLocal(bd, 'rota_config', { km_por_litro: 5 + a })
      : gravarConfigLocal(bd, 'agenda_config', { modo_equipe: a % 2 ? 'independente' : 'sozinho' }),

  async novoUsuario(c: Cena) {
    const nome = c.digitar();
    await c.app.criarUsuario(c.bd, { ...NOVO_USUARIO, nome, email: `${nome.slice(1)}@a.br`, senha: 'Segredo1' }, 1);
  },
  async editarUsuario(c: Cena) {
    const usuario = umDe(await listarUsuarios(c.bd), c.a);
    if (!usuario) return;
    await c.demorar();
    if (c.b % 2 && usuario.nome?.startsWith('#')) return definirAtivo(c.bd, usuario.id, usuario.ativo ? 0 : 1);
    const campo = c.b % 4 ? 'telefone' : 'cargo';
    c.esquecer(usuario[campo]);
    const aoAbrir = abrirUsuario(usuario);
    await salvarUsuario(c.bd, usuario.id, { ...aoAbrir, [campo]: c.digitar() }, aoAbrir, false);
  },
};
