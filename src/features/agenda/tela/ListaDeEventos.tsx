import type { ReactElement } from 'react';
import { SectionList } from 'react-native';
import { somarDias } from '@/core/datas';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista, LISTA_LONGA } from '@/ui/tela/Pagina';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { Texto } from '@/ui/widgets/Texto';
import { dayHeaderLabel } from '../calendario';
import { agruparPorDia, chaveDoEvento } from '../eventos';
import { type AcoesDoEvento, EventCard } from './EventCard';
import type { Agenda } from './useAgenda';

const LISTAS = {
  agenda: {
    ...({ de: 0, ate: 60, modo: 'ativos', ordem: 'asc' } as const),
    vazia: (
      <EmptyState
        icon="calendar"
        title="Nenhum evento próximo"
        description="Não há eventos agendados para os próximos 60 dias."
      />
    ),
  },
  historico: {
    ...({ de: -90, ate: -1, modo: 'historico', ordem: 'desc' } as const),
    vazia: <EmptyState icon="history" title="Sem histórico" description="Não há eventos nos últimos 90 dias." />,
  },
};

type Props = { qual: keyof typeof LISTAS; agenda: Agenda; acoes: AcoesDoEvento; topo: ReactElement };

/** The coming days, or the past ones. */
export function ListaDeEventos({ qual, agenda, acoes, topo }: Props) {
  const { de, ate, modo, ordem, vazia } = LISTAS[qual];
  const { hoje, tecnicos, filtros } = agenda;
  const { refreshControl } = useAtualizar(agenda.recarregar);
  const secoes = useCarga(
    async (bd) => agruparPorDia(await agenda.lerEventos(bd, somarDias(hoje, de), somarDias(hoje, ate), modo), ordem),
    {
      assunto: [qual],
      filtros: [hoje, ...filtros],
      soDoBanco: true,
    },
  ).dados;
  return (
    <SectionList
      {...LISTA_LONGA}
      sections={secoes ?? []}
      keyExtractor={chaveDoEvento}
      stickySectionHeadersEnabled={false}
      renderSectionHeader={({ section }) => (
        <Texto tipo="rotulo" tamanho="sm" role="heading">
          {dayHeaderLabel(section.title, hoje)}
        </Texto>
      )}
      renderItem={({ item, index }) => <EventCard ev={item} index={index} tecnicos={tecnicos} acoes={acoes} />}
      ListHeaderComponent={topo}
      ListEmptyComponent={secoes && vazia}
      refreshControl={refreshControl}
      contentContainerStyle={[estiloDeLista, { paddingTop: 0 }]}
    />
  );
}
