import { Pressable, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppStore } from '@/core/session/estado';
import { useAcao } from '@/ui/tela/useAcao';
import { fontSize, fontWeight, palette, spacing } from '@/ui/tema/tema';
import { sairDaSimulacao } from './simulacao';

/** Stands at the foot of every screen while a platform operator uses the app as somebody else; a tap ends that. */
export function SimulacaoBanner() {
  const { bottom } = useSafeAreaInsets();
  const empresa = useAppStore((estado) => estado.simulandoEmpresa);
  const sair = useAcao(sairDaSimulacao);
  if (!empresa) return null;
  return (
    <Pressable
      role="button"
      disabled={sair.ocupada}
      onPress={sair.executar}
      style={[estilos.faixa, { paddingBottom: bottom + spacing.md, opacity: sair.ocupada ? 0.7 : 1 }]}
    >
      <Text style={estilos.texto}>Simulando: {empresa} — Toque para sair</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  faixa: { alignItems: 'center', paddingTop: spacing.md, paddingHorizontal: spacing.lg, backgroundColor: '#dc2626' },
  texto: { color: palette.white, fontSize: fontSize.base, fontWeight: fontWeight.bold, textAlign: 'center' },
});
