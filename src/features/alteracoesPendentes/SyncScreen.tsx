import { DrawerActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { ActivityIndicator, SectionList, StyleSheet, Text, View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { AppBar } from '@/ui/tela/AppBar';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { useCarga } from '@/ui/tela/useCarga';
import { useRodapeSeguro } from '@/ui/tela/useRodapeSeguro';
import { fontSize, fontWeight, palette, radius, spacing, useTheme, useVermelho } from '@/ui/tema/tema';
import { Button } from '@/ui/widgets/Button';
import { AlteracaoNaFila } from './AlteracaoNaFila';
import { type Alteracao, lerPendencias, type Pendencias, temPendencia } from './alteracoes';
import { ConflitoEdicaoOs } from './ConflitoEdicaoOs';
import { CopiasEdicaoOs } from './CopiasEdicaoOs';
import { EstadoDaSincronizacao } from './EstadoDaSincronizacao';
import { LinhasTravadas } from './LinhasTravadas';
import { rotuloEntidade } from './rotulos';
import { type Acoes, useAcoes } from './useAcoes';

/** What the service does not have yet, and what the user can do about it. */
export function SyncScreen() {
  const tema = useTheme();
  const navegacao = useNavegacao();
  const pendencias = useCarga(lerPendencias);
  const { recarregar } = pendencias;
  const acoes = useAcoes(recarregar);
  const trabalhando = useAppStore(({ syncEstado }) => syncEstado.enviando || syncEstado.baixando);
  useEffect(() => {
    if (!trabalhando) void recarregar(); // the automatic synchronisation may have changed the queue
  }, [trabalhando, recarregar]);
  const voltar = navegacao.canGoBack();
  return (
    <View style={[estilos.tela, { backgroundColor: tema.bg }]}>
      <AppBar
        title="Alterações pendentes"
        onBackPress={voltar ? () => navegacao.goBack() : undefined}
        onMenuPress={() => navegacao.dispatch(DrawerActions.openDrawer())}
      />
      <Carga carga={pendencias}>{(dados) => <Lista dados={dados} acoes={acoes} />}</Carga>
      <Rodape acoes={acoes} />
    </View>
  );
}

type Secao = { titulo: string; texto: string; data: Alteracao[] };

function secoesDe({ esperando, falhas }: Pendencias): Secao[] {
  return [
    {
      titulo: `Esperando envio (${esperando.length})`,
      texto: 'Vão para o servidor na próxima sincronização. Se alguma não deveria ir, segure aqui.',
      data: esperando,
    },
    {
      titulo: `Falhas de sincronização (${falhas.length})`,
      texto: 'O servidor recebeu e rejeitou estas alterações — tentar de novo não vai resolver.',
      data: falhas,
    },
  ].filter(({ data }) => data.length > 0);
}

function Lista({ dados, acoes }: { dados: Pendencias; acoes: Acoes }) {
  const { falhas, travadas, copias } = dados;
  return (
    <SectionList
      sections={secoesDe(dados)}
      keyExtractor={({ id }) => String(id)}
      stickySectionHeadersEnabled={false}
      contentContainerStyle={estilos.conteudo}
      ListHeaderComponent={
        <>
          <EstadoDaSincronizacao dados={dados} />
          {acoes.erroDaSync ? <ErroDaSync mensagem={acoes.erroDaSync} /> : null}
          <LinhasTravadas grupos={travadas} />
          {!temPendencia(dados) && (
            <EmptyState
              iconName="check-circle-outline"
              title="Nada pendente"
              description="Tudo o que foi feito neste aparelho já está no servidor."
            />
          )}
        </>
      }
      renderSectionHeader={({ section }) => <Titulo {...section} />}
      renderItem={({ item }) =>
        falhas.includes(item) ? <Falha alteracao={item} acoes={acoes} /> : <Espera alteracao={item} acoes={acoes} />
      }
      ItemSeparatorComponent={Intervalo}
      ListFooterComponent={<CopiasEdicaoOs copias={copias} />}
    />
  );
}

const Intervalo = () => <View style={{ height: spacing.md }} />;

function Titulo({ titulo, texto }: { titulo: string; texto: string }) {
  const tema = useTheme();
  return (
    <View style={estilos.secao}>
      <Text role="heading" style={[estilos.titulo, { color: tema.text }]}>
        {titulo}
      </Text>
      <Text style={[estilos.texto, { color: tema.textSecond }]}>{texto}</Text>
    </View>
  );
}

type PropsDaAlteracao = { alteracao: Alteracao; acoes: Acoes };

function Espera({ alteracao, acoes }: PropsDaAlteracao) {
  const tema = useTheme();
  const rotulo = rotuloEntidade(alteracao.entidade);
  return (
    <AlteracaoNaFila alteracao={alteracao}>
      {alteracao.presa && (
        <Text style={[estilos.presa, { color: tema.textSecond }]}>
          Só vai depois da sua decisão sobre uma alteração recusada, mais abaixo.
        </Text>
      )}
      <View style={estilos.botoes}>
        <Button
          title="Detalhes"
          rotulo={`Ver a alteração de ${rotulo} que está esperando envio`}
          size="sm"
          variant="secondary"
          onPress={() => acoes.detalharEspera(alteracao)}
        />
        <Button
          title="Não enviar"
          rotulo={`Não enviar a alteração de ${rotulo}`}
          size="sm"
          variant="secondary"
          onPress={() => acoes.segurar(alteracao)}
        />
      </View>
    </AlteracaoNaFila>
  );
}

function Falha({ alteracao, acoes }: PropsDaAlteracao) {
  const vermelho = useVermelho();
  const { id, entidade, erro_msg, conflito, perguntas } = alteracao;
  const rotulo = rotuloEntidade(entidade);
  if (conflito)
    return (
      <AlteracaoNaFila alteracao={alteracao} motivo={conflito.message}>
        <ConflitoEdicaoOs
          key={erro_msg}
          queueId={id}
          conflito={conflito}
          perguntas={perguntas}
          onResolved={acoes.aposDecisao}
        />
      </AlteracaoNaFila>
    );
  const horarioOcupado = entidade.startsWith('agenda_') && erro_msg?.includes('[CONFLITO_AGENDA]');
  return (
    <AlteracaoNaFila alteracao={alteracao} motivo={erro_msg || 'motivo desconhecido'}>
      {horarioOcupado && (
        <Button
          title="Agendar mesmo assim"
          disabled={acoes.ocupado}
          onPress={() => acoes.forcar(alteracao)}
          style={estilos.forcar}
        />
      )}
      <View style={estilos.botoes}>
        <Button
          title="Detalhes"
          rotulo={`Ver o que ficou pendente em ${rotulo}`}
          size="sm"
          variant="secondary"
          onPress={() => acoes.detalharFalha(alteracao)}
        />
        <Button
          title="Tentar de novo"
          rotulo={`Tentar enviar de novo ${rotulo}`}
          size="sm"
          variant="secondary"
          onPress={() => acoes.reenviar(id)}
        />
        <Button
          title="Descartar"
          rotulo={`Descartar a alteração de ${rotulo} definitivamente`}
          size="sm"
          variant="secondary"
          textStyle={{ color: vermelho }}
          onPress={() => acoes.descartar(alteracao)}
        />
      </View>
    </AlteracaoNaFila>
  );
}

function ErroDaSync({ mensagem }: { mensagem: string }) {
  const vermelho = useVermelho();
  return (
    <View role="alert" aria-live="polite" style={[estilos.erro, { borderColor: palette.red }]}>
      <Text style={[estilos.titulo, { color: vermelho }]}>Erro na sincronização</Text>
      <Text style={[estilos.texto, { color: vermelho }]}>{mensagem}</Text>
    </View>
  );
}

/** Always in reach, however long the list is. */
function Rodape({ acoes: { ocupado, sincronizar } }: { acoes: Acoes }) {
  const tema = useTheme();
  const rodape = useRodapeSeguro();
  return (
    <View
      style={[
        estilos.rodape,
        { paddingBottom: rodape + spacing.md, backgroundColor: tema.bgCard, borderTopColor: tema.border },
      ]}
    >
      <Button
        title={ocupado ? 'Atualizando…' : 'Tentar atualizar'}
        size="lg"
        fullWidth
        disabled={ocupado}
        onPress={sincronizar}
      />
      {ocupado && <ActivityIndicator color={palette.white} style={estilos.giro} />}
    </View>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  conteudo: { padding: spacing.lg, paddingBottom: spacing.xxl, flexGrow: 1 },
  secao: { gap: spacing.xs, marginTop: spacing.xxl, marginBottom: spacing.md },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  texto: { fontSize: fontSize.sm, lineHeight: 18 },
  botoes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.md },
  presa: { fontSize: fontSize.sm, lineHeight: 18, fontStyle: 'italic', marginTop: spacing.sm },
  forcar: { marginTop: spacing.md },
  erro: { marginTop: spacing.md, padding: spacing.lg, borderWidth: 1, borderRadius: radius.lg, gap: spacing.xs },
  rodape: { paddingHorizontal: spacing.lg, paddingTop: spacing.md, borderTopWidth: StyleSheet.hairlineWidth },
  giro: { position: 'absolute', left: spacing['3xl'], top: spacing.md + 18 },
});
