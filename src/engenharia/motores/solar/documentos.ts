/*
 * Turns a finished photovoltaic result into the titled blocks of the project document. `blocosPdf`
 * gathers tables, diagram, site plan, form data and pending items, giving each block an estimated
 * height in millimetres. `checklist` and `formulario` are also exported as plain data, and the
 * HTML helpers here only format what they return. Nothing is recalculated, so the result must come
 * from the calculation first.
 */
import { fixo, type Valor, vazio } from '@/engenharia/motores/numeros';
import type { Documento, Marcados } from '@/engenharia/motores/perfis/perfil';
import { PerfisDistribuidora } from '@/engenharia/motores/perfisDistribuidora';
import { alturaNaFolha, dubSvg } from './diagrama';
import { escapar, nota, ou, tabela } from './html';
import type { BaseEletrica, ResultadoSolar } from './resultado';
import { equipamentosHtml, resumoHtml, stringsHtml } from './tabelas';

/** What the blocks read of the project sheet. */
interface FolhaProjeto {
  /** of the site */
  endereco?: string | null;
  /** holder of the consumer unit */
  proprietario?: string | null;
}

/**
 * The height is an estimate made from row counts, not a measurement, so a block that gains rows or
 * text needs its formula adjusted as well.
 */
export interface Bloco {
  titulo: string;
  /** estimated height on the sheet */
  mm: number;
  html: string;
}

/** The documents that the distributor asks for; none without a profile with generation rules. */
export function checklist(
  s: ResultadoSolar,
  el: BaseEletrica,
  folha?: FolhaProjeto | null,
  marcados?: Marcados | null,
): Documento[] {
  // The checklist belongs to the distributor's profile. With no profile, an unknown id or no
  // generation rules the list is empty, and `blocosPdf` then leaves out the documents block.
  const gd = el.perfil ? PerfisDistribuidora.obter(el.perfil.id)?.gd : undefined;
  return gd?.checklist(s, el, folha ?? {}, marcados ?? {}) ?? [];
}

/** Labels and values of the distributor's access-request form. */
export function formulario(
  s: ResultadoSolar,
  el: BaseEletrica,
  folha?: FolhaProjeto | null,
): [rotulo: string, valor: Valor][] {
  const { dadosUc } = s;
  // Missing values stay missing here, and only the HTML version replaces them with "Preencher". A
  // total of 0 kW becomes an empty string, so it reads as unfilled rather than as a power of zero.
  return [
    ['Número da instalação', dadosUc.numero],
    ['Titular da unidade consumidora', folha?.proprietario],
    ['Logradouro e número', folha?.endereco],
    ['Tipo de edificação', dadosUc.tipoEdificacao],
    ['Tensão de atendimento (V)', `${el.fn}/${el.ff}`],
    ['Disjuntor individual (A)', s.uc.disjuntor],
    ['Tipo de fonte de geração', 'Solar fotovoltaica'],
    ['Potência ativa instalada total de geração (kW)', s.kWCA ? fixo(s.kWCA) : ''],
    ['Fuso', dadosUc.fuso],
    ['E (abscissa)', dadosUc.e],
    ['N (ordenada)', dadosUc.n],
    ['Modalidade de compensação', dadosUc.modalidade],
  ];
}

/**
 * The image is limited to 150 mm, and `blocosPdf` reserves 160 mm for it. Without an image a short
 * note takes its place and 20 mm is enough.
 */
const imagemHtml = ({ situacaoImg }: ResultadoSolar) =>
  situacaoImg
    ? `<img src="${escapar(situacaoImg)}" alt="Planta de situação" style="max-width:100%;max-height:150mm;">`
    : nota('Imagem de satélite não anexada. A Cemig pede planta de situação com imagem e coordenadas.');

function situacaoHtml({ dadosUc }: ResultadoSolar, folha?: FolhaProjeto | null): string {
  const { fuso, e, n, distanciaRede, ladoRede } = dadosUc;
  // One filled coordinate is enough to show the line, where `ou` handles each part that is still
  // missing.
  const localizada = [fuso, e, n].some((v) => !vazio(v));
  return tabela(
    ['Dado', 'Valor'],
    [
      ['Endereço', folha?.endereco || 'Não informado'],
      ['Coordenadas UTM', localizada ? `Fuso ${ou(fuso)}, E ${ou(e)}, N ${ou(n)}` : 'Não informadas'],
      ['Distância da edificação até a rede', vazio(distanciaRede) ? 'Não informada' : `${distanciaRede} m`],
      ['Lado da rede', ladoRede || 'Não informado'],
    ],
  );
}

