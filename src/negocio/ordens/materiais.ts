import type { ItemDaOs } from './registros';

export const ehMaterial = ({ tipo }: Pick<ItemDaOs, 'tipo'>) => tipo === 'material' || tipo === 'produto';
