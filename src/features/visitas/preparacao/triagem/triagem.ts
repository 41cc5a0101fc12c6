import type { Banco } from '@/core/db/banco';
import { guardarResposta } from '../respostas';
import { exigir } from '../validacao';

const SIM_OU_NAO = ['sim', 'nao', 'nao_sei'];

export const PERGUNTAS = [
  {
    chave: 'sistema',
    pergunta: 'Sistema',
    rotulo: 'Sistema',
    opcoes: ['cftv', 'alarme', 'acesso', 'rede', 'outro', 'nao_sei'],
  },
  {
    chave: 'alcance',
    pergunta: 'Como acontece?',
    rotulo: 'Ocorrência',
    opcoes: ['todos', 'parte', 'intermitente', 'nao_sei'],
  },
  { chave: 'energia', pergunta: 'Há energia no local?', rotulo: 'Energia', opcoes: SIM_OU_NAO },
  {
    chave: 'contato_presente',
    pergunta: 'Haverá alguém para receber?',
    rotulo: 'Contato presente',
    opcoes: SIM_OU_NAO,
  },
] as const;

export type Triagem = Record<(typeof PERGUNTAS)[number]['chave'] | 'mensagem', string>;

const TIPOS: Readonly<Record<string, string>> = {
  triagem: 'Triagem',
  garantia: 'Análise de garantia',
  manutencao: 'Manutenção',
  remarcacao: 'Pedido de outra data',
  acesso: 'Acesso ao local',
  confirmacao: 'Presença confirmada',
};

const VALORES: Readonly<Record<string, string>> = {
  cftv: 'Câmeras / CFTV',
  alarme: 'Alarme',
  acesso: 'Controle de acesso',
  rede: 'Rede',
  outro: 'Outro',
  todos: 'Todo o sistema',
  parte: 'Parte do sistema',
  intermitente: 'Vai e volta',
  nao_sei: 'Não sei',
  sim: 'Sim',
  nao: 'Não',
  recebida: 'Recebida',
  registrada: 'Registrada',
  em_analise: 'Em análise',
  encaminhada: 'Encaminhada',
  recusada: 'Recusada',
};

export const rotuloDoTipo = (tipo: string) => TIPOS[tipo] ?? tipo;

/** Of an answer, or of a request's status. */
export const rotuloDoValor = (valor: string) => VALORES[valor] ?? valor;

export async function guardarTriagem(bd: Banco, osId: number, client_uuid: string, respostas: Partial<Triagem>) {
  const respondida = PERGUNTAS.every(({ chave }) => respostas[chave]);
  exigir(Number.isSafeInteger(osId) && client_uuid && respondida, 'Preencha as perguntas da triagem.');
  exigir((respostas.mensagem ?? '').length <= 2000, 'Use até 2000 caracteres.');
  await guardarResposta(bd, osId, { ...respostas, tipo: 'triagem', client_uuid });
}
