import { useState } from 'react';
import { FlatList } from 'react-native';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { useAppStore } from '@/core/session/estado';
import { fraseDaFalha } from '@/core/session/recusa';
import { escoposDoDia } from '@/negocio/operacao/acesso';
import { CATEGORIAS_DA_FILA, carregarOperacao, type ItemFila, type VisitaDaOperacao } from '@/negocio/operacao/dia';
import type { OsDaOperacao } from '@/negocio/operacao/leituraDoDia';
import { desfeita, fechada, hm } from '@/negocio/visitas/visita';
import { semOsRepetido } from '@/registros/numeros';
import { Loading } from '@/ui/tela/Loading';
import { estiloDeLista } from '@/ui/tela/Pagina';
import { SeVazio } from '@/ui/tela/SeVazio';
import { useACada } from '@/ui/tela/useACada';
import { useAtualizar } from '@/ui/tela/useAtualizar';
import { useCarga } from '@/ui/tela/useCarga';
import { useHoje } from '@/ui/tela/useHoje';
import type { Chave } from '@/ui/tela/useLeitura';
import type { Cor } from '@/ui/tema/cores';
import { juntar, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Button } from '@/ui/widgets/Button';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';

export type OsAAgendar = OsDaOperacao & Pick<ItemFila, 'retorno_de_visita_id'> & { nova_visita: boolean };

type Props = {
  dia?: string;
  tecnicoId?: number | null;
  /** Another value reloads the list. */
  refreshKey?: Chave;
  bottomPad?: number;
  /** How much is open on the day that is no visit: the agenda's other views show it. */
  naAgenda: number;
  onVisita: (visita: VisitaDaOperacao) => void;
  onAgendar: (os: OsAAgendar) => void;
};

/** "Meu dia": the visits of a day and, folded beneath them, what is still to be decided. */
export function OperacaoAgenda({ dia: pedido, tecnicoId, refreshKey, bottomPad = 0, naAgenda, ...eventos }: Props) {
  const hoje = useHoje();
  const dia = pedido ?? hoje;
  const acesso = useModuloAccess();
  const { loading } = acesso;
  const usuarioId = useAppStore((estado) => estado.user?.id);
  const ultimoSync = useAppStore((estado) => estado.lastSyncAt);
  const { podeOs, escopoOs, escopoAgenda } = escoposDoDia(acesso);
  const { dados, erro, recarregar, baixou } = useCarga(
    async (bd) => (loading ? null : carregarOperacao(bd, dia, escopoAgenda, usuarioId, podeOs, escopoOs, tecnicoId)),
    {
      assunto: [dia, tecnicoId, usuarioId],
      filtros: [loading, escopoAgenda, podeOs, escopoOs, refreshKey, `${ultimoSync}`],
    },
  );
  useACada(60_000, recarregar);
  const { refreshControl } = useAtualizar(recarregar, { sincronizar: false });
  const [aberta, setAberta] = useState(false);

  const doDia = dados?.hoje.filter((visita) => !desfeita(visita)) ?? [];
  const deOutrosDias = dados?.atrasadas.filter(({ data }) => data !== dia) ?? [];
  const pendencias = [...deOutrosDias, ...(dados?.fila ?? [])];
  const cartao = (visita: VisitaDaOperacao) => (
    <CartaoDaVisita key={visita.id} visita={visita} onPress={() => eventos.onVisita(visita)} />
  );
  const abrir = ({ visita, os, categoria, retorno_de_visita_id }: ItemFila) => {
    if (visita) eventos.onVisita(visita);
    else if (os) eventos.onAgendar({ ...os, nova_visita: categoria === 'retorno', retorno_de_visita_id });
  };

  const topo = (
    <Coluna gap="md">
      {erro !== undefined && (
        <Cartao>
          <Texto cor="perigo" role="alert">
            {fraseDaFalha(erro)}
          </Texto>
          <Button title="Tentar novamente" variant="outline" onPress={recarregar} />
        </Cartao>
      )}
      {!dados && erro === undefined && <Loading />}
      {dados && (baixou || doDia.length > 0) && (
        <Linha entre>
          <Texto tipo="destaque" role="heading">{`Atendimentos · ${doDia.length}`}</Texto>
          <Texto tipo="legenda">{plural(doDia.filter((visita) => !fechada(visita)).length, 'pendente')}</Texto>
        </Linha>
      )}
      {doDia.map(cartao)}
      {dados && doDia.length === 0 && (
        <Cartao>
          <SeVazio baixou={baixou}>
            <Texto tipo="destaque">
              {naAgenda > 0 ? `${plural(naAgenda, 'compromisso')} neste dia` : 'Dia sem atendimentos'}
            </Texto>
            <Texto cor="secundario">
              {naAgenda > 0 ? 'Veja em Dia, Semana ou Mês.' : 'Escolha outra data no calendário.'} As pendências dos
              outros dias estão abaixo.
            </Texto>
          </SeVazio>
        </Cartao>
      )}
      {pendencias.length > 0 && (
        <Toque aria-expanded={aberta} onPress={() => setAberta(!aberta)}>
          <Linha entre style={{ minHeight: ALVO }}>
            <Texto tipo="destaque">{`Pendências · ${pendencias.length}`}</Texto>
            <Texto cor="marca" peso="bold">
              {aberta ? 'Fechar' : 'Ver'}
            </Texto>
          </Linha>
        </Toque>
      )}
      {aberta && deOutrosDias.length > 0 && <Texto tipo="rotulo">Não atendidas em outros dias</Texto>}
    </Coluna>
  );

  return (
    <FlatList
      data={aberta ? pendencias : []}
      keyExtractor={(item) => ('categoria' in item ? `${item.visita?.id}:${item.os?.id}` : String(item.id))}
      renderItem={({ item }) =>
        'categoria' in item ? (
          <Cartao onPress={() => abrir(item)} style={{ gap: 2 }}>
            <Texto peso="bold">{item.titulo}</Texto>
            <Texto tipo="legenda">{`${CATEGORIAS_DA_FILA[item.categoria]} · ${item.motivo}`}</Texto>
          </Cartao>
        ) : (
          cartao(item)
        )
      }
      ListHeaderComponent={topo}
      refreshControl={refreshControl}
      contentContainerStyle={[estiloDeLista, { paddingBottom: bottomPad + 24 }]}
    />
  );
}

