import type { Disco } from './disco';
import { Emissor } from './modulo';
import type { Solto } from './motor';

/** Requests reach the local service; any other address is offline. `pedidos` holds those on their way. */
export function criarPedir(servico: string, pedidos: Set<unknown>) {
  return (url: string, pedido: RequestInit) => {
    const resposta = (async () => {
      if (!url.startsWith(`${servico}/`)) throw new Error('Unable to resolve host');
      const recebida = await fetch(url, pedido);
      return {
        status: recebida.status,
        cabecalhos: [...recebida.headers],
        corpo: Buffer.from(await recebida.arrayBuffer()),
      };
    })();
    pedidos.add(resposta);
    return resposta.finally(() => pedidos.delete(resposta));
  };
}

export type Pedir = ReturnType<typeof criarPedir>;

function formulario(
  partes: { fieldName: string; string?: string; uri: string; name: string; type: string }[],
  disco: Disco,
) {
  const dados = new FormData();
  for (const { fieldName, string, uri, name, type } of partes)
    dados.append(fieldName, string ?? new File([new Uint8Array(disco.ler(uri))], encodeURIComponent(name), { type }));
  return dados;
}

/** The native halves of XMLHttpRequest and of fetch. */
export function rede(pedir: Pedir, disco: Disco, avisar: (evento: string, dados: unknown[]) => void) {
  class NativeRequest extends Emissor {
    constructor(private resposta: Solto) {
      super();
    }
    async start(url: string, { method, headers }: RequestInit, body: Solto) {
      this.resposta.recebida = await pedir(url, { method, headers, body });
    }
    cancel() {}
  }
  class NativeResponse extends Emissor {
    declare recebida: Awaited<ReturnType<Pedir>>;
    get status() {
      return this.recebida.status;
    }
    get _rawHeaders() {
      return this.recebida.cabecalhos;
    }
    async text() {
      return this.recebida.corpo.toString();
    }
  }
  /** A slow line: requests with more text than this run into their time limit. */
  const linha = { maximo: Number.POSITIVE_INFINITY };
  async function enviar(url: string, pedido: RequestInit, { formData, string = '' }: Solto) {
    // As Android words it, and without its mark for a time-out.
    if (string.length > linha.maximo) throw new Error('timeout');
    return pedir(url, { ...pedido, body: formData ? formulario(formData, disco) : string || undefined });
  }
  const sendRequest = (method: string, url: string, id: number, headers: [string, string][], corpo: Solto) =>
    enviar(url, { method, headers }, corpo).then(
      ({ status, cabecalhos, corpo }) => {
        avisar('didReceiveNetworkResponse', [id, status, Object.fromEntries(cabecalhos), url]);
        avisar('didReceiveNetworkData', [id, corpo.toString()]);
        avisar('didCompleteNetworkResponse', [id, null]);
      },
      (erro) => avisar('didCompleteNetworkResponse', [id, erro.message]),
    );
  return { linha, Networking: { sendRequest }, ExpoFetchModule: { NativeRequest, NativeResponse } };
}
