export const RETORNO = 'kolvimart:/oauthredirect';

export const NAO_ENTROU = 'Não foi possível entrar com Google. Tente novamente.';

/** Reads the address at which Google's page ended; without a code and without an error, the person gave up. */
export function lerRetorno(endereco: string, semMotivo = NAO_ENTROU): string | undefined {
  const { protocol, pathname, searchParams } = new URL(endereco);
  if (protocol + pathname !== RETORNO) throw new Error('Retorno de autenticação inválido.');
  const codigo = searchParams.get('code');
  if (codigo) return codigo;
  const erro = searchParams.get('error');
  if (erro === 'cancelled') return undefined;
  throw new Error(searchParams.get('message') || (erro ? NAO_ENTROU : semMotivo));
}
