import { memoria } from './memoria';

const cofre = memoria.segredos;

const conferir = (chave: string) => {
  if (!/^[\w.-]+$/.test(chave)) throw new Error(`Chave inválida para o cofre: ${chave}`);
  return chave;
};

/** Stands in for the phone's vault in Node. */
export const lerSegredo = async (chave: string) => cofre.get(conferir(chave)) ?? null;
export const gravarSegredo = async (chave: string, valor: string) => void cofre.set(conferir(chave), valor);
export const apagarSegredo = async (chave: string) => void cofre.delete(conferir(chave));
