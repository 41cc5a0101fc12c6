import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { buscarGarantia, FILTROS, listarGarantias } from './garantias';

const GARANTIAS = [
  { id: 1, status: 'ativa', data_fim: null },
  { id: 2, status: 'ativa', data_fim: '2026-10-04' },
  { id: 3, status: 'ativa', data_fim: '2026-10-05' },
  { id: 4, status: 'ativa', data_fim: '2026-11-04' },
  { id: 5, status: 'ativa', data_fim: '2026-11-05' },
  { id: 6, status: 'acionada', data_fim: '2026-10-20' },
  { id: 7, status: 'expirada', data_fim: '2027-01-01' },
  { id: 8, status: 'ativa', data_fim: '2026-12-01', _deleted: 1 },
];

test('a warranty lasts through its last day, and each filter shows those that it names', async () => {
  const bd = await novoBanco();
  for (const garantia of GARANTIAS) await inserir(bd, 'garantias', garantia);
  const vistas: Record<string, number[]> = {};
  for (const filtro of FILTROS) {
    const garantias = await listarGarantias(bd, filtro, new Date(2026, 9, 5, 23, 59));
    vistas[filtro.rotulo] = garantias.map(({ id }) => id);
  }
  expect(vistas).toEqual({
    Ativas: [1, 3, 4, 5],
    Vencendo: [3, 4],
    Acionadas: [6],
    Expiradas: [2, 7],
    Todas: [1, 2, 3, 6, 4, 5, 7],
  });
});

test('a warranty comes with what it covers', async () => {
  const bd = await novoBanco();
  await inserir(bd, 'garantias', { id: 7, cliente_nome: 'Ana' });
  for (const [descricao, tem_garantia] of [
    ['Câmera', 1],
    ['Brinde', 0],
    ['Visita', 1],
  ])
    await inserir(bd, 'garantia_itens', { garantia_id: 7, descricao, tem_garantia });
  expect((await buscarGarantia(bd, 7))?.itens.map(({ descricao }) => descricao)).toEqual(['Câmera', 'Visita']);
  expect(await buscarGarantia(bd, 8)).toBeUndefined();
});
