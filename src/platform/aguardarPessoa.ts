type Ouvinte = (resposta: Promise<unknown>) => void;

const ouvintes = new Set<Ouvinte>();

/** Tells whenever the app begins to wait for its user. Gives the function that stops listening. */
export function aoAguardarPessoa(ouvinte: Ouvinte) {
  ouvintes.add(ouvinte);
  return () => void ouvintes.delete(ouvinte);
}

/** Marks an answer that the user has yet to give, to a question or a picker: until then, the app is not at work. */
export function aguardarPessoa<T>(resposta: Promise<T>) {
  for (const ouvinte of ouvintes) ouvinte(resposta);
  return resposta;
}
