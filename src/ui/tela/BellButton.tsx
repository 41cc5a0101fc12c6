import { Pressable, StyleSheet, View } from 'react-native';
import { type EscopoNotificacoes, useAppStore } from '@/core/session/estado';
import type { Cor } from '@/ui/tema/cores';
import { useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { useCorDaBarra } from './AppBar';
import { useNaoLidas } from './naoLidas';
import { SeloNotificacoes } from './SeloNotificacoes';

type Props = {
  escopo?: EscopoNotificacoes;
  /** Outside a bar: the bell's colour, and that of the ring around its count. */
  cor?: Cor;
  borda?: string;
};

/** The bell with its unread count; it opens the notification sheet. */
export function BellButton({ escopo = 'todas', cor, borda }: Props) {
  const tema = useTheme();
  const n = useNaoLidas(escopo);
  const abrir = useAppStore((estado) => estado.setNotifSheetOpen);
  const nome = escopo === 'rede' ? 'Notificações da Rede' : 'Notificações';
  return (
    <Pressable
      role="button"
      aria-label={n > 0 ? `${nome}, ${n} não vistas` : nome}
      hitSlop={10}
      onPress={() => abrir(true, escopo)}
      style={estilos.botao}
    >
      <View>
        <Ico name="bell-outline" size={24} color={useCorDaBarra(cor)} />
        <SeloNotificacoes n={n} borda={borda ?? tema.bgCard} />
      </View>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  botao: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
