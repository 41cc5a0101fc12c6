const ouvintes = new Set<() => void>();

/** Calls `ouvinte` whenever local rows changed from the service; returns the function that unsubscribes it. */
export function aoSincronizar(ouvinte: () => void): () => void {
  ouvintes.add(ouvinte);
  return () => void ouvintes.delete(ouvinte);
}

export function emitirSyncConcluido(): void {
  for (const ouvinte of [...ouvintes]) ouvinte();
}
