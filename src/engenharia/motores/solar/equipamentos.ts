/*
 * Checks the drawn equipment for completeness and totals it: modules per model, DC power in kWp,
 * AC power in kW. The field lists pair each datum a model must have with the label shown to the
 * user, and one shared check walks through them, so a further required datum needs a further pair
 * and no new code. Modules wired to a string that does not exist, or to nothing, are found
 * separately from the drawing. The plant is only read; findings come back as alerts beside the
 * totals.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { numero, positivo, soma, vazio } from '@/engenharia/motores/numeros';
import type { ModeloInversor, ModeloModulo } from '@/engenharia/motores/projeto';
import { modeloDaPlaca, registro, type Usina } from './usina';

type Campos<T> = readonly (readonly [campo: keyof T, rotulo: string])[];

const CAMPOS_MODULO: Campos<ModeloModulo> = [
  ['wp', 'potência'],
  ['voc', 'Voc'],
  ['isc', 'Isc'],
  ['vmp', 'Vmp'],
  ['imp', 'Imp'],
];

const CAMPOS_INVERSOR: Campos<ModeloInversor> = [
  ['pCA', 'potência CA'],
  ['vCA', 'tensão CA'],
  ['fasesCA', 'fases CA'],
  ['vMaxCC', 'tensão máxima CC'],
  ['vPartida', 'tensão de partida'],
  ['mpptMin', 'mínimo MPPT'],
  ['mpptMax', 'máximo MPPT'],
  ['nMppt', 'quantidade de MPPTs'],
  ['entradasPorMppt', 'entradas por MPPT'],
  ['iMaxMppt', 'corrente máxima por MPPT'],
  ['iscMaxMppt', 'corrente de curto máxima por MPPT'],
];

/**
 * A micro-inverter is checked module by module, so it has no start voltage or MPPT data to ask
 * for, but its inputs and the current of one input.
 */
const CAMPOS_MICRO: Campos<ModeloInversor> = [
  ['pCA', 'potência CA'],
  ['vCA', 'tensão CA'],
  ['fasesCA', 'fases CA'],
  ['vMaxCC', 'tensão máxima CC'],
  ['entradas', 'entradas de módulo'],
  ['iMaxEntrada', 'corrente máxima por entrada'],
];

/** The coefficient of Voc is a fall: anything but a negative number is missing data. */
export function coeficienteVoc({ betaVoc }: ModeloModulo): number | null {
  const c = numero(betaVoc);
  return c !== null && c < 0 ? c : null;
}

function conferirModelo<T extends { id?: string; modelo?: string | null; datasheet?: string | null }>(
  tipo: string,
  modelo: T,
  campos: Campos<T>,
  semCoeficiente = false,
): Alerta[] {
  const nome = `${tipo} ${modelo.modelo || modelo.id}`;
  // Zero counts as missing just like an absent value, because positivo answers null for both.
  const faltam = campos.filter(([campo]) => positivo(modelo[campo]) === null).map(([, rotulo]) => rotulo);
  const alertas: Alerta[] = [];
  if (faltam.length > 0) alertas.push(alerta('pendente', `${nome} sem ${faltam.join(', ')}`));
  if (semCoeficiente) {
    alertas.push(alerta('pendente', `${nome} sem coeficiente de temperatura de Voc (negativo, em %/°C)`));
  }
  if (!modelo.datasheet) alertas.push(alerta('estimado', `${nome} sem referência de datasheet`));
  return alertas;
}

interface ModulosConferidos {
  porModelo: Record<string, number>;
  kWp: number | null;
  alertas: Alerta[];
}

export function conferirModulos(usina: Usina): ModulosConferidos {
  // With an ordinary object an id such as "constructor" would find an inherited function, and the
  // count would not start from 0.
  const porModelo = registro<number>();
  let wp = 0;
  let semModelo = 0;
  for (const placa of usina.placas) {
    const modelo = modeloDaPlaca(usina, placa);
    // A module whose moduloId matches no known model ends up here too, not just one without an id.
    if (!modelo?.id) {
      semModelo += 1;
      continue;
    }
    porModelo[modelo.id] = (porModelo[modelo.id] ?? 0) + 1;
    wp += positivo(modelo.wp) ?? 0;
  }
  const alertas = semModelo > 0 ? [alerta('pendente', `${semModelo} placa(s) sem modelo de módulo`)] : [];
  // The keys are the models in use, so twelve modules of one model give its alerts once.
  for (const id of Object.keys(porModelo)) {
    const modelo = usina.modelos[id];
    if (modelo) alertas.push(...conferirModelo('Módulo', modelo, CAMPOS_MODULO, coeficienteVoc(modelo) === null));
  }
  // A partial sum would pass for the whole plant, so one module without a model makes kWp null.
  // Twelve modules of 550 Wp give 6.6.
  return { porModelo, kWp: semModelo > 0 ? null : wp / 1000, alertas };
}

export function conferirInversores({ inversores }: Usina): { kWCA: number; alertas: Alerta[] } {
  const alertas = inversores.flatMap(({ modelo, micro }) =>
    modelo ? conferirModelo('Inversor', modelo, micro ? CAMPOS_MICRO : CAMPOS_INVERSOR) : [],
  );
  const semModelo = inversores.filter(({ modelo }) => !modelo).length;
  if (semModelo > 0) alertas.push(alerta('pendente', `${semModelo} inversor(es) sem modelo`));
  if (inversores.length === 0) alertas.push(alerta('pendente', 'Nenhum inversor no projeto'));
  return { kWCA: soma(inversores, ({ modelo }) => positivo(modelo?.pCA) ?? 0) / 1000, alertas };
}

/** Modules that feed neither a string nor a micro-inverter. */
export function conferirLigacoes({ placas, strings }: Usina): Alerta[] {
  // A module with a microUid is left out even if it still carries a stringId.
  const diretas = placas.filter((p) => !p.microUid);
  const alertas = diretas
    .filter((p) => !vazio(p.stringId) && !strings[p.stringId])
    .map((p) => alerta('invalido', `Placa ligada a uma string que não existe: ${p.stringId}`));
  const soltas = diretas.filter((p) => vazio(p.stringId)).length;
  if (soltas > 0) alertas.push(alerta('pendente', `${soltas} placa(s) sem string nem microinversor`));
  return alertas;
}
