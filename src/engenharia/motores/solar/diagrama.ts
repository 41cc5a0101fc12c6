/*
 * Draws the generation's single-line diagram as an SVG string, from the generator on the left to
 * the distributor's network on the right. Small helpers return text, lines, boxes and breaker
 * arcs, and `dubSvg` joins them at fixed horizontal positions. Only the height varies, with the
 * number of generator rows and inverters. The same height functions give the estimate used to lay
 * out the printed sheet, so spacing changed in the drawing must be changed there too.
 */
import { comVirgula } from '@/core/numeros';
import { fixo } from '@/engenharia/motores/numeros';
import { escapar } from './html';
import type { BaseEletrica, CircuitoCA, ResultadoSolar } from './resultado';

const TINTA = '#0f172a';

interface Estilo {
  tamanho?: number;
  ancora?: 'middle' | 'end';
  cor?: string;
}

/**
 * Every label goes through here, which makes this the one place where content is escaped for the
 * markup.
 */
const texto = (x: number, y: number, conteudo: string, { tamanho = 9, ancora, cor }: Estilo = {}) =>
  `<text x="${x}" y="${y}" font-size="${tamanho}"${ancora ? ` text-anchor="${ancora}"` : ''}${cor ? ` fill="${cor}"` : ''}>${escapar(conteudo)}</text>`;

const miudo = (x: number, y: number, conteudo: string, cor?: string) => texto(x, y, conteudo, { tamanho: 8, cor });

const linha = (x1: number, y1: number, x2: number, y2: number, cor = TINTA, tracejada = false) =>
  `<line x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" stroke="${cor}"${tracejada ? ' stroke-dasharray="4 3"' : ''}/>`;

const caixa = (x: number, y: number, largura: number, altura: number, fundo = '#fff', cor = TINTA) =>
  `<rect x="${x}" y="${y}" width="${largura}" height="${altura}" fill="${fundo}" stroke="${cor}"/>`;

/**
 * A half circle 18 units wide starting at x, so the wire after it resumes at x + 18, as with 790
 * and 808 in the supply line.
 */
const disjuntor = (x: number, y: number) => `<path d="M${x} ${y}a9 9 0 0 1 18 0" fill="none" stroke="#dc2626"/>`;

interface LinhaGerador {
  rotulo: string;
  n: number;
}

/** One row per string, or per micro-inverter in a project without strings. */
function linhasDoGerador({ strings, micros }: ResultadoSolar): LinhaGerador[] {
  // Strings take precedence: when a project has both, the micro-inverters get no row.
  if (strings.length === 0) return micros.map(({ nome, n }) => ({ rotulo: `${nome}: ${n} módulo(s)`, n }));
  return strings.map(({ id, n, mppt }) => ({
    rotulo: `String ${id}: ${n} módulo(s)${mppt === null ? '' : `, MPPT ${mppt}`}`,
    n,
  }));
}

/**
 * Each row takes 34 units, with a floor of 330: two rows need 328 and get 330, three need 362. The
 * sheet estimate subtracts this from the full height to find what the inverters add. Four
 * inverters with one row need 500, so the extra 170 becomes 5 steps of 9 mm.
 */
const alturaDasLinhas = (s: ResultadoSolar) => Math.max(330, 90 + 34 * Math.max(1, linhasDoGerador(s).length) + 170);

/** Tall enough for every row and for every inverter. */
const altura = (s: ResultadoSolar) => Math.max(alturaDasLinhas(s), 140 + 90 * s.ca.length);

/** Estimated height on the sheet, mm. */
export const alturaNaFolha = (s: ResultadoSolar) =>
  40 + 9 * Math.max(1, s.strings.length + s.micros.length) + 60 + 9 * Math.ceil((altura(s) - alturaDasLinhas(s)) / 34);

/**
 * At most 20 modules are drawn, so that they end before the wire at x = 205. A string of 24 shows
 * 20 boxes and "+4". Every row's wire converges on the same point, at the left edge of the first
 * inverter.
 */
function desenharGerador({ rotulo, n }: LinhaGerador, i: number): string {
  const y = 60 + 34 * i;
  const modulos = Array.from({ length: Math.min(n, 20) }, (_, k) => caixa(10 + 9 * k, y + 16, 8, 10));
  return [
    miudo(10, y + 12, rotulo),
    ...modulos,
    n > 20 ? miudo(194, y + 25, `+${n - 20}`) : '',
    linha(205, y + 21, 380, 100),
  ].join('');
}

