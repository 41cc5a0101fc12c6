import { guardarArquivo } from '@service/base/arquivos';
import {
  contasDaEmpresa,
  encerrarSessoes,
  lerAcesso,
  lerEmpresa,
  mudarAcesso,
  queixasDaSenha,
  senhaConfere,
  trocarSenha,
} from '@service/base/contas';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { lerFormularioDaEmpresa } from '@service/features/login/cadastro';
import { confirmarCodigo, enviarCodigo } from '@service/features/login/confirmacao';

/** The signed-in user's own account. */
export const rotasDoPerfil: Rotas = ({ app, armazem }) => {
  app.get('/api/app/perfil', (c) => {
    const { email, usuario } = c.get('conta');
    const { nome, telefone = '', cargo = '', avatar_url = null } = usuario;
    return c.json({ ok: true, data: { nome, email, telefone, cargo, foto_url: avatar_url } });
  });

  app.put('/api/app/perfil', async (c) => {
    const { empresa, usuario } = c.get('conta');
    const { nome, telefone, cargo } = await c.req.json();
    if (!nome) throw new ErroDoServico(422, 'Informe o nome.');
    armazem.gravar(empresa, 'usuarios', { ...usuario, nome, telefone, cargo });
    return c.json({ ok: true, nome });
  });

  app.post('/api/app/perfil-social/foto', async (c) => {
    const { empresa, usuario } = c.get('conta');
    const caminho = await guardarArquivo(armazem, empresa, 'avatares', (await c.req.parseBody()).foto);
    armazem.gravar(empresa, 'usuarios', { ...usuario, avatar_url: `/storage/${caminho}` });
    return c.json({ ok: true, foto_url: `/storage/${caminho}` });
  });

  // A wrong password is no 401: that would end the session of somebody who mistyped.
  app.put('/api/app/perfil/senha', async (c) => {
    const conta = c.get('conta');
    const { senha_atual, nova_senha } = await c.req.json();
    if (!senhaConfere(armazem, conta, String(senha_atual))) throw new ErroDoServico(422, 'Senha atual incorreta.');
    const [queixa] = queixasDaSenha(String(nova_senha));
    if (queixa) throw new ErroDoServico(422, queixa);
    trocarSenha(armazem, conta.id, nova_senha);
    return c.json({ ok: true, reauth_required: true });
  });

  app.get('/api/app/conta/confirmacao-email', (c) => {
    const { id, email } = c.get('conta');
    const pendente = lerAcesso(armazem, id).emailPendente === true;
    return c.json({
      ok: true,
      confirmado: !pendente,
      mostrar_faixa: pendente,
      titulo: 'Confirme seu e-mail',
      texto: `Enviamos um código de 6 números para ${email}. Sem a confirmação, você não consegue entrar de novo.`,
      botao: 'Digitar o código',
      botao_reenviar: 'Reenviar código',
    });
  });

  app.post('/api/app/conta/verificar-codigo', async (c) => {
    confirmarCodigo(armazem, c.get('conta'), (await c.req.json()).codigo);
    return c.json({ ok: true });
  });

  app.post('/api/app/conta/reenviar-codigo', (c) => {
    enviarCodigo(armazem, c.get('conta'));
    return c.json({ ok: true, message: `Enviamos um código novo para ${c.get('conta').email}.` });
  });

  app.get('/api/app/conta/perfil-estado', (c) => {
    const { empresa, usuario } = c.get('conta');
    const { nome, razao_social, documento, cnpj } = lerEmpresa(armazem, empresa);
    return c.json({
      ok: true,
      nome: razao_social || nome,
      mostrar_aviso: usuario.is_admin === true && !documento && !cnpj,
      titulo: 'Complete os dados da empresa',
      texto: 'Eles aparecem nos seus orçamentos e recibos. Leva um minuto.',
      botao: 'Completar agora',
    });
  });

  app.post('/api/app/conta/completar-perfil', async (c) => {
    const { empresa, usuario } = c.get('conta');
    const { rotulo, valido, empresa: dados } = lerFormularioDaEmpresa(await c.req.json());
    if (!usuario.is_admin) throw new ErroDoServico(403, 'Só um administrador altera os dados da empresa.');
    if (!valido)
      throw new ErroDoServico(422, 'Confira os dados.', {
        campos: { documento: [`Este ${rotulo} não existe na Receita Federal.`] },
      });
    armazem.gravarAjuste(empresa, 'empresa', { ...lerEmpresa(armazem, empresa), ...dados });
    return c.json({ ok: true });
  });

  app.get('/api/app/seguranca', (c) => {
    const eu = c.get('conta');
    const acessos = armazem.listar(eu.empresa, 'acessos').reverse().slice(0, 50);
    return c.json({
      ok: true,
      sou_admin: eu.usuario.is_admin === true,
      dispositivos: contasDaEmpresa(armazem, eu.empresa)
        .filter(({ usuario }) => usuario.ativo)
        .map(({ id, usuario }) => {
          const { dispositivo = '', ip = '', vistoEm, ultimoLogin, derrubado = false } = lerAcesso(armazem, id);
          return {
            id_usuario: id,
            nome: usuario.nome,
            sou_eu: id === eu.id,
            aparelho: dispositivo,
            app_version: null,
            ip,
            visto_em: vistoEm ?? null,
            ultimo_login: ultimoLogin ?? null,
            derrubado,
          };
        }),
      alertas: {
        falhas: acessos.filter(({ sucesso }) => !sucesso).length,
        ips: new Set(acessos.map(({ ip }) => ip)).size,
      },
      acessos: acessos.map(({ id, ...acesso }) => ({ ...acesso, id_acesso: id })),
    });
  });

  app.post('/api/app/seguranca/encerrar/:usuario', (c) => {
    const eu = c.get('conta');
    const conta = contasDaEmpresa(armazem, eu.empresa).find(({ id }) => id === Number(c.req.param('usuario')));
    if (!conta) throw new ErroDoServico(404, 'Este usuário não existe mais.');
    if (conta.id !== eu.id && !eu.usuario.is_admin)
      throw new ErroDoServico(403, 'Só um administrador encerra o acesso de outra pessoa.');
    encerrarSessoes(armazem, conta.id);
    mudarAcesso(armazem, conta.id, { derrubado: true });
    return c.json({ ok: true });
  });
};
