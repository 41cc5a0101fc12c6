const TOCANDO = 1;
const ESPERA_MS = 30_000;

const curto = (n: number) => n.toFixed(1).replace('.0', '');

export function formatViews(n: number) {
  if (n >= 1_000_000) return `${curto(n / 1_000_000)}mi`;
  return n >= 1000 ? `${curto(n / 1000)}mil` : String(n);
}

/** Counts one view of a player, once it has played for half a minute without a break. */
export function criarContadorDeView(registrar: () => void) {
  let relogio: ReturnType<typeof setTimeout> | undefined;
  let contada = false;
  const parar = () => {
    clearTimeout(relogio);
    relogio = undefined;
  };
  const aoMudarEstado = (estado: number) => {
    if (estado !== TOCANDO) return parar();
    if (contada) return;
    relogio ??= setTimeout(() => {
      contada = true;
      registrar();
    }, ESPERA_MS);
  };
  return { aoMudarEstado, parar };
}
