import type { Armazem } from '@service/base/armazem';
import { criarConta } from '@service/base/contas';

/** Far from the numbers that sign-ups get. */
export const EMPRESA_DA_PLATAFORMA = 900;

/** Who runs the platform. He is of a company of his own, not of the demo company. */
export const OPERADOR_DEMO = {
  id: 5,
  nome: 'Otto Lemos',
  email: 'otto@demo.com.br',
  cargo: 'Operador da plataforma',
  papel: 'desenvolvedor',
  acesso_plataforma: 'desenvolvedor',
  is_admin: true,
  proprietario: true,
} as const;

export function semearOperador(armazem: Armazem, senha: string) {
  const { id, email } = OPERADOR_DEMO;
  armazem.gravarAjuste(EMPRESA_DA_PLATAFORMA, 'empresa', { id: EMPRESA_DA_PLATAFORMA, nome: 'Equipe da plataforma' });
  armazem.gravar(EMPRESA_DA_PLATAFORMA, 'usuarios', { ...OPERADOR_DEMO, ativo: true });
  criarConta(armazem, { id, empresa: EMPRESA_DA_PLATAFORMA, email, senha });
}
