import { paraData, paraMs } from '@/core/datas';
import { doisDigitos } from '@/core/numeros';
import { fmt } from '@/ui/textos/formatos';
import { iniciais as iniciaisDoNome } from '@/ui/textos/nomes';

export type Momento = string | null | undefined;

const escrito = (escrever: (completo: string, data: Date) => string) => (quando: Momento) => {
  const data = paraData(quando);
  return data ? escrever(fmt.datetime(quando), data) : '–';
};

/** "05/03/25" */
export const formatData = escrito((completo) => completo.slice(0, 6) + completo.slice(8, 10));
/** "05/03/25, 14:05" */
export const formatDateTime = escrito((completo) => completo.slice(0, 6) + completo.slice(8));
/** "05/03 14:05" */
export const formatDate = escrito((completo) => completo.slice(0, 5) + completo.slice(11));
/** "14:05:09" */
export const horaExata = escrito((completo, data) => `${completo.slice(12)}:${doisDigitos(data.getSeconds())}`);

/** How a screen words the time since something; "#" stands for the number. */
type Redacao = {
  nunca: string;
  /** What the first so many minutes are called. */
  agora: [minutos: number, texto: string];
  minutos: string;
  horas: string;
  dias: string;
  /** From 30 days on; without it the days go on counting. */
  antigo?: (quando: Momento) => string;
};

const ATRAS = { agora: [2, 'Agora'], horas: '#h atrás', dias: '#d atrás' } satisfies Partial<Redacao>;
const HA: Redacao = {
  nunca: 'Nunca',
  agora: [1, 'Agora há pouco'],
  minutos: 'Há # min',
  horas: 'Há #h',
  dias: 'Há #d',
};

const REDACOES = {
  empresas: { ...ATRAS, nunca: 'Nunca', minutos: '#min atrás' },
  usuarios: { ...ATRAS, nunca: '–', minutos: '#min', antigo: formatData },
  suporte: { ...HA, antigo: formatData },
  tickets: HA,
  config: { ...HA, antigo: formatDateTime },
} satisfies Record<string, Redacao>;

export function timeAgo(tela: keyof typeof REDACOES, quando: Momento, agora = Date.now()) {
  const redacao: Redacao = REDACOES[tela];
  const ms = paraMs(quando);
  if (ms === null) return redacao.nunca;
  const minutos = Math.floor((agora - ms) / 60_000);
  const horas = Math.floor(minutos / 60);
  const dias = Math.floor(minutos / 1440);
  if (minutos < redacao.agora[0]) return redacao.agora[1];
  if (minutos < 60) return redacao.minutos.replace('#', String(minutos));
  if (horas < 24) return redacao.horas.replace('#', String(horas));
  return dias >= 30 && redacao.antigo ? redacao.antigo(quando) : redacao.dias.replace('#', String(dias));
}

export const estaOnline = (vistoEm: Momento) => Date.now() - (paraMs(vistoEm) ?? 0) < 300_000;

/** The first letters of the first two words; of a single word, its first two. */
export const iniciais = (nome: string | null | undefined) => iniciaisDoNome(nome, 2);

/** The row of a table for a key that the service sent. */
export const daTabela = <T>(tabela: Readonly<Record<string, T>>, chave: string | null | undefined) =>
  chave && Object.hasOwn(tabela, chave) ? tabela[chave] : undefined;
