import { expect, test } from 'vitest';
import { fmt } from './formatos';
import { linkEmail, linkRota, linkTelefone, linkWhatsApp } from './links';

test.each([
  [0, 'R$ 0,00'],
  [-5, '-R$ 5,00'],
  [999.999, 'R$ 1.000,00'],
  [1.005, 'R$ 1,01'],
  [-0.001, 'R$ 0,00'],
  [1234567.8, 'R$ 1.234.567,80'],
])('money %s', (valor, esperado) => {
  expect(fmt.brl(valor)).toBe(esperado.replace(' ', '\u00a0'));
});

test.each([
  ['2024-03-05', '05/03/2024', '05/03/2024, 00:00'],
  ['2024-03-05 00:00:00', '05/03/2024', '04/03/2024, 21:00'],
  ['2024-03-05T00:00:00Z', '05/03/2024', '04/03/2024, 21:00'],
  ['2024-03-05 02:00:00', '04/03/2024', '04/03/2024, 23:00'],
  ['', '—', '—'],
  [null, '—', '—'],
  [0, '—', '—'],
  ['amanhã', '—', '—'],
])('moment %s', (valor, dia, momento) => {
  expect(fmt.date(valor)).toBe(dia);
  expect(fmt.datetime(valor)).toBe(momento);
});

test.each([
  [fmt.phone, '31999998888', '(31) 99999-8888'],
  [fmt.phone, '(31) 99999-8888', '(31) 99999-8888'],
  [fmt.phone, '3133334444', '(31) 3333-4444'],
  [fmt.phone, '+55 31 99999-8888', '+55 31 99999-8888'],
  [fmt.phone, '031 3333-4444', '(31) 3333-4444'],
  [fmt.phone, '0800 123 4567', '0800 123 4567'],
  [fmt.cpfCnpj, '12345678900', '123.456.789-00'],
  [fmt.cpfCnpj, '11222333000181', '11.222.333/0001-81'],
  [fmt.cpfCnpj, '12-34', '12-34'],
  [linkWhatsApp, '(31) 99999-8888', 'https://wa.me/5531999998888'],
  [linkWhatsApp, '55 99999-8888', 'https://wa.me/5555999998888'],
  [linkWhatsApp, '+55 31 99999-8888', 'https://wa.me/5531999998888'],
  [linkWhatsApp, '', 'https://wa.me/'],
  [linkWhatsApp, '031 99999-8888', 'https://wa.me/5531999998888'],
  [linkTelefone, '(55) 99999-8888', 'tel:55999998888'],
  [linkTelefone, '031 3333-4444', 'tel:3133334444'],
  [linkTelefone, '0800 123 4567', 'tel:08001234567'],
  [linkTelefone, '5531999998888', 'tel:+5531999998888'],
  [linkTelefone, '+1 212 555 0100', 'tel:+12125550100'],
])('%o of "%s"', (funcao, texto, esperado) => {
  expect(funcao(texto)).toBe(esperado);
});

test('texts travel inside links unharmed', () => {
  expect(linkWhatsApp('', 'Olá & até já')).toBe('https://wa.me/?text=Ol%C3%A1%20%26%20at%C3%A9%20j%C3%A1');
  expect(linkEmail(' a@b.c?bcc=x@y.z ')).toBe('mailto:a@b.c%3Fbcc%3Dx%40y.z');
  expect(linkEmail('', 'Nº 1', 'a\nb')).toBe('mailto:?subject=N%C2%BA%201&body=a%0Ab');
  expect(linkRota('-19.9,-43.9', true)).toBe(
    'https://www.google.com/maps/dir/?api=1&destination=-19.9%2C-43.9&travelmode=driving&dir_action=navigate',
  );
});
