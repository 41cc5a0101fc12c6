import { StyleSheet, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { radius, spacing, useTheme } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';

/** What the network's place shows until the network is released. */
export function BrovelaBookEmBreve() {
  const tema = useTheme();
  const navegacao = useNavegacao();
  return (
    <View style={[estilos.tela, { backgroundColor: tema.bg }]}>
      <View style={[estilos.quadro, { backgroundColor: `${tema.brand}22` }]}>
        <Ico name="account-group-outline" size={44} color={tema.brand} />
      </View>
      <Texto role="heading" tipo="titulo" tamanho="2xl" centro>
        BrovelaBook em breve
      </Texto>
      <Texto cor="secundario" centro style={{ maxWidth: 340 }}>
        Estamos preparando a rede dos profissionais do ZezozorUza. Quando estiver pronta, ela aparece aqui no menu.
      </Texto>
      <Button title="Voltar ao início" onPress={() => navegacao.navigate('Home')} />
    </View>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing['3xl'], gap: spacing.lg },
  quadro: { padding: spacing.xl, borderRadius: radius.xl },
});
