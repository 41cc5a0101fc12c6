import { arredondar } from '@/core/numeros';
import { type LinhaPedida, numeroDigitado, precoDigitado, totalDaLinha } from './regras';

export type LinhaDigitada = {
  chave: number;
  nome: string;
  unidade: string;
  quantidade: string;
  valor_unitario: string;
};

let chaves = 0;

export const novaLinha = (): LinhaDigitada => ({
  chave: ++chaves,
  nome: '',
  unidade: 'un',
  quantidade: '1',
  valor_unitario: '0',
});

const numerosDe = (linha: LinhaDigitada) => ({
  quantidade: numeroDigitado(linha.quantidade),
  valor_unitario: precoDigitado(linha.valor_unitario),
});

export const subtotal = (linha: LinhaDigitada) => totalDaLinha(numerosDe(linha));

/** Without points between the thousands. */
export const moedaDoFormulario = (valor: number) => `R$ ${arredondar(valor).toFixed(2).replace('.', ',')}`;

/** The rows that say what is wanted; one without a quantity asks for one. */
export const lerLinhas = (linhas: readonly LinhaDigitada[]): LinhaPedida[] =>
  linhas
    .filter(({ nome }) => nome.trim())
    .map((linha) => {
      const { quantidade, valor_unitario } = numerosDe(linha);
      return { nome: linha.nome.trim(), unidade: linha.unidade || 'un', quantidade: quantidade || 1, valor_unitario };
    });
