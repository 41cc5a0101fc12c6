import type { Hono } from 'hono';

/** What happens to the next request: it arrives, it doesn't, only its answer is lost, or the service has a bad moment. */
export type Sorte = 'bem' | 'sem sinal' | 'resposta perdida' | 'fora do ar' | 'recusada';

/** What the server would tell of the connection. */
const AMBIENTE = { incoming: { socket: { remoteAddress: '127.0.0.1' } } };

const resposta = (status: number) =>
  new Response(JSON.stringify({ ok: false, message: 'O servidor está em manutenção.' }), {
    status,
    headers: { 'content-type': 'application/json' },
  });

/** A phone's line to the service, without a network. `sortes` are used up by the next requests. */
export function criarRede(app: Pick<Hono, 'fetch'>) {
  const sortes: Sorte[] = [];
  /** Runs while a request is on its way, as people go on working while the app synchronises. */
  let noCaminho: (() => Promise<unknown>) | undefined;
  return {
    sortes,
    durante(tarefa: typeof noCaminho) {
      noCaminho = tarefa;
    },
    async fetch(endereco: string | URL | Request, opcoes?: RequestInit): Promise<Response> {
      const sorte = sortes.shift() ?? 'bem';
      const tarefa = noCaminho;
      noCaminho = undefined;
      if (sorte === 'fora do ar') return resposta(503);
      if (sorte === 'recusada') return resposta(429);
      if (sorte === 'sem sinal') throw new TypeError('fetch failed');
      const recebida = await app.fetch(new Request(endereco, opcoes), AMBIENTE);
      await tarefa?.();
      if (sorte === 'resposta perdida') throw new TypeError('fetch failed');
      return recebida;
    },
  };
}
