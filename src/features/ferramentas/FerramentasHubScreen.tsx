import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BottomTabBar, TAB_HEIGHT } from '@/ui/navegacao/BottomTabBar';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { CATEGORIAS, HUBS, type Hub } from './categorias';
import { CategoriaAtual, useAcento } from './pecas/acento';

export function FerramentasHubScreen() {
  const tema = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={[estilos.tela, { backgroundColor: tema.bg }]}>
      <View
        style={[
          estilos.topo,
          { paddingTop: top + spacing.lg, backgroundColor: tema.bgCard, borderBottomColor: tema.border },
        ]}
      >
        <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
          Ferramentas
        </Text>
        <Text style={{ color: tema.textMuted, fontSize: fontSize.sm }}>Calculadoras técnicas para uso em campo</Text>
      </View>
      <ScrollView contentContainerStyle={[estilos.corpo, { paddingBottom: TAB_HEIGHT + bottom + spacing.xxl }]}>
        <View style={estilos.grade}>
          {CATEGORIAS.map((categoria) => (
            <CategoriaAtual key={categoria} value={categoria}>
              <CartaoDaCategoria {...HUBS[categoria]} />
            </CategoriaAtual>
          ))}
        </View>
        <Text style={[estilos.rodape, { color: tema.textMuted }]}>
          Todos os cálculos são realizados localmente — funciona sem internet.
        </Text>
      </ScrollView>
      <BottomTabBar activeTab="Menu" />
    </View>
  );
}

function CartaoDaCategoria({ rota, icone, titulo, descricao, quantas }: Hub) {
  const tema = useTheme();
  const { navigate } = useNavegacao();
  const { cor, texto } = useAcento();
  return (
    <Pressable
      role="button"
      aria-label={`${titulo}. ${descricao}`}
      onPress={() => navigate(rota)}
      style={({ pressed }) => [
        estilos.cartao,
        shadow.md,
        { backgroundColor: tema.bgCard, borderColor: tema.border, borderTopColor: cor, opacity: pressed ? 0.75 : 1 },
      ]}
    >
      <Ico name={icone} size={36} />
      <Text style={[estilos.nome, { color: tema.text }]}>{titulo}</Text>
      <Text style={[estilos.descricao, { color: tema.textMuted }]}>{descricao}</Text>
      <Text style={[estilos.quantas, { color: texto, backgroundColor: `${cor}18` }]}>{quantas}</Text>
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  topo: { gap: 2, padding: spacing.lg, borderBottomWidth: StyleSheet.hairlineWidth },
  titulo: { fontSize: fontSize['3xl'], fontWeight: fontWeight.black },
  corpo: { width: '100%', maxWidth: 640, alignSelf: 'center', padding: spacing.lg, gap: spacing.xxl },
  grade: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: spacing.md },
  cartao: {
    width: '48%',
    alignItems: 'flex-start',
    gap: 6,
    padding: spacing.lg,
    borderWidth: 1,
    borderTopWidth: 3,
    borderRadius: radius.xxl,
  },
  nome: { fontSize: fontSize.base, fontWeight: fontWeight.black, marginTop: spacing.xs },
  descricao: { flexGrow: 1, fontSize: fontSize.xs, lineHeight: 15 },
  quantas: {
    fontSize: 10,
    fontWeight: fontWeight.black,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
    borderRadius: radius.full,
    overflow: 'hidden',
  },
  rodape: { fontSize: fontSize.xs, textAlign: 'center' },
});
