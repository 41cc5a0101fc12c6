import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { getErrorMessage } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { fullSync } from '@/core/sync/sincronizar';
import { AvisoCompletarPerfil, FaixaConfirmarEmail } from '@/features/perfil/AvisosDaConta';
import { BottomTabBar, TAB_HEIGHT } from '@/ui/navegacao/BottomTabBar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { AppBar } from '@/ui/tela/AppBar';
import { BellButton } from '@/ui/tela/BellButton';
import { spacing, useTheme } from '@/ui/tema/tema';
import { useCoachMark } from '@/ui/tours/useCoachMark';
import { Button } from '@/ui/widgets/Button';

const TOUR = [
  {
    title: 'Menu lateral',
    description: 'Acesse todas as funcionalidades: OS, Agenda, Catálogo, Clientes, Financeiro e muito mais.',
  },
  {
    title: 'Criar rapidamente',
    description:
      'Toque no ＋ para criar orçamento, recibo, cliente, compromisso, post na rede ou lançamento financeiro.',
  },
];

/** What every start needs, until the real home page is built. */
export function HomeScreen() {
  const tema = useTheme();
  const [aviso, setAviso] = useState('');
  const { baixando, ultimaSyncOk } = useAppStore((estado) => estado.syncEstado);
  const { navigate } = useNavegacao();
  const [focos, setFocos] = useState(0);
  const { stepRef, startTour } = useCoachMark('home', TOUR);
  useFocusEffect(
    useCallback(() => {
      setFocos((antes) => antes + 1);
      void startTour();
    }, [startTour]),
  );

  const sincronizar = async () => {
    setAviso('');
    await fullSync().then(
      () => setAviso('Tudo em dia'),
      (erro) => setAviso(getErrorMessage(erro)),
    );
  };
  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <AppBar title="Início" rightAction={<BellButton />} />
      <ScrollView contentContainerStyle={estilos.conteudo}>
        <FaixaConfirmarEmail />
        <AvisoCompletarPerfil onAbrir={() => navigate('CompletarPerfil')} recarregar={focos} />
        <Button title="Sincronizar" onPress={sincronizar} />
        <Text role="status" accessibilityLiveRegion="polite" style={{ color: tema.textSecond }}>
          {baixando && !ultimaSyncOk ? 'Recebendo os dados da empresa…' : aviso}
        </Text>
      </ScrollView>
      <BottomTabBar activeTab="Home" menuRef={stepRef(0)} fabRef={stepRef(1)} />
    </View>
  );
}

const estilos = StyleSheet.create({
  conteudo: { padding: spacing.lg, paddingBottom: TAB_HEIGHT + spacing.xxl, gap: spacing.md },
});
