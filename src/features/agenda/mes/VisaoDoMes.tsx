import { type ReactNode, type Ref, useRef, useState } from 'react';
import { ScrollView, type View } from 'react-native';
import { feriadoDoDia } from '@/negocio/agenda/expediente';
import { alertar } from '@/platform/alertas';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { plural } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import type { NomeIcone } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { osSemData } from '../agendar/ordens';
import { colunasDoMes, dayHeaderLabel, diaNoPonto, semanasDoMes } from '../calendario';
import { CAP_CORES, type Nivel } from '../capacidade';
import { chaveDoEvento } from '../eventos';
import { GradeDoDia } from '../grade/GradeDoDia';
import { type Arrasto, EventCard } from '../tela/EventCard';
import type { Acoes } from '../tela/useAcoes';
import type { Agenda } from '../tela/useAgenda';
import { VERMELHO } from '../visoes';
import { AAgendar } from './AAgendar';
import { CartaoDoMes } from './CartaoDoMes';

type Props = { agenda: Agenda; acoes: Acoes; topo: ReactNode; mesRef: Ref<View> };

const ICONES: Record<Nivel, NomeIcone> = {
  livre: 'circle-slice-2',
  quase: 'circle-slice-6',
  lotado: 'circle-slice-8',
  fechado: 'cancel',
};

/** The month, and under it the chosen day, whose cards can be dragged onto another. */
export function VisaoDoMes({ agenda, acoes, topo, mesRef }: Props) {
  const { dia, hoje, config, doDia, tecnicos } = agenda;
  const { refreshControl } = useAtualizar(agenda.recarregar);
  const semData = useCarga(osSemData, { filtros: [agenda.versao] }).dados;
  const [emHorarios, setEmHorarios] = useState(false);
  const [alvo, setAlvo] = useState<string | null>(null);

  const colunas = colunasDoMes(agenda.primeiroDia, Boolean(config.mostrar_fds));
  const semanas = semanasDoMes(dia, colunas);
  const grade = useRef<View>(null);
  const lugar = useRef({ x: 0, y: 0, largura: 0 });
  const diaEm = (x: number, y: number) =>
    diaNoPonto(
      semanas,
      Boolean(config.mostrar_numero_semana),
      lugar.current.largura,
      x - lugar.current.x,
      y - lugar.current.y,
    );
  const handleDragRelease: Arrasto['onDragRelease'] = (evento, x, y) => {
    const novo = diaEm(x, y);
    if (novo && novo !== evento.data) acoes.arrastar(evento, novo);
  };
  const arrasto: Arrasto = {
    aoComecar: () =>
      grade.current?.measureInWindow((x, y, largura) => {
        lugar.current = { x, y, largura };
      }),
    aoMover(x, y) {
      const sob = diaEm(x, y);
      setAlvo(sob);
      return sob && dayHeaderLabel(sob, hoje);
    },
    onDragRelease: handleDragRelease,
    aoTerminar: () => setAlvo(null),
  };

  const feriado = feriadoDoDia(config, dia);
  const cap = agenda.capacidade[dia];
  return (
    <ScrollView refreshControl={refreshControl} contentContainerStyle={[estiloDeLista, { paddingTop: 0 }]}>
      {topo}
      <CartaoDoMes ref={mesRef} gradeRef={grade} agenda={agenda} colunas={colunas} semanas={semanas} alvo={alvo} />
      <Linha style={{ marginVertical: -8 }}>
        <Texto tipo="destaque" peso="bold" role="heading" flex>
          {dayHeaderLabel(dia, hoje)}
        </Texto>
        <Texto tipo="legenda">{plural(doDia.length, 'evento')}</Texto>
        <BotaoDeIcone
          icone="help-circle-outline"
          rotulo="O que significam as marcas da agenda"
          onPress={() => acoes.abrirFolha({ qual: 'legenda' })}
          style={{ marginRight: -10 }}
        />
      </Linha>
      <Linha quebra>
        {feriado ? <Badge tom={config.trabalha_feriado ? 'neutro' : VERMELHO} label={feriado} /> : null}
        {cap && (
          <Toque
            rotulo="Ver dados que faltam na capacidade estimada"
            onPress={() => alertar('Capacidade estimada', cap.lacunas.join('\n'))}
            style={{ maxWidth: '100%' }}
          >
            <Badge
              tom={CAP_CORES[cap.nivel][cap.nivel === 'fechado' ? 'texto' : 'barra']}
              icone={ICONES[cap.nivel]}
              label={cap.rotulo}
            />
          </Toque>
        )}
        {doDia.length > 0 && (
          <Toque onPress={() => setEmHorarios(!emHorarios)}>
            <Badge tom="neutro" icone="clock-outline" label={emHorarios ? 'Ocultar horários' : 'Horários'} />
          </Toque>
        )}
      </Linha>
      {doDia.length === 0 || emHorarios ? (
        <GradeDoDia
          eventos={doDia}
          cfg={agenda.guardada}
          onAbrirEvento={acoes.openEvent}
          onEscolher={(horaInicial) => acoes.abrirFolha({ qual: 'compromisso', horaInicial })}
        />
      ) : (
        doDia.map((ev, i) => (
          <EventCard
            key={chaveDoEvento(ev)}
            ev={ev}
            index={i}
            tecnicos={tecnicos}
            acoes={acoes}
            arrasto={agenda.podeMover ? arrasto : undefined}
          />
        ))
      )}
      {semData && <AAgendar ordens={semData} aoEscolher={(os) => acoes.abrirFolha({ qual: 'os', os })} />}
    </ScrollView>
  );
}
