/*
 * Turns a finished electrical result into the calculation memorial, as markup. The sizing figures
 * come ready from the result: the code formats them beside the formula they belong to, and works
 * out little more than the table capacity and the 1,45 limits. calculoHtml sets the order of the
 * sections, and its helpers hand back strings or lists of strings that are spread into one list
 * for memorial. Missing values become words or a dash, so a gap in the data reads as a gap. No
 * state is kept between calls.
 */
import type { Folha } from '@/engenharia/desenho';
import { bitola, com, rotuloDaIsolacao, rotuloDoMaterial } from '@/engenharia/documentos/eletrica/textos';
import { aDireita, inteiro } from '@/engenharia/documentos/marcacao';
import { type Estado, ROT_ESTADO } from '@/engenharia/motores/alertas';
import type { LinhaCircuito, QuadroResultado, ResultadoEletrico } from '@/engenharia/motores/eletrico/resultado';
import { fixo } from '@/engenharia/motores/numeros';
import type { ResultadoSolar } from '@/engenharia/motores/solar/resultado';
import { juntar } from '@/ui/textos/formatos';
import { memorial, paragrafo, quadro, subtitulo, titulo, topico } from './pagina';

/**
 * Wording for a rule's nivel. A level without an entry here is printed as its raw key by the
 * fallback in calculoHtml.
 */
const NIVEIS = {
  oficial: 'Norma oficial',
  secundaria: 'Fonte secundária',
  interna: 'Critério interno',
  fisica: 'Grandeza física',
};

const situacao = (estado: Estado) => ROT_ESTADO[estado] ?? estado;
/** A calculated value with its unit. */
const medida = (valor: number | null | undefined, casas: number, unidade: string, ausente = '—') =>
  typeof valor === 'number' ? fixo(valor, casas) + unidade : ausente;

const parametros = (el: ResultadoEletrico) =>
  quadro(
    ['Parâmetro', 'Valor'],
    [
      ['Tensão fase-neutro / fase-fase', `${el.fn} / ${el.ff} V${el.redePresumida ? ' (presumida)' : ''}`],
      ['Temperatura ambiente', `${fixo(el.temp, 0)} °C`],
      ['Isolação padrão', rotuloDaIsolacao(el.isolacao)],
      ['Tipo de aterramento', el.aterramento || 'Não informado'],
      ['Capacidade de interrupção dos disjuntores', com(el.icc, ' kA (informada)')],
      ['Corrente de curto na origem', com(el.iccOrigem, ' kA (informada)', 'Não informada')],
      ['Carga instalada', `${inteiro(el.cargaInstalada)} W`],
      ['Demanda', `${inteiro(el.demandaTotal.P)} W / ${inteiro(el.demandaTotal.S)} VA`],
    ],
  );

/**
 * A board without demand groups gives an empty string, so its name does not stand over an empty
 * table.
 */
function demanda({ nome, demCats }: QuadroResultado) {
  if (!demCats.length) return '';
  // The right-aligned headings and the values below them are two separate lists matched by
  // position, so a new column has to go into both at the same place. A count of 0 leaves its cell
  // blank.
  const grupos = quadro(
    ['Grupo', ...['Aparelhos', 'Instalada (W)', 'Fator', 'Demanda (W)', 'fp'].map(aDireita), 'Fonte'],
    demCats.map((g) => [
      g.nome,
      ...[g.n || '', inteiro(g.P), fixo(g.fd), inteiro(g.D), fixo(g.fp)].map(aDireita),
      g.fonte,
    ]),
  );
  return `<section>${paragrafo(nome)}${grupos}</section>`;
}

/**
 * Without usable entry data the text depends on the profile: with one chosen, the entry counts as
 * outside its ranges, which also covers a missing entry; with none, the supply is said to be
 * undetermined.
 */
function fornecimento({ entradaPerfil: e, perfil }: ResultadoEletrico) {
  if (!e || e.fora) {
    return paragrafo(
      perfil
        ? 'Entrada fora das faixas implementadas do perfil: consulte a norma.'
        : 'Sem distribuidora escolhida: fornecimento não determinado por norma.',
    );
  }
  const faixa = quadro(
    ['Faixa', 'Fases', 'Fios', 'Disjuntor', 'Ramal', 'Critério', 'Fonte'],
    [
      [
        e.faixa,
        e.fases,
        e.fios,
        `${e.In} A`,
        com(e.sec, ' mm²'),
        e.porDemanda ? 'Demanda provável' : 'Carga instalada',
        e.fonte,
      ],
    ],
  );
  if (!e.terra) return faixa;
  return (
    faixa +
    paragrafo(
      `Aterramento do padrão: condutor ${com(e.terra.condutor)} mm², ${e.terra.hastes} haste(s), PE ${com(e.terra.pe)} mm².`,
    )
  );
}

