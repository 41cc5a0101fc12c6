import type { Conta } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { falaDoSuporte } from '@/features/ajuda/assistente/textos';
import { abrirChamado } from './chamados';
import { responder } from './consultas';

const POR_PAGINA = 50;

/** Each user's conversation with the assistant. */
export const rotasDoAssistente: Rotas = ({ app, armazem }) => {
  const conversaDe = ({ empresa, id }: Conta) =>
    armazem
      .listar(empresa, 'ia_mensagens')
      .filter(({ usuario_id }) => usuario_id === id)
      .reverse();
  const guardar = ({ empresa, id }: Conta, campos: object) =>
    armazem.gravar(empresa, 'ia_mensagens', { ...campos, usuario_id: id, created_at: armazem.agora() }).id;
  const arquivada = ({ id }: Conta) => `ia_arquivada:${id}`;

  app.post('/api/app/ia/chat', async (c) => {
    const conta = c.get('conta');
    const mensagem = String((await c.req.json()).mensagem ?? '').trim();
    if (!mensagem) throw new ErroDoServico(422, 'Escreva a sua pergunta.');
    const { tool, resposta } = responder(armazem, conta, mensagem) ?? {
      tool: 'abrir_ticket',
      resposta: `Essa eu não sei responder. Passei a sua pergunta ao suporte (chamado #${abrirChamado(armazem, conta, mensagem)}), e a resposta aparece aqui.`,
    };
    const tools_chamadas = [{ tool }];
    armazem.anotar(conta.empresa, arquivada(conta), false);
    return c.json({
      sucesso: true,
      resposta,
      tools_chamadas,
      mensagem_usuario_id: guardar(conta, { origem: 'usuario', corpo: mensagem }),
      mensagem_ivrena_id: guardar(conta, { origem: 'ivrena', corpo: resposta, tools_chamadas }),
    });
  });

  app.get('/api/app/ia/mensagens', (c) => {
    const antes = Number(c.req.query('cursor')) || Number.POSITIVE_INFINITY;
    const mensagens = conversaDe(c.get('conta')).filter(({ id }) => id < antes);
    return c.json({ mensagens: mensagens.slice(0, POR_PAGINA), has_more: mensagens.length > POR_PAGINA });
  });

  app.delete('/api/app/ia/mensagens/:id', (c) => {
    const conta = c.get('conta');
    const mensagem = conversaDe(conta).find(({ id }) => id === Number(c.req.param('id')));
    if (!mensagem) throw new ErroDoServico(404, 'Esta mensagem não existe.');
    armazem.gravar(conta.empresa, 'ia_mensagens', { ...mensagem, corpo: '', excluida: true });
    return c.json({ sucesso: true });
  });

  app.get('/api/app/ia/resumo-conversa', (c) => {
    const conta = c.get('conta');
    const ultima = conversaDe(conta).find(({ excluida }) => !excluida);
    return c.json({
      existe: ultima !== undefined,
      arquivada: armazem.lembrar(conta.empresa, arquivada(conta)) === true,
      ultima_mensagem: ultima?.corpo,
      ultima_em: ultima?.created_at,
      nao_lidas: respondidos(conta).length,
    });
  });

  app.post('/api/app/ia/conversa/limpar', (c) => {
    const conta = c.get('conta');
    for (const { id } of conversaDe(conta)) armazem.excluir(conta.empresa, 'ia_mensagens', id);
    return c.json({ sucesso: true });
  });

  app.post('/api/app/ia/conversa/arquivar', async (c) => {
    const conta = c.get('conta');
    armazem.anotar(conta.empresa, arquivada(conta), (await c.req.json()).arquivar === true);
    return c.json({ sucesso: true });
  });

  const respondidos = (conta: Conta) =>
    armazem
      .listar(PLATAFORMA, 'ia_tickets')
      .filter(({ usuario_id, status, entregue }) => usuario_id === conta.id && status === 'respondido' && !entregue);

  // Each answer is told once, and stays in the conversation.
  app.get('/api/app/ia/respostas-pendentes', (c) => {
    const conta = c.get('conta');
    const respostas = respondidos(conta).map((chamado) => {
      const resposta = {
        ticket_id: chamado.id,
        pergunta_original: String(chamado.mensagem_usuario),
        resposta: String(chamado.resposta_dev),
      };
      if (!conta.simulada) {
        armazem.gravar(PLATAFORMA, 'ia_tickets', { ...chamado, entregue: true });
        guardar(conta, { origem: 'suporte', corpo: falaDoSuporte(resposta) });
      }
      return resposta;
    });
    return c.json({ respostas });
  });

  // There is no speech recognition here; a test may say what it would hear.
  app.post('/api/app/ia/transcribe', async (c) => {
    if (!((await c.req.parseBody()).audio instanceof File)) throw new ErroDoServico(422, 'Envie o áudio.');
    const texto = armazem.lerAjuste<string>(PLATAFORMA, 'transcricao');
    return c.json(texto === undefined ? { sucesso: false, sem_config: true } : { sucesso: true, texto });
  });
};
