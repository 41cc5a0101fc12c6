import type { Demo } from '@service/demo/elenco';
import type { Regra } from '@service/sync/regra';
import type { Secoes } from '@service/sync/resposta';
import type { Recusas, Rotas } from './http';

/** A feature's side of the service. One line in `funcionalidades.ts` registers it. */
export type Funcionalidade = {
  rotas?: Rotas[];
  /** Beginnings of addresses under /api/app that need no signed-in user. */
  semSessao?: string[];
  /** Its addresses whose refusals carry their sentence under another key than `message` alone. */
  recusas?: Recusas;
  /** What it adds to each pull. */
  secoes?: Secoes[];
  /** What its kinds of record need beyond the common rules, by the name that phones give them. */
  regras?: Record<string, Regra>;
  /** What it adds to the demo company, whose people, clients, items, quotes and orders exist by then. */
  demo?: (demo: Demo) => void;
};
