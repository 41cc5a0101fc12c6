import { api } from '@/core/session/api';
import type { Cor } from '@/ui/tema/cores';
import { ler, lerPagina } from '../consultas';
import { COR } from '../cores';
import { daTabela, type Momento } from '../formatos';
import type { LoteDeSync } from '../monitor/monitor';

type Opcional =
  'empresa_nome' | 'papel' | 'device_platform' | 'device_model' | 'app_version' | 'last_login_ip' | 'selo';

export type UsuarioDev = Partial<Record<Opcional, string | null>> & {
  id_usuario: number;
  nome: string;
  email: string;
  is_admin: boolean;
  status: string;
  last_seen_at: Momento;
  ultimo_login: Momento;
};

export type FichaDeSuporte = {
  usuario: UsuarioDev & { cargo?: string | null; empresa_status?: string | null };
  sync: {
    resumo: Record<'total_batches' | 'total_items' | 'total_erros' | 'taxa_erro_pct', number> & {
      ultimo_sync: Momento;
    };
    historico: LoteDeSync[];
  };
  auditoria: { id: number; acao: string; descricao: string; entidade?: string | null; created_at: string }[];
};

const FILTROS = { todos: {}, online: { online: '1' }, android: { plataforma: 'android' }, ios: { plataforma: 'ios' } };
export type FiltroDeUsuarios = keyof typeof FILTROS;

export const buscarUsuarios = (busca: string, filtro: FiltroDeUsuarios = 'todos', pagina = 1) =>
  lerPagina<UsuarioDev>('/dev/usuarios', pagina, { busca, ...FILTROS[filtro] });
export const buscarFicha = (id: number) => ler<FichaDeSuporte>(`/dev/suporte/usuario/${id}`);
export const promoverSelo = (id: number, selo: string) => api.post(`/perfil-social/${id}/selo`, { selo });
export const forcarLogout = (id: number) => api.post(`/dev/usuarios/${id}/force-logout`);

export const chaveDoUsuario = (usuario: UsuarioDev) => usuario.id_usuario;

export function papelCor({ papel, is_admin }: UsuarioDev): { label: string; tom: Cor } {
  if (papel === 'desenvolvedor') return { label: 'Dev', tom: COR.roxo };
  return papel === 'administrador' || is_admin
    ? { label: 'Admin', tom: COR.azul }
    : { label: 'Colaborador', tom: 'neutro' };
}

export const statusCor = (status: string): Cor =>
  daTabela({ ativo: 'sucesso', inativo: 'perigo', bloqueado: 'perigo' }, status) ?? 'aviso';

export const emojiDaPlataforma = ({ device_platform }: UsuarioDev) =>
  daTabela({ android: '🤖', ios: '🍎' }, device_platform?.toLowerCase());
