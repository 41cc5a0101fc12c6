import { DrawerActions } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDb } from '@/core/db/conexao';
import { BottomTabBar, TAB_HEIGHT } from '@/ui/navegacao/BottomTabBar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { AppBar } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { fontSize, fontWeight, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Lista } from './Lista';
import { marcarLida, marcarTodasLidas, type Notificacao, naoLidas } from './notificacoes';
import { useNotificacoes } from './useNotificacoes';

const ler = async (notificacao: Notificacao) => marcarLida(await getDb(), notificacao);
const lerTodas = async () => marcarTodasLidas(await getDb(), true);

/** All notifications and news, newest first. */
export function NotificacoesScreen() {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const navegacao = useNavegacao();
  const carga = useNotificacoes();
  const n = carga.estado === 'pronto' ? naoLidas(carga.dados).length : 0;
  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <AppBar
        title="Notificações"
        onMenuPress={() => navegacao.dispatch(DrawerActions.openDrawer())}
        rightAction={n > 0 && <Button title="Todas lidas" size="sm" variant="ghost" onPress={lerTodas} />}
      />
      {n > 0 && (
        <Text style={[estilos.contagem, { color: tema.textSecond, backgroundColor: tema.bgMuted }]}>
          {`${n} não lida${n === 1 ? '' : 's'}`}
        </Text>
      )}
      <Carga carga={carga}>
        {(lista) => (
          <Lista lista={lista} rodape={TAB_HEIGHT + bottom + spacing.lg} onPress={ler} recarregar={carga.recarregar} />
        )}
      </Carga>
      <BottomTabBar activeTab="Menu" />
    </View>
  );
}

const estilos = StyleSheet.create({
  contagem: {
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
    fontSize: fontSize.sm,
    fontWeight: fontWeight.semibold,
  },
});
