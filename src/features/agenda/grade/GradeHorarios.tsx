import { type ReactElement, useRef } from 'react';
import {
  type GestureResponderEvent,
  Pressable,
  type RefreshControlProps,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { comoHora, type Intervalo } from '@/core/horas';
import { type AgendaConfig, comPadroes } from '@/negocio/agenda/configuracao';
import { feriadoDoDia } from '@/negocio/agenda/expediente';
import { rolagemLateral } from '@/platform/rolagemLateral';
import { EmptyState } from '@/ui/tela/EmptyState';
import { comOpacidade, useContorno, useTom } from '@/ui/tema/cores';
import { palette, useTheme } from '@/ui/tema/tema';
import { juntar } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';
import { diaDaSemana, fimDeSemana } from '../calendario';
import { CAP_CORES } from '../capacidade';
import { chaveDoEvento, type EventoAgenda } from '../eventos';
import { VERMELHO } from '../visoes';
import {
  alturaDe,
  type ColunaGrade,
  caixaDe,
  distribuirColunas,
  emLinhas,
  faixaDeHoras,
  LARGURA_CALHA,
  LARGURA_MIN_COLUNA,
  minutoEm,
  PX_POR_HORA,
} from './colunas';

export type SlotMarcado = { col: string; min: number };

type Toques = {
  slotMarcado: SlotMarcado | null;
  onPressEvento: (evento: EventoAgenda) => void;
  onPressVazio: (coluna: ColunaGrade, minuto: number) => void;
};

type Props = Toques & {
  colunas: readonly ColunaGrade[];
  config: AgendaConfig | null;
  /** All columns fit the screen, however narrow they get. */
  caberTudo: boolean;
  vazioTxt: string;
  refreshControl: ReactElement<RefreshControlProps>;
};

const CINZA = '#94a3b8';

/** What a day of rest shows on its column. */
function comMarcas(coluna: ColunaGrade, config: AgendaConfig) {
  const semana = coluna.dia ? diaDaSemana(coluna.dia) : -1;
  const feriado = coluna.dia ? feriadoDoDia(config, coluna.dia) : null;
  const ferFecha = Boolean(feriado) && !config.trabalha_feriado;
  const corDoDia = ferFecha || semana === 0 ? VERMELHO : semana === 6 ? CINZA : undefined;
  const fundo = ferFecha || fimDeSemana(semana) ? comOpacidade(ferFecha ? VERMELHO : CINZA, 0.09) : undefined;
  return { ...coluna, feriado, ferFecha, corDoDia, fundo };
}

type Marcada = ReturnType<typeof comMarcas>;

/** Days or technicians side by side, over the hours. The heads and the hours stay in sight while it scrolls. */
export function GradeHorarios({ colunas, config, caberTudo, vazioTxt, refreshControl, ...toques }: Props) {
  const { bgCard } = useTheme();
  const borderColor = useContorno();
  const topo = useRef<ScrollView>(null);
  const porColuna = (useWindowDimensions().width - LARGURA_CALHA) / colunas.length;
  if (colunas.length === 0) return <EmptyState iconName="account-group-outline" title={vazioTxt} />;

  const width = caberTudo ? porColuna : Math.max(LARGURA_MIN_COLUNA, porColuna);
  const faixa = faixaDeHoras(config);
  const horas = Array.from({ length: faixa[1] - faixa[0] + 1 }, (_, i) => (faixa[0] + i) * 60);
  const marcadas = colunas.map((coluna) => comMarcas(coluna, config ?? comPadroes(null)));
  const comDiaTodo = colunas.some(({ eventos }) => eventos.some(({ hora }) => !hora));
  return (
    <View style={{ flex: 1, backgroundColor: bgCard }}>
      <View style={[estilos.topo, { borderColor }]}>
        <View style={estilos.calhaDoTopo}>
          {comDiaTodo && (
            <Texto tipo="legenda" centro style={estilos.miudo}>
              {'Dia\ntodo'}
            </Texto>
          )}
        </View>
        <ScrollView ref={topo} horizontal scrollEnabled={false} showsHorizontalScrollIndicator={false}>
          <View>
            <View style={estilos.fila}>
              {marcadas.map((coluna) => (
                <Cabeca key={coluna.chave} coluna={coluna} width={width} />
              ))}
            </View>
            {comDiaTodo && (
              <View style={estilos.fila}>
                {colunas.map(({ chave, eventos }) => (
                  <Coluna key={chave} gap={2} style={{ width, padding: 2 }}>
                    {eventos
                      .filter(({ hora }) => !hora)
                      .map((ev) => (
                        <Bloco
                          key={chaveDoEvento(ev)}
                          ev={ev}
                          caixa={{ width: width - 4, height: 28 }}
                          onPress={toques.onPressEvento}
                        />
                      ))}
                  </Coluna>
                ))}
              </View>
            )}
          </View>
        </ScrollView>
      </View>
      <ScrollView refreshControl={refreshControl} contentContainerStyle={estilos.corpo}>
        <View style={{ width: LARGURA_CALHA }}>
          {horas.map((minuto) => (
            <Texto key={minuto} tipo="legenda" style={[estilos.hora, { top: alturaDe(minuto, faixa) - 7 }]}>
              {comoHora(minuto)}
            </Texto>
          ))}
        </View>
        <ScrollView
          ref={rolagemLateral}
          horizontal
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => topo.current?.scrollTo({ x: nativeEvent.contentOffset.x, animated: false })}
        >
          {marcadas.map((coluna) => (
            <Horas key={coluna.chave} coluna={coluna} width={width} faixa={faixa} horas={horas} {...toques} />
          ))}
        </ScrollView>
      </ScrollView>
    </View>
  );
}

