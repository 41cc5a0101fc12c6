import { paraData, segundosDesde } from '@/core/datas';
import { diaAbreviado, fmt } from '@/ui/textos/formatos';

const MINUTO = 60;
const HORA = 3600;
const DIA = 86_400;

/** Holds below `ate` seconds. `texto` gets the whole `unidade`s that have passed, and the date itself. */
type Degrau = { ate: number; unidade?: number; texto: (n: number, data: Date) => string };

const RECENTES: Degrau[] = [
  { ate: MINUTO, texto: () => 'agora' },
  { ate: HORA, unidade: MINUTO, texto: (n) => `${n}min` },
  { ate: DIA, unidade: HORA, texto: (n) => `${n}h` },
];
const emDias = (ate: number): Degrau => ({ ate, unidade: DIA, texto: (n) => `${n}d` });
/** Each place words ages in its own way. */
const ESTILOS = {
  post: [...RECENTES, emDias(7 * DIA), { ate: Infinity, texto: (_, data) => diaAbreviado(data) }],
  comentario: [...RECENTES, emDias(Infinity)],
  story: [...RECENTES, { ate: Infinity, unidade: HORA, texto: (n) => `${n}h` }],
  publica: [
    { ate: MINUTO, texto: () => 'agora' },
    { ate: HORA, unidade: MINUTO, texto: (n) => `${n} min` },
    { ate: DIA, unidade: HORA, texto: (n) => `${n} h` },
    { ate: 7 * DIA, unidade: DIA, texto: (n) => `${n} d` },
    { ate: Infinity, texto: (_, data) => fmt.date(data.getTime()).slice(0, 5) },
  ],
} satisfies Record<string, Degrau[]>;

/** How long ago something was; nothing for an unreadable time. */
export function idade(valor: string | null | undefined, estilo: keyof typeof ESTILOS, agora = Date.now()): string {
  const data = paraData(valor);
  const segundos = segundosDesde(valor, agora);
  const degraus: Degrau[] = ESTILOS[estilo];
  const degrau = degraus.find(({ ate }) => segundos < ate);
  return data && degrau ? degrau.texto(Math.floor(segundos / (degrau.unidade ?? 1)), data) : '';
}
