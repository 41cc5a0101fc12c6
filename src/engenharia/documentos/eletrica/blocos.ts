/*
 * Turns the electrical calculation result into a list of titled blocks, which carry their HTML and
 * an estimated height in millimetres. `blocosEletrica` sets the order: the calculation status,
 * then the tables and diagrams board by board, then the general board, the rules and the wiring
 * legend. `eletricaHtml` runs the same list and keeps just titles and markup, joined as sections.
 * Nothing is shared between builders; a height is a fixed part plus so many millimetres per row,
 * so a change to a table's rows or row height must be matched in its `mm`.
 */
import type { Bloco, EletricaDoPdf } from '@/engenharia/documentos/entrada';
import { aDireita, destaque, inteiro, negrito, nota, secao, tabela } from '@/engenharia/documentos/marcacao';
import { ORDEM_ESTADO, ROT_ESTADO } from '@/engenharia/motores/alertas';
import type {
  Alimentador,
  QuadroGeral,
  QuadroResultado,
  ResultadoEletrico,
} from '@/engenharia/motores/eletrico/resultado';
import { fixo } from '@/engenharia/motores/numeros';
import { esc } from '@/ui/documentos/documento';
import { juntar } from '@/ui/textos/formatos';
import { fiosSvg, multifilar, quadroExecutivo, unifilar } from './diagramas';
import { quadroDeCargas } from './quadroDeCargas';
import { com, emMm2, estadoDe } from './textos';

/**
 * The table sheets recognise the status and rules blocks by comparing titles with these constants,
 * so a block given a literal title instead would no longer be moved or left out there.
 */
export const TITULO_DA_SITUACAO = 'Situação do cálculo';
export const TITULO_DAS_REGRAS = 'Regras e fontes do cálculo';

/**
 * A valid result returns at once, without counts. Otherwise the counts follow `ORDEM_ESTADO`, and
 * a state with a zero count yields `false` instead of a label, as does `valido`.
 */
function veredito({ estadoGeral, resumo }: ResultadoEletrico) {
  if (estadoGeral === 'valido') return 'Sem erro nas verificações internas do sistema.';
  const frase =
    estadoGeral === 'estimado'
      ? 'Contém valores estimados, identificados abaixo. Confira antes de usar.'
      : 'Rascunho: cálculo com pendências. Não é versão técnica validada.';
  const contagens = juntar(
    ORDEM_ESTADO.map(
      (estado) => estado !== 'valido' && resumo[estado] > 0 && `${ROT_ESTADO[estado]}: ${resumo[estado]}`,
    ),
  );
  // The full stop belongs to the counts; with no counts, `frase` already ends in its own.
  return contagens ? `${frase} ${contagens}.` : frase;
}

function distribuidora({ perfil, entradaPerfil: e }: ResultadoEletrico) {
  const origem = perfil
    ? `Demanda e entrada: ${perfil.nome}, revisão ${perfil.revisao}.`
    : 'Sem distribuidora escolhida: demanda e entrada por critério interno.';
  // The entrance standard is appended when there is an `entradaPerfil` that is not marked `fora`;
  // otherwise the sentence about the origin stands alone.
  return e && !e.fora
    ? `${origem} Padrão de entrada: faixa ${e.faixa}, ${e.fases} fase(s), ${e.In} A, ${com(e.sec)} mm².`
    : origem;
}

export function situacaoCalculo(el: ResultadoEletrico): Bloco {
  // The verdict is put straight into a template string, so it has to pass through `esc` here.
  const html = [
    `<div style="color:${estadoDe(el.estadoGeral).cor};font-weight:700;font-size:10px">${esc(veredito(el))}</div>`,
    ...el.alertasGerais.map(({ t }) => nota(t, 'font-size:9px')),
    nota(distribuidora(el)),
    nota('Cálculo de apoio, sem validação normativa (ABNT ou distribuidora). Exige revisão do responsável técnico.'),
  ].join('');
  // One general alert is reckoned at 5 mm: three of them give 22 + 15 = 37 mm.
  return { titulo: TITULO_DA_SITUACAO, html, mm: 22 + 5 * el.alertasGerais.length };
}

function quadroDeDemanda({ nome, demCats, total, demandaPropria }: QuadroResultado): Bloco {
  // A category with no points shows an empty cell rather than 0. The factor in the total row is
  // the board's own demand over its installed power, 8000 W of 10000 W giving 0.8; a total of 0
  // takes the factor 1, which avoids dividing zero by zero.
  const html = tabela(
    [
      { texto: 'Tipo de carga', estilo: 'width:27%' },
      ...['Pontos', 'Instalada (W)', 'Fator de demanda', 'Demanda (W)'].map(aDireita),
      { texto: 'Fonte', estilo: 'width:25%' },
    ],
    [
      ...demCats.map((g) => [g.nome, ...[g.n || '', inteiro(g.P), fixo(g.fd), inteiro(g.D)].map(aDireita), g.fonte]),
      [
        negrito('Total'),
        '',
        ...[inteiro(total), fixo(total ? demandaPropria / total : 1), inteiro(demandaPropria)].map(destaque),
        '',
      ],
    ],
  );
  return { titulo: `Quadro de demanda — ${nome}`, html, mm: 22 + 6 * demCats.length };
}

/**
 * An unsized feeder (`semDim`) gets a dash for both section and voltage drop, so stale or empty
 * numbers do not reach the page. It is one line of text, hence the fixed height.
 */
