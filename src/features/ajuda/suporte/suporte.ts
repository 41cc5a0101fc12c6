import { publico } from '@/core/session/publico';

export type PedidoDeAjuda = { nome: string; contato: string; mensagem: string };

/** For people who cannot sign in: it carries no token. */
export const pedirAjuda = (pedido: PedidoDeAjuda) => publico.post('/api/app/help', pedido, { timeout: 20_000 });

export const DUVIDAS = [
  {
    pergunta: 'Não consigo entrar na plataforma. E agora?',
    resposta:
      'Confira se o seu e-mail foi confirmado: enviamos uma mensagem de verificação no cadastro. Depois toque em “Esqueci minha senha”, na tela de login. Se ainda não der certo, chame a gente pelo WhatsApp.',
  },
  {
    pergunta: 'Como cadastro a minha empresa?',
    resposta:
      'Comece pelo cadastro, na tela de login. São três passos rápidos: o CNPJ ou CPF, os dados da empresa e o acesso do administrador.',
  },
  {
    pergunta: 'Como adiciono ou convido usuários?',
    resposta:
      'Abra o menu lateral e toque em “Usuários”. Somente os administradores da empresa podem adicionar pessoas.',
  },
  {
    pergunta: 'O e-mail de verificação não chegou.',
    resposta:
      'Dê uma olhada nas pastas de spam e de promoções. Se não estiver lá, mande uma mensagem com o e-mail cadastrado e nós reenviamos o link para você.',
  },
  {
    pergunta: 'Como gero o PDF de um orçamento ou de uma OS?',
    resposta:
      'Abra o orçamento ou a ordem de serviço e toque no botão de PDF. O documento é feito no próprio celular, mesmo sem internet.',
  },
  {
    pergunta: 'Os meus dados estão seguros?',
    resposta:
      'Estão. Os dados de cada empresa ficam totalmente isolados e as senhas são guardadas apenas de forma irreversível. A plataforma usa HTTPS e proteção contra tentativas repetidas de acesso.',
  },
];
