export type Story = {
  id: number;
  url: string;
  /** "video", or anything else for a photo. */
  tipo: string;
  criado_em: string;
  meu?: boolean;
  visualizacoes?: number;
  legenda?: string | null;
};

/** One person's stories. */
export type GrupoDeStories = {
  user_id: number;
  user_nome: string;
  foto_url?: string | null;
  todos_vistos: boolean;
  stories: Story[];
};
