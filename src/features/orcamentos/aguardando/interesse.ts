/*
 * Turns the visit totals of a quote's link into a score to sort by, a short label and a line of
 * detail. The three treat a link with too many viewers alike, through one shared limit: its
 * openings earn no points, the label says so and the detail leaves out the number of people.
 * Nothing is stored, and the functions that measure from now accept another time.
 */
import { paraMs } from '@/core/datas';
import { juntar, plural } from '@/ui/textos/formatos';

// What the visits to a quote's link tell of the client's interest.

export type Sinais = {
  visitantes: number;
  aberturas: number;
  segundos: number;
  ultima_visita: string | null;
  contatos: number;
};

/** A link with more viewers was passed around: its openings are not the client's own. */
const MAXIMO_DE_VISITANTES = 6;
const HORA_MS = 3_600_000;

export const emMinutos = (segundos: number) => Math.round(segundos / 60);

export function escore({ visitantes, aberturas, segundos, ultima_visita, contatos }: Sinais, agora = Date.now()) {
  // Each opening gives 4 points and each viewer after the first 12: 3 openings by 2 people make 12
  // + 12 = 24.
  const doCliente = visitantes > MAXIMO_DE_VISITANTES ? 0 : 4 * aberturas + 12 * Math.max(0, visitantes - 1);
  // Whole days since the last visit. A date that is unreadable or in the future counts as today.
  const dias = Math.max(0, Math.floor((agora - (paraMs(ultima_visita) ?? agora)) / (24 * HORA_MS)));
  // Loses 2 points a day and reaches zero on the tenth; 2.5 days count as 2 and leave 16.
  const recente = ultima_visita ? Math.max(0, 20 - 2 * dias) : 0;
  // Reading gives 3 points a minute, up to 45. Each contact takes 15 away, so the score can be
  // negative.
  return Math.round((doCliente + 3 * Math.min(15, segundos / 60) + recente - 15 * contatos) * 100) / 100;
}

/**
 * The first match wins, so the order is the priority: several viewers hide a long reading, and a
 * long reading hides repeated openings. Minutes are rounded, so 150 seconds already read as 3.
 */
export function rotuloDoSinal({ visitantes, aberturas, segundos }: Sinais): string {
  if (aberturas === 0) return 'Nunca abriu o link';
  if (visitantes > MAXIMO_DE_VISITANTES) return `Link muito acessado — ${aberturas} aberturas`;
  if (visitantes > 1) return `Circulando — ${visitantes} pessoas abriram`;
  if (emMinutos(segundos) >= 3) return `Leu com atenção — ${emMinutos(segundos)} min`;
  return aberturas >= 3 ? `Voltou ${aberturas} vezes` : 'Abriu e não respondeu';
}

/** How long ago: "há 3h", "ontem", "há 2 meses". */
export function humano(quando: string | null, agora = Date.now()): string {
  const ms = paraMs(quando);
  if (ms === null) return '—';
  const horas = Math.floor((agora - ms) / HORA_MS);
  if (horas < 1) return 'agora há pouco';
  if (horas < 24) return `há ${horas}h`;
  const dias = Math.floor(horas / 24);
  // Means 24 to 47 elapsed hours, not the calendar day before.
  if (dias === 1) return 'ontem';
  return dias < 30 ? `há ${dias} dias` : `há ${plural(Math.floor(dias / 30), 'mês', 'meses')}`;
}

type Origem = Record<'criado_em' | 'dispositivo' | 'cidade' | 'uf', string | null>;

/** Who read the quote, for how long and where, in one line. */
export function detalheDoSinal(sinais: Sinais & Origem): string {
  const { visitantes, aberturas, segundos, ultima_visita, cidade } = sinais;
  // Without openings there is no visit to describe, so the age of the quote is told instead,
  // counted from its creation.
  if (aberturas === 0) return `Enviado ${humano(sinais.criado_em)} · o link ainda não foi aberto`;
  return juntar([
    visitantes <= MAXIMO_DE_VISITANTES && plural(visitantes, 'pessoa'),
    plural(aberturas, 'abertura'),
    segundos >= 60 && `${emMinutos(segundos)} min de leitura`,
    ultima_visita && `última ${humano(ultima_visita)}`,
    sinais.dispositivo,
    cidade && juntar([cidade, sinais.uf], '/'),
  ]);
}
