/** In the order of the picker and of a post's summary. */
export const REACAO_CONFIG = {
  curtir: { icone: 'thumb-up-outline', label: 'Curtir', color: '#2563EB' },
  dica: { icone: 'lightbulb-on-outline', label: 'Dica útil', color: '#D97706' },
  fogo: { icone: 'fire', label: 'Incrível', color: '#DC2626' },
  obrigado: { icone: 'hand-heart-outline', label: 'Obrigado', color: '#16A34A' },
} as const;

export type Reacao = keyof typeof REACAO_CONFIG;
export const REACOES = Object.keys(REACAO_CONFIG) as Reacao[];

/** What the form offers. "youtube" is stored as "video". */
export const TIPOS_POST = [
  { id: 'texto', label: 'Texto', icon: 'pencil-outline' },
  { id: 'dica', label: 'Dica técnica', icon: 'lightbulb-on-outline' },
  { id: 'foto', label: 'Foto / Vídeo', icon: 'camera-outline' },
  { id: 'youtube', label: 'Vídeo do YouTube', icon: 'play-circle-outline' },
  { id: 'poll', label: 'Enquete', icon: 'poll' },
] as const;

export const TAG_SUGESTOES = [
  '#CFTV',
  '#Elétrica',
  '#Hidráulica',
  '#HVAC',
  '#Refrigeração',
  '#Segurança',
  '#Automação',
  '#Alarme',
  '#Redes',
  '#Energia Solar',
];

/** Over a picture, so that white signs on it can be read. */
export const VEU_DE_FOTO = 'rgba(0,0,0,.5)';

/** For what fails without a word: the control stays as it was, and can be tapped again. */
export const EM_SILENCIO = { aoFalhar: () => undefined };
