import { randomUUID } from 'node:crypto';
import {
  contasDaEmpresa,
  criarConta,
  encerrarSessoes,
  lerEmpresa,
  mudarSituacao,
  respostaDeEntrada,
} from '@service/base/contas';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { planilha } from '@service/base/paginaComSenha';
import { soDigitos } from '@/ui/textos/mascaras';
import { auditar, lerAuditoria } from './auditoria';
import { paginar, resumoDaEmpresa, todasAsEmpresas, usuariosDe } from './cadastros';

export const DOCUMENTOS = ['orcamentos', 'os', 'contratos', 'recibos'];

const COLUNAS = {
  id_empresa: 'ID',
  nome: 'Nome',
  razao_social: 'Razão social',
  cnpj: 'CNPJ',
  cidade: 'Cidade',
  estado: 'UF',
  status: 'Situação',
  total_usuarios: 'Usuários',
  created_at: 'Cadastro',
  ultimo_acesso: 'Último acesso',
};

export const rotasDasEmpresas: Rotas = ({ app, armazem }) => {
  const administradorDe = (empresa: number) =>
    usuariosDe(armazem, empresa).find(({ is_admin, status }) => is_admin && status === 'ativo');

  app.get('/api/app/dev/empresas', (c) =>
    paginar(c, todasAsEmpresas(armazem), ({ nome, razao_social, cnpj }) => [nome, razao_social, cnpj, soDigitos(cnpj)]),
  );
  app.get('/api/app/dev/empresas/exportar-csv', (c) => planilha(c, 'empresas.csv', COLUNAS, todasAsEmpresas(armazem)));

  app.get('/api/app/dev/empresas/:id', (c) => {
    const id = Number(c.req.param('id'));
    return c.json({
      empresa: resumoDaEmpresa(armazem, id),
      docs: Object.fromEntries(DOCUMENTOS.map((tabela) => [tabela, armazem.listar(id, tabela).length])),
      admin: administradorDe(id),
      ultimas_acoes: lerAuditoria(armazem)
        .filter(({ empresa_id }) => empresa_id === id)
        .slice(0, 5),
    });
  });

  for (const [acao, status, verbo] of [
    ['bloquear', 'bloqueada', 'Bloqueou'],
    ['desbloquear', 'ativa', 'Desbloqueou'],
  ] as const)
    app.post(`/api/app/dev/empresas/:id/${acao}`, (c) => {
      const { id_empresa, nome } = resumoDaEmpresa(armazem, Number(c.req.param('id')));
      if (id_empresa === c.get('conta').empresa)
        throw new ErroDoServico(422, 'Você não pode bloquear a própria empresa.');
      mudarSituacao(armazem, id_empresa, { status });
      if (status === 'bloqueada')
        for (const { id } of contasDaEmpresa(armazem, id_empresa)) encerrarSessoes(armazem, id);
      auditar(armazem, c.get('conta'), {
        acao,
        descricao: `${verbo} ${nome}`,
        entidade: 'empresa',
        empresa_id: id_empresa,
      });
      return c.json({ ok: true });
    });

  app.post('/api/app/dev/empresas/:id/simular-login', (c) => {
    const { id_empresa: empresa, nome } = resumoDaEmpresa(armazem, Number(c.req.param('id')));
    const usuario = armazem.ler(empresa, 'usuarios', administradorDe(empresa)?.id_usuario ?? 0);
    if (!usuario) throw new ErroDoServico(422, 'Esta empresa não tem um administrador ativo.');
    const { id, cargo = 'Administrador', avatar_url = null } = usuario;
    const conta = { id, empresa, usuario, email: String(usuario.email ?? `usuario-${id}@sem-email.invalid`) };
    // A session belongs to an account. One that has none gets one whose password nobody knows.
    if (!contasDaEmpresa(armazem, empresa).some((outra) => outra.id === id))
      criarConta(armazem, { ...conta, senha: randomUUID() });
    auditar(armazem, c.get('conta'), {
      acao: 'simular_login',
      descricao: `Simulou o login em ${nome}`,
      empresa_id: empresa,
    });
    const entrada = respostaDeEntrada(armazem, conta, { simulada: true });
    const empresa_logo = lerEmpresa(armazem, empresa).logo_url ?? null;
    return c.json({
      ...entrada,
      usuario: { ...entrada.usuario, cargo, avatar_url, empresa_logo, permissoes: ['administrador'] },
    });
  });
};
