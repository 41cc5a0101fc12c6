import { diaCivilISO, somarDias } from '@/core/datas';

// Brazil's national holidays.

const FIXOS = {
  '01-01': 'Confraternização Universal',
  '04-21': 'Tiradentes',
  '05-01': 'Dia do Trabalho',
  '09-07': 'Independência do Brasil',
  '10-12': 'Nossa Senhora Aparecida',
  '11-02': 'Finados',
  '11-15': 'Proclamação da República',
  '11-20': 'Consciência Negra',
  '12-25': 'Natal',
};

/** By their distance in days from Easter Sunday. */
const MOVEIS = [
  [-47, 'Carnaval'],
  [-2, 'Sexta-feira Santa'],
  [60, 'Corpus Christi'],
] as const;

const inteiro = (dividendo: number, divisor: number) => Math.floor(dividendo / divisor);

/** Easter Sunday, by the anonymous Gregorian algorithm. */
export function pascoa(ano: number): Date {
  const aureo = ano % 19;
  const seculo = inteiro(ano, 100);
  const noSeculo = ano % 100;
  const correcao = inteiro(seculo - inteiro(seculo + 8, 25) + 1, 3);
  const lua = (19 * aureo + seculo - inteiro(seculo, 4) - correcao + 15) % 30;
  const domingo = (32 + 2 * (seculo % 4) + 2 * inteiro(noSeculo, 4) - lua - (noSeculo % 4)) % 7;
  const dias = lua + domingo - 7 * inteiro(aureo + 11 * lua + 22 * domingo, 451) + 114;
  return new Date(ano, inteiro(dias, 31) - 1, (dias % 31) + 1);
}

type Feriados = Readonly<Record<string, string | undefined>>;

const anos = new Map<number, Feriados>();

/** Their names by civil day, in the order of the calendar. One that moves onto a fixed one takes its place. */
export function feriadosDoAno(ano: number): Feriados {
  let feriados = anos.get(ano);
  if (!feriados) {
    const domingo = diaCivilISO(pascoa(ano));
    const todos = new Map<string, string>([
      ...Object.entries(FIXOS).map(([dia, nome]) => [`${ano}-${dia}`, nome] as const),
      ...MOVEIS.map(([dias, nome]) => [somarDias(domingo, dias), nome] as const),
    ]);
    feriados = Object.fromEntries([...todos].sort(([um], [outro]) => (um < outro ? -1 : 1)));
    anos.set(ano, feriados);
  }
  return feriados;
}

/** The holiday of a civil day, which a time may follow. */
export function feriadoEm(dia: string | null | undefined): string | null {
  const texto = String(dia);
  const ano = Number.parseInt(texto.slice(0, 4), 10);
  return ano > 0 ? (feriadosDoAno(ano)[texto.slice(0, 10)] ?? null) : null;
}
