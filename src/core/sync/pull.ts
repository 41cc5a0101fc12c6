export async function pull(_forcar = false): Promise<void> {}
