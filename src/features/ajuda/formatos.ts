// Articles and banners, as the operators write them and everybody reads them.

export type Destino = { destino_tipo: string; destino_valor: string | null };

export type Bloco =
  | { tipo: 'titulo'; texto: string; nivel?: number }
  | { tipo: 'paragrafo'; texto: string }
  | { tipo: 'imagem'; path: string; url: string; legenda?: string }
  | { tipo: 'video'; youtube: string }
  | Botao
  | { tipo: 'aviso'; texto: string; tom?: string }
  | { tipo: 'secao'; titulo: string; aberta?: boolean; blocos?: Bloco[] };

export type Botao = Destino & { tipo: 'botao'; texto: string };

export type ArtigoDaLista = {
  id: number;
  slug: string;
  titulo: string;
  resumo?: string | null;
  colecao: string;
  colecao_titulo?: string;
  minutos_leitura: number;
  passos: number;
  topicos: number;
};

export type Artigo = ArtigoDaLista & { blocos?: Bloco[]; atualizado_em?: string | null };

export type Colecao = { chave: string; titulo: string; descricao: string; icone: string; total: number };

/** The id in a video's link, or the id itself. Nothing else may enter the player's address. */
export const idDoVideo = (colado: string | null | undefined) =>
  /(?:^|[?&]v=|youtu\.be\/|\/(?:embed|shorts|live)\/)([\w-]{11})(?:$|[?&#/])/.exec(colado?.trim() ?? '')?.[1] ?? null;
