/*
 * Formats a finished result as HTML tables for the summary, the equipment, and the strings and
 * circuits. Nothing is calculated beyond converting watts to kilowatts; each function builds rows
 * of plain values and hands them to tabela, which escapes them, so cells must not be escaped or
 * given markup beforehand. Absent data turn into a dash or a word, so that a gap stays visible to
 * the reader.
 */
import { comVirgula } from '@/core/numeros';
import { fixo, numero, type Valor, vazio } from '@/engenharia/motores/numeros';
import { guardado, ou, tabela } from './html';
import type { CircuitoCA, ResultadoSolar } from './resultado';

const PENDENTE = 'Pendente';

export function resumoHtml(s: ResultadoSolar): string {
  const { uc } = s;
  return tabela(
    ['Item', 'Valor'],
    [
      ['Módulos desenhados', s.modulosQtd],
      ['Potência CC', s.kWp === null ? PENDENTE : `${fixo(s.kWp)} kWp`],
      ['Potência CA', `${fixo(s.kWCA)} kW`],
      ['Relação CC/CA', fixo(s.razao)],
      ['Enquadramento', s.enquadramento?.texto ?? PENDENTE],
      ['Disjuntor geral', uc.disjuntor === null ? PENDENTE : `${uc.disjuntor} A (${uc.fonte ?? ''})`],
      ['Potência disponibilizada', uc.pd === null ? PENDENTE : `${fixo(uc.pd, 1)} kW`],
      ['Geração estimada', s.geracao ? `${fixo(s.geracao.kWhMes, 0)} kWh/mês` : PENDENTE],
    ],
  );
}

/**
 * Falls back to the id when neither maker nor model is filled in.
 */
const nomeDoEquipamento = (m: { id?: string; fabricante?: string | null; modelo?: string | null }) =>
  [m.fabricante, m.modelo].filter(Boolean).join(' ') || m.id;

const emKW = (W: Valor) => {
  // The null is kept apart because null / 1000 would be 0 and show an unknown power as zero.
  const potencia = numero(W);
  return fixo(potencia === null ? null : potencia / 1000, 1);
};

export function equipamentosHtml(s: ResultadoSolar): string {
  const modulos = s.modulos.flatMap((m) => {
    const qtd = s.porModelo[m.id ?? ''];
    // A model that is registered but not drawn has no count and gets no row.
    if (!qtd) return [];
    const eletricos = [m.voc, m.isc, m.vmp, m.imp, m.betaVoc].map(guardado);
    return [[nomeDoEquipamento(m), qtd, m.wp, ...eletricos, m.datasheet || 'Não informado']];
  });
  // Models are listed, not drawn units, so two inverters of one model share a row.
  const inversores = s.inversores
    .filter((m) => m.id && s.inversoresDesenhados.some((i) => i.id === m.id))
    .map((m) => [
      nomeDoEquipamento(m),
      emKW(m.pCA),
      m.vCA,
      m.fasesCA,
      ou(m.vMaxCC),
      ou(m.vPartida),
      vazio(m.mpptMin) ? '—' : `${m.mpptMin} a ${m.mpptMax ?? ''}`,
      ou(m.nMppt, String(ou(m.entradas))),
      m.inmetro || 'Não informado',
    ]);
  return (
    tabela(['Módulo', 'Qtd', 'Wp', 'Voc', 'Isc', 'Vmp', 'Imp', 'Coef. Voc', 'Datasheet'], modulos) +
    tabela(['Inversor', 'kW CA', 'V CA', 'Fases', 'V máx CC', 'Partida', 'MPPT', 'Nº MPPT', 'Inmetro'], inversores)
  );
}

/**
 * Keeps a unit or remark from being attached to the dash of an absent value.
 */
const com = (valor: string, sufixo: string) => (valor === '—' ? valor : valor + sufixo);

/**
 * The order must match the headings of the AC table in stringsHtml. Phase and protective sections
 * appear together or not at all, and not when the circuit could not be sized.
 */
const linhaCA = (c: CircuitoCA) => [
  c.nome,
  emKW(c.P),
  ou(c.V),
  fixo(c.I),
  c.In ? `${c.In} A C` : '—',
  c.semDim || !c.sec || !c.secPE ? '—' : `${comVirgula(c.sec)}/${comVirgula(c.secPE)}`,
  com(fixo(c.L, 1), c.Lestimado ? ' (est.)' : ''),
  com(fixo(c.dV), '%'),
];

/** Tables of the strings, the micro-inverters and the AC circuits, each only when there are any. */
export function stringsHtml(s: ResultadoSolar): string {
  // Without rows even the heading is dropped, so a plant with only micro-inverters shows no empty
  // string table.
  const seHouver = (cabeca: string[], linhas: unknown[][]) => (linhas.length > 0 ? tabela(cabeca, linhas) : '');
  return (
    seHouver(
      ['String', 'Módulos', 'MPPT', 'Voc frio (V)', 'Vmp frio (V)', 'Vmp quente (V)', 'Imp (A)', 'Isc (A)', 'ΔV CC'],
      s.strings.map((l) => [
        l.id,
        l.n,
        ou(l.mppt),
        ...[l.vocFrio, l.vmpFrio, l.vmpQuente].map((v) => fixo(v, 1)),
        fixo(l.imp),
        fixo(l.isc),
        com(fixo(l.dV, 1), ' V'),
      ]),
    ) +
    seHouver(
      ['Microinversor', 'Módulos ligados', 'Voc frio (V)'],
      s.micros.map((m) => [m.nome, m.n, fixo(m.vocFrio, 1)]),
    ) +
    seHouver(['Circuito CA', 'kW', 'V', 'Ib (A)', 'Disjuntor', 'Fase/PE', 'L (m)', 'ΔV'], s.ca.map(linhaCA))
  );
}
