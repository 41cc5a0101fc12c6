import { ligarAparelho } from '@tests/node/aparelho';
import { expect, test } from 'vitest';
import { esc, escAtributo } from './documento';

test("a record's text cannot become part of the document", () => {
  expect(esc('<b>"Zé" & cia</b>')).toBe('&lt;b&gt;"Zé" &amp; cia&lt;/b&gt;');
  expect(`<img alt="${escAtributo("\" onerror='x'")}">`).toBe('<img alt="&quot; onerror=&#39;x&#39;">');
  expect(esc(null)).toBe('');
});

test('pictures travel inside the document, and a missing one is reported', async () => {
  ligarAparelho('http://127.0.0.1:9');
  const { escreverTexto, listar, pastaCache, pastaDocumentos } = await import('@/platform/arquivos');
  const { resolverImagemParaPdf } = await import('./imagemParaPdf');
  const logo = `${pastaDocumentos}logo.v2.JPG`;
  await escreverTexto(logo, 'foto');
  expect(await resolverImagemParaPdf(`${logo}?v=17`)).toEqual({
    uri: 'data:image/jpeg;base64,Zm90bw==',
    falhou: false,
  });
  expect(await resolverImagemParaPdf('data:image/png;base64,AA==')).toMatchObject({ falhou: false });
  expect(await resolverImagemParaPdf(null)).toEqual({ uri: null, falhou: false });
  expect(await resolverImagemParaPdf(`${pastaDocumentos}outra.png`)).toEqual({ uri: null, falhou: true });
  expect(await resolverImagemParaPdf('http://127.0.0.1:9/logo.png')).toEqual({ uri: null, falhou: true });
  expect(await listar(pastaCache)).toEqual([]);
});
