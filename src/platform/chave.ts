/** A new random UUID: the key of an upload or of a file. */
export { randomUUID as novaChave } from 'expo-crypto';
