import { doisDigitos } from '@/core/numeros';
import { juntar, plural } from './formatos';

// Lengths of time. Screens write them apart: take the function whose example is the text that you need.

type Numero = number | string | null | undefined;

const partes = (minutos: number) => [Math.floor(minutos / 60), minutos % 60] as const;

/** "45min", "8h", "1h30". */
export function duracaoCurta(minutos: number): string {
  const [horas, resto] = partes(minutos);
  if (!resto) return `${horas}h`;
  return horas ? `${horas}h${doisDigitos(resto)}` : `${resto}min`;
}

/** "45 min", "8h", "1h30"; nothing for no time. */
export function duracaoDaVisita(minutos: Numero): string {
  const total = Number(minutos) || 0;
  if (total < 60) return total ? `${total} min` : '';
  return duracaoCurta(total);
}

/** "45 min", "8h00", "1h30". */
export function fmtMin(minutos: number | null | undefined): string {
  const total = Math.max(0, Math.round(minutos || 0));
  const [horas, resto] = partes(total);
  return horas ? `${horas}h${doisDigitos(resto)}` : `${total} min`;
}

/** "45 min", "8 h", "1 h 30 min"; nothing for no time. */
export function duracaoEspacada(minutos: number): string {
  const [horas, resto] = partes(minutos);
  return juntar([horas > 0 && `${horas} h`, resto > 0 && `${resto} min`], ' ');
}

/** Of hours: "< 1 min", "45 min", "8h 00min", "1h 30min". */
export function duracaoOS(emHoras: Numero): string {
  const minutos = Math.round((Number(emHoras) || 0) * 60);
  if (minutos < 1) return '< 1 min';
  const [horas, resto] = partes(minutos);
  return horas ? `${horas}h ${doisDigitos(resto)}min` : `${minutos} min`;
}

/** "45 min previstos", "1 hora e 30 min previstas"; nothing for no time. */
export function duracaoPrevista(minutos: Numero): string {
  const total = Number(minutos) || 0;
  if (total < 60) return total ? `${total} min previstos` : '';
  const [horas, resto] = partes(total);
  return `${plural(horas, 'hora')}${resto ? ` e ${resto} min` : ''} previstas`;
}
