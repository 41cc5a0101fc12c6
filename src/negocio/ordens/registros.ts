import type { LinhaDe } from '@/registros/declaracao';
import type { ordens } from '@/registros/ordens';

// The rows of a service order and of what hangs on it. Children name their order by its local id.

export type Ordem = LinhaDe<typeof ordens.os>;
/** A stretch of travel or of work; it is open while `fim` is empty. */
export type Apontamento = LinhaDe<typeof ordens.os_apontamentos>;
export type Integrante = LinhaDe<typeof ordens.os_tecnicos>;
export type Tarefa = LinhaDe<typeof ordens.os_checklist>;
export type ItemDaOs = LinhaDe<typeof ordens.os_itens>;
export type Pendencia = LinhaDe<typeof ordens.os_pendencias>;
export type Comentario = LinhaDe<typeof ordens.os_notas>;
export type EquipamentoDaOs = LinhaDe<typeof ordens.os_equipamentos>;
export type DadosDoEquipamento = Pick<
  EquipamentoDaOs,
  'tipo' | 'marca' | 'modelo' | 'numero_serie' | 'local_instalacao' | 'obs' | 'garantia_meses'
>;

/** Who is signed in. */
export type Autor = { id: number; nome?: string | null };
