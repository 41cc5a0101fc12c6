import type { ItemDaOs } from './registros';

export const ehMaterial = ({ tipo }: Pick<ItemDaOs, 'tipo'>) => tipo === 'material' || tipo === 'produto';

/** How much of a material an order took: what somebody typed, or all of it once it is ticked. */
export const quantidadeUsada = (item: Pick<ItemDaOs, 'tipo' | 'quantidade' | 'quantidade_utilizada' | 'executado'>) =>
  item.quantidade_utilizada ?? (item.executado && ehMaterial(item) ? item.quantidade : null);

/** The same for the materials `i` of a query. */
export const SQL_QUANTIDADE_USADA = 'coalesce(i.quantidade_utilizada, iif(i.executado, i.quantidade, NULL))';
