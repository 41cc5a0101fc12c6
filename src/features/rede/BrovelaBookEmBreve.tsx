import { StyleSheet, Text, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';

/** What the network's place shows until the network is released. */
export function BrovelaBookEmBreve() {
  const tema = useTheme();
  const navegacao = useNavegacao();
  return (
    <View style={[estilos.tela, { backgroundColor: tema.bg }]}>
      <View style={[estilos.quadro, { backgroundColor: `${tema.brand}22` }]}>
        <Ico name="account-group-outline" size={44} color={tema.brand} />
      </View>
      <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
        BrovelaBook em breve
      </Text>
      <Text style={[estilos.texto, { color: tema.textSecond }]}>
        Estamos preparando a rede dos profissionais do ZezozorUza. Quando estiver pronta, ela aparece aqui no menu.
      </Text>
      <Button title="Voltar ao início" onPress={() => navegacao.navigate('Home')} />
    </View>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing['3xl'], gap: spacing.lg },
  quadro: { padding: spacing.xl, borderRadius: radius.xl },
  titulo: { fontSize: fontSize['2xl'], fontWeight: fontWeight.bold, textAlign: 'center' },
  texto: { fontSize: fontSize.base, lineHeight: 21, textAlign: 'center', maxWidth: 340 },
});
