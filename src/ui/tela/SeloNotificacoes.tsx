import { StyleSheet, Text, View } from 'react-native';
import { fontWeight, palette, radius } from '@/ui/tema/tema';

/** The count over the top right corner of its parent; `borda` is the colour of a ring around it. */
export function SeloNotificacoes({ n, borda, maximo = 99 }: { n: number; borda?: string; maximo?: number }) {
  if (n <= 0) return null;
  return (
    <View aria-hidden style={[estilos.selo, borda ? { borderWidth: 2, borderColor: borda } : null]}>
      <Text allowFontScaling={false} style={estilos.numero}>
        {n > maximo ? `${maximo}+` : n}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  selo: {
    position: 'absolute',
    top: -6,
    // It begins over the parent and grows away from it, so that "99+" hides no more than "1".
    left: '100%',
    marginLeft: -14,
    minWidth: 20,
    height: 20,
    paddingHorizontal: 3,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: palette.red,
    pointerEvents: 'none',
  },
  numero: { color: palette.white, fontSize: 10, lineHeight: 12, fontWeight: fontWeight.bold },
});