function Cabeca({ coluna, width }: { coluna: Marcada; width: number }) {
  const { label, circulo, cor = 'marca', destaque, corDoDia, feriado, cap } = coluna;
  const { cheio } = useTom(cor);
  const corDaNota = feriado ? (coluna.ferFecha ? VERMELHO : 'secundario') : cap && CAP_CORES[cap.nivel].texto;
  return (
    <Coluna centro gap={1} style={{ width, paddingVertical: 4, backgroundColor: coluna.fundo }}>
      <Texto tamanho="xs" peso="bold" linhas={1} cor={corDoDia ?? (destaque ? cor : 'secundario')}>
        {label}
      </Texto>
      <View style={[estilos.circulo, destaque && { backgroundColor: cheio }]}>
        <Texto tamanho="sm" peso="bold" cor={destaque ? 'branco' : (corDoDia ?? 'texto')}>
          {circulo}
        </Texto>
      </View>
      <Texto centro linhas={2} peso="semibold" cor={corDaNota} style={width < 60 ? estilos.minimo : estilos.nota}>
        {feriado?.toUpperCase() ?? cap?.rotulo}
      </Texto>
    </Coluna>
  );
}

/** A browser's click has its own name for it. */
const alturaDoToque = ({ nativeEvent }: GestureResponderEvent) =>
  nativeEvent.locationY ?? Number(Reflect.get(nativeEvent, 'offsetY'));

type PropsDasHoras = Toques & { coluna: Marcada; width: number; faixa: Intervalo; horas: readonly number[] };

function Horas({ coluna, width, faixa, horas, slotMarcado, onPressEvento, onPressVazio }: PropsDasHoras) {
  const borderColor = useContorno();
  const marca = useTom('marca');
  const height = alturaDe(faixa[1] * 60, faixa);
  const relogio = new Date();
  const agora = alturaDe(relogio.getHours() * 60 + relogio.getMinutes(), faixa);
  const backgroundColor = coluna.agora ? comOpacidade(palette.brand, 0.06) : coluna.fundo;
  return (
    <View style={[estilos.coluna, { width, height, borderColor, backgroundColor }]}>
      {horas.map((minuto) => (
        <View key={minuto} style={[estilos.risco, { top: alturaDe(minuto, faixa), borderColor }]} />
      ))}
      <Pressable
        aria-label={`Horários de ${coluna.label} ${coluna.circulo}`}
        style={StyleSheet.absoluteFill}
        onPress={(toque) => onPressVazio(coluna, minutoEm(alturaDoToque(toque) || 0, faixa))}
      />
      {distribuirColunas(coluna.eventos).map((posto) => (
        <Bloco
          key={chaveDoEvento(posto.ev)}
          ev={posto.ev}
          caixa={{ position: 'absolute', ...caixaDe(posto, faixa, width) }}
          onPress={onPressEvento}
        />
      ))}
      {coluna.agora && agora >= 0 && agora <= height && (
        <Linha gap={0} style={[estilos.agora, { top: agora - 4 }]}>
          <View style={estilos.ponto} />
          <View style={estilos.fio} />
        </Linha>
      )}
      {slotMarcado?.col === coluna.chave && (
        <Toque
          rotulo={`Agendar às ${comoHora(slotMarcado.min)}`}
          onPress={() => onPressVazio(coluna, slotMarcado.min)}
          style={[
            estilos.marcado,
            {
              top: Math.min(alturaDe(slotMarcado.min, faixa), height - PX_POR_HORA / 2),
              borderColor: marca.cor,
              backgroundColor: marca.fundo,
            },
          ]}
        >
          <Ico name="plus" size={18} color="marca" />
        </Toque>
      )}
    </View>
  );
}

