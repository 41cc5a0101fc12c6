/*
 * Pins down the wording of a notification's age at its limits, and the order in which the rules
 * for icons are tried.
 */
import { expect, test } from 'vitest';
import { timeAgo, typeInfo } from './aspecto';

/**
 * Passed in as the present moment, so no clock has to be faked.
 */
const AGORA = Date.parse('2025-03-20T12:00:00Z');

// A time without a zone is read as UTC. 11:59:01 is 59 seconds back and still "agora", 11:59:00 is
// 60 and a minute; 09:00 at -01:00 is 10:00 UTC, hence two hours.
test.each([
  [null, ''],
  ['2025-03-20 12:30:00', 'agora'], // the phone's clock is behind
  ['2025-03-20 11:59:01', 'agora'],
  ['2025-03-20 11:59:00', 'há 1min'],
  ['2025-03-20T09:00:00-01:00', 'há 2h'],
  ['2025-03-19 12:00:00', 'ontem'],
  ['2025-03-18 12:00:00', 'há 2 dias'],
  ['2025-03-09T15:00:00Z', '09 de mar.'],
])('a notification of %s came %s', (valor, esperado) => expect(timeAgo(valor, AGORA)).toBe(esperado));

// `recibo_vencido` fits the rules for money and for lateness, and the earlier one wins. In the
// full list `rede_resposta` skips the sheet's own rule and is caught by the "os" inside
// "resposta".
test.each([
  ['orcamento_aprovado', 'clipboard-text-outline', 'clipboard-text-outline'],
  ['OS_STATUS', 'tools', 'tools'],
  ['rede_resposta', 'tools', 'comment-text-outline'],
  ['usuario_seguiu', 'account-group-outline', 'account-plus-outline'],
  ['pedido_site', 'bell-outline', 'cart-outline'],
  ['recibo_vencido', 'cash', 'cash'],
  ['visita_atrasada', 'alert-outline', 'alert-outline'],
  [null, 'bell-outline', 'bell-outline'],
])('%s shows %s in the list and %s in the sheet', (tipo, naLista, naFolha) => {
  expect([typeInfo(tipo).icone, typeInfo(tipo, true).icone]).toEqual([naLista, naFolha]);
});
