import { StyleSheet, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Pagina } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { spacing } from '@/ui/tema/tema';
import { Avatar } from '@/ui/widgets/Avatar';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
import { CATEGORIAS, HUBS, type Hub } from './categorias';
import { CategoriaAtual, useAcento } from './pecas/acento';

export const FerramentasHubScreen = () => (
  <Tela titulo="Ferramentas" subtitulo="Calculadoras técnicas para uso em campo" aba="Menu">
    <Pagina>
      <View style={estilos.grade}>
        {CATEGORIAS.map((categoria) => (
          <CategoriaAtual key={categoria} value={categoria}>
            <CartaoDaCategoria {...HUBS[categoria]} />
          </CategoriaAtual>
        ))}
      </View>
      <Texto tipo="legenda" centro>
        Todos os cálculos são realizados localmente — funciona sem internet.
      </Texto>
    </Pagina>
  </Tela>
);

function CartaoDaCategoria({ rota, icone, titulo, descricao, quantas }: Hub) {
  const { navigate } = useNavegacao();
  const { cor } = useAcento();
  return (
    <Cartao faixa={cor} rotulo={`${titulo}. ${descricao}`} onPress={() => navigate(rota)} style={estilos.cartao}>
      <Avatar quadrado icone={icone} tom={cor} size={44} />
      <Texto tipo="destaque">{titulo}</Texto>
      <Texto tipo="legenda" style={{ flexGrow: 1 }}>
        {descricao}
      </Texto>
      <Badge size="sm" tom={cor} label={quantas} />
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  grade: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: spacing.md },
  cartao: { width: '48%', gap: 6 },
});
