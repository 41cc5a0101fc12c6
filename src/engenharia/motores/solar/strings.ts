/*
 * Works out the voltages and currents of each string at the site's extreme temperatures and
 * compares them with its inverter, then joins strings that share an MPPT input and compares their
 * summed currents. calcularStrings has to run first, because agruparMppts builds on its results.
 * Missing data leave values null and null never exceeds a limit, so an incomplete string yields
 * pending alerts rather than false violations.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { fixo, numero, positivo, soma } from '@/engenharia/motores/numeros';
import type { ModeloInversor, StringSolar } from '@/engenharia/motores/projeto';
import { coeficienteVoc } from './equipamentos';
import type { GrupoMppt, StringResultado } from './resultado';
import { modeloDaPlaca, naTemperatura, nomeDoInversor, type Usina } from './usina';

/**
 * Limits are upper bounds when passed second. For a lower bound the callers swap the arguments, so
 * that the limit is what exceeds the value.
 */
const acima = (valor: number | null, limite: number | null) => valor !== null && limite !== null && valor > limite;

/** Checks a string's voltages against its inverter; a value equal to a limit passes. */
function conferirNoInversor(s: StringResultado, inversor: ModeloInversor, tMin: number | null): Alerta[] {
  const { vMaxCC, vPartida, mpptMin, mpptMax, nMppt } = inversor;
  const alertas: Alerta[] = [];
  const avisar = (n: Alerta['n'], t: string) => alertas.push(alerta(n, `String ${s.id}: ${t}`));
  if (acima(s.vocFrio, positivo(vMaxCC))) {
    avisar('invalido', `Voc de ${fixo(s.vocFrio, 0)} V a ${tMin} °C passa do máximo do inversor (${vMaxCC} V)`);
  }
  const quente = `Vmp de ${fixo(s.vmpQuente, 0)} V`;
  // The start voltage is a lower bound, so it goes first: 450 V against a hot Vmp of 442.5 V
  // raises the alert.
  if (acima(positivo(vPartida), s.vmpQuente)) {
    avisar('revisar', `${quente} em temperatura alta abaixo da partida do inversor (${vPartida} V)`);
  }
  if (acima(positivo(mpptMin), s.vmpQuente)) avisar('revisar', `${quente} abaixo da faixa MPPT (${mpptMin} V)`);
  if (acima(s.vmpFrio, positivo(mpptMax))) {
    avisar('revisar', `Vmp de ${fixo(s.vmpFrio, 0)} V acima da faixa MPPT (${mpptMax} V)`);
  }
  if (acima(s.mppt, positivo(nMppt))) avisar('invalido', `MPPT ${s.mppt} não existe nesse inversor (${nMppt})`);
  return alertas;
}

function calcularString(id: string, ajuste: StringSolar, usina: Usina): StringResultado {
  const { tMin, tMax } = usina;
  // Keys of the strings record are text while a stored stringId may be a number, hence the
  // conversion before comparing.
  const placas = usina.placas.filter((p) => !p.microUid && String(p.stringId ?? '') === id);
  const n = placas.length;
  const s: StringResultado = {
    id,
    n,
    inversor: ajuste.inversor ?? null,
    mppt: numero(ajuste.mppt) || null,
    L: numero(ajuste.L),
    modulo: null,
    isc: null,
    imp: null,
    vocSTC: null,
    vocFrio: null,
    vmpFrio: null,
    tCelula: null,
    vmpQuente: null,
    iscQuente: null,
    dV: null,
    dVpct: null,
    iCalculo: null,
    alertas: [],
  };
  const avisar = (nivel: Alerta['n'], t: string) => s.alertas.push(alerta(nivel, `String ${id}: ${t}`));
  const [primeira] = placas;
  if (!primeira) {
    avisar('revisar', 'sem placas');
    return s;
  }
  // The first module's model stands for the whole string below, so the results hold only if all
  // modules share it.
  if (new Set(placas.map((p) => p.moduloId ?? '')).size > 1) avisar('invalido', 'módulos de modelos diferentes');
  const inversor = usina.inversores.find((i) => i.uid === ajuste.inversor);
  if (!inversor) avisar('invalido', 'não está ligada a um inversor do projeto');
  else if (inversor.modelo && inversor.micro) {
    avisar('invalido', 'microinversor não usa string: ligue cada placa ao microinversor');
  }
  if (s.mppt === null) avisar('pendente', 'sem MPPT definido');

  const modelo = modeloDaPlaca(usina, primeira);
  s.modulo = modelo?.modelo || modelo?.id || null;
  const voc = positivo(modelo?.voc);
  const betaVoc = modelo ? coeficienteVoc(modelo) : null;
  // Returning here leaves vocSTC null, which agruparMppts takes as the sign to skip the string.
  if (!modelo || voc === null || betaVoc === null) {
    avisar('pendente', 'sem dados elétricos suficientes do módulo');
    return s;
  }
  s.isc = positivo(modelo.isc);
  s.imp = positivo(modelo.imp);
  s.vocSTC = n * voc;
  const vmp = positivo(modelo.vmp);
  // Without its own coefficient Vmp is corrected with that of Voc.
  const betaVmp = numero(modelo.betaVmp) ?? betaVoc;
  if (tMin !== null) {
    s.vocFrio = n * naTemperatura(voc, betaVoc, tMin);
    if (vmp !== null) s.vmpFrio = n * naTemperatura(vmp, betaVmp, tMin);
  }
  if (tMax !== null) {
    const noct = positivo(modelo.noct);
    if (noct === null) avisar('pendente', 'sem NOCT do módulo para a tensão em temperatura alta');
    else {
      // NOCT is stated for 20 °C air and 800 W/m², so the rise is scaled to 1000 W/m². With 35 °C
      // air and a NOCT of 45 the cell reaches 35 + 25 × 1.25 = 66.25 °C.
      s.tCelula = tMax + ((noct - 20) * 1000) / 800;
      if (vmp !== null) s.vmpQuente = n * naTemperatura(vmp, betaVmp, s.tCelula);
      const alfaIsc = numero(modelo.alfaIsc);
      if (alfaIsc !== null && s.isc !== null) s.iscQuente = naTemperatura(s.isc, alfaIsc, s.tCelula);
    }
  }
  // This must follow the temperature steps, because it reads the voltages they store in s.
  if (inversor?.modelo && inversor.modelo.tipo !== 'micro') {
    s.alertas.push(...conferirNoInversor(s, inversor.modelo, tMin));
  }
  return s;
}

