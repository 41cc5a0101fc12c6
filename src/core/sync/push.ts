export async function push(): Promise<void> {}
