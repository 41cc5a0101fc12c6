import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';
import { getTaxaParaParcelas, lerTaxa, TAXAS_PADRAO } from './tabelas';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

async function ligar() {
  const t = await ligarTelefone(servico.endereco);
  const taxas = await import('./useTaxasCartao');
  const { rodarLimpezasDeSessao } = await import('@/core/session/sessao');
  (await import('@/core/sync/ganchos')).preencherGanchos({ syncSaveAdminTaxas: taxas.syncSaveAdminTaxas });
  const loja = taxas.useTaxasCartaoStore.getState;
  const emVigor = () => [loja().taxas[0]?.debito, loja().isUserCustomized];
  const novaSessao = async () => {
    rodarLimpezasDeSessao();
    await loja().fetchIfNeeded();
    return emVigor();
  };
  return { ...t, ...taxas, loja, emVigor, novaSessao };
}

const com = (debito: number) => TAXAS_PADRAO.map((maquina) => ({ ...maquina, debito }));
const cair = () => servico.falhas.preparar({ caminho: '/taxas-cartao', tipo: 'cair' });

test('instalments count from 1 to 12, and a fee from 0 to 100', () => {
  const doStone = (n: number) => TAXAS_PADRAO.map((maquina) => getTaxaParaParcelas(maquina, n))[1];
  expect([0, 3, 13].map(doStone)).toEqual([2.49, 4.89, 11.19]);
  expect(['12,5', '0', '150', 'abc', '-1'].map(lerTaxa)).toEqual([12.5, 0, null, null, null]);
});

test('own tables come before published ones, and those before the built-in ones', async () => {
  const outro = await ligar();
  const t = await ligar();
  expect(await t.novaSessao()).toEqual([1.37, false]);
  await outro.publicarTaxas(com(2), TAXAS_PADRAO);
  await t.pull();
  expect(t.emVigor()).toEqual([1.37, false]);
  expect(await t.novaSessao()).toEqual([2, false]);
  await outro.loja().saveTaxas(com(3));
  expect(await t.novaSessao()).toEqual([3, true]);
});

test('a save or a reset that did not reach the service outlives its older copy', async () => {
  const t = await ligar();
  await t.loja().saveTaxas(com(3));
  cair();
  await t.loja().saveTaxas(com(12.5));
  expect(await t.novaSessao()).toEqual([12.5, true]);
  expect(servico.armazem.lerAjuste(1, 'taxas_cartao:1')).toEqual(com(12.5));
  cair();
  await t.loja().resetTaxas();
  expect(await t.novaSessao()).toEqual([1.37, false]);
});

test('fees that the service lacks count as unsent, and leave with the next synchronisation', async () => {
  const t = await ligar();
  const { contarNaoEnviadas } = await import('@/core/acesso/entrada');
  (await import('@/core/session/preferencias')).registrarPreferencias({ aEnviar: [t.TAXAS_A_ENVIAR] });
  cair();
  await t.loja().saveTaxas(com(4));
  expect(await contarNaoEnviadas()).toBe('algumas');
  await t.push();
  expect(await contarNaoEnviadas()).toBe(0);
  expect(servico.armazem.lerAjuste(1, 'taxas_cartao:1')).toEqual(com(4));
});
