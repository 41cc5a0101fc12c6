/*
 * Lays out a title block of 180 by 92 as drawing items on the layer CARIMBO. A table of
 * rectangles, labels and values is filled from the sheet's data and the arguments; each row then
 * becomes border lines, a small label and the wrapped value beneath it. Wrapping works with an
 * estimated character width, and a value too tall for its field stops the whole block with an
 * error.
 */
import type { Folha } from '@/engenharia/desenho';
import { juntar } from '@/ui/textos/formatos';
import { linha, naCamada, retangulo, texto } from './itens';

type Campo = [x: number, y: number, w: number, h: number, rotulo: string, valor: string | undefined, negrito?: boolean];

const [W, H] = [180, 92];

/** The text in lines of at most `max` characters. */
export function wrap(conteudo: string | null | undefined, max: number) {
  // With a width of 0 the cutting loop below would never shorten the word and would not end.
  const largura = Math.max(1, max);
  const linhas: string[] = [];
  for (const paragrafo of String(conteudo || '—').split(/\r?\n/)) {
    let atual = '';
    for (let palavra of paragrafo.split(/\s+/)) {
      for (; palavra.length > largura; palavra = palavra.slice(largura)) {
        if (atual) linhas.push(atual);
        linhas.push(palavra.slice(0, largura));
        atual = '';
      }
      const emendada = `${atual} ${palavra}`.trim();
      // A word alone fits by now, so an overflow means that `atual` holds text and no empty line
      // is added.
      if (emendada.length > largura) linhas.push(atual);
      atual = emendada.length > largura ? palavra : emendada;
    }
    linhas.push(atual);
  }
  return linhas;
}

function itensDoCampo([x, y, w, h, rotulo, valor, negrito]: Campo) {
  const altura = negrito ? 3.5 : 2.5;
  // A letter counts as 0.59 of its height: a plain field 60 wide takes floor(56 / 1.475) = 37
  // characters a line.
  const linhas = wrap(valor, Math.max(5, Math.floor((w - 4) / (altura * 0.59))));
  // A plain field 10 high has 5.5 for its value: one line takes 3.05, two would take 6.1 and
  // throw.
  if (linhas.length * altura * 1.22 > h - 4.5) {
    throw new Error(`O campo “${rotulo}” não cabe no carimbo. Abrevie o texto ou use as notas.`);
  }
  return [
    linha([x, y + h], [x + w, y + h], 0.25),
    ...(x ? [linha([x, y], [x, y + h], 0.25)] : []),
    texto(x + 2, y + 3, rotulo.toUpperCase(), 2.5),
    ...linhas.map((conteudo, i) => texto(x + 2, y + 6.4 + i * altura * 1.22, conteudo, altura, negrito)),
  ];
}

/** The title block, from its own top-left corner. Throws when a value does not fit its field. */
export function carimbo(
  folha: Folha | null | undefined,
  titulo: string,
  numero: number,
  total: number,
  escala: string,
  hoje: string,
) {
  const f = folha ?? {};
  // The rows tile the frame without gaps, so a changed height moves every `y` below it and `H`.
  // Defaults use `||`, so an empty string gets them too.
  const campos: Campo[] = [
    [0, 0, 180, 11, 'Empresa / titular do documento', f.empresa || f.proprietario || 'Brovela App', true],
    [0, 11, 180, 13, 'Projeto', f.projeto || 'Projeto', true],
    [0, 24, 180, 12, 'Título / conteúdo', titulo, true],
    [0, 36, 120, 10, 'Local da obra', f.endereco],
    [120, 36, 60, 10, 'Fase / disciplina', juntar([f.fase, f.disciplina])],
    [0, 46, 90, 10, 'Proprietário', f.proprietario],
    [90, 46, 90, 10, 'Código / tipo de documento', juntar([f.codigo, f.tipoDocumento || 'Desenho técnico'])],
    [0, 56, 120, 10, 'Responsável técnico / título', juntar([f.responsavel, f.tituloProfissional])],
    [120, 56, 60, 10, 'Registro profissional', f.registro],
    [0, 66, 60, 10, 'Autor / desenhista', f.autor],
    [60, 66, 60, 10, 'Verificado por', f.verificador],
    [120, 66, 60, 10, 'Aprovado por', f.aprovador],
    [0, 76, 60, 8, 'Escala / unidade', `${escala} · ${f.unidadeDocumento || 'm'}`],
    [60, 76, 40, 8, 'Emissão', f.emissao || hoje],
    [100, 76, 40, 8, 'Revisão', f.revisoes?.[f.revisoes.length - 1]?.n || '0'],
    [140, 76, 40, 8, 'Folha', [numero, total].map((n) => String(n).padStart(2, '0')).join('/')],
    [0, 84, 180, 8, 'Arquivo / identificação', f.arquivo || juntar([f.codigo, titulo])],
  ];
  return { items: naCamada('CARIMBO', [retangulo(0, 0, W, H, 0.5), ...campos.flatMap(itensDoCampo)]), W, H };
}
