import { expect, test } from 'vitest';
import { buildGarantiaPDF, nomeDoArquivo } from './certificado';

const item = { id: 1, garantia_id: 7, descricao: 'Câmera', tipo: 'produto', data_fim: '2027-03-05', tem_garantia: 1 };
const garantia = {
  id: 7,
  id_orcamento: 12,
  id_os: null,
  cliente_nome: 'Zé "Rei" <b>da</b> Fibra & Cia',
  data_inicio: '2026-03-05',
  data_fim: '2027-03-05',
  observacoes: null,
  itens: [
    { ...item, meses: 12 },
    { ...item, descricao: 'Visita', tipo: null, meses: 1 },
    { ...item, descricao: 'Brinde', tem_garantia: 0, meses: 0 },
  ],
};
const empresa = {
  nome: 'Duarte & Filhos',
  cnpj: null,
  email: null,
  telefone: null,
  endereco: null,
  rodape: null,
  logo_url: null,
  assinatura_nome: null,
  assinatura_cargo: null,
  assinatura_imagem_url: null,
};

/** The document's text, as people read it. */
const ler = (html: string) =>
  html
    .replace(/^.*?<body>/s, '')
    .replace(/<[^>]+>/g, ' ')
    .replace(/\s+/g, ' ');

test('a certificate bears its number, prints names literally and lists what is covered', () => {
  const html = buildGarantiaPDF(garantia, empresa);
  expect(html).toContain('<title>Certificado de Garantia #000007</title>');
  const texto = ler(html);
  expect(texto).toContain('Nº 000007');
  expect(texto).toContain('Nome Zé &quot;Rei&quot; &lt;b&gt;da&lt;/b&gt; Fibra &amp; Cia');
  expect(texto).toContain('Término 05 de março de 2027');
  expect(texto).toContain('Câmera Produto 12 meses 05 de março de 2027 Visita Serviço 1 mês');
  expect(texto).not.toContain('Brinde');
  expect(texto).toContain('contato com Duarte &amp; Filhos. ');
  expect(html).not.toContain('<img');
});

test('pictures take the place of the name and of the line to sign on; nothing covered says so', () => {
  const imagem = 'data:image/png;base64,AA==';
  const comImagens = { ...empresa, cnpj: '11.222.333/0001-81', logo_url: imagem, assinatura_imagem_url: imagem };
  const html = buildGarantiaPDF({ ...garantia, itens: [], cliente_nome: '' }, comImagens);
  expect(html.split(`src="${imagem}"`)).toHaveLength(3);
  const texto = ler(html);
  expect(texto).toMatch(/^ CERTIFICADO DE GARANTIA Nº 000007 CNPJ: 11.222.333\/0001-81 Beneficiário Nome — /);
  expect(texto).toContain('Nenhum item com garantia');
});

test.each([
  ['3222-1000', null, 'pelo telefone 3222-1000.'],
  [null, 'a@b.co', 'pelo e-mail a@b.co.'],
  ['3222-1000', 'a@b.co', 'pelo telefone 3222-1000 ou e-mail a@b.co.'],
])('with the telephone %s and the e-mail %s, it is claimed %s', (telefone, email, frase) => {
  const texto = ler(buildGarantiaPDF(garantia, { ...empresa, telefone, email }));
  expect(texto).toContain(`Duarte &amp; Filhos ${frase}`);
  expect(texto).toMatch(/Nº 000007 (Tel: 3222-1000( · a@b\.co)?|a@b\.co) Beneficiário/);
});

test.each([
  ['João da Silva', 'Garantia_Jo_o_da_Silva_5.pdf'],
  ['../etc/senhas', 'Garantia____etc_senhas_5.pdf'],
  ['', 'Garantia_garantia_5.pdf'],
])('the certificate of %j is the file %s', (cliente, nome) => expect(nomeDoArquivo(cliente, 5)).toBe(nome));
