/*
 * Checks the score, label and relative times on plain values, then the cooling filter against a
 * test database. Dates are set back from the current time, because the code under test measures
 * against the clock.
 */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { listarAguardando } from './aguardando';
import { escore, humano, rotuloDoSinal, type Sinais } from './interesse';

const ha = (dias: number) => new Date(Date.now() - dias * 86_400_000).toISOString();
/**
 * Scores 4 for the opening, 1.5 for half a minute and 20 for a visit today: 25.5. The cases below
 * change only what they name.
 */
const UMA_VEZ = { visitantes: 1, aberturas: 1, segundos: 30, ultima_visita: ha(0), contatos: 0 };

// In the fourth case 7 viewers are over the limit, so the 20 openings give nothing. The 150
// minutes are capped at 45 points, and with 20 for today that makes 65.
test.each<[Partial<Sinais>, number, string]>([
  [{}, 25.5, 'Abriu e não respondeu'],
  [{ segundos: 150, ultima_visita: ha(10) }, 11.5, 'Leu com atenção — 3 min'],
  [{ aberturas: 3, ultima_visita: ha(2.5) }, 29.5, 'Voltou 3 vezes'],
  [{ visitantes: 7, aberturas: 20, segundos: 9000 }, 65, 'Link muito acessado — 20 aberturas'],
  [{ visitantes: 0, aberturas: 0, segundos: 0, ultima_visita: null, contatos: 2 }, -30, 'Nunca abriu o link'],
])('%j scores %d', (mais, pontos, rotulo) => {
  const sinais = { ...UMA_VEZ, ...mais };
  expect([escore(sinais), rotuloDoSinal(sinais)]).toEqual([pontos, rotulo]);
});

test('times ago', () => {
  // A time in the future reads as just now, and 59 days are still one month because months are
  // rounded down.
  expect([-1, 0.5, 1.9, 29, 59, 60].map((dias) => humano(ha(dias)))).toEqual([
    ...['agora há pouco', 'há 12h', 'ontem', 'há 29 dias', 'há 1 mês', 'há 2 meses'],
  ]);
});

test('a quote cools after a week without a contact', async () => {
  const bd = await novoBanco();
  const cliente_id = await inserir(bd, 'clientes', { celular: '', telefone: '3132224410' });
  const esperando = (numero: string, criado_em: string, status = 'aguardando') =>
    inserir(bd, 'orcamentos', { numero, criado_em, status, cliente_id });
  // A note is no contact, so this quote cools although something was written yesterday.
  await inserir(bd, 'pipeline_interacoes', {
    orcamento_id: await esperando('frio', ha(8)),
    tipo: 'nota',
    criado_em: ha(1),
  });
  await inserir(bd, 'pipeline_interacoes', {
    orcamento_id: await esperando('falado', ha(8)),
    tipo: 'ligacao',
    criado_em: ha(3),
  });
  await esperando('novo', ha(6));
  // This creation date cannot be read, which keeps the quote out of the cooling ones.
  await esperando('sem data', 'ontem');
  await esperando('enviado', ha(8), 'enviado');
  expect(await listarAguardando(bd, 'esfriando')).toMatchObject([{ numero: 'frio', cliente_telefone: '3132224410' }]);
});