function estadoDe(visita: VisitaDaOperacao): [string, Cor] {
  if (fechada(visita)) return ['Encerrado', 'apagado'];
  if (visita.check_in_em) return ['Em atendimento', 'marca'];
  if (visita.prontidao.estado === 'bloqueada') return ['Precisa de atenção', 'perigo'];
  return [visita.confirmado_cliente_em ? 'Confirmado' : 'A confirmar', 'secundario'];
}

function CartaoDaVisita({ visita, onPress }: { visita: VisitaDaOperacao; onPress: () => void }) {
  const { titulo, cliente_nome, duracao_prevista_min, sincronizacao } = visita;
  const partes = cliente_nome ? semOsRepetido(titulo).split(' · ') : [];
  const assunto = juntar(partes.filter((parte) => parte !== cliente_nome)) || visita.local || 'Atendimento';
  const [estado, cor] = estadoDe(visita);
  const hora = hm(visita.janela_inicio);
  const situacao = juntar([estado, sincronizacao !== 'Sincronizado' && sincronizacao]);
  return (
    <Cartao
      rotulo={`Abrir ${titulo}`}
      accessibilityValue={{ text: juntar([hora, cliente_nome, situacao], ', ') }}
      onPress={onPress}
    >
      <Linha gap="md">
        <Coluna gap={0} style={{ minWidth: 48 }}>
          <Texto tipo="destaque" peso="bold">
            {hora || '—'}
          </Texto>
          {duracao_prevista_min ? <Texto tipo="legenda">{`${duracao_prevista_min} min`}</Texto> : null}
        </Coluna>
        <Coluna flex gap={2}>
          <Texto tipo="destaque" peso="bold" linhas={1}>
            {cliente_nome || titulo}
          </Texto>
          <Texto cor="secundario" linhas={1}>
            {assunto}
          </Texto>
          <Texto tipo="legenda" peso="semibold" cor={cor}>
            {situacao}
          </Texto>
        </Coluna>
        <Ico name="chevron-right" size={22} color="apagado" />
      </Linha>
    </Cartao>
  );
}
