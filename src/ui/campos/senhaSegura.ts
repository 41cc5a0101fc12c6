/** Forms take a weaker new password, but a service may refuse it. */
export const senhaSegura = (senha: string) => senha.length >= 8 && /[a-zà-ÿ]/i.test(senha) && /\d/.test(senha);
