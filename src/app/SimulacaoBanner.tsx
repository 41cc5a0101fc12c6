import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppStore } from '@/core/session/estado';
import { fontSize, fontWeight, palette, spacing } from '@/ui/tema/tema';
import { sairDaSimulacao } from './simulacao';

/** Stands at the foot of every screen while a platform operator uses the app as somebody else; a tap ends that. */
export function SimulacaoBanner() {
  const { bottom } = useSafeAreaInsets();
  const empresa = useAppStore((estado) => estado.simulandoEmpresa);
  const [saindo, setSaindo] = useState(false);
  if (!empresa) return null;

  const handleSair = async () => {
    setSaindo(true);
    await sairDaSimulacao();
    setSaindo(false);
  };
  return (
    <Pressable
      role="button"
      disabled={saindo}
      onPress={handleSair}
      style={[estilos.faixa, { paddingBottom: bottom + spacing.md, opacity: saindo ? 0.7 : 1 }]}
    >
      <Text style={estilos.texto}>Simulando: {empresa} — Toque para sair</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  faixa: { alignItems: 'center', paddingTop: spacing.md, paddingHorizontal: spacing.lg, backgroundColor: '#dc2626' },
  texto: { color: palette.white, fontSize: fontSize.base, fontWeight: fontWeight.bold, textAlign: 'center' },
});
