/** The page's side of the protocol. */
import type { ChamadasDaPagina, MensagemDaPagina, PadroesDeMaterial } from '@/engenharia/protocolo';

interface Globais {
  ReactNativeWebView?: { postMessage(texto: string): void };
  /** what the host wrote into the page's text */
  PARTIDA: { desenho: unknown; nome: string; bloqueado: boolean; padroes: PadroesDeMaterial };
  EQUIP_COM_FOTO: Record<string, 1>;
}

export const pagina = globalThis as unknown as Globais;

export const postar = (mensagem: MensagemDaPagina) => pagina.ReactNativeWebView?.postMessage(JSON.stringify(mensagem));

/** Makes functions and engines globals of the page, under their own names. */
export function publicar(nomes: Record<string, unknown>) {
  Object.assign(globalThis, nomes);
}

/** Answers calls of the host. */
export const atender: (chamadas: Partial<ChamadasDaPagina>) => void = publicar;

let pedidos = 0;
/** The number by which an answer finds its request. */
export const novoPedido = () => ++pedidos;
