import { dia } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';

const CORES = ['#0891b2', '#be185d', '#16a34a'];

/** Each member in a colour of his own, and some days off. */
export function demo({ armazem, gravar }: Demo) {
  const membros = armazem.listar(EMPRESA_DEMO, 'equipe_membros');
  for (const [i, membro] of membros.entries()) gravar('equipe_membros', { ...membro, cor_agenda: CORES[i] });
  gravar('equipe_disponibilidade', { membro_id: membros.at(-1)?.id, data: dia(9), tipo: 'folga' });
  gravar('agenda_dias_nao_uteis', {
    data: dia(40),
    descricao: 'Treinamento da equipe',
    tipo: 'recesso',
    tecnico_id: null,
  });
}
