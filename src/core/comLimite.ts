/** What the work gives, or nothing once this many milliseconds are over. The work itself goes on. */
export async function comLimite<T>(trabalho: Promise<T>, ms: number): Promise<T | undefined> {
  let relogio: ReturnType<typeof setTimeout> | undefined;
  const limite = new Promise<undefined>((passou) => {
    relogio = setTimeout(() => passou(undefined), ms);
  });
  return Promise.race([trabalho, limite]).finally(() => clearTimeout(relogio));
}
