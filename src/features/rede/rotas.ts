import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ComunidadePublica: undefined;
    FeedList: { tagInicial?: string } | undefined;
    FeedCreate: undefined;
    FeedPostDetail: { postId: number };
    PerfilUsuario: { userId: number };
    EmpresaPerfil: { slug?: string } | undefined;
    EmpresaPerfilEditar: undefined;
    PerfilEditar: undefined;
    SeguidoresLista: { userId: number; nome?: string; modo: string };
    RedeBusca: undefined;
    Descobrir: undefined;
    Bloqueados: undefined;
    ChatList: undefined;
    ChatConversa: { conversaId: number; outroNome: string; outroFoto?: string | null };
    StoryViewer: { grupos: readonly object[]; indexInicial: number };
    ImageEditor: { uri: string; modo?: 'story' | 'editar'; onSalvar?: (uri: string) => void };
  }
}

export const rede: Funcionalidade = {};
