import { expect, test } from 'vitest';
import { validarPagamentosRecibo } from './pagamentos';

const pix = (valor: string, parcelas?: number) => ({ forma: 'PIX', valor, parcelas });
const INVALIDO = 'Pagamento inválido';
const TOTAL = 'Total acima do limite permitido.';

test.each([
  [[pix('10'), { forma: 'Cartão de crédito', valor: ' 10.5 ', parcelas: 120 }], null],
  [[pix('9999999')], null],
  [[pix('9999999.01')], INVALIDO],
  [[pix('10,50')], INVALIDO],
  [[pix('10.505')], INVALIDO],
  [[pix('0.00')], INVALIDO],
  [[pix('10', 0)], INVALIDO],
  [[pix('10', 121)], INVALIDO],
  [[pix('10', 1.5)], INVALIDO],
  [[{ forma: 'Fiado', valor: '10' }], INVALIDO],
  [[], 'Informe entre 1 e 100'],
  [Array.from({ length: 101 }, () => pix('1')), 'Informe entre 1 e 100'],
  [Array.from({ length: 100 }, () => pix('100000')), TOTAL],
])('payments %j', (pagamentos, recusa) => {
  if (recusa) expect(() => validarPagamentosRecibo(pagamentos)).toThrow(recusa);
  else expect(validarPagamentosRecibo(pagamentos)).toBe(pagamentos);
});
