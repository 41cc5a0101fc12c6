import type { Armazem } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import type { Conversa } from '@/features/rede/conversas/caixaDeEntrada';
import type { Mensagem } from '@/features/rede/conversas/chat';
import { nomeDoAnexo, previaDe } from '@/features/rede/conversas/formatos';
import { semAcento } from '@/ui/textos/semAcento';
import { avisar, cartaoDe, haBloqueio, linhas, type Membro, membro, membroVisivel, relacao } from './membros';

const POR_PAGINA = 30;

type ConversaGuardada = { id: number; pessoas: number[] };
type Conteudo = Pick<Mensagem, 'tipo' | 'corpo' | 'anexo_url' | 'anexo_nome' | 'anexo_tamanho'>;
type Guardada = Omit<Mensagem, 'minha' | 'resposta'> & {
  conversa_id: number;
  autor_id: number;
  resposta_id: number | null;
};

const conversasDe = (armazem: Armazem, eu: number) =>
  (linhas(armazem, 'chat_conversas') as ConversaGuardada[]).filter(({ pessoas }) => pessoas.includes(eu));

/** Newest first. */
const mensagensDe = (armazem: Armazem, conversa_id: number) =>
  (linhas(armazem, 'chat_mensagens', { conversa_id }) as Guardada[]).reverse();

const outroEm = ({ pessoas }: ConversaGuardada, eu: number) => pessoas.find((id) => id !== eu) ?? eu;

/** Two people have one conversation, made when first needed. */
export const conversaEntre = (armazem: Armazem, um: number, outro: number) =>
  conversasDe(armazem, um).find((conversa) => outroEm(conversa, um) === outro)?.id ??
  armazem.gravar(PLATAFORMA, 'chat_conversas', { pessoas: [um, outro] }).id;

export const guardarMensagem = (
  armazem: Armazem,
  mensagem: Pick<Guardada, 'conversa_id' | 'autor_id'> & Partial<Guardada>,
) =>
  armazem.gravar(PLATAFORMA, 'chat_mensagens', {
    tipo: 'texto',
    corpo: null,
    anexo_url: null,
    resposta_id: null,
    criado_em: armazem.agora(),
    lida: false,
    excluida: false,
    ...mensagem,
  }) as Guardada;

const trechoDe = (mensagem: Guardada) => (mensagem.excluida ? 'Mensagem apagada' : previaDe(mensagem).slice(0, 120));

function comoMensagem(armazem: Armazem, eu: number, guardada: Guardada): Mensagem {
  const { conversa_id, autor_id, resposta_id, ...mensagem } = guardada;
  const citada = armazem.ler(PLATAFORMA, 'chat_mensagens', resposta_id ?? 0) as Guardada | undefined;
  const resposta =
    citada?.conversa_id === conversa_id
      ? { id: citada.id, minha: citada.autor_id === eu, trecho: trechoDe(citada) }
      : null;
  return { ...mensagem, minha: autor_id === eu, resposta };
}

const enderecoDa = (conversa: number) => `/mensagens?abrir=${conversa}`;

/** Changes what the addressee's bell says of a conversation, or of one message. */
function mudarAvisos(armazem: Armazem, para: number, quais: { url?: string; mensagem_id?: number }, mudanca: object) {
  const empresa = membro(armazem, para)?.empresa ?? 0;
  for (const aviso of armazem.listar(empresa, 'notificacoes')) {
    const dados = Object(aviso.dados);
    if (aviso.usuario_id === para && Object.entries(quais).every(([chave, valor]) => dados[chave] === valor))
      armazem.gravar(empresa, 'notificacoes', { ...aviso, ...mudanca });
  }
}

/** Delivers a message and tells its addressee. */
export function enviarMensagem(armazem: Armazem, de: Membro, para: number, conteudo: Conteudo, respostaId?: unknown) {
  const conversa_id = conversaEntre(armazem, de.id, para);
  const guardada = guardarMensagem(armazem, {
    ...conteudo,
    conversa_id,
    autor_id: de.id,
    resposta_id: Number(respostaId) || null,
  });
  avisar(armazem, para, 'mensagens', {
    tipo: 'rede_mensagem',
    titulo: `Mensagem de ${de.usuario.nome}`,
    corpo: trechoDe(guardada),
    dados: { url: enderecoDa(conversa_id), mensagem_id: guardada.id },
  });
  return comoMensagem(armazem, de.id, guardada);
}

export function comoTexto(digitado: unknown, limite: number): Conteudo {
  const corpo = typeof digitado === 'string' ? digitado.trim() : '';
  if (!corpo || corpo.length > limite)
    throw new ErroDoServico(422, `Escreva uma mensagem de até ${limite} caracteres.`);
  return { tipo: 'texto', corpo, anexo_url: null };
}

