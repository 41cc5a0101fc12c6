import type { Armazem, Registro } from '@service/base/armazem';
import { contaPorEmail, criarConta, queixasDaSenha, registrarProfissional } from '@service/base/contas';
import { ehProprietario, pode } from '@service/base/direitos';
import type { Dados, Envio } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Regra } from '@service/sync/regra';
import { AGENDA_CONFIG_PADRAO, CHAVES_DA_OPERACAO } from '@/negocio/agenda/configuracao';

const somenteGestao = ({ conta }: Envio) => {
  if (!pode(conta, 'equipe_gerenciar')) throw new Recusa('Somente a gestão pode alterar estas configurações.');
};

/** Phones take a switch that is missing for off, so the record is whole. Until it is chosen, they infer the team mode. */
const AGENDA: Dados = { ...AGENDA_CONFIG_PADRAO, modo_equipe: null };

export const agenda_config: Regra = {
  aplicar(envio, { id: _id, ...dados }) {
    const { armazem, empresa } = envio;
    if (CHAVES_DA_OPERACAO.some((chave) => chave in dados)) somenteGestao(envio);
    armazem.gravarAjuste(empresa, 'agenda_config', {
      ...AGENDA,
      ...armazem.lerAjuste<Dados>(empresa, 'agenda_config'),
      ...dados,
    });
    return {};
  },
};

/** How the company drives until somebody says otherwise; `padrao` tells what nobody has set yet. */
export const ROTA: Dados = {
  km_por_litro: 10,
  preco_combustivel: 6,
  custo_hora_padrao: null,
  rigor_janela: 'flexivel',
  origem_tipo: 'empresa',
  padrao: { km_por_litro: true, preco_combustivel: true },
};

export const rota_config: Regra = {
  aplicar(envio, { id: _id, ...dados }) {
    somenteGestao(envio);
    const { armazem, empresa } = envio;
    const antes = { ...ROTA, ...armazem.lerAjuste<Dados>(empresa, 'rota_config') };
    const escolhidos = Object.fromEntries(Object.keys(dados).map((campo) => [campo, false]));
    const padrao = { ...(antes.padrao as Dados), ...escolhidos };
    armazem.gravarAjuste(empresa, 'rota_config', { ...antes, ...dados, padrao });
    return {};
  },
};

function conferirAdministrador({ conta: { usuario } }: Envio) {
  if (!usuario.proprietario && !usuario.is_admin && usuario.papel !== 'gerente')
    throw new Recusa('Somente administradores e gerentes alteram os acessos da equipe.');
}

/** Whoever holds the owner's sign-in holds the company. */
function conferirProprietario({ conta }: Envio, usuario: Registro | undefined) {
  if (usuario?.proprietario && !ehProprietario(conta))
    throw new Recusa('Somente o proprietário altera o próprio acesso.');
}

/** A technician has his user's name, and whoever may not sign in any more is sent to no client either. */
function acertarProfissional(armazem: Armazem, empresa: number, { id, nome, ativo }: Registro) {
  for (const tecnico of armazem.listar(empresa, 'tecnicos'))
    if (tecnico.usuario_id === id)
      armazem.gravar(empresa, 'tecnicos', { ...tecnico, nome, usuario_nome: nome, ativo: ativo ? 1 : 0 });
}

export const usuarios: Regra = {
  completar(envio, novo, { dados, antes }) {
    conferirAdministrador(envio);
    conferirProprietario(envio, antes);
    if (antes?.proprietario && !novo.ativo) throw new Recusa('O acesso do proprietário não pode ser desativado.');
    return {
      ativo: novo.ativo ?? true,
      ...('comissao_venda_pct' in dados && { comissao_perc: dados.comissao_venda_pct ?? 0 }),
      ...('permissoes' in dados && { _exceto: [] }),
    };
  },
  /** A new colleague signs in with the password that travelled once, with the request. */
  depois({ armazem, empresa }, usuario, { dados, antes }) {
    const { id } = usuario;
    if (pode({ usuario }, 'os') && !(antes && pode({ usuario: antes }, 'os')))
      registrarProfissional(armazem, empresa, usuario);
    if (antes && (antes.nome !== usuario.nome || Boolean(antes.ativo) !== Boolean(usuario.ativo)))
      acertarProfissional(armazem, empresa, usuario);
    const email = String(usuario.email ?? '').trim();
    if (email === antes?.email) return undefined;
    if (!email.includes('@')) throw new Recusa('Informe um e-mail válido.');
    if ((contaPorEmail(armazem, email)?.id ?? id) !== id) throw new Recusa('Este e-mail já tem um acesso.');
    if (antes) armazem.db.prepare('UPDATE contas SET email = ? WHERE id = ?').run(email, id);
    else {
      const senha = typeof dados.senha === 'string' ? dados.senha : '';
      const [queixa] = queixasDaSenha(senha);
      if (queixa) throw new Recusa(`${queixa} Descarte e crie o usuário de novo.`);
      criarConta(armazem, { id, empresa, email, senha });
    }
    return undefined;
  },
  excluir(envio, usuario) {
    conferirAdministrador(envio);
    conferirProprietario(envio, usuario);
    acertarProfissional(envio.armazem, envio.empresa, { ...usuario, ativo: 0 });
    envio.armazem.db.prepare('DELETE FROM contas WHERE id = ?').run(usuario.id);
  },
};
