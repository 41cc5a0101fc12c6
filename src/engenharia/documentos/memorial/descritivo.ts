/*
 * Writes the descriptive memorial from the electrical result, the sheet's data and the edits a
 * user has stored. Automatic sections are built first, then descritivoMesclado lays the edits over
 * them by section id, and descritivoHtml numbers and prints the outcome. The automatic text does
 * two jobs: it is the default wording, and it is what an edit's base is compared with to tell
 * whether the data has changed since. Nothing is written back here.
 */
import type { Desenho, Folha } from '@/engenharia/desenho';
import { com, emMm2, rotuloDaIsolacao } from '@/engenharia/documentos/eletrica/textos';
import { inteiro } from '@/engenharia/documentos/marcacao';
import type { QuadroResultado, ResultadoEletrico } from '@/engenharia/motores/eletrico/resultado';
import { fixo, positivo } from '@/engenharia/motores/numeros';
import type { ModeloInversor, ModeloModulo } from '@/engenharia/motores/projeto';
import type { ResultadoSolar } from '@/engenharia/motores/solar/resultado';
import { juntar } from '@/ui/textos/formatos';
import { memorial, paragrafo, titulo } from './pagina';

/**
 * The id is the key under which an edit is stored, so renaming one detaches the edits made to that
 * section. Line breaks in texto separate paragraphs in print.
 */
export type Secao = { id: string; titulo: string; texto: string };
/** `auto` is today's automatic text; an edit made from another one is `desatualizado`. */
export type SecaoMesclada = Secao & { auto: string; editado: boolean; desatualizado: boolean };
export type Edicoes = Desenho['memorial'] | null;

const A_INFORMAR = 'a informar';
const A_DEFINIR = 'a definir';

/**
 * A section given no lines, such as the protections of a project without boards, says "A
 * informar." instead of standing empty.
 */
const secao = (id: string, titulo: string, ...linhas: string[]): Secao => ({
  id,
  titulo,
  texto: linhas.join('\n') || 'A informar.',
});
const informado = (valor: Parameters<typeof com>[0], unidade = '') => com(valor, unidade, A_INFORMAR);
const nomeDoModelo = ({ fabricante, modelo, id }: ModeloModulo | ModeloInversor) =>
  juntar([fabricante, modelo], ' ') || id;

/**
 * The board's name goes into each line because the circuits of the different boards end up in one
 * list.
 */
const circuitosDe = ({ nome, linhas }: QuadroResultado) =>
  linhas.map(
    (l) =>
      `${l.id} (${nome}): ${l.desc}, ${inteiro(l.P)} W, ${l.V} V, ${emMm2(l, 'seção a definir')}, disjuntor ${com(l.In, ` A curva ${l.curva}`, A_DEFINIR)}`,
  );

/**
 * "Não indicado" means the result has no such device; "a definir" and "tensão a definir" stand for
 * a value still missing.
 */
function protecaoDe({ nome, geralIn, prot: { dr, dps } }: QuadroResultado) {
  const diferencial = dr ? `${dr.In} A ${dr.mA} mA` : 'não indicado';
  const surto = dps ? com(dps.V, ` V ${dps.kA} kA`, 'tensão a definir') : 'não indicado';
  return `${nome}: geral ${com(geralIn, ' A', A_DEFINIR)}, DR ${diferencial}, DPS ${surto}.`;
}

