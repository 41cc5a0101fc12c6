import { memoria } from './memoria';

const dados = memoria.chaves;

/** Stands in for the device's key-value store in Node. */
export default {
  getItem: async (chave: string) => dados.get(chave) ?? null,
  setItem: async (chave: string, valor: string) => void dados.set(chave, valor),
  removeItem: async (chave: string) => void dados.delete(chave),
  getAllKeys: async () => [...dados.keys()],
  multiGet: async (chaves: string[]) => chaves.map((chave) => [chave, dados.get(chave) ?? null]),
  multiSet: async (pares: [string, string][]) => {
    for (const [chave, valor] of pares) dados.set(chave, valor);
  },
  multiRemove: async (chaves: string[]) => {
    for (const chave of chaves) dados.delete(chave);
  },
  clear: async () => dados.clear(),
};
