import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { css, useAnimatedStyle, useReducedMotion, useSharedValue } from 'react-native-reanimated';
import { STATUS_DA_AGENDA } from '@/registros/status/agenda';
import { STATUS_OS } from '@/registros/status/ordens';
import { doStatus } from '@/registros/status/tabela';
import { useEstavel } from '@/ui/tela/useEstavel';
import { useTom } from '@/ui/tema/cores';
import { radius, shadow, spacing } from '@/ui/tema/tema';
import { duracaoCurta } from '@/ui/textos/duracoes';
import { porExtenso } from '@/ui/textos/formatos';
import { iniciais } from '@/ui/textos/nomes';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone, Toque } from '@/ui/widgets/Toque';
import { type EventoAgenda, encerrado } from '../eventos';
import { type TecnicoAgenda, tecnicoDe } from '../tecnicos';

export type AcoesDoEvento = Record<'openEvent' | 'markDone' | 'deleteEvent', (evento: EventoAgenda) => void>;

/** In the window's coordinates. */
export type Arrasto = {
  /** Gives the name of the day under the finger, if there is one. */
  aoMover: (x: number, y: number) => string | null;
  onDragRelease: (evento: EventoAgenda, x: number, y: number) => void;
  aoComecar: () => void;
  aoTerminar: () => void;
};

type Props = {
  ev: EventoAgenda;
  /** Its place in the list: cards come in one after the other. */
  index: number;
  tecnicos: readonly TecnicoAgenda[];
  acoes: AcoesDoEvento;
  /** With it, an open event can be picked up by a long press. */
  arrasto?: Arrasto;
};

const ESTADOS = { ...STATUS_OS, ...STATUS_DA_AGENDA };

export function EventCard({ arrasto, ...cartao }: Props) {
  // A list has many cards, and none of them can be dragged.
  return arrasto && !encerrado(cartao.ev) ? <Arrastavel {...cartao} arrasto={arrasto} /> : <Entrada {...cartao} />;
}

/** Each event comes in once: a long list lets the cards go that are far from the screen, and draws them again. */
const entraram = new WeakSet<EventoAgenda>();

function Entrada({ index, ...frente }: Omit<Props, 'arrasto'>) {
  const { ev } = frente;
  const [nova] = useState(() => !entraram.has(ev));
  useEffect(() => void entraram.add(ev), [ev]);
  const anima = !useReducedMotion() && nova;
  const entrada = anima && [animados.entrada, { animationDelay: Math.min(index, 8) * 45 }];
  return (
    <Animated.View style={entrada}>
      <Frente {...frente} />
    </Animated.View>
  );
}

function Arrastavel({ ev, acoes, arrasto, ...cartao }: Required<Props>) {
  const [erguido, setErguido] = useState(false);
  const [destino, setDestino] = useState<string | null>(null);
  const deslocamento = useSharedValue({ x: 0, y: 0 });
  const segue = useAnimatedStyle(() => ({
    transform: [{ translateX: deslocamento.value.x }, { translateY: deslocamento.value.y }],
  }));
  /** In a browser, the end of a drag is a click too. */
  const arrastou = useRef(false);
  const atual = useEstavel(() => ({ ev, arrasto }));
  const gesto = useMemo(
    () =>
      Gesture.Pan()
        .activateAfterLongPress(280)
        .runOnJS(true)
        .onStart(() => {
          arrastou.current = true;
          setErguido(true);
          atual().arrasto.aoComecar();
        })
        .onUpdate(({ translationX: x, translationY: y, absoluteX, absoluteY }) => {
          deslocamento.set({ x, y });
          setDestino(atual().arrasto.aoMover(absoluteX, absoluteY) ?? null);
        })
        .onEnd(({ absoluteX, absoluteY }, soltou) => {
          if (soltou) atual().arrasto.onDragRelease(atual().ev, absoluteX, absoluteY);
        })
        .onFinalize(() => {
          deslocamento.set({ x: 0, y: 0 });
          setErguido(false);
          setDestino(null);
          atual().arrasto.aoTerminar();
          setTimeout(() => {
            arrastou.current = false;
          });
        }),
    [atual, deslocamento],
  );

  const abrir = () => arrastou.current || acoes.openEvent(ev);
  return (
    <GestureDetector gesture={gesto} touchAction="pan-y">
      <Animated.View style={[segue, erguido && { zIndex: 10 }]}>
        <View style={[erguido && estilos.erguido, destino !== null && estilos.sobreODia]}>
          <Entrada {...cartao} ev={ev} acoes={{ ...acoes, openEvent: abrir }} />
        </View>
        {destino ? (
          <View style={estilos.destino}>
            <Badge icone="calendar-arrow-right" label={destino} bg="#0f172a" color="#ffffff" />
          </View>
        ) : null}
      </Animated.View>
    </GestureDetector>
  );
}