function alimentador({ nome, demanda }: QuadroResultado, alim: Alimentador): Bloco {
  const texto = juntar([
    alim.brovela,
    emMm2(alim, '—'),
    `disjuntor ${com(alim.In, ' A')}`,
    `${fixo(alim.L, 1)} m${alim.estimado ? ' (estimado)' : ''}`,
    `ΔV ${alim.semDim ? '—' : `${fixo(alim.dV)}%`}`,
    `demanda ${inteiro(demanda)} W`,
  ]);
  return { titulo: `Alimentador ${alim.desde} → ${nome}`, html: nota(texto, 'font-size:10px'), mm: 16 };
}

function quadroGeral({ nome, quadros, total, demanda, entrada }: QuadroGeral): Bloco {
  // With a profile, the range is named when there is one, followed by the source; without a source
  // the text says that no range applied.
  const criterio =
    entrada.criterio === 'perfil'
      ? ` · ${juntar([entrada.faixa && `faixa ${entrada.faixa}`, entrada.fonte || 'perfil sem faixa aplicável'])}`
      : ' (critério interno, confira na norma da distribuidora)';
  // Feeders and the entrance share the fields used here. `emMm2` gets no substitute text, so an
  // unsized one contributes an empty string rather than a dash.
  const ramal = (r: Alimentador | QuadroGeral['entrada']) => juntar([r.brovela, emMm2(r)], ' ');
  // The last cell of the total row spans three columns, which with the three before it fills the
  // six of the header. A board without a feeder passes `undefined` to the formatters and an
  // unsized one passes `null` as its drop.
  const html = tabela(
    [
      'Quadro',
      aDireita('Instalada (W)'),
      aDireita('Demanda (W)'),
      'Alimentador',
      aDireita('Disj. (A)'),
      aDireita('ΔV (%)'),
    ],
    [
      ...quadros.map(({ nome, P, D, alim }) => [
        negrito(nome),
        aDireita(inteiro(P)),
        aDireita(inteiro(D)),
        alim ? ramal(alim) : '—',
        aDireita(com(alim?.In)),
        aDireita(fixo(alim?.semDim ? null : alim?.dV)),
      ]),
      [
        negrito('Total'),
        destaque(inteiro(total)),
        destaque(inteiro(demanda)),
        { texto: `Entrada ${ramal(entrada)} · ${com(entrada.In, ' A')}${criterio}`, colunas: 3 },
      ],
    ],
  );
  return { titulo: `Quadro geral — ${nome}`, html, mm: 22 + 6 * quadros.length };
}

export function regrasCalculo({ regras, versaoMotor }: ResultadoEletrico): Bloco {
  // The engine version is added as a note under the table, so it is part of this block and is left
  // out with it.
  const html =
    tabela(
      ['Regra', 'Fonte'],
      regras.map(({ texto, fonte }) => [texto, fonte]),
    ) + nota(`Motor de cálculo ${versaoMotor}. Fontes registradas não equivalem a validação profissional.`);
  return { titulo: TITULO_DAS_REGRAS, html, mm: 14 + 6 * regras.length };
}

function legendaDeFiacao(fiacao: NonNullable<EletricaDoPdf['fiacaoNumerada']>): Bloco {
  // The border counts within the 20px width, and the 18px line plus two 1px borders is also 20px
  // high, which makes the shape a circle and not an ellipse.
  const circulo =
    'width:20px;line-height:18px;box-sizing:border-box;border:1px solid;border-radius:50%;text-align:center;font-weight:700';
  // `n` may be text as well as a number and enters raw markup, so it is escaped.
  const linhas = fiacao.map(({ n, cond }) => [
    { html: `<div style="${circulo}">${esc(n)}</div>`, estilo: 'width:32px' },
    { html: fiosSvg(cond), estilo: 'padding:1px' },
  ]);
  return { titulo: 'Legenda de fiação', html: tabela([], linhas), mm: 12 + 13 * fiacao.length };
}

/** The electrical content of a project's PDF. */
export function blocosEletrica(el: EletricaDoPdf | null | undefined): Bloco[] {
  // Null, undefined and a result whose `quadros` is not an array all give an empty list, so
  // callers need no check of their own.
  if (!el || !Array.isArray(el.quadros)) return [];
  const blocos = el.estadoGeral ? [situacaoCalculo(el)] : [];
  // A board without circuits is skipped whole, its feeder block included. For the others the load
  // table comes first; being a wide block, it is what the table sheets look for when they place
  // the status.
  for (const quadro of el.quadros.filter(({ linhas }) => linhas.length)) {
    blocos.push(
      quadroDeCargas(quadro, el),
      quadroDeDemanda(quadro),
      unifilar(quadro),
      multifilar(quadro),
      quadroExecutivo(quadro),
    );
    if (quadro.alim) blocos.push(alimentador(quadro, quadro.alim));
  }
  if (el.geral) blocos.push(quadroGeral(el.geral));
  if (el.regras?.length) blocos.push(regrasCalculo(el));
  if (el.fiacaoNumerada?.length) blocos.push(legendaDeFiacao(el.fiacaoNumerada));
  return blocos;
}

/**
 * `mm` and `largo` are dropped here, since they serve the division into sheets.
 */
export const eletricaHtml = (el: EletricaDoPdf | null | undefined) =>
  blocosEletrica(el)
    .map(({ titulo, html }) => secao(titulo, html))
    .join('');
