/** What a table says of a stored state. The service may send one that this app does not know: nothing, then. */
export const doStatus = <Linha>(
  tabela: Readonly<Record<string, Linha>>,
  status: string | null | undefined,
): Linha | undefined => tabela[status ?? ''];
