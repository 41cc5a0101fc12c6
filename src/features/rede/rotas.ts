/*
 * Joins the network feature's screens to the app's navigation, at both the type level and run
 * time. The module augmentation gives the parameters of every route, so navigating calls and
 * screen props are checked against it, while the exported object maps the same route names to
 * components, grouped by the stack that shows them. The two halves are linked by name alone, so a
 * route that is added, renamed or removed has to change in both.
 */
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { DescobrirScreen } from './busca/DescobrirScreen';
import { RedeBuscaScreen } from './busca/RedeBuscaScreen';
import { FeedPostDetailScreen } from './comentarios/FeedPostDetailScreen';
import { ChatConversaScreen } from './conversas/ChatConversaScreen';
import { ChatListScreen } from './conversas/ChatListScreen';
import { ImageEditorScreen } from './editorDeFoto/ImageEditorScreen';
import { EmpresaPerfilEditarScreen } from './empresa/EmpresaPerfilEditarScreen';
import { EmpresaPerfilScreen } from './empresa/EmpresaPerfilScreen';
import { FeedScreen } from './feed/FeedScreen';
import type { GrupoDeStories } from './historias/tipos';
import { StoryViewerScreen } from './historias/visor/StoryViewerScreen';
import { BloqueadosScreen } from './listas/BloqueadosScreen';
import type { ModoDaLista } from './listas/listas';
import { SeguidoresListaScreen } from './listas/SeguidoresListaScreen';
import { PerfilEditarScreen } from './perfil/PerfilEditarScreen';
import { PerfilUsuarioScreen } from './perfil/PerfilUsuarioScreen';
import { ComunidadePublicaScreen } from './publica/ComunidadePublicaScreen';
import { FeedCreateScreen } from './publicar/FeedCreateScreen';

/**
 * Interface merging adds these routes to the Parametros declared by the navigation module, so the
 * names share one space with other features. A type of undefined means the route takes no
 * parameters, and a union with undefined means they may be left out.
 */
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
    /**
     * All three parameters are required, so the caller has to know the name as well as the id
     * before it navigates.
     */
    SeguidoresLista: { userId: number; nome: string; modo: ModoDaLista };
    RedeBusca: undefined;
    Descobrir: undefined;
    Bloqueados: undefined;
    ChatList: undefined;
    ChatConversa: { conversaId: number; outroNome: string; outroFoto?: string | null };
    StoryViewer: { grupos: readonly GrupoDeStories[]; indexInicial: number };
    ImageEditor: { uri: string; modo?: 'story' | 'editar'; onSalvar?: (uri: string) => void };
  }
}

/**
 * Only ComunidadePublica belongs to AuthStack; the rest sit in FeedStack. A plain entry is a
 * function that returns the component, and an entry that needs its own presentation is an object
 * with tela and opcoes. The transparent modal leaves the previous screen drawn beneath the
 * stories.
 */
export const rede: Funcionalidade = {
  telas: {
    AuthStack: { ComunidadePublica: () => ComunidadePublicaScreen },
    FeedStack: {
      FeedList: () => FeedScreen,
      FeedCreate: () => FeedCreateScreen,
      FeedPostDetail: () => FeedPostDetailScreen,
      PerfilUsuario: () => PerfilUsuarioScreen,
      PerfilEditar: () => PerfilEditarScreen,
      EmpresaPerfil: () => EmpresaPerfilScreen,
      EmpresaPerfilEditar: () => EmpresaPerfilEditarScreen,
      RedeBusca: () => RedeBuscaScreen,
      Descobrir: () => DescobrirScreen,
      SeguidoresLista: () => SeguidoresListaScreen,
      Bloqueados: () => BloqueadosScreen,
      ChatList: () => ChatListScreen,
      ChatConversa: () => ChatConversaScreen,
      StoryViewer: { tela: () => StoryViewerScreen, opcoes: { presentation: 'transparentModal', animation: 'fade' } },
      ImageEditor: { tela: () => ImageEditorScreen, opcoes: { presentation: 'modal', animation: 'slide_from_bottom' } },
    },
  },
};
