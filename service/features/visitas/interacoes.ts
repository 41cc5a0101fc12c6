import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { lerDoUsuario, pode } from '@service/base/direitos';
import { type Ambiente, ErroDoServico } from '@service/base/http';
import type { Context } from 'hono';

export const PREPARACAO = '/api/app/os/:os/preparacao';
export const INTERACOES = 'atendimento_interacoes';

export type Dados = Record<string, unknown>;

/** A request about the visit of one order. */
export type Atendimento = { armazem: Armazem; conta: Conta; empresa: number; os: Registro };

export function atendimentoDe(armazem: Armazem, c: Context<Ambiente>): Atendimento {
  const conta = c.get('conta');
  return { armazem, conta, empresa: conta.empresa, os: lerDoUsuario(armazem, conta, 'os', c.req.param('os')) };
}

export const gerencia = (conta: Conta) => pode(conta, 'os_gerenciar');

export function conferir(condicao: unknown, queixa: string): asserts condicao {
  if (!condicao) throw new ErroDoServico(422, queixa);
}

/** The app's own rules fail with a sentence: here it becomes a refusal. */
export function pelasRegras<T>(regra: () => T): T {
  try {
    return regra();
  } catch (erro) {
    throw new ErroDoServico(422, (erro as Error).message);
  }
}

export function lerChave(client_uuid: unknown): string {
  conferir(typeof client_uuid === 'string' && /^[\da-f-]{36}$/i.test(client_uuid), 'O pedido veio sem a sua chave.');
  return client_uuid;
}

export function lerMensagem(mensagem: unknown): string {
  const texto = String(mensagem ?? '').trim();
  conferir(texto && texto.length <= 2000, 'Escreva uma mensagem de até 2000 caracteres.');
  return texto;
}

type NaOs = Pick<Atendimento, 'armazem' | 'empresa' | 'os'>;

/** Phones take what is new about a visit only together with its order. */
export function reenviarOs({ armazem, empresa, os }: NaOs) {
  armazem.gravar(empresa, 'os', armazem.ler(empresa, 'os', os.id) ?? os);
}

export function registrarInteracao(atendimento: NaOs, tipo: string, dados: Dados, campos: Dados = {}): Registro {
  const { armazem, empresa, os } = atendimento;
  reenviarOs(atendimento);
  return armazem.gravar(empresa, INTERACOES, {
    id_os: os.id,
    origem: 'equipe',
    tipo,
    status: 'registrada',
    dados_json: JSON.stringify(dados),
    decisao: null,
    created_at: armazem.agora(),
    ...campos,
  });
}

/** An answer that arrives again gets the record of the first time. */
export const umaVezNaOs = ({ armazem, empresa, os }: NaOs, chave: string, tarefa: () => Registro) =>
  armazem.transacao(() => armazem.umaVez(empresa, `atendimento:${os.id}:${chave}`, tarefa));