type PropsDoBloco = {
  ev: EventoAgenda;
  caixa: ViewStyle & { width: number; height: number };
  onPress: Toques['onPressEvento'];
};

/** The title takes all the lines that there is room for; where there is little, the time gives way to it. */
function Bloco({ ev, caixa, onPress }: PropsDoBloco) {
  const { cor } = useTom(ev.cor);
  const { bgCard } = useTheme();
  const estreito = caixa.width < 60;
  const letra = estreito ? estilos.minimo : estilos.miudo;
  const linhas = Math.max(1, Math.floor((caixa.height - 2) / Math.round(letra.fontSize * 1.4)));
  const comHora = ev.hora && linhas > 1 && caixa.width >= 32;
  // Too narrow for a word, the title runs down the block.
  const comprimento = caixa.height - 4;
  const dePe =
    caixa.width < 26 &&
    ({
      position: 'absolute',
      width: comprimento,
      maxWidth: comprimento,
      left: (caixa.width - 3 - comprimento) / 2,
      top: caixa.height / 2 - 7,
      transform: [{ rotate: '90deg' }],
    } as const);
  const doTitulo = dePe ? 1 : linhas - Number(Boolean(comHora));
  // Left to wrap by itself, a narrow block would break the words apart.
  const trechos = estreito ? emLinhas(ev.titulo, (caixa.width - 5) / 5, doTitulo) : [ev.titulo];
  return (
    <Toque
      rotulo={juntar([ev.hora, ev.titulo], ' ')}
      hitSlop={0}
      onPress={() => onPress(ev)}
      style={[
        estilos.bloco,
        caixa,
        { borderLeftColor: cor, borderBottomColor: bgCard, backgroundColor: comOpacidade(cor, 0.18) },
      ]}
    >
      {comHora ? (
        <Texto peso="bold" cor={ev.cor} linhas={1} style={letra}>
          {ev.hora}
        </Texto>
      ) : null}
      {trechos.map((trecho, i) => (
        <Texto
          // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place
          key={i}
          peso="semibold"
          linhas={estreito ? 1 : doTitulo}
          style={[letra, dePe, ev.status === 'cancelado' && estilos.riscado]}
        >
          {trecho}
        </Texto>
      ))}
    </Toque>
  );
}

const estilos = StyleSheet.create({
  topo: { flexDirection: 'row', borderTopWidth: StyleSheet.hairlineWidth, borderBottomWidth: 1 },
  calhaDoTopo: { width: LARGURA_CALHA, justifyContent: 'flex-end' },
  fila: { flexDirection: 'row' },
  circulo: { width: 26, height: 26, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  nota: { fontSize: 11, paddingHorizontal: 4 },
  miudo: { fontSize: 11 },
  minimo: { fontSize: 9, letterSpacing: -0.2 },
  riscado: { textDecorationLine: 'line-through' },
  corpo: { flexDirection: 'row', paddingTop: 10, paddingBottom: 96 },
  hora: { position: 'absolute', right: 6, fontSize: 10 },
  coluna: { borderLeftWidth: StyleSheet.hairlineWidth },
  risco: { position: 'absolute', left: 0, right: 0, borderTopWidth: StyleSheet.hairlineWidth },
  bloco: {
    paddingLeft: 2,
    paddingTop: 1,
    borderLeftWidth: 3,
    borderBottomWidth: 1,
    borderRadius: 4,
    overflow: 'hidden',
  },
  agora: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  ponto: { width: 8, height: 8, borderRadius: 4, backgroundColor: VERMELHO },
  fio: { flex: 1, height: 1.5, backgroundColor: VERMELHO },
  marcado: {
    position: 'absolute',
    left: 3,
    right: 3,
    height: PX_POR_HORA / 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: 6,
  },
});