function secoesGerais(el: ResultadoEletrico, { projeto, endereco, proprietario }: Folha) {
  const { perfil, quadros } = el;
  // An entry outside the profile's ranges is treated as no entry, so neither its breaker and
  // service cable nor its earthing figures reach the text.
  const entrada = el.entradaPerfil?.fora ? null : el.entradaPerfil;
  const terra = entrada?.terra;
  const objeto = juntar(['Instalação elétrica de baixa tensão do projeto', projeto], ' ');
  const padrao = entrada
    ? `Faixa ${entrada.faixa}: ${entrada.fases} fase(s), disjuntor de ${entrada.In} A, ramal de ${com(entrada.sec)} mm².`
    : 'Padrão de entrada a confirmar com a distribuidora.';
  // Starts with a space because it is appended straight after the full stop of the earthing
  // sentence.
  const noPadrao = terra
    ? ` No padrão de entrada: condutor de ${com(terra.condutor)} mm², ${terra.hastes} haste(s) e PE de ${com(terra.pe)} mm².`
    : '';
  // Rewording a sentence here changes the automatic text, and stored edits of that section then
  // show as desatualizado although no data has changed.
  return [
    secao(
      'objeto',
      'Objeto',
      `${juntar([objeto, endereco && `em ${endereco}`, proprietario && `de ${proprietario}`], ', ')}.`,
    ),
    secao(
      'normas',
      'Referências',
      `ABNT NBR 5410 e demais normas aplicáveis${perfil ? `; ${perfil.nome}, revisão ${perfil.revisao}` : ''}. A citação indica a referência adotada e não declara conformidade.`,
    ),
    secao(
      'fornecimento',
      'Fornecimento',
      `Rede ${el.fn}/${el.ff} V. Carga instalada de ${inteiro(el.cargaInstalada)} W e demanda de ${inteiro(el.demandaTotal.S)} VA. ${padrao}`,
    ),
    secao(
      'circuitos',
      'Quadros e circuitos',
      `${quadros.length} quadro(s) de distribuição.`,
      ...quadros.flatMap(circuitosDe),
    ),
    secao(
      'condutores',
      'Condutores e eletrodutos',
      `Condutores de cobre com isolação ${rotuloDaIsolacao(el.isolacao)}, salvo indicação do circuito. Seções, percursos e eletrodutos conforme as plantas e o memorial de cálculo.`,
    ),
    secao('protecao', 'Proteções', ...quadros.map(protecaoDe)),
    secao('aterramento', 'Aterramento', `Tipo: ${el.aterramento || A_INFORMAR}.${noPadrao}`),
    secao(
      'observacoes',
      'Observações',
      'Conferir medidas no local antes da execução. Este documento não substitui ART ou TRT e não representa aprovação pela distribuidora ou pela prefeitura.',
    ),
  ];
}

const modulosDe = ({ modulos, porModelo }: ResultadoSolar) =>
  modulos.flatMap((m) => {
    // Models with no count, or a count of 0, are left out of the section.
    const quantos = porModelo[m.id ?? ''];
    const dados = `${informado(m.wp)} Wp, Voc ${informado(m.voc)} V, Isc ${informado(m.isc)} A, Vmp ${informado(m.vmp)} V, Imp ${informado(m.imp)} A`;
    return quantos ? [`${quantos} × ${nomeDoModelo(m)}, ${dados}.`] : [];
  });

/**
 * Goes through the inverters drawn, not the models listed: two drawn with the same model give two
 * lines, and one whose id matches no model still gets a line saying so.
 */
const inversoresDe = ({ inversores, inversoresDesenhados }: ResultadoSolar) =>
  inversoresDesenhados.map(({ id }) => {
    const m = inversores.find((modelo) => modelo.id === id);
    if (!m) return 'Modelo a informar.';
    // pCA is divided by 1000 for the kW figure, so 5000 prints as 5 kW. Where positivo gives
    // nothing usable, the text asks for the value instead.
    const W = positivo(m.pCA);
    return `${nomeDoModelo(m)}, ${W ? fixo(W / 1000) : A_INFORMAR} kW CA, ${informado(m.vCA)} V, registro Inmetro ${m.inmetro || A_INFORMAR}.`;
  });

