import { TABELAS } from '@service/sync/tabelas';
import type { Armazem, Registro } from './armazem';
import type { Conta } from './contas';
import { ErroDoServico } from './http';

type Usuario = Pick<Conta, 'usuario'>;

const textos = (valor: unknown): string[] => (Array.isArray(valor) ? valor.map(String) : []);

/** The modules that the form for users offers, each with what its work needs besides. */
const COM_O_MODULO: Readonly<Record<string, readonly string[]>> = {
  orcamentos: ['agenda', 'pipeline', 'orcamento_aprovar', 'valores_ver'],
  os: ['agenda', 'os_finalizar'],
  contratos: ['valores_ver'],
  clientes: [],
  catalogo: ['valores_ver'],
  recibos: ['valores_ver'],
  compras: ['valores_ver'],
  rede: [],
  relatorios: ['financeiro', 'valores_ver'],
};
export const MODULOS = Object.keys(COM_O_MODULO);
/** The menu offers these to everybody, and no form could grant them. Of the commissions, each sees his own. */
const DE_TODOS = ['projetos', 'garantias', 'comissoes'];
export const DA_GESTAO = ['os_gerenciar', 'pagamento_receber', 'equipe_gerenciar'];

export const ehProprietario = ({ usuario }: Usuario) => usuario.proprietario === true;
export function permissoesDe({ usuario }: Usuario) {
  const dadas = textos(usuario.permissoes);
  const marcados = usuario.is_admin ? [] : MODULOS.filter((modulo) => dadas.includes(modulo));
  // The form promises everything to whoever has none of its modules ticked.
  const modulos = marcados.length > 0 ? marcados : MODULOS;
  const comEles = modulos.flatMap((modulo) => COM_O_MODULO[modulo] ?? []);
  const todas = new Set([...dadas, ...modulos, ...comEles, ...DE_TODOS, ...(usuario.is_admin ? DA_GESTAO : [])]);
  // What he was denied of all this, until somebody edits his modules.
  for (const negada of textos(usuario._exceto)) todas.delete(negada);
  return [...todas];
}

/** Whether the user may use a module or has another named permission. */
export const pode = (conta: Usuario, permissao: string) =>
  ehProprietario(conta) || permissoesDe(conta).includes(permissao);

export const ehAdministrador = (conta: Conta) => ehProprietario(conta) || Boolean(conta.usuario.is_admin);

/** Refuses a request of somebody who may not make it. */
export function exigir(permitido: boolean) {
  if (!permitido) throw new ErroDoServico(403, 'Você não tem permissão para esta ação.');
}

/** Refuses whoever does not run the platform. */
export const exigirOperador = ({ usuario }: Conta) => exigir(usuario.acesso_plataforma === 'desenvolvedor');

/** A record that the user asks for by its id. */
export function lerDoUsuario(armazem: Armazem, conta: Conta, tabela: string, id: unknown): Registro {
  const registro = armazem.ler(conta.empresa, tabela, Number(id));
  if (!registro || !criarAlcance(armazem, conta).ve(tabela, registro))
    throw new ErroDoServico(404, 'Este registro não existe ou não está ao seu alcance.');
  return registro;
}

export type Escopo = 'all' | 'team' | 'own' | 'assigned';
const ESCOPOS: readonly unknown[] = ['team', 'own', 'assigned'] satisfies Escopo[];

/** Whose records of a module the user sees. */
export function escopoDe(conta: Conta, modulo: string): Escopo {
  const escopos = conta.usuario.escopos as Record<string, unknown> | null | undefined;
  const escopo = escopos?.[modulo];
  return !ehProprietario(conta) && ESCOPOS.includes(escopo) ? (escopo as Escopo) : 'all';
}

/** The technician's record of a user, when the user works as one. */
export const tecnicoDe = (armazem: Armazem, { empresa, id }: Conta) =>
  armazem.listar(empresa, 'tecnicos').find((tecnico) => tecnico.usuario_id === id);

/** The kind of record whose rights hold for a part of it. */
function inteiro(tabela: string): string {
  const pai = TABELAS[tabela]?.pai;
  return pai ? inteiro(pai.tabela) : tabela;
}

/** Tells which records a user may see and change, by module and scope. */
export function criarAlcance(armazem: Armazem, conta: Conta) {
  const { empresa } = conta;
  const usa = (tabela: string) => {
    const modulo = TABELAS[inteiro(tabela)]?.modulo;
    return !modulo || pode(conta, modulo);
  };
  const escopo = (tabela: string): Escopo => {
    const { modulo, responsaveis } = TABELAS[inteiro(tabela)] ?? {};
    return modulo && responsaveis ? escopoDe(conta, modulo) : 'all';
  };

  /** The people whose work the user sees in a scope, and the service orders of their teams. */
  const pessoas = (qual: Escopo) => {
    const eu = tecnicoDe(armazem, conta);
    const equipe = qual === 'team' ? eu?.equipe_id : undefined;
    const tecnicos = armazem
      .listar(empresa, 'tecnicos')
      .filter((tecnico) => tecnico.id === eu?.id || (equipe && tecnico.equipe_id === equipe));
    const usuarios = new Set<unknown>([conta.id, ...tecnicos.map((tecnico) => tecnico.usuario_id)]);
    const equipes = armazem.listar(empresa, 'os_tecnicos').filter((membro) => usuarios.has(membro.usuario_id));
    return {
      usuarios,
      tecnicos: new Set<unknown>(tecnicos.map(({ id }) => id)),
      os: new Set<unknown>(equipes.map((membro) => membro.os_id)),
    };
  };
  const conhecidas = new Map<Escopo, ReturnType<typeof pessoas>>();

  const ve = (tabela: string, registro: Registro): boolean => {
    if (!usa(tabela)) return false;
    const { pai, responsaveis, pessoal } = TABELAS[tabela] ?? {};
    if (pessoal && registro[pessoal] !== conta.id && !ehAdministrador(conta)) return false;
    const qual = escopo(tabela);
    if (qual === 'all') return true;
    if (pai) {
      const todo = armazem.ler(empresa, pai.tabela, Number(registro[pai.coluna]));
      return todo !== undefined && ve(pai.tabela, todo);
    }
    const meus = conhecidas.get(qual) ?? pessoas(qual);
    conhecidas.set(qual, meus);
    return (
      meus.usuarios.has(registro._criador) ||
      (responsaveis?.usuarios ?? []).some((coluna) => meus.usuarios.has(registro[coluna])) ||
      (responsaveis?.tecnicos ?? []).some((coluna) => meus.tecnicos.has(registro[coluna])) ||
      (tabela === 'os' && meus.os.has(registro.id))
    );
  };

  return { usa, ve };
}
