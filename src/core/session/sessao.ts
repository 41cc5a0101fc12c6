// What ties work to a session. Work notes the epoch when it starts and gives up when the epoch has moved on, so that
// nothing of an ended session is written into the next one.

let token: string | null = null;
let epoca = 0;
let encerrando = false;
const limpezas = new Set<() => void>();

export const tokenDaSessao = () => token;
export const definirTokenDaSessao = (novo: string | null) => {
  token = novo;
};

export const epocaAtual = () => epoca;
export const avancarEpoca = () => {
  epoca += 1;
};

/** Work of an ended session fails with this; nobody reports it. */
export class SessaoEncerrada extends Error {
  override name = 'CanceledError';
  constructor() {
    super('SESSAO_ENCERRADA');
  }
}

/** Call it after each wait of a job, with the epoch in which the job began. */
export function pararSeSessaoMudou(epocaDoTrabalho: number | undefined) {
  if (epocaDoTrabalho !== epoca) throw new SessaoEncerrada();
}

/** True while a session is ending or changing hands: no synchronisation starts and no media are fetched. */
export const sessaoEncerrando = () => encerrando;
export const marcarEncerrando = (valor: boolean) => {
  encerrando = valor;
};

/** Registers what forgets an account's data held in memory. Modules call it once, when they load. */
export const aoEncerrarSessao = (limpeza: () => void) => void limpezas.add(limpeza);

/** One failing clean-up does not keep the others from running. */
export function rodarLimpezasDeSessao() {
  for (const limpeza of limpezas) {
    try {
      limpeza();
    } catch {}
  }
}
