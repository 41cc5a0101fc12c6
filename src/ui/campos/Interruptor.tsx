import { Switch, type SwitchProps } from 'react-native';
import { useContorno } from '@/ui/tema/cores';
import { palette } from '@/ui/tema/tema';

type Props = Pick<SwitchProps, 'value' | 'onValueChange' | 'disabled'> & {
  /** Without one it is only drawn, in a line that answers for it. */
  'aria-label'?: string;
  /** The track while it is off, where the theme's border would not be seen. */
  fundo?: string;
};

/** A switch in the app's colours. */
export function Interruptor({ fundo, 'aria-label': nome, ...props }: Props) {
  const border = useContorno();
  const cores = {
    trackColor: { true: palette.brand, false: fundo ?? border },
    thumbColor: palette.white,
    activeThumbColor: palette.white, // the browser's name for it while it is on
  };
  // Android's switch does not know `aria-label`.
  return <Switch accessibilityLabel={nome} {...props} {...cores} />;
}
