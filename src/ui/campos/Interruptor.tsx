import { ActivityIndicator, StyleSheet, Switch, View } from 'react-native';
import { useContorno, useCor } from '@/ui/tema/cores';
import { palette, spacing } from '@/ui/tema/tema';
import { ALVO, Toque, type ToqueProps } from '@/ui/widgets/Toque';

type Props = Omit<ToqueProps, 'role' | 'onPress'> & {
  valor: boolean;
  aoMudar: (valor: boolean) => void;
  /** The switch comes before what it is about. */
  naFrente?: boolean;
  /** Something turns in the switch's place while the change is on its way. */
  ocupado?: boolean;
  /** The track while it is off, where the theme's border would not be seen. */
  fundo?: string;
};

// In a browser, the Tab key would otherwise stop at the line and again at the switch in it.
const SO_DESENHO = { 'aria-hidden': true, inert: true };

/** A switch and what it is about: all of it answers a finger, and the switch itself is only drawn. */
export function Interruptor({ valor, aoMudar, naFrente, ocupado, fundo, disabled, style, children, ...toque }: Props) {
  const contorno = useContorno();
  const marca = useCor('marca');
  const cores = {
    trackColor: { true: palette.brand, false: fundo ?? contorno },
    thumbColor: palette.white,
    activeThumbColor: palette.white, // the browser's name for it while it is on
  };
  const desenho = (
    <View {...SO_DESENHO} style={estilos.desenho}>
      {ocupado ? <ActivityIndicator color={marca} /> : <Switch value={valor} {...cores} />}
    </View>
  );
  return (
    <Toque
      {...toque}
      role="switch"
      aria-checked={valor}
      disabled={disabled || ocupado}
      onPress={() => aoMudar(!valor)}
      style={[estilos.linha, style]}
    >
      {naFrente && desenho}
      {children}
      {!naFrente && desenho}
    </Toque>
  );
}

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: ALVO },
  desenho: { pointerEvents: 'none' },
});
