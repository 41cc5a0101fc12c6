import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { auditar, lerAuditoria } from './auditoria';

/** Each of them is a setting that this service obeys: key, type, the setting's own name, what it does. */
const CONFIGS = [
  ['modo_manutencao', 'boolean', 'modo_manutencao', 'Só os operadores conseguem entrar.'],
  ['manutencao_mensagem', 'string', 'manutencao_mensagem', 'O que lê quem tenta entrar durante a manutenção.'],
  ['feature_brovelabook', 'boolean', 'brovelabook_liberado', 'Libera a rede de profissionais para todos.'],
  [
    'feature_codigo_no_cadastro',
    'boolean',
    'cadastro_exige_codigo',
    'Pede o código do e-mail antes do primeiro acesso.',
  ],
  ['limite_tentativas_de_senha', 'integer', 'tentativas_de_senha', 'Senhas erradas até a conta esperar 10 minutos.'],
  ['suporte_email', 'string', 'suporte_email', 'Quem recebe os pedidos de ajuda.'],
].map(([chave = '', tipo, ajuste = '', descricao]) => ({ chave, tipo, ajuste, descricao }));

export const rotasDaConfig: Rotas = ({ app, armazem }) => {
  const todas = () =>
    CONFIGS.map((config) => ({
      ...config,
      valor: armazem.lerAjuste<string | number | boolean | null>(PLATAFORMA, config.ajuste)?.toString() ?? null,
    }));
  function ler(chave: unknown) {
    const config = todas().find((outra) => outra.chave === chave);
    if (!config) throw new ErroDoServico(404, 'Esta configuração não existe.');
    return config;
  }

  app.get('/api/app/dev/config', (c) => c.json({ configs: todas() }));

  app.post('/api/app/dev/config', async (c) => {
    const { chave, valor = null } = await c.req.json();
    const antes = ler(chave);
    const numero = antes.tipo === 'integer' && valor !== null;
    if (numero && !/^[1-9]\d*$/.test(valor)) throw new ErroDoServico(422, 'Informe um número inteiro maior que zero.');
    armazem.gravarAjuste(
      PLATAFORMA,
      antes.ajuste,
      antes.tipo === 'boolean' ? valor === 'true' : numero ? Number(valor) : valor,
    );
    const descricao = `Alterou ${chave} de ${antes.valor ?? '(vazio)'} para ${valor ?? '(vazio)'}`;
    auditar(armazem, c.get('conta'), { acao: 'editar', entidade: 'config', chave, descricao });
    return c.json({ ok: true });
  });

  app.get('/api/app/dev/config/:chave/historico', (c) => {
    const { chave, valor, descricao } = ler(c.req.param('chave'));
    return c.json({
      valor_atual: valor,
      descricao,
      historico: lerAuditoria(armazem).filter((acao) => acao.chave === chave),
    });
  });
};
