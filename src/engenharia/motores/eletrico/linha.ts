import { comVirgula } from '@/core/numeros';
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { numero, positivo, vazio } from '@/engenharia/motores/numeros';
import type { AjustesCircuito } from '@/engenharia/motores/projeto';
import { buscar } from '@/engenharia/motores/tabelas';
import {
  capacidade,
  circuitosAgrupados,
  corrigir,
  dimensionar,
  fatorAgrupamento,
  fatorDaPonta,
  fatorTemperatura,
  queda,
  secaoNeutro,
  secPE,
} from './circuito';
import type { Config } from './config';
import { FN_ALTA, ligacaoDoCircuito } from './pontos';
import type { LinhaDimensionada } from './resultado';
import type { Circuito, Fiacao, QuadroDesenhado } from './reunir';
import { dadosDaLigacao, LIGACAO_PADRAO, LIGACOES, METODOS } from './tabelas';
import { caminhoMaisLongo, comprimentoEstimado, distancia, SUBIDA } from './trajeto';

const DESCRICAO_FORCA: Readonly<Record<string, string>> = {
  chuveiro: 'Chuveiro',
  ar: 'Ar-condicionado',
  forno: 'Forno',
  microondas: 'Micro-ondas',
  carro: 'Carro elétrico',
  outro220: 'Ponto de força 220 V',
  trifasico: 'Ponto de força trifásico',
};

function descrever(c: Circuito): string {
  if (c.forca !== false) return buscar(DESCRICAO_FORCA, c.forca) ?? 'Tomada de uso específico';
  const lampadas = Object.keys(c.luz).length > 0;
  if (c.v220 && !c.v127 && !lampadas) return 'Tomadas 220 V';
  const tomadas = Object.keys(c.tom).length > 0;
  if (lampadas === tomadas) return 'Iluminação e tomadas';
  return lampadas ? 'Iluminação' : 'Tomadas';
}

function alertasDosPontos(c: Circuito, quadro: QuadroDesenhado, CE: Config): Alerta[] {
  const alertas = [...CE.erros, ...c.erros].map((t) => alerta('invalido', t));
  const quando = (condicao: unknown, n: Alerta['n'], t: string) => condicao && alertas.push(alerta(n, t));
  quando(c.quadroAusente, 'invalido', 'Circuito ligado a um quadro que não existe mais');
  quando(c.quadroPerto, 'estimado', 'Quadro escolhido pela proximidade: confirme no quadro de cargas');
  quando(quadro.virtual, 'pendente', 'Quadro não desenhado: alimentador e comprimento dependem dele');
  quando(c.presumidos, 'estimado', `${c.presumidos} ponto(s) com potência presumida pelo tipo`);
  quando(c.semDado, 'estimado', `${c.semDado} equipamento(s) sem potência informada contam 0 W`);
  return alertas;
}

interface Escolhas {
  ligacao: string;
  metodo: string;
  isolacao: string;
  material: string;
  temp: number;
  curva: string;
  /** reference voltage */
  V: number;
}

/** The circuit's settings, each unknown value replaced and reported. */
function escolher(c: Circuito, cfg: AjustesCircuito, CE: Config, alertas: Alerta[]): Escolhas {
  const invalido = (t: string) => alertas.push(alerta('invalido', t));
  const conhecido = (valor: string | null | undefined, lista: readonly string[], padrao: string, erro: string) => {
    if (!valor) return padrao;
    if (lista.includes(valor)) return valor;
    invalido(`${erro}: ${valor}`);
    return padrao;
  };
  const ligacao = conhecido(
    ligacaoDoCircuito(c, cfg, CE.fn),
    Object.keys(LIGACOES),
    LIGACAO_PADRAO,
    'Tipo de ligação desconhecido',
  );
  const metodo = conhecido(cfg.metodo, METODOS, 'B1', 'Método de instalação desconhecido');
  const isolacao = conhecido(cfg.isolacao, ['pvc', 'epr'], CE.isolacao, 'Isolação desconhecida');
  const material = conhecido(cfg.material, ['cobre', 'aluminio'], 'cobre', 'Material desconhecido');
  const curva = conhecido(cfg.curva, ['B', 'C', 'D'], 'C', 'Curva de disjuntor desconhecida');
  if (c.motor && curva === 'B') {
    alertas.push(alerta('revisar', 'Circuito de motor com curva B: confira a corrente de partida'));
  }
  const digitada = positivo(cfg.tensao);
  if (!vazio(cfg.tensao) && digitada === null) invalido('Tensão do circuito inválida');
  const V = digitada ?? CE[dadosDaLigacao(ligacao).v];
  for (const v of c.vPede) {
    if (Math.abs(v - V) / v > 0.05) {
      invalido(`Carga de ${v} V em circuito de ${V} V: ajuste o tipo de ligação ou a alimentação`);
    }
  }
  const temp = vazio(cfg.temp) ? CE.temp : (numero(cfg.temp) ?? Number.NaN);
  return { ligacao, metodo, isolacao, material, temp, curva, V };
}

/** Mixed voltages on a network that has both, or three-phase points with others. */
function alertaDeMistura(c: Circuito, fn: number): Alerta[] {
  if (c.tri && (c.v220 || c.v127)) {
    return [alerta('revisar', 'Circuito trifásico com outros pontos: separe em outro circuito')];
  }
  if (c.v220 && c.v127 && fn < FN_ALTA) {
    return [alerta('revisar', 'Circuito com pontos de 127 V e 220 V: separe em circuitos diferentes')];
  }
  return [];
}

interface Comprimento {
  L: number | null;
  estimado: boolean;
}

