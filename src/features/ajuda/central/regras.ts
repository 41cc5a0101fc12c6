import { plural } from '@/ui/textos/formatos';
import { semAcento } from '@/ui/textos/semAcento';
import type { ArtigoDaLista, Bloco, Botao } from '../formatos';

export const SEM_CONEXAO = 'Sem conexão. Tente de novo quando estiver online.';

/** The first articles that hold every word; null while there is no word. */
export function pesquisar(artigos: readonly ArtigoDaLista[], busca: string) {
  const palavras = semAcento(busca).split(/\s+/).filter(Boolean);
  if (palavras.length === 0) return null;
  return artigos
    .filter(({ titulo, resumo, colecao_titulo }) => {
      const texto = semAcento([titulo, resumo, colecao_titulo].join(' '));
      return palavras.every((palavra) => texto.includes(palavra));
    })
    .slice(0, 8);
}

export type Secao = { num: number | null; titulo: string | null; blocos: Bloco[] };

/** A large heading opens a section, a number before it makes that a step, and the buttons at the end stand apart. */
export function agrupar(blocos: readonly Bloco[]) {
  let atual: Secao = { num: null, titulo: null, blocos: [] };
  const todas = [atual];
  for (const bloco of blocos)
    if (bloco.tipo === 'titulo' && (bloco.nivel ?? 2) === 2) {
      const [, num, resto] = /^\s*(\d{1,2})\s*[.)]\s*(.+)$/.exec(bloco.texto) ?? [];
      atual = { num: num ? Number(num) : null, titulo: resto ?? bloco.texto, blocos: [] };
      todas.push(atual);
    } else atual.blocos.push(bloco);

  const secoes = todas.filter((secao) => secao.titulo || secao.blocos.length > 0);
  const ultimos = secoes.at(-1)?.blocos ?? [];
  const cta: Botao[] = [];
  for (let ultimo = ultimos.at(-1); ultimo?.tipo === 'botao'; ultimo = ultimos.at(-1)) {
    cta.unshift(ultimo);
    ultimos.pop();
  }
  return { secoes, cta };
}

export const nomeDaSecao = ({ num, titulo }: Secao) => (num === null ? (titulo ?? '') : `Passo ${num}: ${titulo}`);

export const medidasDe = ({ minutos_leitura, passos, topicos }: ArtigoDaLista) => [
  `${minutos_leitura} min de leitura`,
  passos > 0 ? plural(passos, 'passo') : plural(topicos, 'tópico'),
];

/** A video's frame goes nowhere but to the player's own site. */
export const doSiteDeVideos = (endereco: string) => /^https:\/\/(www\.)?youtube(-nocookie)?\.com(\/|$)/i.test(endereco);