function alimentadores(quadros: QuadroResultado[]) {
  const linhas = quadros.flatMap(({ nome, alim: a }) => {
    if (!a) return [];
    // Same order as the headings Fase, Neutro and PE in the table below.
    const secoes = [a.sec, a.secN, a.secPE].map((sec) => bitola(a, sec));
    // The row sits in an outer array because flatMap removes one level; without it each cell would
    // become a row. A feeder marked semDim passes null for its voltage drop, so a stored dV is not
    // shown as if it were valid.
    return [
      [
        nome,
        a.desde,
        a.brovela,
        fixo(a.I),
        com(a.In, ' A'),
        ...secoes,
        fixo(a.L, 1) + (a.estimado ? ' (est.)' : ''),
        fixo(a.semDim ? null : a.dV),
      ],
    ];
  });
  if (!linhas.length) return paragrafo('Nenhum alimentador desenhado.');
  return quadro(['Quadro', 'De', 'Tipo', 'Ib (A)', 'Disjuntor', 'Fase', 'Neutro', 'PE', 'L (m)', 'ΔV (%)'], linhas);
}

/**
 * A device that is not called for reads "Não indicado", while a surge protector without a voltage
 * still shows its quantity. An iccPresumida of 0 is a number and is printed; null or undefined
 * gives "Não calculada".
 */
const protecoes = (quadros: QuadroResultado[]) =>
  quadro(
    ['Quadro', 'Geral', 'DR', 'DPS', 'Icc presumida', 'Módulos'],
    quadros.map(({ nome, geralIn, prot: { dr, dps }, iccPresumida, tamanhoQuadro }) => [
      nome,
      com(geralIn, ' A'),
      dr ? `${dr.polos}P ${dr.In} A ${dr.mA} mA` : 'Não indicado',
      dps ? `${dps.n} × ${com(dps.V, ` V ${dps.kA} kA`, 'tensão a definir')}` : 'Não indicado',
      medida(iccPresumida, 2, ' kA (estimada)', 'Não calculada'),
      tamanhoQuadro,
    ]),
  );

/**
 * Without a breaker rating there is nothing to compare, so the check ends before a verdict.
 * Otherwise, with Ib 18, In 20 and Iz 24, it reads "atende" and prints I2 = 29 against 34,8.
 */
function sobrecarga({ I, In, Ic }: LinhaCircuito) {
  if (!In) return 'Disjuntor não dimensionado.';
  // The I2 line needs no verdict of its own: both of its sides are 1,45 times In and Iz, so it
  // holds exactly when In ≤ Iz. The comparison uses the unrounded values, so two figures that look
  // equal in print may still fail.
  const veredito = I <= In && In <= Ic ? 'atende' : 'não atende';
  return `Sobrecarga: Ib ≤ In ≤ Iz: ${fixo(I)} ≤ ${In} ≤ ${fixo(Ic)} (${veredito}). I2 = 1,45 × In = ${fixo(1.45 * In)} A ≤ 1,45 × Iz = ${fixo(1.45 * Ic)} A.`;
}

function circuito(l: LinhaCircuito) {
  // Three-pole circuits show √3 in the divisor: 6600 VA at 380 V gives 6600 / (√3 × 380), about
  // 10,03 A. This is text only; the current printed is l.I, so the formula has to stay in step
  // with the engine.
  const F = l.polos === 3 ? '√3 × ' : '';
  const comprimento = medida(l.L, 1, l.estimado ? ' m (estimado)' : ' m');
  // The table capacity is recovered by dividing the corrected one by its factors: Ic 19,2 with
  // factors 1 and 0,8 gives 24. A zero product is replaced by 1 to avoid dividing by zero.
  const contas = [
    `Tipo ${l.brovela}, fases ${l.fases || '—'}, ${l.V} V. Método ${l.metodo}, ${rotuloDoMaterial(l.material)}, ${rotuloDaIsolacao(l.isolacao)}, ${fixo(l.temp, 0)} °C, ${l.nAg} circuito(s) agrupado(s).`,
    `Potência: P = ${inteiro(l.P)} W; S = Σ(P/fp) = ${inteiro(l.S)} VA; fp médio = ${fixo(l.fp)}.`,
    `Corrente de projeto: Ib = S / (${F}V) = ${inteiro(l.S)} / (${F}${l.V}) = ${fixo(l.I)} A.`,
    `Capacidade: Iz = Iz tabela × FCT × FCA = ${fixo(l.Ic / (l.fct * l.fca || 1), 1)} × ${fixo(l.fct)} × ${fixo(l.fca)} = ${fixo(l.Ic)} A.`,
    sobrecarga(l),
    `Condutores: fase ${bitola(l)} mm², neutro ${bitola(l, l.secN)} mm², PE ${bitola(l, l.secPE)} mm². Disjuntor ${com(l.In, ' A')}, ${l.polos}P, curva ${l.curva}${l.curvaPresumida ? ' (presumida)' : ''}.`,
    `Queda de tensão: ΔV = k·Ib·L·(R·cos φ + X·sen φ), L = ${comprimento}; ΔV circuito = ${medida(l.dVp, 2, '%')}; ΔV total = ${medida(l.dVt, 2, '%')}.`,
    `Situação: ${juntar([situacao(l.estado), l.aviso], '. ')}.`,
  ];
  return `<section>${subtitulo(`Circuito ${l.id}: ${l.desc}`)}${contas.map(paragrafo).join('')}</section>`;
}

