/** The states of a member of the team, in the order in which the team's list shows them; `grupo` heads each part. */
export const SITUACOES_DO_MEMBRO = [
  { key: 'ativo', label: 'Ativo', grupo: 'ATIVOS', cor: '#16a34a' },
  { key: 'ferias', label: 'Férias', grupo: 'FÉRIAS', cor: '#b45309' },
  { key: 'inativo', label: 'Inativo', grupo: 'INATIVOS', cor: '#64748b' },
];
