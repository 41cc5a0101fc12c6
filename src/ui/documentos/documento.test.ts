import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { ligarAparelho } from '@tests/node/aparelho';
import { expect, onTestFinished, test } from 'vitest';
import { esc, escAtributo, html, juntarHtml } from './documento';
import { nomeArquivoPdf } from './nomeArquivoPdf';

test("a record's text cannot become part of the document", () => {
  expect(esc('<b>"Zé" & cia</b>')).toBe('&lt;b&gt;"Zé" &amp; cia&lt;/b&gt;');
  expect(`<img alt="${escAtributo("\" onerror='x'")}">`).toBe('<img alt="&quot; onerror=&#39;x&#39;">');
  expect(esc(null)).toBe('');
});

test('a template escapes every text, and only texts', () => {
  const nomes = ['A & B', '<i>'].map((nome) => html`<li title="${nome}">${nome}</li>`);
  expect(html`<ul>${nomes}</ul>${null}${false}${0}${juntarHtml([html`<hr>`, '', "d'água"], ', ')}`.texto).toBe(
    '<ul><li title="A &amp; B">A &amp; B</li><li title="&lt;i&gt;">&lt;i&gt;</li></ul>0<hr>, d&#39;água',
  );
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

test.each([
  ['Orçamento', 'orçamento #15', 'Zeder Ruziv', 'Orçamento 15 - Zeder Ruziv.pdf'],
  ['OS', 'OS123', null, 'OS 123.pdf'],
  ['Recibo', 'REC-0007/2025', 'José: Reformas', 'Recibo REC-0007-2025 - José- Reformas.pdf'],
  ['OS', 15, 'Associação dos Moradores do Bairro Alto, Unidade', 'OS 15 - Associação dos Moradores do Bairro Alto.pdf'],
  ['OS', 1, `${'a'.repeat(39)},`, `OS 1 - ${'a'.repeat(39)},.pdf`],
  ['OS', 1, `${'a'.repeat(39)}🔌`, `OS 1 - ${'a'.repeat(39)}.pdf`],
  ['Proposta comercial', null, '  ', 'Proposta comercial.pdf'],
  ['', '', '', 'Documento.pdf'],
])('%s %s of %s is the file %s', (tipo, numero, cliente, nome) => {
  expect(nomeArquivoPdf(tipo, numero, cliente)).toBe(nome);
});

/** A phone whose service answers these paths, and 404 for the rest. */
async function ligarCom(respostas: Record<string, string>) {
  const servidor = createServer(({ url = '' }, resposta) =>
    resposta.writeHead(url in respostas ? 200 : 404).end(respostas[url]),
  );
  await new Promise<void>((pronto) => servidor.listen(0, '127.0.0.1', pronto));
  onTestFinished(() => void servidor.close());
  return ligarAparelho(`http://127.0.0.1:${(servidor.address() as AddressInfo).port}`);
}

test('a logo outlives a failed download, and a signature that this phone never had is announced', async () => {
  const respostas: Record<string, string> = {
    '/api/app/empresa': JSON.stringify({ nome_fantasia: '', logo_url: 'logos/a.JPG', assinatura_imagem_url: '/b.svg' }),
    '/logos/a.JPG': 'logo',
  };
  const { arquivos } = await ligarCom(respostas);
  const { empresaParaImpressao, lerEmpresaPdf, renovarEmpresaPdf } = await import('./empresaPdf');
  await Promise.all([renovarEmpresaPdf('Luz', () => true), renovarEmpresaPdf('Luz', () => true)]);
  expect((await lerEmpresaPdf())?.logo_url).toMatch(/empresa_logo\.jpg\?v=\d+$/);

  delete respostas['/logos/a.JPG'];
  await renovarEmpresaPdf('Luz', () => true);
  await renovarEmpresaPdf('Outra', () => false);
  const guardada = (await lerEmpresaPdf()) ?? { nome: '' };
  const { empresa, aviso } = await empresaParaImpressao(guardada);
  expect(empresa).toMatchObject({ nome: 'Luz', logo_url: `data:image/jpeg;base64,${btoa('logo')}` });
  expect(aviso).toMatch(/^Não foi possível carregar a assinatura para .* sem ela\. /);
  expect((await empresaParaImpressao(guardada, { mostrarAssinatura: false })).aviso).toBeUndefined();
  expect([...arquivos.keys()]).toEqual(['file:///documentos/empresa_logo.jpg']);
});

test("photos come from this phone's copy, else from the service's path", async () => {
  const { arquivos } = await ligarCom({ '/storage/banco/1': 'remota' });
  arquivos.set('file:///documentos/copia.png', Buffer.from('local'));
  const { resolverFotosParaImpressao } = await import('./imagemParaPdf');
  const fotos = await resolverFotosParaImpressao([
    { uri: '/storage/banco/1', uri_local: 'file:///documentos/copia.png?v=1' },
    { uri: '/storage/banco/1', uri_local: '' },
    { uri: '/storage/banco/2' },
    { uri: null },
  ]);
  const jpeg = (texto: string) => `data:image/jpeg;base64,${btoa(texto)}`;
  expect(fotos.map(({ uri }) => uri)).toEqual([jpeg('local'), jpeg('remota'), '', null]);
});

test('a preview reads the files that pictures name, and none that a text names', async () => {
  const { embutirImagens, imagensAEmbutir } = await import('./embutirImagens');
  const resto = `<img src="https://a.teste/b.png">${esc('<img src="file:///segredo">')}`;
  const html = `<img class="logo" src="file:///logo.png?v=1">${resto}`;
  expect(imagensAEmbutir(html)).toEqual(['file:///logo.png?v=1']);
  expect(embutirImagens(html, { 'file:///logo.png?v=1': 'data:,' })).toBe(`<img class="logo" src="data:,">${resto}`);
});
