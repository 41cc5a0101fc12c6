/** The seals that operators give to the network's members. */
export const SELO_CONFIG = {
  novato: { label: 'Novato', color: '#64748b' },
  colaborador: { label: 'Colaborador', color: '#0891b2' },
  especialista: { label: 'Especialista', color: '#00B7C2' },
  referencia: { label: 'Referência', color: '#f97316' },
  moderador: { label: 'Moderador', color: '#16a34a' },
} as const;

/** No seal, or an unknown one, is a newcomer's. */
export const seloDe = (selo: string | null | undefined) =>
  Object.entries(SELO_CONFIG).find(([chave]) => chave === selo)?.[1] ?? SELO_CONFIG.novato;
