// What the tables of states share.

/** The ground and the text of a state's badge, where the app is light and where it is dark. */
export type Selo = Readonly<Record<'claro' | 'escuro', { bg: string; text: string }>>;

/** What a table says of a stored state. The service may send one that this app does not know: nothing, then. */
export const doStatus = <Linha>(
  tabela: Readonly<Record<string, Linha>>,
  status: string | null | undefined,
): Linha | undefined => tabela[status ?? ''];

/** Constant texts as the list of an SQL `IN`. */
export const emSql = (textos: readonly string[]) => `('${textos.join("', '")}')`;