/**
 * Accepts a partly filled circuit, since sizing may have stopped early, and prints a placeholder
 * for what is absent. The section is also withheld when the circuit could not be sized.
 */
function desenharInversor(c: Partial<CircuitoCA>, j: number): string {
  // The step of 90 units must agree with the 90 per inverter in `altura`, or the lower inverters
  // would run into the notes.
  const y = 60 + 90 * j;
  return [
    caixa(380, y, 110, 74),
    linha(380, y + 74, 490, y),
    texto(386, y + 14, c.P ? `${fixo(c.P / 1000, 1)} kW CA` : 'kW CA a definir'),
    texto(484, y + 68, c.V ? `${c.V} V` : '', { ancora: 'end' }),
    miudo(380, y + 88, c.nome ?? ''),
    linha(490, y + 36, 670, y + 36),
    miudo(498, y + 30, c.sec && !c.semDim ? `${comVirgula(c.sec)} mm²` : 'seção a definir'),
    disjuntor(610, y + 36),
    miudo(606, y + 22, `${c.In ? `${c.In} A` : '—'} curva C`),
  ].join('');
}

/** The basic single-line diagram of the generation. */
export function dubSvg(s: ResultadoSolar, el: BaseEletrica): string {
  const H = altura(s);
  const { uc, cabo, protecoes } = s;
  const titulo = (x: number, t: string) => texto(x, 22, t, { tamanho: 12 });
  // An empty circuit still draws one inverter box with placeholders, so the diagram stays
  // continuous.
  const circuitos: Partial<CircuitoCA>[] = s.ca.length > 0 ? s.ca : [{}];
  // The board and the notes are placed relative to H, so they move down as rows are added, while
  // the meter and network stay at the top. SVG paints in order, so later elements lie over earlier
  // ones.
  const elementos = [
    titulo(10, 'Gerador fotovoltaico'),
    titulo(380, 'Inversor'),
    titulo(620, 'Quadro de distribuição'),
    titulo(860, 'Rede da distribuidora'),
    ...linhasDoGerador(s).map(desenharGerador),
    miudo(235, 68, cabo.sec === null ? 'Cabo CC a definir' : `${comVirgula(cabo.sec)} mm² CC`),
    ...circuitos.map(desenharInversor),
    caixa(620, 40, 130, H - 150, 'none'),
    linha(670, 48, 670, H - 118, '#c026d3'),
    miudo(676, 56, 'Barramento'),
    miudo(676, H - 124, 'Cargas, PE e N'),
    linha(750, 90, 790, 90),
    disjuntor(790, 90),
    miudo(768, 74, `Disjuntor ${uc.disjuntor === null ? 'a informar' : `${uc.disjuntor} A`}`),
    linha(808, 90, 840, 90),
    caixa(840, 72, 46, 36),
    texto(863, 94, 'kWh', { tamanho: 10, ancora: 'middle' }),
    miudo(840, 122, 'Medidor bidirecional'),
    linha(886, 90, 940, 90),
    caixa(940, 56, 70, 70, 'none', '#0891b2'),
    texto(975, 92, `${el.fn}/${el.ff} V`, { ancora: 'middle' }),
    miudo(768, 150, 'Padrão de entrada: caixa de medição'),
    miudo(768, 164, `Fases: ${uc.fases ?? 'a informar'}`),
    linha(10, H - 70, 1020, H - 70, '#16a34a', true),
    miudo(
      10,
      H - 58,
      `PE: aterramento das estruturas, inversor e quadro, tipo ${el.aterramento || 'a informar'}`,
      '#15803d',
    ),
    miudo(
      10,
      H - 40,
      `Proteções do inversor: sub e sobretensão, sub e sobrefrequência, sincronismo e anti-ilhamento (ND 5.30, Tabela 1). ${protecoes.dsvTexto}`,
    ),
    miudo(
      10,
      H - 24,
      `DPS CC: ${protecoes.dpsCC || 'a definir'}. DPS CA: ${protecoes.dpsCA || 'a definir'}. Seccionamento CC: ${protecoes.seccionadorCC || 'a definir'}.`,
    ),
  ];
  // The viewBox keeps the drawing's own units while max-width lets it shrink to the page.
  return `<svg width="1040" height="${H}" viewBox="0 0 1040 ${H}" style="max-width:100%;font-family:Arial;">${elementos.join('')}</svg>`;
}