function secoesDaGeracao(s: ResultadoSolar, el: ResultadoEletrico, { projeto, autor, responsavel, endereco }: Folha) {
  const { uc, dadosUc, protecoes: p, geracao: g } = s;
  // Rounded to two decimals, and turned back into a number so that trailing zeros go: 312.456
  // becomes 312.46 and 350.00 becomes 350. A missing or zero average drops the sentence.
  const consumo = s.consumoMedio ? ` Consumo médio: ${com(Number(s.consumoMedio.toFixed(2)))} kWh/mês.` : '';
  const distancia = dadosUc.distanciaRede ? ` Distância até a rede: ${com(dadosUc.distanciaRede)} m.` : '';
  const producao = g
    ? `Estimativa de ${inteiro(g.kWhMes)} kWh/mês, com irradiação de ${com(g.hsp)} kWh/m²/dia (${g.fonte}) e ${com(g.perdasPct)}% de perdas.`
    : 'A informar: faltam irradiação, fonte ou perdas.';
  // The fv_ prefix keeps these ids apart from the general ones, since both groups look up their
  // edits in the same record: aterramento and fv_aterramento are different sections.
  return [
    secao(
      'fv_objetivo',
      'Geração fotovoltaica: objetivo',
      `Sistema de microgeração solar fotovoltaica conectado à rede de baixa tensão${projeto ? `, projeto ${projeto}` : ''}. Projetista: ${autor || A_INFORMAR}. Responsável técnico: ${responsavel || A_INFORMAR}.`,
    ),
    secao(
      'fv_consumidor',
      'Descrição geral do consumidor',
      `Endereço: ${endereco || A_INFORMAR}. Atendimento: ${informado(uc.fases, ' fase(s)')}, ${el.fn}/${el.ff} V. Disjuntor geral: ${informado(uc.disjuntor, ' A')}. Atividade: ${dadosUc.tipoEdificacao || A_INFORMAR}.${consumo}`,
    ),
    secao('fv_modulos', 'Módulos fotovoltaicos', ...modulosDe(s)),
    secao('fv_inversores', 'Inversores', ...inversoresDe(s)),
    secao('fv_estrutura', 'Estruturas', s.estrutura),
    secao(
      'fv_protecao',
      'Dispositivos de proteção',
      `${p.dsvTexto} Seccionamento CC: ${p.seccionadorCC || A_DEFINIR}. DPS CC: ${p.dpsCC || A_DEFINIR}. DPS CA: ${p.dpsCA || A_DEFINIR}.`,
      ...s.ca.map(({ nome, In }) => `${nome}: disjuntor ${com(In, ' A curva C', A_DEFINIR)}.`),
    ),
    secao(
      'fv_aterramento',
      'Aterramento da geração',
      `Tipo: ${el.aterramento || A_INFORMAR}. Estruturas e inversor ligados ao terra da instalação.`,
    ),
    secao('fv_producao', 'Previsão da produção de energia', producao),
    secao('fv_situacao', 'Planta de situação', `Ver a planta de situação e o arranjo nas pranchas.${distancia}`),
    secao(
      'fv_anexos',
      'Anexos',
      'Formulário de solicitação de acesso, diagrama unifilar básico e ART ou TRT do projeto, emitidos ou anexados fora deste sistema quando indicado. Este documento não representa aprovação da distribuidora.',
    ),
  ];
}

export const temCircuito = (el: ResultadoEletrico) => el.quadros.some(({ linhas }) => linhas.length);

/** The automatic text of each section. */
export function descritivoSecoes(el: ResultadoEletrico, folha?: Folha | null): Secao[] {
  const gerais = secoesGerais(el, folha ?? {});
  // With solar active and no circuit in the boards, the general sections are dropped and the solar
  // ones stand alone. Without solar the general sections stay, even when there are no circuits.
  return el.solar.ativo ? [...(temCircuito(el) ? gerais : []), ...secoesDaGeracao(el.solar, el, folha ?? {})] : gerais;
}

/**
 * Edits of sections that are not produced now, such as the solar ones while solar is off, are
 * passed over and left as they are stored.
 */
export const descritivoMesclado = (el: ResultadoEletrico, folha?: Folha | null, edicoes?: Edicoes) =>
  descritivoSecoes(el, folha).map(({ id, titulo, texto: auto }): SecaoMesclada => {
    const edicao = edicoes?.secoes?.[id];
    // An edit with blank text falls back to the automatic one but still counts as editado. It is
    // out of date when its base differs in even one character from today's automatic text, so the
    // base has to be saved exactly as generated.
    return {
      id,
      titulo,
      auto,
      texto: edicao?.texto || auto,
      editado: !!edicao,
      desatualizado: !!edicao && edicao.base !== auto,
    };
  });

const REVISE =
  '<p style="color:#b91c1c;font-weight:bold">Texto editado antes da última mudança nos dados: revise esta seção.</p>';

/**
 * Numbers come from the position after merging, so they run on from 1 whichever groups of sections
 * are present. The split also accepts the \r\n breaks that edited text may carry. REVISE is ready
 * markup and goes in without passing through paragrafo.
 */
export const descritivoHtml = (el: ResultadoEletrico, folha?: Folha | null, edicoes?: Edicoes) =>
  memorial(
    'Memorial descritivo',
    descritivoMesclado(el, folha, edicoes).flatMap((s, i) => [
      titulo(`${i + 1}. ${s.titulo}`),
      ...s.texto.split(/\r?\n/).map(paragrafo),
      s.desatualizado ? REVISE : '',
    ]),
  );
