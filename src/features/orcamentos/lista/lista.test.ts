import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { lerLista } from './consulta';
import { type Filtros, filtrar, SEM_FILTROS } from './filtros';
import { getVencimentoLabel, isVencido, statusLabel } from './situacao';

const HOJE = '2026-03-10';
/** An hour of the month's first day, as the phone writes it. */
const diaUm = (hora: number) => new Date(2026, 2, 1, hora).toISOString();
const comoOServico = (momento: string) => `${momento.slice(0, 19).replace('T', ' ')}+00`;

async function ler() {
  const bd = await novoBanco();
  for (const orcamento of [
    { numero: 'A', status: 'enviado', criado_em: comoOServico(diaUm(9)), cliente_nome: 'JOÃO D’ÁVILA' },
    { numero: 'B', status: 'recusado', criado_em: diaUm(8), validade: '2020-01-01' },
    { numero: 'C', status: 'excluido', criado_em: diaUm(-1), categoria: 'CFTV' },
    { numero: 'D', status: 'aceito', criado_em: diaUm(-2), validade: '2020-01-01', total: 70, server_id: 40 },
    { numero: 'E', status: 'aprovado', total: 1000, _deleted: 1 },
  ])
    await inserir(bd, 'orcamentos', orcamento);
  await inserir(bd, 'os', { id: 2, numero: 'segunda', orcamento_id: 40 });
  await inserir(bd, 'os', { id: 1, numero: 'primeira', id_orcamento: 40 });
  return lerLista(bd);
}

test('the counters group statuses in the list’s own way, and a card names the first order', async () => {
  const { contadores, linhas } = await ler();
  expect(contadores).toMatchObject({ total: 4, rascunho: 1, abertos: 2, reprovado: 1, vencidos: 0, valorAprovado: 70 });
  expect(linhas.at(-1)?.os?.numero).toBe('primeira');
});

test.each<[Partial<Filtros>, string]>([
  [{}, 'ABCD'],
  [{ status: 'abertos' }, 'A'],
  [{ status: 'rascunho' }, 'A'],
  [{ status: 'reprovado' }, 'B'],
  [{ periodo: 'mes' }, 'AB'],
  [{ periodo: '30dias', categoria: 'CFTV' }, 'C'],
  [{ busca: 'joão' }, 'A'],
  [{ busca: "d'avila" }, 'A'],
  [{ busca: '  ' }, 'ABCD'],
])('%j lists %s', async (filtros, numeros) => {
  const linhas = filtrar((await ler()).linhas, { ...SEM_FILTROS, ...filtros }, HOJE);
  expect(linhas.map(({ numero }) => numero).join('')).toBe(numeros);
});

test.each([
  ['enviado', '2026-03-09', 'Vencido', 'Prazo expirado'],
  ['enviado', HOJE, 'Enviado', '⏰ Vence em 0d'],
  ['em_revisao', '2026-03-17', 'Em revisao', '⏰ Vence em 7d'],
  ['', '2026-03-18', 'Rascunho', null],
  ['ACEITO', '2026-03-09', 'Aprovado', null],
])('"%s" until %s reads %s', (status, validade, rotulo, prazo) => {
  expect(statusLabel(status, isVencido({ status, validade }, HOJE))).toBe(rotulo);
  expect(getVencimentoLabel({ status, validade }, HOJE)).toBe(prazo);
});
