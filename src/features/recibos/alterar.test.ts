import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, onTestFinished, test, vi } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { alterarReciboLocal, validarPagamentosRecibo } from './alterar';

test('a receipt changes until the client signs it, and only where it may', async () => {
  const bd = await novoBanco();
  const id = await inserir(bd, 'recibos', { numero: 'REC-0001/2026', valor: 10 });
  const assinado = await inserir(bd, 'recibos', { numero: 'REC-0002/2026', assinado_em: '2026-01-02' });
  await alterarReciboLocal(bd, id, { status_recibo: 'a_receber' });
  await expect(alterarReciboLocal(bd, assinado, { _deleted: 1 })).rejects.toThrow('Recibo assinado');
  await expect(alterarReciboLocal(bd, id, { status_recibo: 'recebido', valor: 1 })).rejects.toThrow('Alteração inv');
  await expect(alterarReciboLocal(bd, id, { template_pdf: 'outro' })).rejects.toThrow('Modelo inválido.');
  await alterarReciboLocal(bd, id, { _deleted: 1 });
  expect(await bd.getAllAsync('SELECT valor, status_recibo, _deleted, _dirty FROM recibos')).toEqual([
    { valor: 10, status_recibo: 'a_receber', _deleted: 1, _dirty: 1 },
    { valor: 0, status_recibo: 'recebido', _deleted: 0, _dirty: 0 },
  ]);
  expect(await bd.getAllAsync('SELECT entidade_id AS id, operacao FROM sync_queue')).toEqual([
    { id, operacao: 'update' },
    { id, operacao: 'delete' },
  ]);
});

test('the money of a receipt came on the day on which it became received', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 10, 30, 22) });
  onTestFinished(() => void vi.useRealTimers());
  const bd = await novoBanco();
  const datas = { data_emissao: '2026-10-30', data_pagamento: '2026-10-30' };
  const id = await inserir(bd, 'recibos', { numero: 'REC-0001/2026', status_recibo: 'a_receber', ...datas });
  const pagamento = async () =>
    (await bd.getFirstAsync<{ dia: string }>('SELECT data_pagamento AS dia FROM recibos WHERE id = ?', [id]))?.dia;
  await alterarReciboLocal(bd, id, { status_recibo: 'em_atraso' });
  expect(await pagamento()).toBe('2026-10-30');
  await alterarReciboLocal(bd, id, { status_recibo: 'recebido' });
  expect(await pagamento()).toBe('2026-11-30');
  const enviado = await bd.getFirstAsync<{ payload: string }>('SELECT payload FROM sync_queue ORDER BY id DESC');
  expect(JSON.parse(enviado?.payload ?? '')).toMatchObject({ status_recibo: 'recebido', data_pagamento: '2026-11-30' });
  vi.setSystemTime(new Date(2026, 11, 2));
  await alterarReciboLocal(bd, id, { status_recibo: 'recebido' });
  expect(await pagamento()).toBe('2026-11-30');
});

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
