import { COLUNAS } from '@/core/db/esquema';

/** Columns that mean something only on one phone, or that only the service writes: in any table, or in one. */
const SO_DE_UM_LADO: ReadonlySet<string> = new Set([
  'id',
  'server_id',
  'empresa_id',
  '_dirty',
  '_deleted',
  'sync_chave',
  'notif_id',
  'notif_local_id',
  'origem_os_local_id',
  'projeto_2d_local_pendente',
  'recibos.assinado_em',
  'acesso_plataforma',
]);

/** Whether phones and service share this column of a table. */
export const compartilhada = (tabela: string, coluna: string) =>
  COLUNAS.get(tabela)?.has(coluna) === true && !SO_DE_UM_LADO.has(coluna) && !SO_DE_UM_LADO.has(`${tabela}.${coluna}`);

/** Whether the phones' table has the column. */
export const existe = (tabela: string, coluna: string) => COLUNAS.get(tabela)?.has(coluna) === true;
