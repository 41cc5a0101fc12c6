import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { View } from 'react-native';
import { OperacaoAgenda } from '@/features/visitas/OperacaoAgenda';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { Fab } from '@/ui/tela/Fab';
import { IaFab } from '@/ui/tela/IaFab';
import { Tela } from '@/ui/tela/Tela';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
import { useCoachMark } from '@/ui/tours/useCoachMark';
import { Linha } from '@/ui/widgets/Arranjo';
import { encerrado, eventoDaVisita } from './eventos';
import { VisaoEmGrade } from './grade/VisaoEmGrade';
import { VisaoDoMes } from './mes/VisaoDoMes';
import { Controles, NaBarra } from './tela/Controles';
import { Folhas } from './tela/Folhas';
import { ListaDeEventos } from './tela/ListaDeEventos';
import { useAcoes } from './tela/useAcoes';
import { useAgenda } from './tela/useAgenda';
import { usePedido } from './tela/usePedido';

const TOUR = [
  { title: 'Menu principal', description: 'Acesse orçamentos, OS, clientes e configurações.' },
  { title: 'Novo evento', description: 'Agende compromissos, visitas e instalações.' },
  { title: 'Calendário', description: 'Pontos coloridos indicam dias com eventos.' },
];

/** Who goes where, and when. */
export function AgendaScreen({ navigation, route }: PropsTela<'Agenda'>) {
  const agenda = useAgenda();
  const acoes = useAcoes(agenda);
  usePedido(route.params, agenda, acoes);
  const { stepRef, startTour } = useCoachMark('agenda', TOUR);
  // Whoever comes for something specific gets it first.
  const atendendo = acoes.folha !== null || Object.values(route.params ?? {}).some(Boolean);
  useFocusEffect(useCallback(() => void (atendendo || startTour()), [atendendo, startTour]));

  const { visao } = agenda;
  const controles = <Controles agenda={agenda} dataRef={visao === 'mes' ? undefined : stepRef(2)} />;
  const conteudo = () => {
    if (visao === 'mes') return <VisaoDoMes agenda={agenda} acoes={acoes} topo={controles} mesRef={stepRef(2)} />;
    if (visao === 'agenda' || visao === 'historico')
      return <ListaDeEventos qual={visao} agenda={agenda} acoes={acoes} topo={controles} />;
    return (
      <>
        <View style={{ paddingHorizontal: spacing.lg, paddingBottom: visao === 'operacao' ? 0 : spacing.sm }}>
          {controles}
        </View>
        {visao === 'operacao' ? (
          <OperacaoAgenda
            dia={agenda.dia}
            tecnicoId={agenda.tecnicoId}
            refreshKey={agenda.versao}
            bottomPad={74}
            naAgenda={agenda.doDia.filter((evento) => evento.fonte !== 'agenda_visita' && !encerrado(evento)).length}
            onVisita={(visita) => acoes.openEvent(eventoDaVisita(visita, agenda.tecnicos))}
            onAgendar={(os) => acoes.abrirFolha({ qual: 'os', os })}
          />
        ) : (
          <VisaoEmGrade agenda={agenda} acoes={acoes} />
        )}
      </>
    );
  };

  return (
    <Tela
      titulo="Agenda"
      barra="marca"
      menu
      aba="Agenda"
      alvos={{ menu: stepRef(0) }}
      subtitulo={visao === 'operacao' ? undefined : `${plural(Object.keys(agenda.marcas).length, 'dia')} com eventos`}
      acoes={
        <>
          <BotaoDaBarra
            icone="dots-vertical"
            rotulo="Mais opções da agenda"
            onPress={() => navigation.navigate('AgendaConfig')}
          />
          <BellButton />
        </>
      }
      naBarra={
        <NaBarra agenda={agenda} dataRef={stepRef(2)} aoEscolherVisao={() => acoes.abrirFolha({ qual: 'visoes' })} />
      }
      flutuante={
        <Linha gap="md">
          <IaFab />
          <Fab ref={stepRef(1)} rotulo="Novo evento" onPress={() => acoes.abrirFolha({ qual: 'novo' })} />
        </Linha>
      }
    >
      {conteudo()}
      <Folhas agenda={agenda} acoes={acoes} />
    </Tela>
  );
}