const formularioHtml = (s: ResultadoSolar, el: BaseEletrica, folha?: FolhaProjeto | null) =>
  tabela(
    ['Campo do formulário de solicitação', 'Valor'],
    formulario(s, el, folha).map(([rotulo, valor]) => [rotulo, ou(valor, 'Preencher')]),
  ) +
  nota(
    'Referência: Formulário Micro GD da Cemig, Rev. N4. O preenchimento e o envio são feitos no formulário oficial.',
  );

function pendenciasHtml({ alertas, pendencias }: ResultadoSolar): string {
  // Alerts come before pending items, and only their text is used, so the severity is not shown.
  // When both lists are empty, one sentence says so instead of leaving a blank block.
  const textos = [...alertas.map((a) => a.t), ...pendencias];
  return (textos.length > 0 ? textos : ['Nenhuma pendência de dados.']).map(nota).join('');
}

/**
 * Typed by the origins a document can have, so adding an origin without a label here fails to
 * compile.
 */
const ORIGEM: Readonly<Record<Documento['origem'], string>> = {
  gerado: 'Gerado pelo ZezozorUza',
  usuario: 'Anexar',
  externo: 'Sistema externo',
};

const documentosHtml = (documentos: readonly Documento[]) =>
  tabela(
    ['Documento', 'Origem', 'Situação'],
    documentos.map((d) => [d.doc, ORIGEM[d.origem], d.ok ? 'Pronto' : 'Pendente']),
  ) + nota('Documentos prontos não significam aprovação. Quem analisa e aprova a conexão é a distribuidora.');

/** The generation's part of the project documents, as titled HTML fragments with their heights. */
export function blocosPdf(
  s: ResultadoSolar | { ativo: false } | null | undefined,
  el: BaseEletrica,
  folha?: FolhaProjeto | null,
  marcados?: Marcados | null,
): Bloco[] {
  // Covers null, undefined and an inactive project at once, and narrows the type so that the code
  // below can read the full result.
  if (!s?.ativo) return [];
  // Strings and micro-inverters both count as rows. With 2 strings, 1 micro-inverter and 1 AC
  // circuit, the strings block is estimated at 34 + 9 × 4 = 70 mm.
  const linhas = s.strings.length + s.micros.length;
  const documentos = checklist(s, el, folha, marcados);
  // The order of this array is the order of the blocks returned. The pending items block is always
  // present, even with nothing pending, at its base height of 14 mm.
  const blocos: Bloco[] = [
    { titulo: 'Sistema fotovoltaico', mm: 62, html: resumoHtml(s) },
    {
      titulo: 'Equipamentos da geração',
      mm: 34 + 10 * (s.modulos.length + s.inversores.length),
      html: equipamentosHtml(s),
    },
    { titulo: 'Strings e circuito CA', mm: 34 + 9 * (linhas + s.ca.length), html: stringsHtml(s) },
    { titulo: 'Diagrama unifilar básico da geração', mm: alturaNaFolha(s), html: dubSvg(s, el) },
    { titulo: 'Planta de situação', mm: s.situacaoImg ? 160 : 20, html: imagemHtml(s) },
    { titulo: 'Dados da planta de situação', mm: 38, html: situacaoHtml(s, folha) },
    { titulo: 'Dados para o formulário da distribuidora', mm: 90, html: formularioHtml(s, el, folha) },
    {
      titulo: 'Pendências da geração',
      mm: 14 + 6 * (s.alertas.length + s.pendencias.length),
      html: pendenciasHtml(s),
    },
  ];
  // Added last and only when the profile asks for documents, at 7 mm per row: five documents give
  // 59 mm.
  if (documentos.length > 0) {
    blocos.push({
      titulo: 'Documentos para protocolo',
      mm: 24 + 7 * documentos.length,
      html: documentosHtml(documentos),
    });
  }
  return blocos;
}
