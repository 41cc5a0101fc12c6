// The pieces of markup that the project's documents share. Every text that enters here is escaped. They stay texts, unlike
// those of `html`: sheets measure them and cut long tables (`folhas/paginacao.ts`), and the editor's page sends some over.
import { comVirgula } from '@/core/numeros';
import { fixo, soma } from '@/engenharia/motores/numeros';
import { esc, escAtributo } from '@/ui/documentos/documento';
import { fmt } from '@/ui/textos/formatos';
import type { LinhaDeArea } from './entrada';

type Texto = string | number | null | undefined;
/** Class "q" is bold, "n" a number set to the right. `html` is markup that is already safe. */
export type Celula = Texto | { texto?: Texto; html?: string; classe?: string; estilo?: string; colunas?: number };

export const hoje = () => fmt.date(Date.now());
export const inteiro = (n: number) => fixo(Math.round(n), 0);
export const quantidade = (n: number) => comVirgula(Number(Number(n).toFixed(3)));

export const negrito = (texto: Texto, colunas?: number): Celula => ({ texto, classe: 'q', colunas });
export const aDireita = (texto: Texto): Celula => ({ texto, classe: 'n' });
export const destaque = (texto: Texto): Celula => ({ texto, classe: 'q n' });

/** Attributes in the order given, without those that have no value. */
export const atributos = (valores: Record<string, Texto>) =>
  Object.entries(valores)
    .map(([nome, valor]) =>
      valor === undefined || valor === null || valor === '' ? '' : ` ${nome}="${escAtributo(valor)}"`,
    )
    .join('');

function celula(tag: 'td' | 'th', valor: Celula) {
  const { texto, html, classe, estilo, colunas } =
    valor !== null && typeof valor === 'object' ? valor : ({ texto: valor } as Exclude<Celula, Texto>);
  return `<${tag}${atributos({ class: classe, colspan: colunas, style: estilo })}>${html ?? esc(texto)}</${tag}>`;
}

export function tabela(cabeca: readonly Celula[], linhas: readonly (readonly Celula[])[], classe = 'qc') {
  const linha = (tag: 'td' | 'th', celulas: readonly Celula[]) =>
    `<tr>${celulas.map((c) => celula(tag, c)).join('')}</tr>`;
  const topo = cabeca.length ? `<thead>${linha('th', cabeca)}</thead>` : '';
  return `<table${atributos({ class: classe })}>${topo}<tbody>${linhas.map((l) => linha('td', l)).join('')}</tbody></table>`;
}

export const nota = (texto: string, estilo?: string) =>
  `<div${atributos({ class: 'nota', style: estilo })}>${esc(texto)}</div>`;
export const secao = (titulo: string, html: string) => `<h2>${esc(titulo)}</h2>${html}`;
export const icone = (src: string | undefined, lado: number) =>
  src ? `<img${atributos({ src, width: lado, height: lado })} alt="">` : '';

export function tabelaAreas(areas: readonly LinhaDeArea[], classe = '') {
  const andar = (texto?: string) => (areas.some((a) => a.andar) ? [texto] : []);
  return tabela(
    [...andar('Andar'), 'Ambiente', aDireita('Área (m²)'), aDireita('Perímetro (m)'), 'Piso'],
    [
      ...areas.map((a) => [
        ...andar(a.andar),
        a.nome,
        destaque(fixo(a.area)),
        aDireita(fixo(a.perimetro)),
        a.piso || '—',
      ]),
      [...andar(), negrito('Total'), destaque(fixo(soma(areas, (a) => a.area))), '', ''],
    ],
    classe,
  );
}
