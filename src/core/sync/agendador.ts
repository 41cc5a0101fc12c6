type Relogio = ReturnType<typeof setTimeout>;

type Opcoes = {
  sincronizar: () => Promise<unknown>;
  podeSincronizar: () => boolean;
  agendar?: (acao: () => void, ms: number) => Relogio;
  cancelar?: (relogio: Relogio) => void;
};

const INTERVALO_MS = 120_000;
const ESPERA_MAXIMA_MS = 300_000;

/** Synchronises again and again: every two minutes, and ever more rarely while it fails. */
export function criarSyncAutomatico({
  sincronizar,
  podeSincronizar,
  agendar = setTimeout,
  cancelar = clearTimeout,
}: Opcoes) {
  let relogio: Relogio | undefined;
  let correndo = false;
  let encerrado = false;
  let falhas = 0;
  let sinalVoltou = false;

  const pausar = () => {
    if (relogio !== undefined) cancelar(relogio);
    relogio = undefined;
  };
  const tentar = async () => {
    if (encerrado || correndo || !podeSincronizar()) return;
    pausar();
    correndo = true;
    sinalVoltou = false;
    try {
      await sincronizar();
      falhas = 0;
    } catch {
      falhas = Math.min(falhas + 1, 5);
    }
    correndo = false;
    if (encerrado || !podeSincronizar()) return;
    pausar();
    const espera = sinalVoltou ? 0 : Math.min(ESPERA_MAXIMA_MS, 30_000 * 2 ** (falhas - 1));
    relogio = agendar(tentar, falhas ? espera : INTERVALO_MS);
  };
  /** Tries at once. An attempt that began without signal may still run: when it fails, the next one follows it. */
  const aoVoltarOSinal = () => {
    sinalVoltou = true;
    return tentar();
  };
  const encerrar = () => {
    encerrado = true;
    pausar();
  };
  return { tentar, aoVoltarOSinal, pausar, encerrar };
}
