import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { diaCivilISO, diasEntre, paraData } from '@/core/datas';
import { Janela } from '@/ui/folhas/Janela';
import { Veu } from '@/ui/folhas/Veu';
import { useHoje } from '@/ui/tela/useHoje';
import { tomDe, useCor } from '@/ui/tema/cores';
import { fontSize, fontWeight, lightTheme, palette, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { comMaiuscula, formatDatePT, MESES } from '@/ui/textos/formatos';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';

type Props = {
  /** The chosen civil day, YYYY-MM-DD. */
  value: string | null | undefined;
  /** Gets the day and how many days away it is: at least 1. */
  onChange: (dia: string, distancia: number) => void;
  onClear?: () => void;
  /** Today unless given. */
  minDate?: string;
  label?: string;
  compact?: boolean;
  markedDates?: string[];
  renderTrigger?: (open: () => void) => ReactNode;
};

/** A date field that opens a month to choose from. */
export function MiniCalendario({
  value,
  onChange,
  onClear,
  minDate,
  label = 'Selecionar data',
  compact = false,
  markedDates = [],
  renderTrigger,
}: Props) {
  const [aberto, setAberto] = useState(false);
  const [mes, setMes] = useState(new Date());
  const hoje = useHoje();

  const abrir = () => {
    setMes(paraData(value) ?? new Date());
    setAberto(true);
  };
  const fechar = () => setAberto(false);
  const andar = (meses: number) => setMes(new Date(mes.getFullYear(), mes.getMonth() + meses, 1));
  const escolher = (dia: string) => {
    onChange(dia, Math.max(1, diasEntre(hoje, dia)));
    fechar();
  };

  return (
    <>
      {renderTrigger ? (
        renderTrigger(abrir)
      ) : (
        <Campo value={value} label={label} compact={compact} onPress={abrir} onClear={onClear} />
      )}
      <Janela
        visible={aberto}
        transparent
        animationType="fade"
        statusBarTranslucent
        navigationBarTranslucent
        onRequestClose={fechar}
      >
        <View style={estilos.tela}>
          <Veu onPress={fechar} style={estilos.veu} />
          <View style={[estilos.caixa, shadow.lg]}>
            <View style={estilos.cabecalho}>
              <Seta icone="chevron-left" rotulo="Mês anterior" onPress={() => andar(-1)} />
              <View aria-live="polite" collapsable={false} style={estilos.mes}>
                <Text role="heading" maxFontSizeMultiplier={1.4} style={estilos.nomeDoMes}>
                  {tituloDoMes(mes)}
                </Text>
              </View>
              <Seta icone="chevron-right" rotulo="Próximo mês" onPress={() => andar(1)} />
            </View>
            <View aria-hidden style={estilos.semana}>
              {['D', 'S', 'T', 'Q', 'Q', 'S', 'S'].map((nome, i) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: the weekdays never move.
                <Text key={i} maxFontSizeMultiplier={1.4} style={estilos.diaDaSemana}>
                  {nome}
                </Text>
              ))}
            </View>
            <View style={estilos.grade}>
              {semanasDoMes(mes).map((semana) => (
                <View key={semana.find(Boolean)} style={estilos.semana}>
                  {semana.map((dia, i) =>
                    dia ? (
                      <Dia
                        key={dia}
                        dia={dia}
                        hoje={dia === hoje}
                        escolhido={dia === value}
                        marcado={markedDates.includes(dia)}
                        disabled={dia < (minDate ?? hoje)}
                        onPress={() => escolher(dia)}
                      />
                    ) : (
                      // biome-ignore lint/suspicious/noArrayIndexKey: an empty cell is nothing but its place.
                      <View key={i} style={estilos.celula} />
                    ),
                  )}
                </View>
              ))}
            </View>
            <View style={estilos.rodape}>
              {onClear && (
                <Acao
                  titulo="Limpar"
                  onPress={() => {
                    onClear();
                    fechar();
                  }}
                />
              )}
              <Acao titulo="Fechar" onPress={fechar} />
            </View>
          </View>
        </View>
      </Janela>
    </>
  );
}

const tituloDoMes = (mes: Date) => comMaiuscula(`${MESES[mes.getMonth()]} ${mes.getFullYear()}`);

/** The weeks of a month, Sunday first; cells outside the month are empty. */
function semanasDoMes(mes: Date) {
  const ano = mes.getFullYear();
  const m = mes.getMonth();
  const vazias = new Date(ano, m, 1).getDay();
  const dias = new Date(ano, m + 1, 0).getDate();
  return Array.from({ length: Math.ceil((vazias + dias) / 7) }, (_, semana) =>
    Array.from({ length: 7 }, (_, coluna) => {
      const dia = semana * 7 + coluna - vazias + 1;
      return dia >= 1 && dia <= dias ? diaCivilISO(new Date(ano, m, dia)) : undefined;
    }),
  );
}

type PropsCampo = Pick<Props, 'value' | 'compact' | 'onClear'> & { label: string; onPress: () => void };