export const rotasDoChat: Rotas = ({ app, armazem }) => {
  function minhaConversa(eu: number, id: string) {
    const conversa = conversasDe(armazem, eu).find((outra) => outra.id === Number(id));
    if (!conversa || haBloqueio(armazem, eu, outroEm(conversa, eu)))
      throw new ErroDoServico(404, 'Conversa não encontrada.');
    return { id: conversa.id, outro: outroEm(conversa, eu) };
  }

  app.get('/api/app/chat/conversas', (c) => {
    const eu = c.get('conta').id;
    const conversas = conversasDe(armazem, eu).flatMap((conversa): Conversa[] => {
      const outro = membro(armazem, outroEm(conversa, eu));
      if (!outro || haBloqueio(armazem, eu, outro.id)) return [];
      const { nome, empresa_nome, foto_url } = cartaoDe(armazem, outro);
      const mensagens = mensagensDe(armazem, conversa.id);
      const [ultima] = mensagens;
      return [
        {
          conversa_id: conversa.id,
          outro_nome: nome,
          outro_empresa: empresa_nome,
          outro_foto_url: foto_url,
          ultima_mensagem: ultima ? trechoDe(ultima) : null,
          ultima_em: ultima?.criado_em ?? null,
          nao_lidas: mensagens.filter(({ autor_id, lida, excluida }) => autor_id !== eu && !lida && !excluida).length,
        },
      ];
    });
    return c.json({ ok: true, conversas });
  });

  app.post('/api/app/chat/:usuario/abrir', (c) => {
    const eu = c.get('conta').id;
    const outro = membroVisivel(armazem, eu, c.req.param('usuario'));
    if (relacao(armazem, eu, outro.id) !== 'mutuo')
      throw new ErroDoServico(403, 'Vocês precisam se seguir para conversar.');
    return c.json({ ok: true, conversa_id: conversaEntre(armazem, eu, outro.id) });
  });

  // Opening a conversation reads it.
  app.get('/api/app/chat/:id/mensagens', (c) => {
    const { id: eu, simulada } = c.get('conta');
    const { id: conversa } = minhaConversa(eu, c.req.param('id'));
    const todas = mensagensDe(armazem, conversa);
    const novas = simulada ? [] : todas.filter(({ autor_id, lida }) => autor_id !== eu && !lida);
    for (const mensagem of novas) armazem.gravar(PLATAFORMA, 'chat_mensagens', { ...mensagem, lida: true });
    if (novas.length > 0) mudarAvisos(armazem, eu, { url: enderecoDa(conversa) }, { lida: 1 });
    const cursor = Number(c.req.query('cursor')) || Infinity;
    const antigas = todas.filter(({ id }) => id < cursor);
    const mensagens = antigas.slice(0, POR_PAGINA).map((mensagem) => comoMensagem(armazem, eu, mensagem));
    return c.json({ ok: true, mensagens, has_more: antigas.length > POR_PAGINA });
  });

  app.get('/api/app/chat/:id/buscar', (c) => {
    const eu = c.get('conta').id;
    const q = semAcento(c.req.query('q') ?? '');
    const mensagens = mensagensDe(armazem, minhaConversa(eu, c.req.param('id')).id)
      .filter(({ corpo, anexo_nome }) => semAcento(corpo ?? anexo_nome ?? '').includes(q))
      .slice(0, POR_PAGINA)
      .map((mensagem) => comoMensagem(armazem, eu, mensagem));
    return c.json({ ok: true, mensagens });
  });

  app.post('/api/app/chat/:id/mensagens/texto', async (c) => {
    const eu = c.get('conta');
    const { outro } = minhaConversa(eu.id, c.req.param('id'));
    const { corpo, resposta_id } = await c.req.json<Record<string, unknown>>();
    return c.json({ ok: true, mensagem: enviarMensagem(armazem, eu, outro, comoTexto(corpo, 4000), resposta_id) });
  });

  app.post('/api/app/chat/:id/mensagens/anexo', async (c) => {
    const eu = c.get('conta');
    const { outro } = minhaConversa(eu.id, c.req.param('id'));
    const { arquivo, resposta_id } = await c.req.parseBody();
    if (!(arquivo instanceof File)) throw new ErroDoServico(422, 'Envie o arquivo.');
    const conteudo = {
      tipo: arquivo.type.startsWith('image/') ? 'imagem' : arquivo.type.startsWith('video/') ? 'video' : 'arquivo',
      corpo: null,
      anexo_url: `/storage/${await guardarArquivo(armazem, eu.empresa, 'chat', arquivo)}`,
      anexo_nome: nomeDoAnexo(arquivo.name),
      anexo_tamanho: arquivo.size,
    };
    return c.json({ ok: true, mensagem: enviarMensagem(armazem, eu, outro, conteudo, resposta_id) });
  });

  app.delete('/api/app/chat/mensagens/:id', (c) => {
    const mensagem = armazem.ler(PLATAFORMA, 'chat_mensagens', Number(c.req.param('id')));
    if (mensagem?.autor_id !== c.get('conta').id) throw new ErroDoServico(404, 'Mensagem não encontrada.');
    armazem.gravar(PLATAFORMA, 'chat_mensagens', {
      ...mensagem,
      excluida: true,
      corpo: null,
      anexo_url: null,
      anexo_nome: null,
    });
    const { id, conversa_id, autor_id } = mensagem as Guardada;
    const conversa = armazem.ler(PLATAFORMA, 'chat_conversas', conversa_id) as ConversaGuardada;
    mudarAvisos(armazem, outroEm(conversa, autor_id), { mensagem_id: id }, { corpo: 'Mensagem apagada' });
    return c.json({ ok: true });
  });
};
