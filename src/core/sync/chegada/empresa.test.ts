import { novoBanco } from '@tests/node/bancoDeTeste';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { inserir } from '@/core/db/linhas';
import { ganchos } from '@/core/sync/ganchos';
import { _cacheFotosLocais, guardarEmpresa, setEmpresaCache } from './empresa';

let bd: Banco;
beforeEach(async () => {
  bd = await novoBanco();
  vi.spyOn(ganchos, 'cacheImagemLocalDetalhe').mockImplementation(async (endereco, nome) =>
    endereco?.includes('/boa') ? { uri: `file:///${nome}`, indisponivel: false } : { uri: null, indisponivel: true },
  );
});
afterEach(() => vi.restoreAllMocks());

test('documents show the company by the name and number that it uses, and screens keep a logo that cannot be had', async () => {
  const ler = async (chave: string) => JSON.parse((await configGet(bd, chave)) ?? '{}');
  await guardarEmpresa(bd, { razao_social: 'Luz Ltda', telefone: '1', whatsapp: '2', logo_url: '/boa.png' });
  expect(await ler('empresa_pdf_cache')).toMatchObject({
    nome: 'Luz Ltda',
    telefone: '2',
    logo_url: 'file:///empresa_logo',
    logo_indisponivel: false,
  });
  // Typed here, it is printed before the service has it.
  await setEmpresaCache(bd, { whatsapp: '3' });
  expect(await ler('empresa_pdf_cache')).toMatchObject({ telefone: '3', logo_url: 'file:///empresa_logo' });
  await guardarEmpresa(bd, { razao_social: '', logo_url: '/perdida.png' });
  expect(await ler('empresa_pdf_cache')).toMatchObject({ nome: 'Empresa', logo_url: null, logo_indisponivel: true });
  expect(await ler('empresa_config_cache')).toMatchObject({ whatsapp: '3', logo_url: 'file:///empresa_logo' });
  await guardarEmpresa(bd, { logo_url: null });
  expect(await ler('empresa_config_cache')).toMatchObject({ logo_url: null });
});

test('photos that cannot be had do not keep the others from being copied', async () => {
  for (const path of [...Array.from({ length: 20 }, (_, i) => `perdida${i}`), 'boa'])
    await inserir(bd, 'banco_fotos', { uri: `https://servico.teste/${path}.jpg` });
  for (let pull = 0; pull < 20; pull++) await _cacheFotosLocais(bd);
  expect(await bd.getAllAsync('SELECT uri FROM banco_fotos WHERE uri_local IS NOT NULL')).toEqual([
    { uri: 'https://servico.teste/boa.jpg' },
  ]);
});
