import { arredondar } from '@/core/numeros';
import { soma } from '@/engenharia/motores/numeros';
import type { No, PotenciaDemandada } from './arvore';
import type { Config } from './config';
import { ocuparFases } from './fases';
import type { Instalacao } from './instalacao';
import type { CargaFase } from './resultado';

/**
 * The current of the most loaded phase, A. Those of different phases do not add up as numbers do: two showers that share
 * one of their two phases load it with 1.73 times one of them, not with twice.
 */
function correnteMaisAlta(nos: readonly No[], { fn, ff }: Config): number {
  // A third of a turn between phases, half a turn where two of them give twice the voltage.
  const passo = 2 * Math.asin(Math.min(1, ff / fn / 2));
  const angulos: CargaFase = { R: 0, S: -passo, T: passo };
  const x: CargaFase = { R: 0, S: 0, T: 0 };
  const y: CargaFase = { R: 0, S: 0, T: 0 };
  for (const no of nos) {
    const { lugares } = ocuparFases(no);
    for (const [i, { I, fd, fp }] of no.quadro.linhas.entries()) {
      const fases = lugares[i] ?? [];
      for (const fase of fases) {
        // Between two phases, what enters by one leaves by the other.
        const outra = fases.length === 2 ? fases.find((f) => f !== fase) : undefined;
        const Vx = Math.cos(angulos[fase]) - (outra ? Math.cos(angulos[outra]) : 0);
        const Vy = Math.sin(angulos[fase]) - (outra ? Math.sin(angulos[outra]) : 0);
        const angulo = Math.atan2(Vy, Vx) - Math.acos(Math.min(1, fp));
        x[fase] += I * fd * Math.cos(angulo);
        y[fase] += I * fd * Math.sin(angulo);
      }
    }
  }
  return Math.max(Math.hypot(x.R, y.R), Math.hypot(x.S, y.S), Math.hypot(x.T, y.T));
}

const correnteEquilibrada = (S: number, fases: number, { fn, ff }: Config) =>
  S / (fases === 1 ? fn : fases === 2 ? ff : Math.sqrt(3) * ff);

/**
 * What feeds these boards: `I` is the current of the most loaded phase under their demand, as far as the distributor's
 * entrance lets it in, and no less than the demand in VA on evenly shared phases, or than what the sun sends back. Its
 * breaker must reach `disjuntor`: none behind it may be larger.
 */
export function correnteGeral(
  nos: readonly No[],
  { P, S }: PotenciaDemandada,
  fases: number,
  { CE, entradaPerfil }: Instalacao,
): { I: number; disjuntor: number } {
  const geracao = nos.flatMap((no) => no.geracao);
  const deVolta = soma(geracao, (ca) => ca.P ?? 0);
  const equilibrada = correnteEquilibrada(Math.max(S, deVolta), fases, CE);
  const fator = P / (soma(nos, ({ quadro }) => soma(quadro.linhas, (l) => l.P * l.fd)) || 1);
  // Rounded, or 25 A could come out a hair above its breaker.
  const maisCarregada = arredondar(correnteMaisAlta(nos, CE) * fator, 6);
  const I = Math.max(equilibrada, Math.min(maisCarregada, entradaPerfil?.In ?? Infinity));
  const atras = nos.flatMap(({ quadro, alim }) => (alim ? [alim, ...quadro.linhas] : quadro.linhas));
  return { I, disjuntor: Math.max(I, ...[...atras, ...geracao].map((d) => d.In ?? d.I ?? 0)) };
}