/**
 * Returns a list, unlike circuito, because calculoHtml spreads it among the other pieces. The
 * paragraphs run from the totals to strings, sums per MPPT, the AC side and the supply limit;
 * alerts and pending items follow as topics.
 */
function geracao(s: ResultadoSolar) {
  const { uc, geracao: g } = s;
  const contas = [
    `Potência CC: ${medida(s.kWp, 2, ' kWp', 'pendente')}. Potência CA: ${fixo(s.kWCA)} kW. Temperaturas do local informadas: mínima ${com(s.tMin, ' °C')}, máxima ${com(s.tMax, ' °C')}.`,
    ...s.strings.map(
      (t) =>
        `String ${t.id}, ${t.n} módulo(s), MPPT ${com(t.mppt)}: Voc(Tmín) = n × Voc × [1 + β × (Tmín − 25)] = ${fixo(t.vocFrio, 1)} V; Vmp(Tmín) = ${fixo(t.vmpFrio, 1)} V; Vmp(Tcélula ${fixo(t.tCelula, 0)} °C) = ${fixo(t.vmpQuente, 1)} V; Imp = ${fixo(t.imp)} A; Isc = ${fixo(t.isc)} A; corrente de cálculo CC = ${fixo(t.iCalculo)} A; ΔV CC = ${medida(t.dV, 1, ' V')}.`,
    ),
    ...s.mppts.map((m) => `${m.nomeInv}, MPPT ${m.mppt}: ΣImp = ${fixo(m.imp)} A; ΣIsc = ${fixo(m.isc)} A.`),
    ...s.ca.map(
      (c) =>
        `${c.nome}, CA: Ib = ${fixo(c.I)} A; disjuntor ${com(c.In, ' A curva C')}; fase ${bitola(c)} mm²; PE ${bitola(c, c.secPE ?? null)} mm²; L = ${fixo(c.L, 1)} m${c.Lestimado ? ' (estimado)' : ''}; ΔV = ${medida(c.dV, 2, '%')}.`,
    ),
    `Limite pela potência disponibilizada: ${medida(uc.pd, 1, ' kW', 'pendente')}, com disjuntor geral de ${com(uc.disjuntor, ' A')} e ${com(uc.fases)} fase(s).`,
  ];
  // The estimate is left out when the result has no geracao. By the printed formula, 5 kWp with 5
  // for HSP and 20% losses is 5 × 5 × 30 = 750, less 20%, so 600 kWh a month; the figure shown is
  // kWhMes itself.
  if (g) {
    contas.push(
      `Geração estimada: E = kWp × HSP × 30 × fatores = ${fixo(s.kWp)} × ${fixo(g.hsp)} × 30, com ${fixo(g.perdasPct, 1)}% de perdas = ${fixo(g.kWhMes, 0)} kWh/mês. Fonte da irradiação: ${g.fonte}. É estimativa.`,
    );
  }
  return [
    titulo('Geração fotovoltaica'),
    ...contas.map(paragrafo),
    ...[...s.alertas.map(({ t }) => t), ...s.pendencias].map(topico),
  ];
}

export function calculoHtml(el: ResultadoEletrico, folha?: Folha | null) {
  const { perfil, quadros } = el;
  const criterio = perfil
    ? `Perfil ${perfil.nome}, revisão ${perfil.revisao}.`
    : 'Sem distribuidora escolhida: critério interno.';
  // Section numbers are typed into the titles, so a section added in the middle means renumbering
  // the later ones. The solar part has no number, and its absence leaves no gap between 6 and 7.
  return memorial('Memorial de cálculo', [
    paragrafo(juntar([folha?.projeto, folha?.codigo])),
    paragrafo(`Motor de cálculo ${el.versaoMotor}. ${criterio}`),
    paragrafo(
      `Situação geral: ${situacao(el.estadoGeral)}. Resultado de apoio, sem validação normativa; exige conferência do responsável técnico.`,
    ),
    titulo('1. Parâmetros gerais'),
    parametros(el),
    titulo('2. Demanda por grupo: D = a + b + c + d'),
    ...quadros.map(demanda),
    titulo('3. Fornecimento da distribuidora'),
    fornecimento(el),
    titulo('4. Alimentadores'),
    alimentadores(quadros),
    titulo('5. Proteções dos quadros'),
    protecoes(quadros),
    titulo('6. Memória por circuito'),
    ...quadros.flatMap(({ linhas }) => linhas.map(circuito)),
    ...(el.solar.ativo ? geracao(el.solar) : []),
    titulo('7. Regras e fontes'),
    quadro(
      ['Regra', 'Fonte', 'Nível'],
      el.regras.map(({ texto, fonte, nivel }) => [texto, fonte, NIVEIS[nivel] ?? nivel]),
    ),
    titulo('8. Pendências'),
    ...(el.pendencias.length ? el.pendencias.map(topico) : [paragrafo('Nenhuma pendência de dados.')]),
    ...[...el.alertasGerais.map(({ t }) => t), ...el.notasNormativas].map(topico),
  ]);
}
