import type { Armazem } from '@service/base/armazem';
import { type Conta, lerEmpresa } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { exigirOperador } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

/** Passes a question on to the platform's operators; gives the ticket's number. */
export const abrirChamado = (armazem: Armazem, conta: Conta, pergunta: string) =>
  armazem.gravar(PLATAFORMA, 'ia_tickets', {
    status: 'pendente',
    usuario_id: conta.id,
    usuario_nome: conta.usuario.nome,
    empresa_nome: lerEmpresa(armazem, conta.empresa).nome ?? null,
    mensagem_usuario: pergunta,
    contexto: null,
    resposta_dev: null,
    created_at: armazem.agora(),
  }).id;

/** The operators answer what the assistant could not, and decide which answers it may give by itself from then on. */
export const rotasDosChamados: Rotas = ({ app, armazem }) => {
  const LISTAS = { 'ia-tickets': 'ia_tickets', 'ia-respostas-prontas-candidatos': 'ia_candidatos' };
  for (const [caminho, tabela] of Object.entries(LISTAS))
    app.get(`/api/app/dev/${caminho}`, (c) => {
      exigirOperador(c.get('conta'));
      return c.json({
        items: armazem
          .listar(PLATAFORMA, tabela)
          .filter(({ status }) => status === c.req.query('status'))
          .reverse(),
      });
    });

  function ler(conta: Conta, tabela: string, id: string) {
    exigirOperador(conta);
    const registro = armazem.ler(PLATAFORMA, tabela, Number(id));
    if (!registro) throw new ErroDoServico(404, 'Este registro não existe mais.');
    return registro;
  }

  app.post('/api/app/dev/ia-tickets/:id/responder', async (c) => {
    const { resposta, promover_resposta_pronta } = await c.req.json();
    const chamado = ler(c.get('conta'), 'ia_tickets', c.req.param('id'));
    if (!resposta?.trim()) throw new ErroDoServico(422, 'Escreva a resposta.');
    armazem.gravar(PLATAFORMA, 'ia_tickets', {
      ...chamado,
      status: 'respondido',
      resposta_dev: resposta,
      entregue: false,
    });
    if (promover_resposta_pronta)
      armazem.gravar(PLATAFORMA, 'ia_candidatos', {
        status: 'pendente',
        origem: 'ticket_respondido',
        ocorrencias: 1,
        pergunta_exemplo: chamado.mensagem_usuario,
        resposta_sugerida: resposta,
      });
    return c.json({ ok: true });
  });

  app.post('/api/app/dev/ia-respostas-prontas-candidatos/:id/decidir', async (c) => {
    const { decisao } = await c.req.json();
    const candidato = ler(c.get('conta'), 'ia_candidatos', c.req.param('id'));
    armazem.gravar(PLATAFORMA, 'ia_candidatos', {
      ...candidato,
      status: decisao === 'aprovado' ? 'aprovado' : 'descartado',
    });
    return c.json({ ok: true });
  });
};
