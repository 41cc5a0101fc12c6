import { useEffect, useRef, useState } from 'react';
import { SectionList, StyleSheet } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
import { CampoDeBusca } from '@/ui/campos/CampoDeBusca';
import type { PropsTela } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { IaFab } from '@/ui/tela/IaFab';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { Tela } from '@/ui/tela/Tela';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { type Cor, useTom } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { reaisInteiros } from '@/ui/textos/formatos';
import { Abas } from '@/ui/widgets/Abas';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { CartaoDoLead } from './funil/CartaoDoLead';
import { FollowUps } from './funil/FollowUps';
import { Origens } from './funil/Origens';
import { Previsao } from './funil/Previsao';
import { lerFunil } from './leads';
import { combina, ETAPAS, type Etapa, type Lead, metricas, naEtapa } from './regras';

/** What was asked for begins beneath the company's figures, where it would lie out of sight. */
function useAosResultados(pedido: string) {
  const lista = useRef<SectionList<Lead, (typeof ETAPAS)[number]>>(null);
  const alturaDosNumeros = useRef(0);
  useEffect(() => {
    const y = pedido ? spacing.lg + alturaDosNumeros.current : 0; // the list's margin lies above them
    lista.current?.getScrollResponder()?.scrollTo({ y, animated: false });
  }, [pedido]);
  return { lista, alturaDosNumeros };
}

/** The recent quotes as a funnel. No stage is stored: each follows from the quote and what names it. */
export function PipelineScreen({ navigation }: PropsTela<'PipelineList'>) {
  const empresa = useAppStore(({ user }) => user?.empresa_nome);
  const carga = useCarga((bd) => lerFunil(bd, empresa), { filtros: [empresa] });
  const { refreshControl } = useAtualizar(carga.recarregar);
  const [aba, setAba] = useState<Etapa | 'todos'>('todos');
  const [busca, setBusca] = useState('');

  const { lista, alturaDosNumeros } = useAosResultados(`${aba === 'todos' ? '' : aba}${busca.trim()}`);

  const leads = carga.dados?.leads ?? [];
  const grupos = ETAPAS.map((etapa) => ({ ...etapa, items: naEtapa(leads, etapa.key) }));
  const secoes = grupos
    .filter(({ key }) => aba === 'todos' || aba === key)
    .map((grupo) => ({ ...grupo, data: grupo.items.filter((lead) => combina(lead, busca)) }))
    .filter(({ data }) => data.length > 0);
  const abrir = ({ id, numero, cliente_nome }: Lead) =>
    navigation.navigate('PipelineDetail', { id, numero: numero ?? undefined, cliente: cliente_nome });

  return (
    <Tela titulo="Pipeline CRM" menu aba="Menu" flutuante={<IaFab />} naBarra={<Metricas leads={carga.dados?.leads} />}>
      <CampoDeBusca value={busca} onChangeText={setBusca} placeholder="Buscar cliente ou número…" />
      <Abas
        opcoes={[
          { key: 'todos' as const, label: 'Todos', contagem: leads.length },
          ...grupos.map(({ key, label, icon, items }) => ({ key, label, icone: icon, contagem: items.length })),
        ]}
        valor={aba}
        aoMudar={setAba}
      />
      <Carga carga={carga}>
        {({ followUps }) => (
          <SectionList
            ref={lista}
            sections={secoes}
            keyExtractor={({ id }) => String(id)}
            renderSectionHeader={({ section }) => <Cabeca etapa={section} quantos={section.data.length} />}
            renderItem={({ item, section }) => (
              <CartaoDoLead lead={item} cor={section.cor} onPress={() => abrir(item)} />
            )}
            stickySectionHeadersEnabled={false}
            refreshControl={refreshControl}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[estiloDeLista, { gap: spacing.sm }]}
            ListHeaderComponent={
              <Coluna
                gap="md"
                onLayout={({ nativeEvent }) => {
                  alturaDosNumeros.current = nativeEvent.layout.height;
                }}
              >
                <Previsao leads={leads} />
                <FollowUps lista={followUps} />
                <Origens leads={leads} />
              </Coluna>
            }
            ListEmptyComponent={
              <EmptyState
                iconName="folder-outline"
                title="Nenhum lead encontrado"
                description="Crie um orçamento para começar"
              />
            }
          />
        )}
      </Carga>
    </Tela>
  );
}

/** What is not known keeps its place, for zeros would be wrong: whoever may not see receipts has none on this phone. */
function Metricas({ leads }: { leads: Lead[] | undefined }) {
  const { conversao, faturado } = metricas(leads ?? []);
  const comRecibos = useModuloAccess().temAcesso('recibos');
  const celula = (rotulo: string, valor: string | number, cor: Cor, conhecido = true) => (
    <Coluna centro gap={0} style={{ flexGrow: 1 }}>
      <Texto tipo="titulo" cor={cor}>
        {leads && conhecido ? valor : '—'}
      </Texto>
      <Texto tipo="legenda">{rotulo}</Texto>
    </Coluna>
  );
  return (
    <Linha>
      {celula('Leads', leads?.length ?? 0, 'texto')}
      {celula('Conversão', `${conversao}%`, 'marca', comRecibos)}
      {celula('Faturado', reaisInteiros(faturado), 'sucesso', comRecibos)}
    </Linha>
  );
}

const Cabeca = ({ etapa, quantos }: { etapa: (typeof ETAPAS)[number]; quantos: number }) => (
  <Linha style={[estilos.cabeca, { backgroundColor: useTom(etapa.cor).cheio }]}>
    <Ico name={etapa.icon} size={18} color="branco" />
    <Texto role="heading" peso="bold" cor="branco" flex>
      {etapa.label}
    </Texto>
    <Texto peso="bold" cor="branco">
      {quantos}
    </Texto>
  </Linha>
);

const estilos = StyleSheet.create({
  cabeca: {
    marginTop: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
  },
});
