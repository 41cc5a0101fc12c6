import { StyleSheet, Text, View } from 'react-native';
import { Ico, type NomeIcone } from '../../../ui/Ico';
import { fontSize, fontWeight, radius, spacing } from '../../../ui/tema';
import { corTexto } from '../../../ui/vidro';
import { type Status, veredito } from '../resultado';

/** The same in both appearances: a verdict stands on a dark card. */
const ESTILOS: Record<Status, { cor: string; icone: NomeIcone }> = {
  ok: { cor: '#16a34a', icone: 'check-circle' },
  atencao: { cor: '#d97706', icone: 'alert' },
  reprovado: { cor: '#dc2626', icone: 'close-circle' },
};

/** `resumido` keeps it to two small lines. */
export function Veredito(props: { status: Status; texto?: string; resumido?: boolean }) {
  const { status, texto, resumido = false } = props;
  const { cor, icone } = ESTILOS[status];
  const clara = corTexto(cor, true);
  return (
    <View style={[estilos.selo, { backgroundColor: `${cor}22` }]}>
      <Ico name={icone} size={20} color={clara} />
      <Text
        numberOfLines={resumido ? 2 : undefined}
        style={[estilos.texto, { color: clara }, resumido && { fontSize: fontSize.sm, lineHeight: 16 }]}
      >
        {veredito(status, texto)}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  selo: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.lg,
  },
  texto: { flexShrink: 1, fontSize: fontSize.base, lineHeight: 20, fontWeight: fontWeight.bold },
});
