import type { Armazem, Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import type { Context } from 'hono';
import type { Bloco } from '@/features/ajuda/formatos';

// The platform's articles and banners. Records keep a picture's path; its address depends on how the service was reached.

export const COLECOES = [
  {
    chave: 'tutoriais',
    titulo: 'Primeiros passos',
    descricao: 'O essencial para começar a usar o aplicativo.',
    icone: 'rocket-launch-outline',
  },
  {
    chave: 'vendas',
    titulo: 'Orçamentos e vendas',
    descricao: 'Do primeiro contato à aprovação do cliente.',
    icone: 'file-document-edit-outline',
  },
  {
    chave: 'campo',
    titulo: 'Agenda e campo',
    descricao: 'Visitas, ordens de serviço e o dia do técnico.',
    icone: 'wrench-outline',
  },
  {
    chave: 'gestao',
    titulo: 'Dinheiro e equipe',
    descricao: 'Recibos, compras e quem pode o quê.',
    icone: 'cash-multiple',
  },
];

export const enderecoDe = (c: Context, path: unknown) => (path ? new URL(`/storage/${path}`, c.req.url).href : '');

/** Applies a change to every block, also inside sections. */
export const emCadaBloco = (blocos: unknown, mudar: (bloco: Bloco) => Bloco): Bloco[] =>
  ((blocos ?? []) as Bloco[]).map((bloco) =>
    bloco.tipo === 'secao' ? { ...bloco, blocos: emCadaBloco(bloco.blocos, mudar) } : mudar(bloco),
  );

export const comImagens = (c: Context, blocos: unknown) =>
  emCadaBloco(blocos, (bloco) => (bloco.tipo === 'imagem' ? { ...bloco, url: enderecoDe(c, bloco.path) } : bloco));

const emOrdem = (campo: string) => (a: Registro, b: Registro) => Number(a[campo]) - Number(b[campo]);

export const lerArtigos = (armazem: Armazem) => armazem.listar(PLATAFORMA, 'ajuda_artigos').sort(emOrdem('ordem'));

const RELOGIO = new Intl.DateTimeFormat('sv-SE', {
  timeZone: 'America/Sao_Paulo',
  dateStyle: 'short',
  timeStyle: 'medium',
});

function situacaoDe({ ativo, inicio_em, fim_em }: Registro) {
  const agora = RELOGIO.format(Date.now());
  if (!ativo) return 'desligado';
  if (inicio_em && String(inicio_em) > agora) return 'agendado';
  return fim_em && String(fim_em) < agora ? 'expirado' : 'no_ar';
}

export const lerBanners = (armazem: Armazem) => armazem.listar(PLATAFORMA, 'banners').sort(emOrdem('posicao'));

export const mostrarBanners = (c: Context, armazem: Armazem) =>
  lerBanners(armazem).map((banner) => ({
    ...banner,
    imagem_url: enderecoDe(c, banner.imagem),
    situacao: situacaoDe(banner),
  }));
