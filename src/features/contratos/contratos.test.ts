import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});
afterEach(async () => {
  vi.useRealTimers();
});

test('the counter takes the active contracts from their last day to thirty days before; filters combine', async () => {
  const t = await ligarTelefone(servico.endereco);
  const { listarContratos } = await import('./contratos');
  for (const data_fim of ['2025-03-09', '2025-03-10', '2025-04-09', '2025-04-10', null])
    await t.inserir(t.bd, 'contratos', { data_fim });
  await t.inserir(t.bd, 'contratos', {
    status: 'encerrado',
    tipo: 'venda',
    data_fim: '2025-03-12',
    cliente_nome: 'Ana',
    titulo: 'Solar',
  });
  vi.setSystemTime(new Date(2025, 2, 10, 22));
  expect(await listarContratos(t.bd, { busca: 'solar ana', status: 'encerrado', tipo: 'venda' })).toMatchObject({
    total: 6,
    ativos: 5,
    manutencao: 5,
    venda: 0,
    vencendo30: 2,
    contratos: [{ titulo: 'Solar' }],
  });
});

test('a visit marked as done survives a pull and a lost answer, and reaches the service', async () => {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const { marcarConcluida } = await import('./contratos');
  const visitas = () => servico.armazem.listar(1, 'contrato_visitas');
  const { length } = visitas();
  const id = visitas().find(({ status }) => status === 'pendente')?.id ?? 0;
  await marcarConcluida(t.bd, id, '2025-03-10');
  await t.pull();
  servico.falhas.preparar({ caminho: '/push', tipo: 'perder' });
  await t.fullSync().catch(() => undefined);
  await t.fullSync();
  const feita = { status: 'concluida', data_realizada: '2025-03-10' };
  expect(servico.armazem.ler(1, 'contrato_visitas', id)).toMatchObject(feita);
  expect(visitas()).toHaveLength(length);
  expect(await t.ler(`SELECT * FROM contrato_visitas WHERE id = ${id}`)).toMatchObject([{ ...feita, _dirty: 0 }]);
  expect(await t.ler('SELECT id FROM sync_queue')).toEqual([]);
  await expect(marcarConcluida(t.bd, 99_999, '2025-03-10')).rejects.toThrow('Visita não encontrada.');
});

test('a commission names the order made on this phone, and knows one that is not here', async () => {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const { lerExtrato } = await import('./comissoes/comissoes');
  const tecnico_id = servico.armazem.listar(1, 'tecnicos').find(({ usuario_id }) => usuario_id === 3)?.id;
  const os = await t.criar('os', { titulo: 'No telhado', status: 'concluida', valor_final: 1234.5, tecnico_id });
  const gerada_em = new Date().toISOString();
  for (const status of ['paga', 'pendente', 'cancelada', 'retida'])
    servico.armazem.gravar(1, 'comissoes', { id_os: 99_999, id_usuario: 77, valor_comissao: 0.1, status, gerada_em });
  await t.fullSync();

  const numero_os = servico.armazem.listar(1, 'os').find(({ titulo }) => titulo === 'No telhado')?.numero;
  expect((await lerExtrato(t.bd, '3m', 3)).comissoes.filter(({ id_os }) => id_os === os)).toMatchObject([
    { numero_os, os_no_aparelho: 1, valor_comissao: 37.04 },
  ]);
  const depoisDe = async (mudanca: Record<string, unknown>) => {
    await t.mudar('os', os, mudanca);
    await t.fullSync();
    return (await lerExtrato(t.bd, '3m', 3)).comissoes.flatMap(({ id_os, valor_comissao }) =>
      id_os === os ? valor_comissao : [],
    );
  };
  expect(await depoisDe({ valor_final: 100 })).toEqual([3]);
  expect(await depoisDe({ status: 'cancelada' })).toEqual([]);

  const alheias = await lerExtrato(t.bd, '3m', 77);
  expect(alheias).toMatchObject({ total: 0.3, paga: 0.1, pendente: 0.1 });
  expect(alheias.comissoes[0]).toMatchObject({ numero_os: 99_999, os_no_aparelho: 0 });
});
