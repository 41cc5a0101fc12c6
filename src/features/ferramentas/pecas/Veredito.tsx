import { StyleSheet, Text, View } from 'react-native';
import { corTexto, fontSize, fontWeight, radius, spacing } from '@/ui/tema/tema';
import { ICONES, type Status, veredito } from '../resultado';

/** The same in both appearances: a verdict stands on a dark card. */
const CORES: Record<Status, string> = { ok: '#16a34a', atencao: '#d97706', reprovado: '#dc2626' };

/** `resumido` keeps it to two small lines. */
export function Veredito(props: { status: Status; texto?: string; resumido?: boolean }) {
  const { status, texto, resumido = false } = props;
  const cor = CORES[status];
  return (
    <View style={[estilos.selo, { backgroundColor: `${cor}22` }]}>
      <Text
        numberOfLines={resumido ? 2 : undefined}
        style={[estilos.texto, { color: corTexto(cor, true) }, resumido && { fontSize: fontSize.sm, lineHeight: 16 }]}
      >
        {`${ICONES[status]}  ${veredito(status, texto)}`}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  selo: {
    alignSelf: 'flex-start',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.lg,
  },
  texto: { fontSize: fontSize.base, lineHeight: 20, fontWeight: fontWeight.bold },
});
