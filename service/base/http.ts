import type { Context, Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import type { Armazem } from './armazem';
import type { Conta } from './contas';

/** A refusal whose sentence the app shows to its user. */
export class ErroDoServico extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 409 | 410 | 413 | 422 | 429,
    mensagem: string,
    /** More for the answer's body: errors by field, a code. */
    readonly corpo: Record<string, unknown> = {},
  ) {
    super(mensagem);
  }
}

/** Where an answer may carry the sentence of a refusal. */
export type ChaveDeRecusa = 'erro' | 'message' | 'mensagem' | 'msg';

/** Addresses, as routes write them and after a method where that matters ("PUT /api/app/empresa"), by key. */
export type Recusas = Partial<Record<ChaveDeRecusa, string[]>>;

export type Ambiente = { Variables: { conta: Conta; token: string; chavesDaRecusa?: ChaveDeRecusa[] } };

/** Where this service is reached. Links for somebody else begin with it: a request may claim any host. */
export type Site = { readonly endereco: string };

/** Makes the refusals of these addresses use their keys. */
export function declararRecusas(app: Hono<Ambiente>, recusas: Recusas) {
  for (const [chave, enderecos] of Object.entries(recusas) as [ChaveDeRecusa, string[]][])
    for (const endereco of enderecos) {
      const [caminho = '', metodo = 'ALL'] = endereco.split(' ').reverse();
      app.on(metodo, caminho, (c, seguir) => {
        c.set('chavesDaRecusa', [...(c.get('chavesDaRecusa') ?? []), chave]);
        return seguir();
      });
    }
}

/** The body of a refusal. Its sentence stands only where the company's service puts it for this address. */
export const corpoDaRecusa = (c: Context<Ambiente>, frase: string) => ({
  ok: false,
  ...Object.fromEntries((c.get('chavesDaRecusa') ?? ['message']).map((chave) => [chave, frase])),
});

export const ILEGIVEL = 'Não foi possível ler o pedido.';

/** Routes take a body's fields without a look: one that has none is refused while it is read, and so is one too large. */
export function conferirCorpos(app: Hono<Ambiente>, caminho: string, megabytes: number) {
  const grandeDemais = () => {
    throw new ErroDoServico(413, `O envio passa de ${megabytes} MB.`);
  };
  app.use(caminho, bodyLimit({ maxSize: megabytes * 1024 * 1024, onError: grandeDemais }));
  app.use(caminho, async ({ req }, seguir) => {
    const formulario = req.formData.bind(req);
    req.json = async () => {
      // An object with a `toString` of its own is neither text nor a number, and breaks whatever asks it for either.
      const corpo = JSON.parse(await req.text(), (chave, valor) => (chave === 'toString' ? undefined : valor));
      if (typeof corpo !== 'object' || corpo === null) throw new ErroDoServico(400, ILEGIVEL);
      return corpo;
    };
    req.formData = () =>
      formulario().catch(() => {
        throw new ErroDoServico(400, ILEGIVEL);
      });
    await seguir();
  });
}

/**
 * One feature's routes. Under /api/app the caller is signed in (`c.get('conta')`), but for the addresses in its
 * `semSessao`; all else is public.
 */
export type Rotas = (servico: { app: Hono<Ambiente>; armazem: Armazem; site: Site }) => void;
