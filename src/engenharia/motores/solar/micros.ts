/*
 * Holds the modules wired to micro-inverters against the limits of their inverter. Such modules
 * are not in series, so voltage, current and power are compared for one module at a time, and only
 * the number of modules is compared as a total. Alerts about an inverter stay in its own result,
 * while modules pointing to an inverter that is not drawn are reported apart.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { fixo, positivo } from '@/engenharia/motores/numeros';
import type { ModeloInversor, ModeloModulo } from '@/engenharia/motores/projeto';
import { coeficienteVoc } from './equipamentos';
import type { MicroResultado } from './resultado';
import { type InversorDesenhado, modeloDaPlaca, naTemperatura, nomeDoInversor, type Usina } from './usina';

/** Voc of one module at the lowest temperature, when there is a limit to hold it against. */
function vocFrioDoModulo(modulo: ModeloModulo, inversor: ModeloInversor, tMin: number | null): number | null {
  const voc = positivo(modulo.voc);
  const betaVoc = coeficienteVoc(modulo);
  // Without vMaxCC there is nothing to compare with, so the voltage is not given even when the
  // module's data would allow it.
  if (voc === null || betaVoc === null || tMin === null || positivo(inversor.vMaxCC) === null) return null;
  return naTemperatura(voc, betaVoc, tMin);
}

function calcularMicro(inversor: InversorDesenhado, usina: Usina): MicroResultado {
  const { uid, modelo } = inversor;
  const placas = usina.placas.filter((p) => p.microUid === uid);
  const nome = nomeDoInversor(inversor, 'Microinversor');
  const micro: MicroResultado = { uid, nome, n: placas.length, vocFrio: null, alertas: [] };
  const avisar = (n: Alerta['n'], t: string) => micro.alertas.push(alerta(n, `${nome}: ${t}`));
  if (placas.length === 0) avisar('revisar', 'sem placas ligadas');
  // A missing model raises no alert here, since conferirInversores already counts inverters
  // without one.
  if (placas.length === 0 || !modelo) return micro;

  const { entradas, vMaxCC, iMaxEntrada, wpMax } = modelo;
  // A missing value counts as 0 and a missing limit as infinity, so incomplete data never raise an
  // alert here. The comparison is strict: 4 modules on 4 entries pass, 5 do not.
  const passa = (valor: unknown, limite: unknown) =>
    (positivo(valor) ?? 0) > (positivo(limite) ?? Number.POSITIVE_INFINITY);
  if (passa(placas.length, entradas)) avisar('invalido', `${placas.length} placas para ${entradas} entrada(s)`);
  for (const placa of placas) {
    const modulo = modeloDaPlaca(usina, placa);
    if (!modulo) continue;
    const vocFrio = vocFrioDoModulo(modulo, modelo, usina.tMin);
    if (vocFrio !== null) micro.vocFrio = vocFrio;
    if (passa(vocFrio, vMaxCC)) avisar('invalido', `Voc de ${fixo(vocFrio, 1)} V acima do máximo de ${vMaxCC} V`);
    if (passa(modulo.imp, iMaxEntrada)) {
      avisar('invalido', `Imp de ${modulo.imp} A acima do limite de ${iMaxEntrada} A por entrada`);
    }
    if (passa(modulo.wp, wpMax)) avisar('revisar', `módulo de ${modulo.wp} Wp acima do recomendado de ${wpMax} Wp`);
  }
  return micro;
}

export const calcularMicros = (usina: Usina): MicroResultado[] =>
  usina.inversores.filter((i) => i.micro).map((i) => calcularMicro(i, usina));

/** Modules whose micro-inverter is gone. */
export const microsAusentes = ({ placas, inversores }: Usina): Alerta[] =>
  placas
    .filter((p) => p.microUid && !inversores.some((i) => i.uid === p.microUid))
    .map(() => alerta('invalido', 'Placa ligada a um microinversor que não existe'));
