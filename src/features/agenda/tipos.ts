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

/** How long work or an appointment usually takes, in minutes. */
export const DURACOES_COMPROMISSO = [
  { key: 30, label: '30 min' },
  { key: 60, label: '1h' },
  { key: 90, label: '1h30' },
  { key: 120, label: '2h' },
  { key: 240, label: '4h' },
];

/** In minutes before the start. */
export const LEMBRETES_COMPROMISSO = [
  { key: 0, label: 'Não' },
  { key: 15, label: '15 min' },
  { key: 30, label: '30 min' },
  { key: 60, label: '1 hora' },
  { key: 1440, label: '1 dia' },
];
