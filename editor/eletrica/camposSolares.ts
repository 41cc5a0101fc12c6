/** What the photovoltaic settings ask for. A number has its limits; anything else is a text. */
import type { AjustesSolar, ModeloInversor, ModeloModulo, UnidadeConsumidora } from '@/engenharia/motores/projeto';
import { campoNumero, campoTexto, emGrade } from '../ui/campos';

type Campos<T> = readonly (readonly [campo: keyof T & string, rotulo: string, min?: number, max?: number])[];

/** Powers and the month's consumption, in W, Wp and kWh. */
const EM_MILHARES = new Set(['wp', 'pCA', 'wpMax', 'consumoMedio']);

export function formulario<T extends object>(dados: T, campos: Campos<T>, mudar: (mudanca: Partial<T>) => void) {
  return emGrade(
    campos.map(([campo, rotulo, min, max]) => {
      const guardar = (valor?: string | number) => mudar({ [campo]: valor } as Partial<T>);
      const valor = dados[campo];
      return min === undefined
        ? campoTexto(rotulo, String(valor ?? ''), guardar)
        : campoNumero(rotulo, typeof valor === 'number' ? valor : String(valor ?? ''), guardar, {
            min,
            max,
            milhares: EM_MILHARES.has(campo),
            limpar: () => guardar(),
          });
    }),
  );
}

export const MODULO: Campos<ModeloModulo> = [
  ['fabricante', 'Fabricante'],
  ['modelo', 'Modelo'],
  ['wp', 'Potência (Wp)', 1],
  ['voc', 'Voc (V)', 0],
  ['isc', 'Isc (A)', 0],
  ['vmp', 'Vmp (V)', 0],
  ['imp', 'Imp (A)', 0],
  ['betaVoc', 'Coef. Voc (%/°C)', -2, 0],
  ['betaVmp', 'Coef. Vmp (%/°C)', -2, 0],
  ['alfaIsc', 'Coef. Isc (%/°C)', 0, 2],
  ['noct', 'NOCT (°C)', 0, 100],
  ['datasheet', 'Datasheet'],
];

const DE_QUALQUER_INVERSOR: Campos<ModeloInversor> = [
  ['fabricante', 'Fabricante'],
  ['modelo', 'Modelo'],
  ['inmetro', 'Registro Inmetro'],
  ['datasheet', 'Datasheet'],
  ['pCA', 'Potência CA (W)', 1, 1_000_000],
  ['vCA', 'Tensão CA (V)', 1],
  ['fasesCA', 'Fases CA', 1, 3],
  ['iMaxCA', 'Corrente máx. CA (A)', 0],
  ['vMaxCC', 'Tensão máx. CC (V)', 1],
];

export const INVERSOR: Campos<ModeloInversor> = [
  ...DE_QUALQUER_INVERSOR,
  ['vPartida', 'Partida (V)', 0],
  ['mpptMin', 'MPPT mínimo (V)', 0],
  ['mpptMax', 'MPPT máximo (V)', 0],
  ['nMppt', 'Nº de MPPTs', 1, 50],
  ['entradasPorMppt', 'Entradas por MPPT', 1, 50],
  ['iMaxMppt', 'Corrente por MPPT (A)', 0],
  ['iscMaxMppt', 'Curto por MPPT (A)', 0],
];

export const MICRO: Campos<ModeloInversor> = [
  ...DE_QUALQUER_INVERSOR,
  ['entradas', 'Entradas de módulo', 1, 50],
  ['iMaxEntrada', 'Corrente por entrada (A)', 0],
  ['wpMax', 'Módulo máximo (Wp)', 0],
];

export const LOCAL: Campos<AjustesSolar> = [
  ['tMin', 'Temp. mínima (°C)', -30, 60],
  ['tMax', 'Temp. máxima (°C)', -30, 60],
  ['hsp', 'Irradiação (kWh/m²/dia)', 0, 12],
  ['hspFonte', 'Fonte da irradiação'],
  ['perdasPct', 'Perdas (%)', 0, 99],
  ['sombreamentoPct', 'Sombreamento (%)', 0, 99],
  ['fatorOrientacao', 'Fator de orientação', 0, 2],
  ['inclinacao', 'Inclinação (°)', 0, 90],
  ['orientacao', 'Orientação'],
  ['estrutura', 'Estrutura'],
  ['consumoMedio', 'Consumo (kWh/mês)', 0, 1_000_000],
];

export const CABO_CC: Campos<NonNullable<AjustesSolar['caboCC']>> = [
  ['sec', 'Seção (mm²)', 0, 240],
  ['iz', 'Capacidade (A)', 0],
  ['fator', 'Fator da corrente', 0, 3],
];

export const PROTECOES: Campos<AjustesSolar> = [
  ['seccionadorCC', 'Seccionador CC'],
  ['dpsCC', 'DPS CC'],
  ['dpsCA', 'DPS CA'],
];

export const CONSUMIDOR: Campos<UnidadeConsumidora> = [
  ['numero', 'Nº da instalação'],
  ['tipoEdificacao', 'Tipo de edificação'],
  ['fases', 'Fases', 1, 3],
  ['disjuntor', 'Disjuntor geral (A)', 1],
  ['modalidade', 'Compensação'],
  ['fuso', 'Fuso UTM'],
  ['e', 'E (abscissa)'],
  ['n', 'N (ordenada)'],
  ['distanciaRede', 'Distância da rede (m)', 0],
  ['ladoRede', 'Lado da rede'],
];
