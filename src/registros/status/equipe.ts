/** The states of a member of the team, in the order in which the team's list shows them; `grupo` heads each part. */
export const SITUACOES_DO_MEMBRO = [
  { valor: 'ativo', rotulo: 'Ativo', grupo: 'ATIVOS', cor: '#16a34a' },
  { valor: 'ferias', rotulo: 'Férias', grupo: 'FÉRIAS', cor: '#b45309' },
  { valor: 'inativo', rotulo: 'Inativo', grupo: 'INATIVOS', cor: '#64748b' },
];
