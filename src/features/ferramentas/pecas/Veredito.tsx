/*
 * Draws a status as a tinted badge with an icon and words. The words come from `veredito`: the
 * given text, or the status in capitals when `texto` is undefined, so 'ok' alone reads 'OK'.
 */
import { StyleSheet, View } from 'react-native';
import { tomDe } from '@/ui/tema/cores';
import { fontSize, radius, spacing } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { ICONES, type Status, veredito } from '../resultado';

/** The same in both appearances: a verdict stands on a dark card. */
const CORES: Record<Status, string> = { ok: '#16a34a', atencao: '#d97706', reprovado: '#dc2626' };

/** `resumido` keeps it to two small lines. */
export function Veredito(props: { status: Status; texto?: string; resumido?: boolean }) {
  const { status, texto, resumido = false } = props;
  // The badge appends `22` as a hex alpha, about 13% (34/255), which is why the entries of `CORES`
  // must stay six-digit hex colours.
  const cor = CORES[status];
  return (
    <View style={[estilos.selo, { backgroundColor: `${cor}22` }]}>
      <Texto
        peso="bold"
        cor={tomDe(cor, true).texto}
        exata
        linhas={resumido ? 2 : undefined}
        style={resumido && { fontSize: fontSize.sm, lineHeight: 16 }}
      >
        {`${ICONES[status]}  ${veredito(status, texto)}`}
      </Texto>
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
});
