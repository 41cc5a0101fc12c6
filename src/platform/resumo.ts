import { CryptoDigestAlgorithm, digest } from 'expo-crypto';

/** SHA-256 as lowercase hexadecimal digits. */
export async function sha256(dados: Uint8Array<ArrayBuffer>) {
  const resumo = new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, dados));
  return Array.from(resumo, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
