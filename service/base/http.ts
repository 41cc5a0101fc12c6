import type { Hono } from 'hono';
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

export type Ambiente = { Variables: { conta: Conta; token: string } };

/**
 * One feature's routes. Under /api/app the caller is signed in (`c.get('conta')`), but for the addresses in its
 * `semSessao`; all else is public.
 */
export type Rotas = (servico: { app: Hono<Ambiente>; armazem: Armazem }) => void;
