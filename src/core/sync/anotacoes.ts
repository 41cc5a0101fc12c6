// Settings that tell of a record, and outlast its row.

/** The setting that tells of a record made here whose creation was given up. It outlasts the row. */
export const chaveDeDescartado = (tabela: string, id: number) => `descartado:${tabela}:${id}`;

export const prefixoDeSemNome = (tabela: string) => `sem_nome:${tabela}:`;

/** The setting that tells of a record made here that the service has, but has not named. It outlasts the row. */
export const chaveDeSemNome = (tabela: string, id: number) => `${prefixoDeSemNome(tabela)}${id}`;
