import { type AxiosInstance, isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configCriar, configGet } from '@/core/db/config';
import { lerRegistro } from '@/core/json';
import { ehId, exigir } from '../validacao';

// What goes to a client is written down before it leaves. Until its outcome is known, it can only be repeated as it was.

export type PedidoComunicacao = { client_uuid: string; destinatario_hash: string; mensagem: string };

/** What is being typed, until it becomes an attempt. */
export type TextoAoCliente = { texto: string };

/** A message by e-mail, or a summary for the client's area. */
export type TipoDePedido = 'comunicacao' | 'entrega';

const chaveDe = (osId: number, tipo: TipoDePedido) => `os_${tipo}_pedido:${osId}`;

export async function lerPedidoComunicacao(bd: Banco, osId: number, tipo: TipoDePedido = 'comunicacao') {
  const guardado = await configGet(bd, chaveDe(osId, tipo));
  if (guardado === null) return null;
  const { client_uuid, destinatario_hash, mensagem } = lerRegistro<PedidoComunicacao>(guardado);
  exigir(client_uuid && destinatario_hash && typeof mensagem === 'string', 'A tentativa salva precisa de conferência.');
  return { client_uuid, destinatario_hash, mensagem };
}

/** Gives the attempt that counts: one that was stored before wins. */
export async function guardarPedidoComunicacao(
  bd: Banco,
  osId: number,
  pedido: PedidoComunicacao,
  tipo: TipoDePedido = 'comunicacao',
): Promise<PedidoComunicacao> {
  const { client_uuid, destinatario_hash, mensagem } = pedido;
  exigir(
    ehId(osId) && client_uuid && destinatario_hash && mensagem.trim() && mensagem.length <= 2000,
    'Confira a mensagem e o destinatário.',
  );
  await configCriar(bd, chaveDe(osId, tipo), JSON.stringify(pedido));
  const guardado = await lerPedidoComunicacao(bd, osId, tipo);
  exigir(guardado, 'Não foi possível preservar a tentativa.');
  return guardado;
}

/** Forgets this attempt, and no other. */
export async function confirmarPedidoComunicacao(
  bd: Banco,
  osId: number,
  client_uuid: string,
  tipo: TipoDePedido = 'comunicacao',
) {
  const chave = chaveDe(osId, tipo);
  const guardado = await configGet(bd, chave);
  if (lerRegistro<PedidoComunicacao>(guardado).client_uuid === client_uuid)
    await bd.runAsync('DELETE FROM app_config WHERE chave = ? AND valor = ?', [chave, guardado]);
}

const nadaSaiu = (erro: unknown, tipo: TipoDePedido) =>
  isAxiosError(erro) &&
  (erro.response?.status === 422 || (tipo === 'comunicacao' && erro.response?.headers['x-os-envio-iniciado'] === '0'));

type Envio = { cliente: AxiosInstance; osId: number; osServidor: number; tipo: TipoDePedido; aoEsquecer: () => void };

/** Sends a stored attempt and gives the status that the service tells. It is forgotten only when its outcome is certain. */
export async function enviarPedido(bd: Banco, pedido: PedidoComunicacao, { cliente, osId, tipo, ...envio }: Envio) {
  const { client_uuid, mensagem } = pedido;
  const esquecer = () => confirmarPedidoComunicacao(bd, osId, client_uuid, tipo).then(envio.aoEsquecer);
  const [caminho, corpo, semConfirmacao] =
    tipo === 'comunicacao'
      ? ['comunicacao', pedido, 'O servidor não confirmou a tentativa.']
      : ['respostas', { tipo: 'entrega_publica', client_uuid, mensagem }, 'O servidor não confirmou a publicação.'];
  const { data } = await cliente
    .post<{ ok?: boolean; status?: string } | null>(`/os/${envio.osServidor}/preparacao/${caminho}`, corpo)
    .catch(async (erro: unknown) => {
      if (nadaSaiu(erro, tipo)) await esquecer();
      throw erro;
    });
  exigir(data?.ok === true, semConfirmacao);
  await esquecer();
  return data.status ?? '';
}
