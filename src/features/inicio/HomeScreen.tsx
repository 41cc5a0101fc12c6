import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useAppStore } from '@/core/session/estado';
import { AvisoCompletarPerfil, FaixaConfirmarEmail } from '@/features/perfil/AvisosDaConta';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { useTabSwipe } from '@/ui/navegacao/useTabSwipe';
import { IaFab } from '@/ui/tela/IaFab';
import { Partes } from '@/ui/tela/SeFalhar';
import { Tela } from '@/ui/tela/Tela';
import { spacing } from '@/ui/tema/tema';
import { useCoachMark } from '@/ui/tours/useCoachMark';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Atalhos } from './Atalhos';
import { BannersCarousel } from './banners/BannersCarousel';
import { Cabecalho, SOBREPOSICAO } from './Cabecalho';
import { CardsDoInicio } from './cards/CardsDoInicio';
import { Hoje } from './Hoje';
import { PendenciasCard } from './pendencias/PendenciasCard';
import { useAcessoDoInicio } from './useAcessoDoInicio';
import { useInicio } from './useInicio';

const TOUR = [
  {
    title: 'Dados da sua empresa',
    description: 'Toque aqui para editar logo, razão social e informações de contato da sua empresa.',
    naPagina: true,
  },
  {
    title: 'Menu lateral',
    description: 'Acesse todas as funcionalidades: OS, Agenda, Catálogo, Clientes, Financeiro e muito mais.',
  },
  {
    title: 'Painel de desempenho',
    description:
      'Cards com seus números em tempo real — orçamentos, OS, agenda e recibos. Toque em qualquer um para navegar.',
    naPagina: true,
  },
  {
    title: 'Criar rapidamente',
    description:
      'Toque no ＋ para criar orçamento, recibo, cliente, compromisso, post na rede ou lançamento financeiro.',
  },
];

export function HomeScreen({ navigation }: PropsTela<'HomeDashboard'>) {
  const inicio = useInicio();
  // A question that lies over the page ends no download. Later ones do not matter.
  const baixando = useAppStore(({ syncEstado }) => !inicio.baixou && syncEstado.baixando);
  const acesso = useAcessoDoInicio();
  // The first synchronisation of a phone brings the rights and all figures: until then the cards would be zeros.
  const [estreia, setEstreia] = useState(false);
  const estreando = inicio.atualizando && !inicio.simulada && (estreia || (!acesso.loading && !acesso.conhecido));
  if (estreando !== estreia) setEstreia(estreando);
  const esperando = acesso.loading || estreando;

  const { stepRef, startTour, pagina, conteudo } = useCoachMark('home', TOUR);
  useFocusEffect(
    useCallback(() => {
      void startTour();
    }, [startTour]),
  );

  return (
    <GestureDetector gesture={useTabSwipe('Home')} touchAction="pan-y">
      <View style={estilos.tela} collapsable={false}>
        <Tela aba="Home" alvos={{ abaMenu: stepRef(1), criar: stepRef(3) }} flutuante={<IaFab />}>
          <ScrollView ref={pagina} refreshControl={inicio.refreshControl} showsVerticalScrollIndicator={false}>
            <View ref={conteudo} collapsable={false}>
              <Cabecalho logo={inicio.logo} empresaRef={stepRef(0)} />
              <Coluna gap="md" style={estilos.conteudo}>
                <Partes>
                  <CardsDoInicio
                    numeros={esperando || !inicio.baixou ? undefined : inicio.numeros}
                    acesso={acesso}
                    erro={inicio.falhou || (!inicio.baixou && !inicio.atualizando && !baixando)}
                    onTentar={inicio.baixou ? inicio.recarregar : inicio.atualizar}
                  />
                  <FaixaConfirmarEmail onConfirmado={inicio.atualizar} />
                  <AvisoCompletarPerfil onAbrir={() => navigation.navigate('CompletarPerfil')} />
                  <BannersCarousel />
                  <Hoje numeros={inicio.numeros} baixou={inicio.baixou} falhou={inicio.falhou} />
                  <Atalhos ref={stepRef(2)} temAcesso={acesso.temAcesso} acessoLido={!esperando} />
                  <PendenciasCard temAcesso={acesso.temAcesso} acessoLido={!esperando} />
                </Partes>
              </Coluna>
            </View>
          </ScrollView>
        </Tela>
      </View>
    </GestureDetector>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  // At the end there is room for the assistant's button.
  conteudo: { marginTop: -SOBREPOSICAO, paddingHorizontal: spacing.lg, paddingBottom: 80 },
});
