import { Keyboard } from 'react-native';
import { faltaNascimento } from '../formulario';
import type { FormDoCliente } from './campos';

/** Whether the client may be saved; if not, the form shows its first faulty field. */
export function conferirCliente({ dados, conferir }: FormDoCliente, avisarSemNome: () => void): boolean {
  const semNome = !dados.nome.trim();
  if (semNome) avisarSemNome();
  // The date's field words its own complaint, once it is left.
  else if (faltaNascimento(dados)) Keyboard.dismiss();
  return conferir({ nome: semNome && 'Preencha este campo.', nascimento: faltaNascimento(dados) && 'Data incompleta' });
}
