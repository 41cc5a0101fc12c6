import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { type Categoria, type Entrada, HUBS } from './categorias';
import { CategoriaAtual, useAcento } from './pecas/acento';
import { FerramentaHeader } from './pecas/FerramentaHeader';

export const CftvHubScreen = () => <HubDaCategoria categoria="cftv" />;
export const EletricaHubScreen = () => <HubDaCategoria categoria="eletrica" />;
export const SolarHubScreen = () => <HubDaCategoria categoria="solar" />;
export const AcHubScreen = () => <HubDaCategoria categoria="ac" />;
export const FibraHubScreen = () => <HubDaCategoria categoria="fibra" />;

function HubDaCategoria({ categoria }: { categoria: Categoria }) {
  const tema = useTheme();
  const { goBack } = useNavegacao();
  const { titulo, subtitulo, icone, calculadoras } = HUBS[categoria];
  return (
    <CategoriaAtual value={categoria}>
      <View style={[estilos.tela, { backgroundColor: tema.bg }]}>
        <FerramentaHeader titulo={titulo} subtitulo={subtitulo} icone={icone} onBack={goBack} />
        <ScrollView contentContainerStyle={estilos.corpo}>
          {calculadoras.map((calculadora) => (
            <CartaoDaCalculadora key={calculadora.rota} {...calculadora} />
          ))}
        </ScrollView>
      </View>
    </CategoriaAtual>
  );
}

function CartaoDaCalculadora({ rota, icone, titulo, descricao }: Entrada) {
  const tema = useTheme();
  const { navigate } = useNavegacao();
  const { cor } = useAcento();
  return (
    <Pressable
      role="button"
      aria-label={`${titulo}. ${descricao}`}
      onPress={() => navigate(rota)}
      style={({ pressed }) => [
        estilos.cartao,
        shadow.sm,
        { backgroundColor: pressed ? tema.bgMuted : tema.bgCard, borderLeftColor: cor },
      ]}
    >
      <View style={estilos.icone}>
        <Ico name={icone} size={28} />
      </View>
      <View style={estilos.textos}>
        <Text style={[estilos.titulo, { color: tema.text }]}>{titulo}</Text>
        <Text style={[estilos.descricao, { color: tema.textMuted }]}>{descricao}</Text>
      </View>
      <Ico name="chevron-right" size={22} color={tema.textMuted} />
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  corpo: { width: '100%', maxWidth: 640, alignSelf: 'center', padding: spacing.lg, gap: spacing.md },
  cartao: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 76,
    padding: spacing.lg,
    borderLeftWidth: 3,
    borderRadius: radius.xl,
  },
  icone: { width: 40, alignItems: 'center' },
  textos: { flex: 1, gap: 3 },
  titulo: { fontSize: fontSize.base, fontWeight: fontWeight.black },
  descricao: { fontSize: fontSize.xs, lineHeight: 15 },
});
