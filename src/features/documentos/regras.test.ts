import { expect, test } from 'vitest';
import { PROPOSTA_COMERCIAL_DEFAULT } from '@/features/orcamentos/proposta/conteudo';
import type { Html } from '@/ui/documentos/documento';
import { motivoConfigBarrada } from './ajustes/config';
import { alinharGemeos, alternarBloco, type Layout, normalizarGemeos } from './layout/layout';
import { blockCliente, blockFaixa } from './modelo/abertura';
import { blockClausulas } from './modelo/condicoes';
import { blockItens } from './modelo/itens';
import { _socialHref } from './modelo/rodape';
import { calcValidade, clausulasComNumero } from './modelo/textos';
import { blockTotais } from './modelo/totais';
import { documentoDeTeste, EMPRESA, orcamentoDeTeste } from './orcamentoDeTeste';
import { crc16, generatePixPayload, normalizarChavePix } from './pix';
import { buildPropostaComercialPDF } from './proposta/buildPropostaComercialPDF';
import { TEMPLATES_DOCUMENTO } from './templates';

const lido = (html: string | Html) =>
  (typeof html === 'string' ? html : html.texto)
    .replace(/<style>.*?<\/style>/gs, '')
    .replace(/<[^>]+>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
const TEMPLATES = TEMPLATES_DOCUMENTO.map(({ key }) => key);

test.each([
  ['529.982.247-25', '52998224725'],
  ['(52) 99822-4725', '+5552998224725'],
  ['31998124407', '+5531998124407'],
  ['+55 31 3222-1000', '+553132221000'],
  ['+55 (31) 99812-4407', '+5531998124407'],
  ['12.345.678/0001-95', '12345678000195'],
  [' ana@loja.example ', 'ana@loja.example'],
])('the PIX key %s is paid as %s', (digitada, chave) => expect(normalizarChavePix(digitada)).toBe(chave));

test('a PIX code has its fields in order, fits their lengths and closes with its checksum', () => {
  expect(crc16('123456789')).toBe('29B1');
  const codigo = generatePixPayload({
    chave: 'a@b.co',
    nome: 'João & Cia',
    cidade: '',
    valor: 1234.5,
    descricao: 'Oi',
  });
  expect(codigo.slice(0, -4)).toBe(
    '00020126340014BR.GOV.BCB.PIX0106a@b.co0202Oi52040000530398654071234.505802BR5910Joao   Cia6006BRASIL62070503***6304',
  );
  expect(codigo.slice(-4)).toBe(crc16(codigo.slice(0, -4)));
  expect(generatePixPayload({ chave: 'x'.repeat(60), nome: '', cidade: '', descricao: 'd'.repeat(80) })).toMatch(
    /^0002012699.{99}5204000053039865802BR5903N\/A/,
  );
});

test('the signature block and its switch stay in step', () => {
  const escondida = { hidden: ['footer_assinatura'], pdf_mostrar_assinatura: false };
  expect(normalizarGemeos({ ...escondida, pdf_mostrar_assinatura: true })).toEqual(escondida);
  expect(normalizarGemeos({ pdf_mostrar_assinatura: false })).toEqual(escondida);
  expect(alternarBloco(escondida, 'footer_assinatura')).toEqual({ hidden: [], pdf_mostrar_assinatura: true });
  const ligar = { pdf_mostrar_assinatura: true };
  expect(alinharGemeos({ ...escondida, ...ligar }, ligar).hidden).toEqual([]);
});

test('an approved quote refuses what changes the deal', () => {
  expect(motivoConfigBarrada(' Aprovado ', ['aprovacao_online', 'id'])).toMatch(/^"Aprovação online" não pode mudar/);
  expect(motivoConfigBarrada('aceito', ['sim_taxa_debito', 'nova'])).toContain(': Taxa de débito, nova. Elas');
  expect(motivoConfigBarrada('aprovado', ['notif_email_aprovacao'])).toBeUndefined();
  expect(motivoConfigBarrada('enviado', ['aprovacao_online'])).toBeUndefined();
});

test.each([
  ['@casa.solar', 'https://instagram.com/casa.solar'],
  ['instagram.com/casa', 'https://instagram.com/casa'],
  ['www.casa.example', 'https://www.casa.example'],
  [' ', undefined],
])('the profile "%s" leads to %s', (valor, endereco) =>
  expect(_socialHref(valor, 'https://instagram.com')).toBe(endereco),
);

test('validity and clauses', () => {
  expect(calcValidade({ criado_em: '2026-01-31 15:00:00', validade_dias: 30 }, 5)).toBe('2 de março de 2026');
  expect(calcValidade({ criado_em: '2026-01-31 15:00:00' })).toBe('—');
  expect(clausulasComNumero('{numero} e RASCUNHO-K3', '$&1')).toBe('$&1 e $&1');
  expect(clausulasComNumero('O orçamento {numero}.', 'RASCUNHO-K3')).toBe('O orçamento {numero}.');
  expect(lido(blockClausulas('classic', orcamentoDeTeste(0).orcamento))).toBe(
    'Cláusulas Contratuais 1. OBJETO &amp; ESCOPO Os serviços do orçamento 15. E nada mais. 2. ACESSO O cliente libera o local.',
  );
  expect(lido(blockClausulas('classic', { clausulas: 'A & B\num\n\nsolto' }))).toContain('1. A &amp; B um solto');
});

test.each([
  [{ numero: '31' }, 'Orçamento 31 Enviado', 'ORÇAMENTO Nº 31 Enviado'],
  [{ numero: 'RASCUNHO-AB12' }, 'Orçamento Enviado', 'ORÇAMENTO Enviado'],
])('the quote %j is headed "%s"', (orcamento, classico, compacto) => {
  expect(lido(blockFaixa('classic', { ...orcamento, status: 'enviado' }))).toBe(classico);
  expect(lido(blockFaixa('compact', { ...orcamento, status: 'enviado' }))).toBe(compacto);
});

test('a line that counts 0 prints 0, and the totals show each discount', () => {
  expect(lido(blockItens('compact', [{ quantidade: 2, preco_unit: 100, total: 0 }], '', true))).toBe(
    'Serviços Serviço 0,00 2 un. x 100,00',
  );
  const orcamento = {
    subtotal: 300,
    total: 315,
    taxa_entrega: 40,
    desconto_servico_tipo: 'percent',
    desconto_servico_valor: 12.5,
  };
  expect(lido(blockTotais('classic', orcamento, 200, 100))).toBe(
    'Composição Serviços R$ 200,00 Materiais R$ 100,00 Subtotal R$ 300,00 Desconto serviços (12.5%) - R$ 25,00 Taxa de entrega R$ 40,00 Total sem desconto R$ 340,00 Total com desconto R$ 315,00',
  );
});

test.each<[Layout, string]>([
  [{ pdf_header_mostrar_cnpj: false, pdf_rodape_modo: 'nenhum', pdf_show_dados_pagamento: false }, '12.345.678'],
  [{ pdf_mostrar_documento_cliente: false }, '11.222.333'],
  [{ pdf_servico_mostrar_preco: false }, '180,00'],
  [{ pdf_servico_mostrar_detalhes: false }, '2 horas'],
  [{ pdf_produto_mostrar_lista: false }, 'Câmera IP'],
  [{ pdf_show_qrcode_pix: false }, 'Escaneie'],
  [{ pdf_mostrar_assinatura: false }, 'Assinado em 02/02/2026'],
  [{ pdf_modo_formal: true }, 'Versão online'],
  [{ hidden: ['clausulas'] }, 'Cláusulas'],
])('%j takes "%s" out of every template', (layout, texto) => {
  for (const template of TEMPLATES) {
    expect(lido(documentoDeTeste(template, { linhas: 3 }))).toContain(texto);
    expect(lido(documentoDeTeste(template, { linhas: 3, layout }))).not.toContain(texto);
  }
});

test.each([
  ['where he lives', {}, 'Rua dos Ipês, 210, Fundos, Savassi, Contagem'],
  ["the quote's own copy", { cliente_endereco_snapshot: 'Rua dos Ipês' }, 'Rua dos Ipês, 210, Fundos, Savassi'],
  ['where he lived then', { cliente_endereco_snapshot: 'Rua Velha' }, 'Rua Velha, Savassi'],
  ['where the work is', { atend_rua: 'Rua Azul', atend_numero: '7' }, 'Rua Azul, nº 7'],
])("a client's address: %s", (_qual, orcamento, endereco) => {
  const cliente = { endereco: 'Rua dos Ipês', numero: '210', complemento: 'Fundos', bairro: 'Savassi' };
  expect(lido(blockCliente('classic', { ...cliente, cidade: 'Contagem' }, orcamento))).toContain(endereco);
});

test('nothing from outside becomes markup', () => {
  const mau = `"'></style><script>alert(1)</script><i onload="`;
  const empresa = {
    ...Object.fromEntries(Object.keys(EMPRESA).map((campo) => [campo, mau])),
    logo_url: `https://x.example/${mau}`,
  };
  const layout: Layout = JSON.parse(
    JSON.stringify({ cor_primaria: mau, pdf_cor_destaque: mau, pdf_font_size_item: mau }),
  );
  const orcamento = {
    numero: mau,
    status: mau,
    referencia: mau,
    taxa_descricao: mau,
    outras_taxas: 1,
    garantia: mau,
    tipo_servico: 'manutencao',
    manut_tipo: mau,
  };
  const { itens, composicao } = orcamentoDeTeste(1);
  const conteudo = { ...PROPOSTA_COMERCIAL_DEFAULT, estilo: { ...PROPOSTA_COMERCIAL_DEFAULT.estilo, cor_titulo: mau } };
  for (const html of [
    ...[...TEMPLATES, mau].map((t) =>
      documentoDeTeste(t, { linhas: 1, empresa, layout, orcamento, traco: 'javascript:alert(1)' }),
    ),
    buildPropostaComercialPDF(orcamento, itens, null, empresa, conteudo, [], [], layout, composicao),
  ])
    expect(html).not.toMatch(/<script|<i onload|javascript:|<[^>]*"'/);
});

test('the proposal prints its composition', () => {
  const { orcamento, itens, composicao } = orcamentoDeTeste(2);
  const html = buildPropostaComercialPDF(
    orcamento,
    itens,
    null,
    EMPRESA,
    PROPOSTA_COMERCIAL_DEFAULT,
    [],
    [],
    undefined,
    composicao,
  );
  expect(lido(html)).toContain(
    'Subtotal R$ 734,00 Desconto serviços (10%) - R$ 36,00 Taxa de entrega R$ 40,00 Total sem desconto R$ 774,00 TOTAL R$ 738,00',
  );
});
