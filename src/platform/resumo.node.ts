import { createHash } from 'node:crypto';

export const sha256 = async (dados: Uint8Array) => createHash('sha256').update(dados).digest('hex');
