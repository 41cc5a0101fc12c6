import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { pull } from '@/core/sync/chegada/pull';
import { alertar } from '@/platform/alertas';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { plural } from '@/ui/textos/formatos';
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
  const { temAcesso } = useModuloAccess();
  const podeRegistrar = temAcesso('garantias') && temAcesso('orcamentos');
  const [filtro, setFiltro] = useState<Filtro>(FILTROS[0]);
  const lista = useCarga((bd) => listarGarantias(bd, filtro), { filtros: [filtro.rotulo] });
  const { refreshControl } = useAtualizar(lista.recarregar, { sincronizar: pull });
  const [aberta, setAberta] = useState<Garantia>();
  const { handleGerarCertificado, handleAcionar } = useAcoes(navigation, () => setAberta(undefined));
  const [escolhendo, setEscolhendo] = useState(false);
  const [orc, setOrc] = useState<OrcamentoAprovado>();
  const garantias = lista.dados ?? [];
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

  return (
    <Tela
      titulo="Garantias"
      subtitulo={plural(garantias.length, 'garantia')}
      menu
      aba="Menu"
      acoes={
        podeRegistrar && <BotaoDaBarra icone="plus" rotulo="Registrar garantia" onPress={() => setEscolhendo(true)} />
      }
    >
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
            contentContainerStyle={estiloDeLista}
            refreshControl={refreshControl}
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
          aoGerarCertificado={() => handleGerarCertificado.executar(detalhe)}
          gerando={handleGerarCertificado.ocupadaEm(detalhe.id)}
          aoAcionar={() => handleAcionar.executar(detalhe)}
          acionando={handleAcionar.ocupada}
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
    </Tela>
  );
}

const estilos = StyleSheet.create({
  filtros: { paddingHorizontal: spacing.lg, paddingTop: spacing.md },
});
