import { lerEmpresa } from '@service/base/contas';
import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const empresa = await import('./empresa');
  const salvar = async (edicoes: Parameters<typeof empresa.comEdicoes>[0]) => {
    await empresa.comEdicoes(edicoes);
    return empresa.salvarEmpresa(edicoes);
  };
  const fila = () => t.ler('SELECT entidade FROM sync_queue ORDER BY id');
  return {
    ...t,
    ...empresa,
    ...(await import('./registro')),
    ...(await import('@/core/db/config')),
    arquivos: await import('@/platform/arquivos'),
    salvar,
    fila,
  };
}

const cair = (vezes = 1) => servico.falhas.preparar({ caminho: '/empresa', tipo: 'cair', vezes });
const noServico = () => lerEmpresa(servico.armazem, 1);

test('a record that was never read is not saved blank', async () => {
  const t = await ligar();
  cair();
  await expect(t.salvar({ slogan: 'Novo' })).rejects.toThrow('Sem conexão');
  expect(await t.fila()).toEqual([]);
  await t.salvar({ slogan: 'Novo' });
  expect(noServico()).toMatchObject({ slogan: 'Novo', email: 'contato@demo.com.br', cep: '30140-170' });
});

test('only the newest save waits, no pull hides it, and an accepted one takes it away', async () => {
  const t = await ligar();
  await t.buscarEmpresa();
  cair(2);
  expect([await t.salvar({ slogan: 'Um' }), await t.salvar({ slogan: 'Dois' })]).toEqual([
    'enfileirado',
    'enfileirado',
  ]);
  expect(await t.fila()).toHaveLength(1);
  await t.pull();
  expect((await t.lerEmpresa(t.bd)).slogan).toBe('Dois');
  await t.salvar({ slogan: 'Três' });
  await t.push();
  expect(noServico().slogan).toBe('Três');
});

test('without signal, a save touches no field of the company that it did not change, not even one that this phone lacks', async () => {
  const t = await ligar();
  const colega = await ligar();
  await colega.buscarEmpresa();
  // All that this phone has is what a pull tells.
  await t.configSet(t.bd, 'empresa_config_cache', JSON.stringify({ razao_social: 'Demo', slogan: 'Antigo' }));
  const antes = noServico();
  cair();
  expect(await t.salvarEmpresa({ slogan: 'Novo' })).toBe('enfileirado');
  await colega.salvar({ telefone: '(31) 3222-1111', endereco_numero: '77' });
  await t.push();
  const esperada = { slogan: 'Novo', telefone: '(31) 3222-1111', endereco_numero: '77' };
  expect(noServico()).toMatchObject({ ...esperada, cep: '30140-170', endereco_rua: antes.endereco_rua });
  await t.buscarEmpresa();
  expect(await t.lerEmpresa(t.bd)).toMatchObject(esperada);
});

test('a refused save is not queued', async () => {
  const t = await ligar('rafael@demo.com.br');
  await expect(t.salvar({ slogan: 'Meu' })).rejects.toMatchObject({ response: { status: 403 } });
  expect(await t.fila()).toEqual([]);
});

test('a save that waits does not undo a change of person type', async () => {
  const t = await ligar();
  await t.pull();
  cair();
  await t.salvar({ slogan: 'Novo' });
  await t.alterarTipo({ tipo: 'pf', documento: '52998224725', nome: ' Marina Duarte ', fantasia: 'Antiga' });
  await t.push();
  expect(noServico()).toMatchObject({
    tipo_pessoa: 'pf',
    cnpj: '',
    nome_fantasia: '',
    razao_social: 'Marina Duarte',
    slogan: 'Novo',
  });
});

test('pictures wait for signal, and a removal takes the place of a drawing', async () => {
  const t = await ligar();
  const logo = `${t.arquivos.pastaDocumentos}logo.png`;
  await t.arquivos.escreverBase64(logo, 'AAAA');
  await t.enviarAssinatura(await t.gravarDesenho('data:image/png;base64,AAAA'));
  expect((await t.lerEmpresa(t.bd)).assinatura_imagem_url).toMatch(/^http.*\/storage\/assinaturas\/.*\?v=\d+$/);
  cair(3);
  await t.enviarLogo(logo);
  const desenho = await t.gravarDesenho('data:image/png;base64,BBBB');
  await t.enviarAssinatura(desenho);
  await t.arquivos.apagar(t.arquivos.pastaCache);
  expect(await t.arquivos.existe(desenho.uri)).toBe(true);
  await t.removerAssinatura();
  expect(await t.fila()).toEqual([{ entidade: 'empresa_logo' }, { entidade: 'empresa_assinatura' }]);
  expect(await t.lerEmpresa(t.bd)).toMatchObject({ logo_url: logo, assinatura_imagem_url: null });
  await t.push();
  expect(noServico()).toMatchObject({ logo_url: expect.stringContaining('/logos/'), assinatura_imagem_url: null });
  expect((await t.lerEmpresa(t.bd)).logo_url).toMatch(/\/logos\/.*\?v=\d+$/);
});

test('look-ups replace the legal name and what a postal code knows, and otherwise fill blanks', async () => {
  const { camposDoCep, camposDoCnpj, EMPRESA_VAZIA } = await ligar();
  const digitada = { ...EMPRESA_VAZIA, razao_social: 'Minha', nome_fantasia: 'Loja', endereco_cidade: ' ' };
  expect(camposDoCnpj({ razao_social: 'ABC', nome_fantasia: 'Outra', cidade: 'Betim - mg' }, digitada)).toEqual({
    razao_social: 'ABC',
    endereco_cidade: 'Betim',
    endereco_uf: 'MG',
  });
  expect(camposDoCep({ rua: 'Rua A', bairro: '' })).toEqual({ endereco_rua: 'Rua A' });
});
