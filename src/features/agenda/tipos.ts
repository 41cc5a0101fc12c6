import type { NomeIcone } from '@/ui/widgets/Ico';

export type TipoDeCompromisso = {
  chave: string;
  rotulo: string;
  icone: NomeIcone;
  cliente: boolean;
  endereco: boolean;
};

/** A new appointment of this kind is stored as a visit. */
export const AVALIACAO = 'avaliacao_orcamento';

const OUTRO: TipoDeCompromisso = {
  chave: 'outro',
  rotulo: 'Compromisso',
  icone: 'calendar-blank-outline',
  cliente: true,
  endereco: true,
};

export const TIPOS_COMPROMISSO: readonly TipoDeCompromisso[] = [
  { chave: 'visita_tecnica', rotulo: 'Visita técnica', icone: 'wrench-outline', cliente: true, endereco: true },
  { chave: AVALIACAO, rotulo: 'Visita de avaliação', icone: 'clipboard-text-outline', cliente: true, endereco: true },
  { chave: 'cobranca', rotulo: 'Cobrança', icone: 'cash', cliente: true, endereco: false },
  { chave: 'material', rotulo: 'Busca de material', icone: 'package-variant-closed', cliente: false, endereco: false },
  { chave: 'lembrete', rotulo: 'Lembrete', icone: 'bell-outline', cliente: false, endereco: false },
  OUTRO,
];

/** A kind that the app does not know counts as "outro". */
export const tipoDe = (tipo: string | null | undefined) =>
  TIPOS_COMPROMISSO.find(({ chave }) => chave === tipo) ?? OUTRO;

export const CORES_TIPO_COMPROMISSO: Readonly<Record<string, string | undefined>> = {
  visita_tecnica: '#1d4ed8',
  avaliacao_orcamento: '#00B7C2',
  cobranca: '#16a34a',
  material: '#f97316',
  lembrete: '#d97706',
  outro: '#64748b',
};

export const DURACOES_COMPROMISSO = [
  { rotulo: '30 min', valor: 30 },
  { rotulo: '1h', valor: 60 },
  { rotulo: '1h30', valor: 90 },
  { rotulo: '2h', valor: 120 },
  { rotulo: '4h', valor: 240 },
];

/** In minutes before the start. */
export const LEMBRETES_COMPROMISSO = [
  { rotulo: 'Não', valor: 0 },
  { rotulo: '15 min', valor: 15 },
  { rotulo: '30 min', valor: 30 },
  { rotulo: '1 hora', valor: 60 },
  { rotulo: '1 dia', valor: 1440 },
];
