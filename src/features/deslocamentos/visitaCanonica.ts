import { visitaAberta } from '@/registros/status/agenda';
import type { OpcoesDialogo } from '@/ui/folhas/controleDialogo';
import { fmt } from '@/ui/textos/formatos';

/** Which of an order's visits is meant: the only open one, else today's, else the user says. Without one, the order. */
export function resolverVisitaCanonica<V extends { status?: string | null; data?: string | null }>(
  visitas: readonly V[],
  hoje: string,
): { tipo: 'visita'; visita: V } | { tipo: 'os' } | { tipo: 'escolher'; opcoes: V[] } {
  const abertas = visitas.filter(({ status }) => visitaAberta(status));
  if (abertas.length === 0) return { tipo: 'os' };
  const [visita, outra] = abertas.length === 1 ? abertas : abertas.filter(({ data }) => data?.slice(0, 10) === hoje);
  return visita && !outra ? { tipo: 'visita', visita } : { tipo: 'escolher', opcoes: abertas };
}

/** Why a trip does not begin today. Its answers are "reagendar" and "hoje". */
export function avisoOutroDia(dia: string, hoje: string, podeReagendar: boolean, temAgenda: boolean): OpcoesDialogo {
  const passou = dia < hoje;
  const [paraQuemPode, paraQuemNaoPode] = passou
    ? [
        ': reagende para continuar.',
        '. Se ele ainda precisa ser feito, peça ao responsável pela agenda para atualizar a data.',
      ]
    : ['; reagende se precisar adiantar.', '. Se precisar mudar a data, peça ao responsável pela agenda.'];
  const quando = `Este atendimento ${passou ? 'era de' : 'está marcado para'} ${fmt.date(dia)}`;
  return {
    titulo: passou ? 'Atendimento de um dia que já passou' : 'Atendimento marcado para outro dia',
    mensagem: `${quando}. A viagem só começa no dia do atendimento${podeReagendar ? paraQuemPode : paraQuemNaoPode}`,
    acoes: [
      { rotulo: 'Fechar' },
      podeReagendar
        ? { rotulo: temAgenda ? 'Abrir agenda' : 'Abrir atendimento', valor: 'reagendar', estilo: 'principal' }
        : { rotulo: 'Ver atendimentos de hoje', valor: 'hoje', estilo: 'principal' },
    ],
  };
}
