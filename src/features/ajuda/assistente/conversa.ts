import { createStore } from 'zustand';
import { lerRecusa } from '@/core/session/recusa';
import {
  buscarHistoricoIa,
  buscarRespostasSuportePendentes,
  enviarMensagemIa,
  excluirMensagemIa,
  type Ferramenta,
  limparConversaIa,
  type Turno,
  ZOVU_NOME,
} from './ia';
import { falaDoSuporte } from './textos';

export type Mensagem = {
  /** Digits alone are the service's id; any other is this screen's own. */
  id: string;
  role: Turno['role'] | 'system';
  content: string;
  tools?: Ferramenta[] | null;
};

export const estaGuardada = ({ id }: Mensagem) => /^\d+$/.test(id);

const BOAS_VINDAS: Mensagem = {
  id: 'welcome',
  role: 'assistant',
  content: [
    `Oi! Sou a ${ZOVU_NOME}, sua assistente inteligente.`,
    'Posso criar orçamentos, agendar compromissos, buscar clientes, emitir recibos e muito mais — por texto ou áudio.',
    'Como posso ajudar você hoje?',
  ].join('\n\n'),
};

type Estado = { mensagens: Mensagem[]; carregando: boolean; enviando: boolean };

/** One conversation with the assistant, for as long as its screen lives. */
export function criarConversa() {
  const estado = createStore<Estado>(() => ({ mensagens: [BOAS_VINDAS], carregando: true, enviando: false }));
  /** What the assistant is reminded of: neither support answers nor what failed. */
  let turnos: (Turno & { id: string })[] = [];
  /** An answer that was asked for before a clearing must not fill the conversation again. */
  let limpezas = 0;
  let locais = 0;
  /** The questions that support has answered here: the service may tell an answer again. */
  const respondidos = new Set<number>();
  const mudar = (mudanca: (mensagens: Mensagem[]) => Mensagem[]) =>
    estado.setState(({ mensagens }) => ({ mensagens: mudanca(mensagens) }));
  const juntar = (...novas: Mensagem[]) =>
    mudar((mensagens) => [...mensagens.filter(({ id }) => !novas.some((nova) => nova.id === id)), ...novas]);

  async function lerGuardadas() {
    const guardadas = (await buscarHistoricoIa()).mensagens
      .filter(({ excluida, corpo }) => !excluida && corpo)
      .reverse()
      .map(({ id, origem, corpo, tools_chamadas }) => ({
        id: String(id),
        role: origem === 'usuario' ? ('user' as const) : ('assistant' as const),
        content: corpo ?? '',
        tools: tools_chamadas,
      }));
    if (limpezas === 0 && guardadas.length > 0) {
      // They may already hold what was sent while they were on their way.
      const nova = ({ id }: { id: string }) =>
        id !== BOAS_VINDAS.id && !guardadas.some((guardada) => guardada.id === id);
      turnos = [...guardadas, ...turnos.filter(nova)];
      mudar((mensagens) => [...guardadas, ...mensagens.filter(nova)]);
    }
    estado.setState({ carregando: false });
  }

  async function lerSuporte() {
    const novas = (await buscarRespostasSuportePendentes()).filter(({ ticket_id }) => !respondidos.has(ticket_id));
    for (const { ticket_id } of novas) respondidos.add(ticket_id);
    juntar(
      ...novas.map(
        (resposta): Mensagem => ({
          id: `suporte-${resposta.ticket_id}`,
          role: 'assistant',
          content: falaDoSuporte(resposta),
        }),
      ),
    );
  }

  async function enviar(content: string) {
    if (!content || estado.getState().enviando) return;
    const local = `${Date.now()}_${++locais}`;
    const rodada = limpezas;
    estado.setState({ enviando: true });
    juntar({ id: local, role: 'user', content });
    const historico = turnos.map((turno) => ({ role: turno.role, content: turno.content }));
    const dito = await enviarMensagemIa(content, historico).catch((erro: unknown) => ({
      sucesso: false as const,
      mensagem: lerRecusa(erro).corpo?.mensagem || 'Falha de conexão. Verifique sua internet.',
    }));
    estado.setState({ enviando: false });
    if (rodada !== limpezas) return;
    if (!dito.sucesso)
      return juntar({ id: `${local}_err`, role: 'system', content: `❌ ${dito.mensagem || 'Erro desconhecido.'}` });

    const pergunta = { id: String(dito.mensagem_usuario_id ?? local), role: 'user', content } as const;
    const resposta = {
      id: String(dito.mensagem_ivrena_id ?? `${local}_ia`),
      role: 'assistant',
      content: dito.resposta ?? '',
      tools: dito.tools_chamadas,
    } as const;
    turnos = [...turnos.filter(({ id }) => id !== pergunta.id && id !== resposta.id), pergunta, resposta];
    if (pergunta.id !== local)
      mudar((mensagens) =>
        mensagens.filter(({ id }) => id !== pergunta.id).map((uma) => (uma.id === local ? pergunta : uma)),
      );
    juntar(resposta);
  }

  return {
    estado,
    /** Call it whenever the conversation comes into view: it reads the history until it has come, then what is new. */
    async abrir() {
      const respondida = ({ id, role }: Mensagem) => role === 'assistant' && id !== BOAS_VINDAS.id;
      if (!estado.getState().mensagens.some(respondida)) await lerGuardadas();
      await lerSuporte();
    },
    enviar,
    async apagar(id: string) {
      if (await excluirMensagemIa(Number(id))) mudar((mensagens) => mensagens.filter((mensagem) => mensagem.id !== id));
    },
    /** False when the service still has the conversation; it then stays here too. */
    async limpar() {
      if (!(await limparConversaIa())) return false;
      limpezas += 1;
      turnos = [];
      mudar(() => [{ id: 'reset', role: 'assistant', content: 'Conversa reiniciada. Como posso ajudar?' }]);
      return true;
    },
  };
}
