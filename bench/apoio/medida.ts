export const mediana = (valores: readonly number[]) =>
  [...valores].sort((a, b) => a - b)[Math.floor(valores.length / 2)] ?? Number.NaN;

export async function cronometrar(tarefa: () => unknown) {
  const inicio = performance.now();
  await tarefa();
  return performance.now() - inicio;
}

/** The median milliseconds of each task. They take turns, so that a busy moment of the machine meets them all. */
export async function medianas<Nome extends string>(tarefas: Record<Nome, () => unknown>, vezes = 30) {
  const medidas = Object.entries<() => unknown>(tarefas).map(([nome, tarefa]) => ({
    nome,
    tarefa,
    tempos: [] as number[],
  }));
  for (let vez = 0; vez < vezes; vez++)
    for (const { tarefa, tempos } of medidas) tempos.push(await cronometrar(tarefa));
  return Object.fromEntries(medidas.map(({ nome, tempos }) => [nome, mediana(tempos)])) as Record<Nome, number>;
}

function relatar(linha: string, cumpriu: boolean) {
  console.log(`${cumpriu ? '  ok    ' : '  MISSED'} ${linha}`);
  if (!cumpriu) process.exitCode = 1;
}

const emMs = (ms: number) => `${ms.toFixed(ms < 100 ? 1 : 0)} ms`;

/** A time against a floor measured in the same run. Above the limit, `npm run bench` fails. */
export const conferirRazao = (oQue: string, ms: number, piso: { nome: string; ms: number }, limite: number) =>
  relatar(
    `${oQue}: ${emMs(ms)}, ${(ms / piso.ms).toFixed(2)} times ${piso.nome} (at most ${limite})`,
    ms <= piso.ms * limite,
  );

/** A time against a budget that people feel, such as a frame. Above it, `npm run bench` fails. */
export const conferirTempo = (oQue: string, ms: number, limiteMs: number) =>
  relatar(`${oQue}: ${emMs(ms)}, ${(ms / limiteMs).toFixed(2)} of ${limiteMs} ms`, ms <= limiteMs);

/** A size against what a phone can still hold and send. Above it, `npm run bench` fails. */
export const conferirTamanho = (oQue: string, bytes: number, limiteMb: number) =>
  relatar(`${oQue}: ${(bytes / 1e6).toFixed(1)} MB (at most ${limiteMb})`, bytes <= limiteMb * 1e6);

/** What several rounds take: `conferir` judges the median of each thing that was noted, and gives them. */
export function criarRodadas() {
  const medidas = new Map<string, { limite: number; tempos: number[] }>();
  return {
    anotar(oQue: string, limite: number, ms: number) {
      const medida = medidas.get(oQue) ?? { limite, tempos: [] };
      medida.tempos.push(ms);
      medidas.set(oQue, medida);
    },
    conferir: () =>
      [...medidas].map(([oQue, { limite, tempos }]) => {
        const ms = mediana(tempos);
        conferirTempo(oQue, ms, limite);
        return { limite, ms };
      }),
  };
}
