/*
 * Defines the demo's users and seeds the roles, the team and the technicians. The users carry
 * fixed ids that other records name directly: the team's `responsavel_id` is 1, the first
 * technician's `usuario_id` is 3, and the quotes' sellers are 1 and 2. Changing an id here means
 * changing it there as well.
 */
import { DA_GESTAO, MODULOS } from '@service/base/direitos';
import type { Gravar } from './semeador';

/** One user of each kind that the app treats differently. */
export const EQUIPE_DEMO = [
  {
    id: 1,
    nome: 'Marina Duarte',
    email: 'marina@demo.com.br',
    cargo: 'Sócia-administradora',
    papel: 'administrador',
    is_admin: true,
    proprietario: true,
    comissao_venda_pct: 2,
    permissoes: MODULOS,
  },
  {
    id: 2,
    nome: 'Rafael Nogueira',
    email: 'rafael@demo.com.br',
    cargo: 'Vendedor',
    papel: 'vendedor',
    comissao_venda_pct: 4,
    permissoes: ['orcamentos', 'clientes', 'catalogo'],
    _exceto: ['orcamento_aprovar'],
  },
  {
    id: 3,
    nome: 'Cícero Batista',
    email: 'cicero@demo.com.br',
    cargo: 'Técnico instalador',
    papel: 'tecnico',
    comissao_instalacao_pct: 3,
    permissoes: ['os', 'clientes'],
    escopos: { os: 'assigned' },
  },
  {
    id: 4,
    nome: 'Helena Prado',
    email: 'helena@demo.com.br',
    cargo: 'Gerente de operações',
    papel: 'gerente',
    permissoes: [...MODULOS, ...DA_GESTAO],
  },
] as const;

/** The people who go to the clients: one with a sign-in, two without. */
export function semearEquipe(gravar: Gravar) {
  gravar('cargos', {
    nome: 'Técnico instalador',
    chave: 'tecnico',
    permissoes: ['os'],
    de_campo: 1,
    ativo: 1,
    ordem: 1,
  });
  gravar('cargos', { nome: 'Vendedor', chave: 'vendedor', permissoes: ['orcamentos'], ativo: 1, ordem: 2 });
  // Stored before the technicians, since each of them needs its id.
  const equipe = gravar('equipes', { nome: 'Instalações', cor: '#0891b2', responsavel_id: 1 }).id;
  const pessoas = [
    { nome: 'Cícero Batista', telefone: '(31) 98812-4407', usuario_id: 3, usuario_nome: 'Cícero Batista' },
    { nome: 'Tainá Ribeiro', telefone: '(31) 99140-2236', usuario_id: null, usuario_nome: null },
    { nome: 'Valdir Moreira', telefone: '(31) 98455-0918', usuario_id: null, usuario_nome: null },
  ];
  // Each person is stored twice, as a technician and as a team member that points to him by
  // `tecnico_id`. The order of the list counts: `semearPassado` gives every second job to the
  // first person, the only one with a `usuario_id`.
  return pessoas.map((pessoa) => {
    const tecnico = gravar('tecnicos', { ...pessoa, ativo: 1, equipe_id: equipe });
    const { nome, telefone, usuario_id } = pessoa;
    gravar('equipe_membros', { nome, telefone, usuario_id, cargo: 'Técnico', status: 'ativo', tecnico_id: tecnico.id });
    return { id: tecnico.id, nome, usuario_id };
  });
}

/**
 * Just the id, name and user id, not the whole stored record.
 */
export type Tecnico = ReturnType<typeof semearEquipe>[number];
