import { usuarioDaResposta } from '@/core/session/usuario';

/** Somebody who is signed in, of the first company. */
export const quemEntrou = (id: number, nome: string) =>
  usuarioDaResposta({ usuario: { id, nome, email: '' }, empresa: { id: 1, nome: 'Exemplo' } });
