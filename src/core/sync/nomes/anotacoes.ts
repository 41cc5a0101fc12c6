// Settings that tell of a record, and outlast its row.

export const DESCARTADO = 'descartado:';
export const SEM_NOME = 'sem_nome:';

/** With a visit's local id: it was moved here, and with it the order (the value), which the service may not do. */
export const VISITA_MOVIDA = 'visita_movida:';

/** The setting that tells of a record made here whose creation was given up. It outlasts the row. */
export const chaveDeDescartado = (tabela: string, id: number) => `${DESCARTADO}${tabela}:${id}`;

export const prefixoDeSemNome = (tabela: string) => `${SEM_NOME}${tabela}:`;

/** The setting that tells of a record made here that the service has, but has not named. It outlasts the row. */
export const chaveDeSemNome = (tabela: string, id: number) => `${prefixoDeSemNome(tabela)}${id}`;
