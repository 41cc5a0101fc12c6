const nada = async () => {};

/** What the end of a session asks of the features. Each fills its own when the app starts. */
export const ganchosDaSessao = {
  pararRastreioDaSessao: nada as () => Promise<void>,
  /** Called while the session's token is still valid. */
  unregisterPushToken: nada as () => Promise<void>,
};

export const ganchosDaSessaoEmFalta = () =>
  Object.entries(ganchosDaSessao).flatMap(([nome, gancho]) => (gancho === nada ? [nome] : []));

export function preencherGanchosDaSessao(novos: Partial<typeof ganchosDaSessao>): void {
  Object.assign(ganchosDaSessao, novos);
}
