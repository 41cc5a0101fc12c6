import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { BotaoDaBarra } from '@/ui/tela/AppBar';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Loading } from '@/ui/tela/Loading';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { Chip } from '@/ui/widgets/Chip';
import { Fileira } from '@/ui/widgets/Fileira';
import { AgendaDeRenovacao } from './AgendaDeRenovacao';
import { useAvisados } from './avisados';
import { CartaoDaLinha } from './CartaoDaLinha';
import { carregarCentral } from './consulta';
import { Resumo } from './Resumo';
import { type Central, ORIGENS } from './regras';

/** Every warranty that the company gives, as the service brings them together from orders, quotes and the rest. */
export function GarantiasCentralScreen({ navigation, route }: PropsTela<'Garantias'>) {
  const [tentativa, setTentativa] = useState(0);
  const carga = useCarga(carregarCentral, { assunto: [tentativa] });
  const { central, falha } = carga.dados ?? {};
  const [filtros, setFiltros] = useState<Filtros>({});

  // Whoever names a warranty wants its own page, which this phone holds.
  const abrir = route.params?.abrir;
  useEffect(() => {
    if (!abrir) return;
    navigation.setParams({ abrir: undefined });
    navigation.navigate('GarantiasLista', { abrir });
  }, [abrir, navigation]);

  const semCentral = !falha ? 'Carregando…' : falha.recusada ? 'Indisponível' : 'Sem conexão';
  return (
    <Tela
      titulo="Central de garantias"
      subtitulo={central ? `${central.resumo.total ?? 0} no total` : semCentral}
      barra="marca"
      menu
      rotuloDoBotao="Abrir menu"
      acoes={
        <BotaoDaBarra
          icone="certificate-outline"
          rotulo="Lista local e certificados"
          onPress={() => navigation.navigate('GarantiasLista')}
        />
      }
    >
      {!central && !falha && <Loading fullscreen />}
      {falha?.proibida && (
        <EmptyState
          iconName="lock-outline"
          title={falha.motivo}
          description="As garantias que você pode ver estão na lista deste aparelho."
          actionLabel="Abrir lista local"
          onAction={() => navigation.navigate('GarantiasLista')}
        />
      )}
      {falha && !falha.proibida && (
        <View style={estilos.falha}>
          <EmptyState
            iconName={falha.recusada ? 'lock-outline' : 'wifi-off'}
            title={falha.motivo}
            actionLabel="Tentar de novo"
            onAction={() => setTentativa(tentativa + 1)}
          />
          <Button
            title="Abrir lista local (offline)"
            variant="secondary"
            fullWidth
            onPress={() => navigation.navigate('GarantiasLista')}
          />
        </View>
      )}
      {central && (
        <Conteudo
          {...central}
          filtros={filtros}
          filtrar={(mudanca) => setFiltros((antes) => ({ ...antes, ...mudanca }))}
          recarregar={carga.recarregar}
        />
      )}
    </Tela>
  );
}

type Filtros = { situacao?: string; origem?: string; semAvisados?: boolean };

type PropsDoConteudo = Central & {
  filtros: Filtros;
  filtrar: (mudanca: Filtros) => void;
  recarregar: () => Promise<void>;
};

function Conteudo({ linhas, resumo, agenda, filtros, filtrar, recarregar }: PropsDoConteudo) {
  const { avisados, avisar } = useAvisados();
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const [comHistorico, setComHistorico] = useState<readonly string[]>([]);
  const { situacao, origem, semAvisados = false } = filtros;

  const origens = Object.entries(ORIGENS).flatMap(([chave, { rotulo = chave } = {}]) => {
    const total = linhas.filter((linha) => linha.origem === chave).length;
    return total > 0 ? [{ chave, rotulo: `${rotulo} ${total}` }] : [];
  });
  const jaAvisadas = linhas.filter(({ chave }) => avisados[chave]).length;
  const visiveis = linhas.filter(
    (linha) =>
      (!situacao || linha.situacao === situacao) &&
      (!origem || linha.origem === origem) &&
      !(semAvisados && avisados[linha.chave]),
  );
  const alternarHistorico = (chave: string) =>
    setComHistorico((antes) => (antes.includes(chave) ? antes.filter((outra) => outra !== chave) : [...antes, chave]));
  const topo = (
    <View style={estilos.topo}>
      <Resumo resumo={resumo} escolhida={situacao} aoEscolher={(escolhida) => filtrar({ situacao: escolhida })} />
      <AgendaDeRenovacao agenda={agenda} />
      <Fileira>
        {[{ chave: undefined, rotulo: `Todas ${linhas.length}` }, ...origens].map(({ chave, rotulo }) => (
          <Chip key={rotulo} label={rotulo} selected={chave === origem} onPress={() => filtrar({ origem: chave })} />
        ))}
      </Fileira>
      {jaAvisadas > 0 && (
        <View style={estilos.avisados}>
          <Chip
            role="checkbox"
            label={`✓ Ocultar já avisados ${jaAvisadas}`}
            selected={semAvisados}
            onPress={() => filtrar({ semAvisados: !semAvisados })}
          />
        </View>
      )}
    </View>
  );
  return (
    <FlatList
      data={visiveis}
      keyExtractor={({ chave }) => chave}
      refreshControl={refreshControl}
      contentContainerStyle={estiloDeLista}
      ListHeaderComponent={topo}
      renderItem={({ item }) => (
        <CartaoDaLinha
          linha={item}
          avisadoEm={avisados[item.chave]}
          aoAvisar={() => void avisar(item)}
          comHistorico={comHistorico.includes(item.chave)}
          alternarHistorico={() => alternarHistorico(item.chave)}
        />
      )}
      ListEmptyComponent={
        <EmptyState
          iconName="magnify"
          title="Nenhuma garantia nesses filtros"
          description="Elas aparecem sozinhas ao concluir uma OS, aprovar um orçamento com prazo de garantia ou registrar equipamentos."
        />
      }
    />
  );
}

const estilos = StyleSheet.create({
  falha: { flex: 1, gap: spacing.md, padding: spacing.lg },
  topo: { gap: spacing.md },
  avisados: { flexDirection: 'row' },
});