export const calcularStrings = (usina: Usina): StringResultado[] =>
  Object.entries(usina.strings).map(([id, ajuste]) => calcularString(id, ajuste, usina));

function conferirGrupo(grupo: GrupoMppt, modelo: ModeloInversor | undefined): Alerta[] {
  const { strings, imp, isc, nomeInv, mppt } = grupo;
  const alertas: Alerta[] = [];
  const avisar = (n: Alerta['n'], t: string) => alertas.push(alerta(n, `${nomeInv}, MPPT ${mppt}: ${t}`));
  // Strings of unequal length have different voltages although they share one input.
  if (new Set(strings.map((s) => s.n)).size > 1) {
    avisar('revisar', 'strings com quantidades diferentes de módulos em paralelo. Confira no manual do inversor');
  }
  if (!modelo) return alertas;
  const { entradasPorMppt, iMaxMppt, iscMaxMppt } = modelo;
  if (acima(strings.length, positivo(entradasPorMppt))) {
    avisar('invalido', `${strings.length} strings para ${entradasPorMppt} entrada(s)`);
  }
  if (acima(imp, positivo(iMaxMppt))) {
    avisar('invalido', `corrente de ${fixo(imp, 1)} A acima do limite de ${iMaxMppt} A`);
  }
  if (acima(isc, positivo(iscMaxMppt))) {
    avisar('invalido', `corrente de curto de ${fixo(isc, 1)} A acima do limite de ${iscMaxMppt} A`);
  }
  return alertas;
}

/** Adds up the strings that share an MPPT input; a string without module data joins none. */
export function agruparMppts(strings: readonly StringResultado[], { inversores }: Usina): GrupoMppt[] {
  const grupos = new Map<string, GrupoMppt>();
  for (const s of strings) {
    const inversor = inversores.find((i) => i.uid === s.inversor);
    if (!inversor || s.mppt === null || s.vocSTC === null) continue;
    // Both parts are needed, since MPPT 1 exists on more than one inverter.
    const chave = `${s.mppt} ${inversor.uid}`;
    const grupo = grupos.get(chave);
    if (grupo) grupo.strings.push(s);
    else {
      const nomeInv = nomeDoInversor(inversor);
      grupos.set(chave, { inversor: inversor.uid, mppt: s.mppt, nomeInv, strings: [s], imp: 0, isc: 0, alertas: [] });
    }
  }
  // A second pass, because the sums and the checks on them need every string of the group in
  // place.
  for (const grupo of grupos.values()) {
    grupo.imp = soma(grupo.strings, (s) => s.imp ?? 0);
    // The hot short-circuit current is preferred; without a coefficient or NOCT the value of the
    // datasheet is used.
    grupo.isc = soma(grupo.strings, (s) => s.iscQuente ?? s.isc ?? 0);
    grupo.alertas = conferirGrupo(grupo, inversores.find((i) => i.uid === grupo.inversor)?.modelo);
  }
  return [...grupos.values()];
}
