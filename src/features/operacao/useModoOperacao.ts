/*
 * Works out how the company's team operates and which technician record belongs to the signed-in
 * user. One query reads the stored mode, the user's technician and the number of active
 * technicians. The hook reloads it when the user changes and adds the right to alter the mode,
 * which comes from the access hook and not from the database.
 */
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { useModuloAccess } from '@/core/session/useModuloAccess';
import { useCarga } from '@/ui/tela/useCarga';

const MODOS = ['sozinho', 'junta', 'independente'] as const;
type Modo = (typeof MODOS)[number];

async function lerModo(usuarioId: number) {
  const lido = await (await getDb()).getFirstAsync<{ modo: string | null; tecnico: number | null; ativos: number }>(
    `SELECT (SELECT modo_equipe FROM agenda_config WHERE id = 1) AS modo,
            (SELECT id FROM tecnicos WHERE usuario_id = ? AND COALESCE(_deleted, 0) = 0) AS tecnico,
            (SELECT count(*) FROM tecnicos WHERE ativo = 1 AND COALESCE(_deleted, 0) = 0) AS ativos`,
    [usuarioId],
  );
  // A missing row, a null or a text outside MODOS all end up as undefined here, so an unknown
  // stored value never reaches the screens.
  const escolhido = MODOS.find((modo) => modo === lido?.modo);
  // Without a valid stored mode the head count decides: 2 active technicians give 'independente',
  // 1 or 0 give 'sozinho'.
  const modo: Modo = escolhido ?? ((lido?.ativos ?? 0) > 1 ? 'independente' : 'sozinho');
  return { modo, tecnicoLocal: lido?.tecnico ?? null };
}

/** How the company's team works, and this user's place in it. */
export function useModoOperacao() {
  const usuarioId = useAppStore((estado) => estado.user?.id ?? 0);
  const { ehProprietario, veDeslocamentoDaEquipe } = useModuloAccess();
  const carga = useCarga(() => lerModo(usuarioId), { assunto: [usuarioId] });
  // While loading, and likewise after a failed read, modo is undefined, so a false sozinho does
  // not prove that there is a team.
  const { modo, tecnicoLocal } = carga.estado === 'pronto' ? carga.dados : { modo: undefined, tecnicoLocal: null };
  return {
    modo,
    tecnicoLocal,
    loading: carga.estado === 'carregando',
    sozinho: modo === 'sozinho',
    podeAlterar: ehProprietario || veDeslocamentoDaEquipe,
  };
}
