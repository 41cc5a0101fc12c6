import { expect, test } from 'vitest';
import { type LinhaDaCentral, podeAvisar, quando } from './regras';

test.each([
  ['vencida', -1, 'Venceu há 1 dia', true],
  ['vencendo', 0, 'Vence hoje', true],
  ['ativa', 40, 'Faltam 40 dias', true],
  ['acionada', 40, 'Garantia acionada', false],
  ['acionada', null, 'Prazo não informado', false],
  ['cancelada', 3, 'Faltam 3 dias', false],
  ['de uma versão futura', 3, 'Faltam 3 dias', false],
])('"%s" with %s days left reads "%s"; its client may be reminded: %s', (situacao, dias, prazo, avisa) => {
  const linha = { situacao, dias, tel: '31999990000' } as LinhaDaCentral;
  expect([quando(linha), podeAvisar(linha)]).toEqual([prazo, avisa]);
});
