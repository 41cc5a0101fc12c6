import { SENHA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { ligarAparelho } from '@tests/node/aparelho';
import { abrirServico } from '@tests/node/servico';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { URL as URLDoAparelho } from 'whatwg-url-minimum';
import { midiaExigeAutenticacao } from './midia';

afterEach(() => vi.unstubAllGlobals());

const SERVIDOR = 'https://app.exemplo.com.br';
const PROTEGIDOS = [
  '/storage/os_fotos/1/a.jpg',
  'storage/assinaturas/a.png',
  `${SERVIDOR}/storage/projetos/1/planta.json?v=2`,
  'HTTPS://APP.exemplo.com.br:443/storage/projeto_snapshots/a.png',
  `${SERVIDOR}/storage/outros/../fotos_orcamento/a.jpg`,
];
const OUTROS = [
  `${SERVIDOR}/storage/os_fotos/%2e%2e/outros/a.jpg`,
  '/storage/os_fotos/../../login',
  '/storage/os_fotos',
  '/storage/os_fotos_publicas/a.jpg',
  '/publico/storage/os_fotos/a.jpg',
  'http://app.exemplo.com.br/storage/os_fotos/a.jpg',
  `${SERVIDOR}:8443/storage/os_fotos/a.jpg`,
  `${SERVIDOR}.golpe.com/storage/os_fotos/a.jpg`,
  '//golpe.com/storage/os_fotos/a.jpg',
  '\\\\golpe.com/storage/os_fotos/a.jpg',
  'https://golpe.com\\@app.exemplo.com.br/storage/os_fotos/a.jpg',
  'https://ana:1234@app.exemplo.com.br/storage/os_fotos/a.jpg',
  'https://ana@app.exemplo.com.br/storage/os_fotos/a.jpg',
  'https://[/storage/os_fotos/a.jpg',
  'file:///documentos/storage/os_fotos/a.jpg',
  'data:image/png;base64,/storage/os_fotos/',
];

// On the phone, Expo puts its own parser in place of React Native's.
test.each([
  ['browser', URL],
  ['phone', URLDoAparelho],
])('only the service’s protected folders get the token, as the %s reads addresses', (_onde, leitor) => {
  vi.stubGlobal('URL', leitor);
  const exigem = [...PROTEGIDOS, ...OUTROS].filter((endereco) => midiaExigeAutenticacao(endereco, SERVIDOR));
  expect(exigem).toEqual(PROTEGIDOS);
});

describe('downloads', () => {
  let servico: Servico;
  beforeEach(async () => {
    servico = await abrirServico();
    servico.armazem.db
      .prepare('INSERT INTO arquivos VALUES (?, ?, ?)')
      .run('os_fotos/1/a.jpg', 'image/jpeg', Buffer.from('foto'));
  });

  async function ligar() {
    ligarAparelho(servico.endereco);
    const [midia, login, sessao, { lerTexto }] = await Promise.all([
      import('./midia'),
      import('./login'),
      import('./sessao'),
      import('@/platform/arquivos'),
    ]);
    return { ...midia, ...login, ...sessao, lerTexto, foto: `${servico.endereco}/storage/os_fotos/1/a.jpg` };
  }

  test('of protected media need the session', async () => {
    const { baixarImagem, foto, lerTexto, login } = await ligar();
    await expect(baixarImagem(foto, 'file:///a.jpg')).rejects.toThrow('SESSAO_ENCERRADA');
    await login('marina@demo.com.br', SENHA_DEMO);
    await baixarImagem(foto, 'file:///a.jpg');
    expect(await lerTexto('file:///a.jpg')).toBe('foto');
  });

  test('that outlive their session fail', async () => {
    const { avancarEpoca, baixarImagem, foto, login } = await ligar();
    await login('marina@demo.com.br', SENHA_DEMO);
    const aoProgredir = () => avancarEpoca();
    await expect(baixarImagem(foto, 'file:///a.jpg', { aoProgredir })).rejects.toThrow('SESSAO_ENCERRADA');
  });
});
