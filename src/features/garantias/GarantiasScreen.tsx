import { DrawerActions } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDb } from '@/core/db/conexao';
import { useModuloAccess } from '@/core/session/useModuloAccess';
import { pull } from '@/core/sync/pull';
import { alertar } from '@/platform/alertas';
import { BottomTabBar, TAB_HEIGHT } from '@/ui/navegacao/BottomTabBar';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { AppBar, BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing, useTheme } from '@/ui/tema/tema';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { abrirDaGarantia } from './acionamento';
import { OrcamentosSemGarantia } from './aprovacao/OrcamentosSemGarantia';
import { PosAprovacaoDrawer } from './aprovacao/PosAprovacaoDrawer';
import { buscarGarantia, FILTROS, type Filtro, type Garantia, listarGarantias } from './garantias';
import { CartaoDaGarantia } from './lista/CartaoDaGarantia';
import { DetalheDaGarantia } from './lista/DetalheDaGarantia';
import { useAcoes } from './lista/useAcoes';
import type { OrcamentoAprovado } from './registro';

type Props = PropsTela<'GarantiasLista'> | PropsTela<'PendenciaGarantias'>;

/** The company's warranties as this phone holds them. */
export function GarantiasScreen({ navigation, route }: Props) {
  const tema = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { temAcesso } = useModuloAccess();
  const podeRegistrar = temAcesso('garantias') && temAcesso('orcamentos');
  const [filtro, setFiltro] = useState<Filtro>(FILTROS[0]);
  const lista = useCarga((bd) => listarGarantias(bd, filtro), { filtros: [filtro.rotulo] });
  const [atualizando, setAtualizando] = useState(false);
  const [aberta, setAberta] = useState<Garantia>();
  const { gerando, acionando, ...acoes } = useAcoes(navigation, () => setAberta(undefined));
  const [escolhendo, setEscolhendo] = useState(false);
  const [orc, setOrc] = useState<OrcamentoAprovado>();
  const garantias = lista.estado === 'pronto' ? lista.dados : [];
  // As it is now: a synchronisation may have changed it since it was opened, or given it the service's id.
  const detalhe =
    garantias.find(({ id }) => id === aberta?.id) ??
    garantias.find(({ id_orcamento }) => aberta && aberta.id < 0 && id_orcamento === aberta.id_orcamento) ??
    aberta;

  const abrir = route.params?.abrir;
  useEffect(() => {
    if (!abrir) return;
    navigation.setParams({ abrir: undefined });
    getDb()
      .then((bd) => buscarGarantia(bd, abrir))
      .then(
        (garantia) => garantia && setAberta(garantia),
        () => alertar('Não foi possível abrir', 'Atualize as garantias e tente novamente.'),
      );
  }, [abrir, navigation]);

  const atualizar = async () => {
    setAtualizando(true);
    await pull().catch(() => undefined);
    await lista.recarregar();
    setAtualizando(false);
  };

  return (
    <View style={{ flex: 1, backgroundColor: tema.bg }}>
      <AppBar
        title="Garantias"
        subtitle={`${garantias.length} garantia${garantias.length === 1 ? '' : 's'}`}
        onMenuPress={() => navigation.dispatch(DrawerActions.openDrawer())}
        rightAction={
          podeRegistrar && <BotaoDaBarra icone="plus" rotulo="Registrar garantia" onPress={() => setEscolhendo(true)} />
        }
      />
      <View role="radiogroup" aria-label="Situação" style={estilos.filtros}>
        <Fileira>
          {FILTROS.map((opcao) => (
            <Chip
              key={opcao.rotulo}
              label={opcao.rotulo}
              selected={opcao === filtro}
              onPress={() => setFiltro(opcao)}
            />
          ))}
        </Fileira>
      </View>
      <Carga carga={lista}>
        {(garantias) => (
          <FlatList
            data={garantias}
            keyExtractor={({ id }) => String(id)}
            contentContainerStyle={[estilos.lista, { paddingBottom: TAB_HEIGHT + bottom + spacing.xxl }]}
            refreshControl={<RefreshControl refreshing={atualizando} onRefresh={atualizar} />}
            renderItem={({ item }) => <CartaoDaGarantia garantia={item} onPress={() => setAberta(item)} />}
            ListEmptyComponent={
              <EmptyState
                iconName="shield-outline"
                title="Nenhuma garantia encontrada"
                description="As garantias aparecem aqui após a aprovação de um orçamento."
              />
            }
          />
        )}
      </Carga>
      {detalhe && (
        <DetalheDaGarantia
          garantia={detalhe}
          onClose={() => setAberta(undefined)}
          aoAbrir={(tabela, id) => {
            setAberta(undefined);
            void abrirDaGarantia(navigation, tabela, id);
          }}
          aoGerarCertificado={() => void acoes.gerarCertificado(detalhe)}
          gerando={gerando === detalhe.id}
          aoAcionar={() => acoes.confirmarAcionamento(detalhe)}
          acionando={acionando}
        />
      )}
      <OrcamentosSemGarantia
        visible={escolhendo}
        onClose={() => setEscolhendo(false)}
        aoEscolher={(orcamento) => {
          setEscolhendo(false);
          setOrc(orcamento);
        }}
      />
      <PosAprovacaoDrawer
        visible={orc !== undefined}
        orc={orc}
        onClose={() => setOrc(undefined)}
        onConfirmed={() => {
          setOrc(undefined);
          void lista.recarregar();
        }}
      />
      <BottomTabBar activeTab="Menu" />
    </View>
  );
}

const estilos = StyleSheet.create({
  filtros: { paddingHorizontal: spacing.lg, paddingTop: spacing.md },
  lista: { flexGrow: 1, gap: spacing.sm, padding: spacing.lg },
});
