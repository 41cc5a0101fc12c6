/*
 * Fills the help feature with demo content: articles made from GUIAS, banners, one answered idea,
 * an exchange with the assistant and a support request. Pictures are built as SVG text and stored
 * in arquivos first, because the record that shows a picture holds the path that desenhar returns.
 * Articles, banners and the idea are written under PLATAFORMA, while the assistant's messages
 * belong to the demo company.
 */
import type { Armazem } from '@service/base/armazem';
import { contaPorEmail } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import type { Bloco } from '@/features/ajuda/formatos';
import { abrirChamado } from './chamados';
import { slugDe } from './conteudo';
import { GUIAS } from './guias';

/** Keeps a drawing three times as wide as high; gives its path. */
function desenhar(armazem: Armazem, nome: string, [de, ate]: readonly [string, string], desenho: string) {
  // The name alone tells one drawing's path from another's, so names must differ: articles use
  // their slug, banners use banner-1 and banner-2.
  const caminho = `conteudo/${PLATAFORMA}/${nome}.svg`;
  // SVG paints in document order, so the drawing follows the rectangle; put before it, the
  // gradient would cover it.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="320" viewBox="0 0 960 320" font-family="Arial, sans-serif">
    <linearGradient id="f" x2="1" y2="1"><stop stop-color="${de}"/><stop offset="1" stop-color="${ate}"/></linearGradient>
    <rect width="960" height="320" fill="url(#f)"/>${desenho}</svg>`;
  // Buffer.from encodes the text as UTF-8, which XML without a declaration is read as, so accented
  // letters survive.
  armazem.db.prepare('INSERT INTO arquivos VALUES (?, ?, ?)').run(caminho, 'image/svg+xml', Buffer.from(svg));
  return caminho;
}

/**
 * Places step i at x = 160 + i * 320, so three steps land at 160, 480 and 800, the ends and the
 * middle of the dotted line. A fourth would fall at 1120, outside the width of 960. The line comes
 * first so that the white circles cover it.
 */
const trilha = (passos: string[]) =>
  `<path d="M160 125H800" stroke="#fff" stroke-width="6" stroke-dasharray="2 16" stroke-linecap="round"/>${passos
    .map(
      (
        passo,
        i,
      ) => `<g transform="translate(${160 + i * 320} 125)" text-anchor="middle" font-weight="bold"><circle r="56" fill="#fff"/>
        <text y="20" font-size="56" fill="#0e7490">${i + 1}</text><text y="122" font-size="38" fill="#fff">${passo}</text></g>`,
    )
    .join('')}`;

/**
 * SVG text doesn't wrap, so both phrases must fit in one line, starting at x = 56.
 */
const cartaz = (chamada: string, frase: string) =>
  `<circle cx="860" cy="60" r="190" fill="#fff" opacity=".12"/><circle cx="760" cy="330" r="120" fill="#fff" opacity=".1"/>
   <text x="56" y="150" font-size="60" font-weight="bold" fill="#fff">${chamada}</text><text x="56" y="214" font-size="36" fill="#fff">${frase}</text>`;

/**
 * The const assertion keeps each row a tuple, which desenhar needs for its pair of colours. The
 * last two values become the banner's destination.
 */
const BANNERS = [
  [
    'Sem sinal? Sem problema.',
    'Veja como trabalhar sem internet',
    ['#1e3a8a', '#0891b2'],
    'artigo',
    'como-trabalhar-sem-internet',
  ],
  ['Pergunte à Ivrena', 'Agenda, orçamentos e clientes em uma frase', ['#7c2d12', '#f97316'], 'tela', 'ia'],
] as const;

export function semearAjuda({ armazem }: Demo) {
  for (const [ordem, { colecao, titulo, resumo, passos, aviso, duvida, botao }] of GUIAS.entries()) {
    const slug = slugDe(titulo);
    const path = desenhar(armazem, slug, ['#0e7490', '#00B7C2'], trilha(passos.map(([nome]) => nome)));
    const blocos: Bloco[] = [{ tipo: 'imagem', path, url: '', legenda: 'O caminho, em três passos' }];
    // Numbers the headings from 1, as trilha does in the picture, so that both agree.
    for (const [i, [nome, texto]] of passos.entries())
      blocos.push({ tipo: 'titulo', nivel: 2, texto: `${i + 1}. ${nome}` }, { tipo: 'paragrafo', texto });
    if (aviso) blocos.push({ tipo: 'aviso', tom: 'alerta', texto: aviso });
    if (duvida) blocos.push({ tipo: 'secao', titulo: duvida[0], blocos: [{ tipo: 'paragrafo', texto: duvida[1] }] });
    blocos.push({ tipo: 'botao', texto: botao[0], destino_tipo: 'tela', destino_valor: botao[1] });
    // The position alone drives the sample figures. Positions 0, 4, 8 and 12 get 40, 36, 32 and 28
    // reads and the others none; the date goes from -3 for the first guide to -15 for the
    // thirteenth.
    armazem.gravar(PLATAFORMA, 'ajuda_artigos', {
      slug,
      titulo,
      resumo,
      colecao,
      ordem,
      blocos,
      capa: '',
      publicado: true,
      leituras: ordem % 4 === 0 ? 40 - ordem : 0,
      atualizado_em: momento(-ordem - 3, '12:00'),
    });
  }

  for (const [i, [titulo, frase, cores, destino_tipo, destino_valor]] of BANNERS.entries()) {
    const imagem = desenhar(armazem, `banner-${i + 1}`, cores, cartaz(titulo, frase));
    armazem.gravar(PLATAFORMA, 'banners', { titulo, imagem, destino_tipo, destino_valor, posicao: i + 1, ativo: true });
  }

  // Belongs to user 1, so it shows up in that account's own list of ideas, already with a status
  // and an answer.
  armazem.gravar(PLATAFORMA, 'ideias', {
    tipo: 'ideia',
    status: 'planejada',
    id_empresa: EMPRESA_DEMO,
    id_usuario: 1,
    origem: 'app',
    titulo: 'Lembrete de manutenção para o cliente',
    descricao: 'Seria ótimo avisar o cliente quando chega a hora de limpar o ar-condicionado.',
    resposta: 'Boa ideia! Já entrou nos nossos planos.',
    created_at: momento(-12, '14:00'),
  });
  // The assistant's round button leads to the conversations, which list her once there has been one.
  for (const [origem, corpo] of [
    ['usuario', 'O que posso perguntar?'],
    ['ivrena', 'Pergunte pela agenda, pelos orçamentos ou por um cliente. O que eu não souber, passo ao suporte.'],
  ])
    armazem.gravar(EMPRESA_DEMO, 'ia_mensagens', { origem, corpo, usuario_id: 1, created_at: momento(-2, '12:30') });
  // Without this account the request is left out and the rest of the demo stays as written.
  const vendedor = contaPorEmail(armazem, 'rafael@demo.com.br');
  if (vendedor) abrirChamado(armazem, vendedor, 'Como emito uma nota fiscal de serviço?');
}
