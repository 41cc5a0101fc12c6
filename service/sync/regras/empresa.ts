import { criarConta } from '../../contas';
import { pode } from '../../direitos';
import type { Dados, Envio } from '../envio';
import { Recusa } from '../recusa';
import type { Regra } from '../regra';

/** Settings of the whole company, which only its managers change. */
const ajuste = (nome: string): Regra => ({
  aplicar({ armazem, empresa, conta }, { id: _id, server_id: _servidor, ...dados }) {
    if (!pode(conta, 'equipe_gerenciar')) throw new Recusa('Somente a gestão pode alterar estas configurações.');
    armazem.gravarAjuste(empresa, nome, { ...armazem.lerAjuste<Dados>(empresa, nome), ...dados });
    return {};
  },
});

export const agenda_config = ajuste('agenda_config');
export const rota_config = ajuste('rota_config');

function conferirAdministrador({ conta: { usuario } }: Envio) {
  if (!usuario.proprietario && !usuario.is_admin)
    throw new Recusa('Somente administradores alteram os acessos da equipe.');
}

export const usuarios: Regra = {
  completar(envio) {
    conferirAdministrador(envio);
    return {};
  },
  /** A new colleague signs in with the password that travelled once, with the request. */
  depois({ armazem, empresa }, { id, email }, { dados, antes }) {
    if (antes) return undefined;
    const emUso = armazem.db.prepare('SELECT 1 FROM contas WHERE email = ?').get(email);
    if (emUso) throw new Recusa('Este e-mail já tem um acesso.');
    if (typeof dados.senha !== 'string' || dados.senha.length < 6)
      throw new Recusa('A senha inicial precisa ter pelo menos 6 caracteres.');
    criarConta(armazem, { id, empresa, email: String(email), senha: dados.senha });
    return undefined;
  },
  excluir: conferirAdministrador,
};