function Campo({ value, label, compact, onPress, onClear }: PropsCampo) {
  const tema = useTheme();
  const cor = useCor(value ? 'marca' : 'apagado');
  return (
    <View
      style={[
        estilos.campo,
        { backgroundColor: tema.bgInput, borderColor: value ? tema.brand : tema.border },
        compact && [estilos.pilula, !value && { borderColor: `${palette.brand}59` }],
      ]}
    >
      <Pressable
        role="button"
        aria-label={value ? `${label}: ${formatDatePT(value)}` : label}
        onPress={onPress}
        hitSlop={compact ? 6 : 0}
        style={[estilos.gatilho, compact && estilos.gatilhoPilula]}
      >
        <Ico name="calendar" size={compact ? 16 : 20} color={cor} />
        <Text
          numberOfLines={1}
          style={[
            estilos.textoDoCampo,
            { color: cor, fontSize: compact ? fontSize.sm : fontSize.md },
            value ? { fontWeight: fontWeight.extrabold } : null,
          ]}
        >
          {value ? formatDatePT(value) : label}
        </Text>
      </Pressable>
      {value && onClear && !compact ? (
        <Pressable role="button" aria-label="Limpar data" onPress={onClear} style={estilos.limpar}>
          <Ico name="close" size={18} color={tema.textSecond} />
        </Pressable>
      ) : null}
    </View>
  );
}

type PropsDia = {
  dia: string;
  hoje: boolean;
  escolhido: boolean;
  marcado: boolean;
  disabled: boolean;
  onPress: () => void;
};

function Dia({ dia, hoje, escolhido, marcado, disabled, onPress }: PropsDia) {
  return (
    <Pressable
      role="button"
      aria-label={formatDatePT(dia)}
      aria-selected={escolhido}
      disabled={disabled}
      onPress={onPress}
      style={[estilos.celula, disabled && { opacity: 0.3 }]}
    >
      <View style={[estilos.dia, hoje && estilos.hoje, escolhido && estilos.escolhido]}>
        <Text
          maxFontSizeMultiplier={1.4}
          style={[estilos.numero, hoje && { color: palette.brandDark }, escolhido && { color: palette.white }]}
        >
          {Number(dia.slice(8))}
        </Text>
        {marcado && <View style={[estilos.ponto, escolhido && { backgroundColor: palette.white }]} />}
      </View>
    </Pressable>
  );
}

function Seta({ icone, rotulo, onPress }: { icone: NomeIcone; rotulo: string; onPress: () => void }) {
  return (
    <Pressable role="button" aria-label={rotulo} onPress={onPress} style={estilos.seta}>
      <Ico name={icone} size={24} color={lightTheme.text} />
    </Pressable>
  );
}

function Acao({ titulo, onPress }: { titulo: string; onPress: () => void }) {
  return (
    <Pressable role="button" onPress={onPress} style={estilos.acao}>
      <Text style={estilos.textoDaAcao}>{titulo}</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1, justifyContent: 'center', padding: spacing.md },
  veu: { backgroundColor: 'rgba(2,6,23,.45)' },
  // Light in both themes.
  caixa: {
    width: '100%',
    maxWidth: 360,
    alignSelf: 'center',
    padding: spacing.sm,
    borderRadius: radius.xl,
    backgroundColor: lightTheme.bgCard,
  },
  cabecalho: { flexDirection: 'row', alignItems: 'center' },
  mes: { flex: 1 },
  nomeDoMes: {
    textAlign: 'center',
    color: lightTheme.text,
    fontSize: fontSize.lg,
    fontWeight: fontWeight.bold,
  },
  seta: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  semana: { flexDirection: 'row' },
  diaDaSemana: {
    flex: 1,
    textAlign: 'center',
    color: lightTheme.textSecond,
    fontSize: fontSize.sm,
    fontWeight: fontWeight.semibold,
    paddingVertical: spacing.xs,
  },
  // Room for six weeks: the arrows stay under the finger from month to month.
  grade: { minHeight: 6 * 44 },
  celula: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'center' },
  dia: {
    width: 38,
    height: 38,
    borderRadius: radius.full,
    borderWidth: 2,
    borderColor: 'transparent',
    alignItems: 'center',
    justifyContent: 'center',
  },
  hoje: { borderColor: `${palette.brand}66` },
  escolhido: { backgroundColor: palette.brand, borderColor: palette.brand },
  numero: { color: lightTheme.text, fontSize: fontSize.md, fontWeight: fontWeight.semibold },
  ponto: {
    position: 'absolute',
    bottom: 3,
    width: 4,
    height: 4,
    borderRadius: radius.full,
    backgroundColor: palette.brand,
  },
  rodape: { flexDirection: 'row', justifyContent: 'flex-end' },
  acao: { minHeight: 44, paddingHorizontal: spacing.lg, justifyContent: 'center' },
  textoDaAcao: { color: tomDe('marca', false).texto, fontSize: fontSize.base, fontWeight: fontWeight.bold },
  campo: { flexDirection: 'row', borderWidth: 1, borderRadius: radius.md },
  pilula: { alignSelf: 'flex-start', borderRadius: radius.full },
  gatilho: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.md,
  },
  gatilhoPilula: { minHeight: 32 },
  textoDoCampo: { flexShrink: 1 },
  limpar: { width: 44, alignItems: 'center', justifyContent: 'center' },
});