/** Along the conduits when they are drawn, else estimated from the plan. */
function medir(c: Circuito, quadro: QuadroDesenhado, fiacao: Fiacao | undefined, alertas: Alerta[]): Comprimento {
  if (fiacao && fiacao.comp > 0 && Number.isFinite(fiacao.comp)) {
    const caminho = caminhoMaisLongo(fiacao.trechos, quadro.uid);
    if (caminho) return { L: caminho, estimado: false };
    if (fiacao.trechos.length > 0) {
      const texto = 'Comprimento pela soma dos condutos: ligue o conduto ao quadro para medir o caminho';
      alertas.push(alerta('estimado', texto));
    }
    return { L: fiacao.comp, estimado: false };
  }
  if (quadro.virtual) return { L: null, estimado: false };
  const metros = c.pts.map((p) => distancia(quadro.e, p.e) + (p.andar === quadro.andar ? 0 : SUBIDA));
  return { L: comprimentoEstimado(Math.max(...metros)), estimado: true };
}

/** The largest household socket, A. */
const MAIOR_TOMADA = 20;

/** Whether the load asks for two phases, which its lamps and sockets don't bear. */
const faltaFase = (c: Circuito, cfg: AjustesCircuito, fn: number) =>
  ligacaoDoCircuito(c, cfg, fn) !== ligacaoDoCircuito({ ...c, v127: false }, cfg, fn);

/** Sizes one circuit: scheme, current, breaker, section, length and voltage drop. */
export function dimensionarLinha(
  c: Circuito,
  quadro: QuadroDesenhado,
  cfg: AjustesCircuito,
  fiacao: Fiacao | undefined,
  CE: Config,
): LinhaDimensionada {
  const alertas = alertasDosPontos(c, quadro, CE);
  const avisar = (n: Alerta['n'], t: string) => alertas.push(alerta(n, t));
  const { ligacao, metodo, isolacao, material, temp, curva, V } = escolher(c, cfg, CE, alertas);
  const { fases, carreg, polos } = dadosDaLigacao(ligacao);

  const fp = c.S > 0 ? c.P / c.S : 1;
  const I = c.S / (fases === 3 ? Math.sqrt(3) * V : V);
  const enterrado = metodo === 'D';
  const fct = fatorDaPonta(temp, isolacao, enterrado);
  const nAg = Math.max(fiacao?.agrup ?? 1, circuitosAgrupados(cfg.agrup));
  const dutosAgrupados = enterrado && nAg > 1;
  const fca = dutosAgrupados ? 1 : fatorAgrupamento(nAg);

  const tomadas = Object.keys(c.tom).length > 0;
  let minSec = c.forca !== false || c.motor || tomadas ? 2.5 : 1.5;
  if (material === 'aluminio') {
    minSec = 16;
    avisar(
      'revisar',
      'Alumínio: a NBR 5410 restringe o uso conforme a instalação e a seção mínima. Confira antes de usar',
    );
  }
  if (enterrado) avisar('estimado', 'Método D: a temperatura informada foi usada como temperatura do solo');
  if (dutosAgrupados) {
    avisar('pendente', 'Método D com circuitos agrupados: o fator depende da distância entre dutos e não foi aplicado');
  }

  const comCarga = c.P > 0;
  const calculado = comCarga
    ? dimensionar(I, carreg, minSec, fct, fca, metodo, material, isolacao)
    : { In: null, sec: String(minSec), Ic: 0 };
  const { In } = calculado;
  const semDim = In === null || calculado.Ic < In;
  if (!comCarga) {
    if (c.erros.length === 0) avisar('pendente', 'Circuito sem carga informada');
  } else if (In === null) avisar('invalido', 'Corrente acima da tabela de disjuntores');
  else if (semDim) avisar('invalido', 'Nenhuma seção da tabela atende esta corrente');
  else if (tomadas && In > MAIOR_TOMADA && faltaFase(c, cfg, CE.fn)) {
    avisar('revisar', `Tomadas atrás de um disjuntor de ${In} A: divida-as em mais circuitos`);
  }
  if (fatorTemperatura(temp, isolacao, enterrado) === null) {
    avisar('pendente', 'Temperatura ambiente fora da tabela de FCT: revise a configuração');
  }

  const marcada = fiacao?.secM ?? 0;
  const sec = marcada > Number(calculado.sec) ? String(marcada) : calculado.sec;
  if (marcada > 0 && marcada < Number(sec) && !semDim) {
    avisar('revisar', `Fiação marcada ${comVirgula(marcada)} mm², precisa ${comVirgula(sec)} mm²`);
  }
  alertas.push(...alertaDeMistura(c, CE.fn));
  const cap = capacidade(metodo, carreg, sec, material, isolacao);
  const { L, estimado } = medir(c, quadro, fiacao, alertas);

  return {
    id: c.id,
    desc: cfg.desc || descrever(c),
    brovela: ligacao,
    metodo,
    material,
    isolacao,
    temp,
    nAg,
    curva,
    curvaPresumida: !cfg.curva,
    secN: secaoNeutro(sec, ligacao, cfg.neutroReduzido === true),
    secPE: secPE(sec),
    V,
    luz: c.luz,
    tom: c.tom,
    P: c.P,
    S: c.S,
    fp,
    fct,
    fca,
    I,
    In2: I / (fct * fca),
    sec,
    Ic: cap === null ? calculado.Ic : corrigir(cap, fct, fca),
    icc: CE.icc,
    In,
    L,
    estimado,
    dVp: L === null || semDim ? null : (queda(I, L, sec, V, fases, fp, material, isolacao)?.pct ?? null),
    polos,
    semDim,
    alertas,
    quadro: quadro.uid,
  };
}
