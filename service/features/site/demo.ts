/*
 * Fills the demo company's site with sample data, so that its screens have something to show.
 * Settings go through gravarSite, rows through the gravar that the caller supplies, and the
 * banner's picture straight into the database. Quotes and catalogue items come from the Demo that
 * is passed in, so they have to be seeded before this runs.
 */
import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO, escolher } from '@service/demo/semeador';
import { MODELOS } from './paginas';
import { gravarSite } from './site';

/**
 * The width and height repeat the viewBox, so the drawing has a natural size of 1920 by 600 when
 * used as an image.
 */
const ARTE = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1920 600" width="1920" height="600">
  <rect width="1920" height="600" fill="#0e7490"/><circle cx="1560" cy="300" r="190" fill="#facc15"/>
  <text x="120" y="350" fill="#fff" font-family="sans-serif" font-size="150" font-weight="700">Energia solar</text></svg>`;

/** A site that is online, with contacts, a page, a banner, and orders of which one waits for a decision. */
export function semearSite({ armazem, gravar, itens, orcamentos }: Demo) {
  gravarSite(armazem, EMPRESA_DEMO, {
    slug: 'duarte-solucoes',
    status: 'online',
    publicado_em: momento(-60, '14:00'),
    visitas: 184,
    descricao: 'Elétrica, câmeras e energia solar em Belo Horizonte.',
  });
  // Two collections for the two states: an active one that is automatic, and an inactive one that
  // is manual.
  gravar('site_colecoes', { nome: 'Mais vendidos', tipo: 'automatica', ativo: true, total: 8, limite: 12 });
  gravar('site_colecoes', { nome: 'Kits de câmeras', tipo: 'manual', ativo: false, total: 3, limite: 12 });
  // This contact has been read and is tied to the first quote; with no quotes, the id is simply
  // undefined. The next one has neither mark and carries a message instead.
  gravar('site_contatos', {
    nome: 'Otávio Lemos',
    email: 'otavio@exemplo.com.br',
    created_at: momento(-9, '18:10'),
    lido: true,
    id_orcamento: orcamentos[0]?.id,
  });
  gravar('site_contatos', {
    nome: 'Luana Freitas',
    telefone: '(31) 99731-5520',
    created_at: momento(-1, '12:40'),
    mensagem: 'Vocês instalam ar-condicionado em Contagem?',
  });
  const { slug: modelo, titulo, texto } = escolher(MODELOS, 0);
  // The pattern has no g flag and stops at the nearest closing bracket, so it fills the first
  // bracketed gap of the template and leaves later ones as they are.
  gravar('site_paginas', {
    modelo,
    titulo,
    conteudo: texto('Duarte Soluções Técnicas').replace(/\[.*?\]/, 'contato@demo.com.br ou (31)\u00a03222-4410'),
    status: 'publicada',
    revisada: true,
  });

  const arte = `banners/${EMPRESA_DEMO}/solar.svg`;
  // The values go in by position, so their order must follow the table's columns: path, media
  // type, content.
  armazem.db.prepare('INSERT INTO arquivos VALUES (?, ?, ?)').run(arte, 'image/svg+xml', Buffer.from(ARTE));
  // The address is the stored path behind /storage/. Both come from arte, so the banner and its
  // file cannot drift apart.
  gravar('site_banners', { nome: 'Energia solar', imagem: `/storage/${arte}`, ativo: 1 });

  // Copies the item's description into the line as its name, next to the catalogue id. The third
  // argument marks a line whose price is on request.
  const linha = (posicao: number, quantidade: number, sob_consulta = false) => {
    const { id, descricao } = escolher(itens, posicao);
    return { catalogo_id: id, nome: descricao, quantidade, sob_consulta };
  };
  // An order already dealt with, with one line on request. The one after it has novo set and is
  // the order that still waits.
  gravar('site_pedidos', {
    nome: 'Mercearia Boa Vista',
    telefone: '(31) 98640-7713',
    novo: false,
    created_at: momento(-3, '20:05'),
    carrinho: [linha(3, 1, true), linha(5, 8)],
  });
  gravar('site_pedidos', {
    nome: 'Denise Albuquerque',
    telefone: '(31) 99206-3381',
    email: 'denise@exemplo.com.br',
    tem_conta: true,
    novo: true,
    created_at: momento(-1, '15:20'),
    mensagem: 'Preciso da instalação ainda neste mês.',
    carrinho: [linha(1, 4), linha(4, 1), linha(6, 1)],
  });
}
