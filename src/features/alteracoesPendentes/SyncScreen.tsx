import { useEffect } from 'react';
import { ActivityIndicator, SectionList, StyleSheet, View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { Carga } from '@/ui/tela/Carga';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useCarga } from '@/ui/tela/useCarga';
import { useCor } from '@/ui/tema/cores';
import { palette, spacing } from '@/ui/tema/tema';
import { Aviso } from '@/ui/widgets/Aviso';
import { Button } from '@/ui/widgets/Button';
import { Texto } from '@/ui/widgets/Texto';
import { AlteracaoNaFila } from './AlteracaoNaFila';
import { type Alteracao, getPendencias, type Pendencias } from './alteracoes';
import { ConflitoEdicaoOs } from './ConflitoEdicaoOs';
import { CopiasEdicaoOs } from './CopiasEdicaoOs';
import { EstadoDaSincronizacao } from './EstadoDaSincronizacao';
import { LinhasTravadas } from './LinhasTravadas';
import { rotuloEntidade } from './rotulos';
import { type Acoes, useAcoes } from './useAcoes';

/** What the service does not have yet, and what the user can do about it. */
export function SyncScreen() {
  const navegacao = useNavegacao();
  const pendencias = useCarga(getPendencias);
  const { recarregar } = pendencias;
  const acoes = useAcoes(recarregar);
  const trabalhando = useAppStore(({ syncEstado }) => syncEstado.enviando || syncEstado.baixando);
  useEffect(() => {
    if (!trabalhando) void recarregar(); // the automatic synchronisation may have changed the queue
  }, [trabalhando, recarregar]);
  return (
    <Tela titulo="Alterações pendentes" voltar={navegacao.canGoBack()} menu rodape={<Atualizar acoes={acoes} />}>
      <Carga carga={pendencias}>{(dados) => <Lista dados={dados} acoes={acoes} />}</Carga>
    </Tela>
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
          {acoes.erroDaSync ? (
            <Aviso tom="perigo" titulo="Erro na sincronização" texto={acoes.erroDaSync} style={estilos.erro} />
          ) : null}
          <LinhasTravadas grupos={travadas} />
          {dados.tudoEnviado && (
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
  return (
    <View style={estilos.secao}>
      <Texto tamanho="lg" peso="bold" role="heading">
        {titulo}
      </Texto>
      <Texto tipo="legenda">{texto}</Texto>
    </View>
  );
}

type PropsDaAlteracao = { alteracao: Alteracao; acoes: Acoes };

function Espera({ alteracao, acoes }: PropsDaAlteracao) {
  const rotulo = rotuloEntidade(alteracao.entidade);
  return (
    <AlteracaoNaFila alteracao={alteracao}>
      {alteracao.presa && (
        <Texto tipo="legenda" style={estilos.presa}>
          Só vai depois da sua decisão sobre uma alteração recusada, mais abaixo.
        </Texto>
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
          onPress={() => acoes.segurarPendencia(alteracao)}
        />
      </View>
    </AlteracaoNaFila>
  );
}

function Falha({ alteracao, acoes }: PropsDaAlteracao) {
  const vermelho = useCor('perigo');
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
          onPress={() => acoes.forcarConflitoAgenda(alteracao)}
          style={estilos.forcar}
        />
      )}
      <View style={estilos.botoes}>
        <Button
          title="Detalhes"
          rotulo={`Ver o que ficou pendente em ${rotulo}`}
          size="sm"
          variant="secondary"
          onPress={() => acoes.detalheFalhaPermanente(alteracao)}
        />
        <Button
          title="Tentar de novo"
          rotulo={`Tentar enviar de novo ${rotulo}`}
          size="sm"
          variant="secondary"
          onPress={() => acoes.reenviarFalhaPermanente(id)}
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

/** Always in reach, however long the list is. */
const Atualizar = ({ acoes: { ocupado, sincronizar } }: { acoes: Acoes }) => (
  <>
    <Button title={ocupado ? 'Atualizando…' : 'Tentar atualizar'} size="lg" disabled={ocupado} onPress={sincronizar} />
    {ocupado && <ActivityIndicator color={palette.white} style={estilos.giro} />}
  </>
);

const estilos = StyleSheet.create({
  conteudo: { padding: spacing.lg, paddingBottom: spacing.xxl, flexGrow: 1 },
  secao: { gap: spacing.xs, marginTop: spacing.xxl, marginBottom: spacing.md },
  botoes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.md },
  presa: { fontStyle: 'italic', marginTop: spacing.sm },
  forcar: { marginTop: spacing.md },
  erro: { marginTop: spacing.md },
  giro: { position: 'absolute', left: spacing['3xl'], top: spacing.md + 18 },
});
