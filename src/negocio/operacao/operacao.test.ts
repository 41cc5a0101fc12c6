import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, describe, expect, test } from 'vitest';
import { aplicarRotaConfigPull, decimalCombustivel, gravarConfigLocal, lerRotaConfig } from './configuracao';

test.each([
  [' 12,5 ', 12.5],
  ['12.5', 12.5],
  ['1.000', 1],
  ['50', 50],
  ['12,', 'Informe um número válido.'],
  ['-3', 'Informe um número válido.'],
  ['0,9', 'Use um valor entre 1 e 50.'],
  ['1.234.567', 'Use um valor entre 1 e 50.'],
])('the consumption "%s" gives %s', (texto, resultado) => {
  if (typeof resultado === 'number') expect(decimalCombustivel(texto, 1, 50)).toBe(resultado);
  else expect(() => decimalCombustivel(texto, 1, 50)).toThrow(resultado);
});

describe('on a phone', () => {
  let servico: Servico;
  beforeEach(async () => {
    servico = await abrirServico();
  });

  test('a waiting change outlives a pull, but not a price that may no longer be seen', async () => {
    const { bd } = await ligarTelefone(servico.endereco);
    expect(await lerRotaConfig(bd)).toMatchObject({
      km_por_litro: 10,
      preco_combustivel: 6,
      padrao: { km_por_litro: true },
    });
    await aplicarRotaConfigPull(bd, { km_por_litro: 8, preco_combustivel: 5, padrao: { km_por_litro: true, x: true } });
    await expect(gravarConfigLocal(bd, 'rota_config', { rigor_janela: 'outro' })).rejects.toThrow('rigor válido');
    await gravarConfigLocal(bd, 'rota_config', { km_por_litro: 12 });

    await aplicarRotaConfigPull(bd, { km_por_litro: 8, preco_combustivel: null });
    expect(await lerRotaConfig(bd)).toMatchObject({
      km_por_litro: 12,
      preco_combustivel: 5,
      rigor_janela: 'flexivel',
      padrao: { km_por_litro: false, x: true },
    });
    await aplicarRotaConfigPull(bd, { km_por_litro: 8 });
    expect(await lerRotaConfig(bd)).toMatchObject({ km_por_litro: 12, preco_combustivel: null });
  });

  test('team mode saved without signal outlives a pull and reaches the service', async () => {
    const t = await ligarTelefone(servico.endereco);
    const { salvarConfig } = await import('./acesso');
    servico.armazem.gravarAjuste(1, 'agenda_config', { modo_equipe: 'junta' });
    servico.falhas.preparar({ caminho: '/push', tipo: 'cair' });
    await salvarConfig('agenda_config', { modo_equipe: 'sozinho' });
    await t.fullSync().catch(() => undefined);
    await t.pull(true);
    expect(await t.ler('SELECT modo_equipe FROM agenda_config')).toEqual([{ modo_equipe: 'sozinho' }]);
    await t.fullSync();
    expect(servico.armazem.lerAjuste(1, 'agenda_config')).toMatchObject({ modo_equipe: 'sozinho' });
    expect(await t.ler('SELECT _dirty FROM agenda_config')).toEqual([{ _dirty: 0 }]);
  });

  test("the service's view is asked once, and serves after a restart without signal", async () => {
    const t = await ligarTelefone(servico.endereco, 'cicero@demo.com.br');
    const { api } = await import('@/core/session/api');
    let perguntas = 0;
    api.interceptors.request.use((pedido) => {
      perguntas += 1;
      return pedido;
    });
    const { lerOperacaoAtual } = await import('./acesso');
    const [visao] = await Promise.all([lerOperacaoAtual(), lerOperacaoAtual()]);
    await lerOperacaoAtual();
    expect(visao).toMatchObject({ pode_alterar: false, executor: { tecnico_id: 1 } });
    expect(perguntas).toBe(1);

    await ligarTelefone(servico.endereco, 'cicero@demo.com.br', t.memoria);
    servico.falhas.preparar({ caminho: '/operacao', tipo: 'cair' });
    expect(await (await import('./acesso')).lerOperacaoAtual()).toEqual(visao);
  });
});