function Frente({ ev, tecnicos, acoes }: Pick<Props, 'ev' | 'tecnicos' | 'acoes'>) {
  const { titulo, status, cor, tecnico_nome } = ev;
  const feito = status === 'concluido';
  const daHora = useTom(feito ? 'neutro' : cor);
  const preReserva = ev.fonte === 'orcamento_agendamento' && status === 'nao_confirmado';
  const situacao = status && (doStatus(ESTADOS, status)?.label ?? porExtenso(status));
  const corTecnico = tecnicoDe(tecnicos, ev.tecnico_id)?.cor;
  const comBotoes = ev.fonte === 'compromisso' && !feito;
  return (
    <Cartao
      rente
      faixa={corTecnico ?? cor}
      style={[estilos.cartao, feito && { opacity: 0.68 }, preReserva && [estilos.tracejado, { borderColor: cor }]]}
    >
      <Toque onPress={() => acoes.openEvent(ev)} style={[estilos.miolo, comBotoes && { paddingRight: 0 }]}>
        <Coluna centro gap={0} style={[estilos.hora, { backgroundColor: daHora.fundo, borderColor: daHora.cor }]}>
          <Texto peso="bold" cor={daHora.texto}>
            {ev.hora ?? '—'}
          </Texto>
          {ev.duracao_min > 0 && (
            <Texto tipo="legenda" tamanho="xs">
              {duracaoCurta(ev.duracao_min)}
            </Texto>
          )}
        </Coluna>
        <Coluna flex gap={2}>
          <Texto tipo="destaque" linhas={2} style={status === 'cancelado' && estilos.riscado}>
            {titulo}
          </Texto>
          {ev.subtitulo ? (
            <Texto tipo="legenda" linhas={1}>
              {ev.subtitulo}
            </Texto>
          ) : null}
          <Linha quebra gap={4}>
            {situacao ? <Badge size="sm" tom={encerrado(ev) ? 'neutro' : cor} label={situacao} /> : null}
            <Linha gap={4} style={{ flexShrink: 1 }}>
              {tecnico_nome ? <Avatar letras={iniciais(tecnico_nome)} bg={cor} size={16} /> : null}
              <Texto tipo="legenda" tamanho="xs" linhas={1}>
                {tecnico_nome || 'Sem técnico atribuído'}
              </Texto>
            </Linha>
          </Linha>
        </Coluna>
        {!comBotoes && (
          <Ico
            name={ev.fonte === 'compromisso' ? 'check-circle' : 'chevron-right'}
            size={20}
            color={ev.fonte === 'compromisso' ? 'sucesso' : 'apagado'}
          />
        )}
      </Toque>
      {comBotoes && (
        <View>
          <BotaoDeIcone icone="check" cor="sucesso" rotulo={`Concluir ${titulo}`} onPress={() => acoes.markDone(ev)} />
          <BotaoDeIcone
            icone="trash-can-outline"
            cor="perigo"
            tamanho={20}
            rotulo={`Remover ${titulo}`}
            onPress={() => acoes.deleteEvent(ev)}
          />
        </View>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  cartao: { flexDirection: 'row', alignItems: 'center' },
  tracejado: { borderWidth: 1.5, borderStyle: 'dashed' },
  miolo: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    paddingRight: spacing.xs,
  },
  hora: { minWidth: 52, paddingVertical: 6, borderLeftWidth: 3, borderRadius: radius.sm },
  riscado: { textDecorationLine: 'line-through' },
  erguido: { opacity: 0.85, borderRadius: radius.lg, transform: [{ scale: 0.8 }, { rotate: '-2deg' }], ...shadow.lg },
  // Small over the month, so that the days around it show.
  sobreODia: { transform: [{ scale: 0.45 }, { rotate: '-2deg' }] },
  destino: { position: 'absolute', top: 0, alignSelf: 'center' },
});

const animados = css.create({
  entrada: {
    animationName: {
      from: { opacity: 0, transform: [{ translateY: 12 }] },
      to: { opacity: 1, transform: [{ translateY: 0 }] },
    },
    animationDuration: '360ms',
    animationTimingFunction: 'ease-out',
    animationFillMode: 'backwards',
  },
});
