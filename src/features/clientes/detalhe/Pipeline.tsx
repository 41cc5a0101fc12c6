/*
 * Sums up the sales side of a client: counts of quotes and conversions, the conversion rate, the
 * origin of the lead and the latest conversations. The figures come from the history passed in and
 * are drawn at once. The conversations are loaded separately through useCarga, so their part of
 * the card goes from a spinner to a list while the rest stays put.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useCarga } from '@/ui/tela/useCarga';
import { spacing, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Linha } from '@/ui/widgets/Arranjo';
import { Cartao } from '@/ui/widgets/Cartao';
import { Quadro, Quadros } from '@/ui/widgets/Quadro';
import { Texto } from '@/ui/widgets/Texto';
import { Link } from '@/ui/widgets/Toque';
import type { HistoricoDoCliente } from '../historico';
import { taxaDeConversao } from '../regras';
import { buscarInteracoes } from './interacoes';

/**
 * Keyed by the conversation's type as the service sends it. The undefined in the value type makes
 * the lookup admit unknown types, which get the notepad symbol at the place of use.
 */
const SIMBOLOS: Readonly<Record<string, string | undefined>> = {
  ligacao: '📞',
  visita: '🚗',
  email: '📧',
  whatsapp: '💬',
  reuniao: '🤝',
};

type Props = {
  historico: HistoricoDoCliente;
  /** The client's id at the service, where the conversations are kept; null while they are out of reach. */
  clienteNoServico: number | null;
};

/** How sales to this client go. Without the network, the conversations are missing and the rest is there. */
export function Pipeline({ historico: { cntOrc, conv, origem }, clienteNoServico }: Props) {
  const tema = useTheme();
  const { navigate } = useNavegacao();
  // Without an id no request is made and the result is an empty list, which draws neither heading
  // nor rows. Only the loading state and a ready, non-empty list draw something, so a load that
  // fails adds no message to the card. The id is the subject of the load, because the
  // conversations belong to one client.
  const interacoes = useCarga(async () => (clienteNoServico ? buscarInteracoes(clienteNoServico) : []), {
    assunto: [clienteNoServico],
  });
  return (
    <Cartao
      titulo="Pipeline CRM"
      icone="chart-timeline-variant"
      direita={
        <Link role="link" texto="Ver pipeline →" onPress={() => navigate('Pipeline', { screen: 'PipelineList' })} />
      }
    >
      <Quadros>
        <Quadro porLinha={3} rotulo="Orçamentos" valor={cntOrc.n} />
        <Quadro porLinha={3} rotulo="Convertidos" valor={conv.n} />
        <Quadro porLinha={3} rotulo="Taxa conv." valor={`${taxaDeConversao(conv.n, cntOrc.n)}%`} />
      </Quadros>
      {origem && (
        <Linha gap="xs">
          <Texto tipo="rotulo">{'ORIGEM: '}</Texto>
          <Texto flex>{origem.origem_lead}</Texto>
        </Linha>
      )}
      {interacoes.estado === 'carregando' && <ActivityIndicator size="small" color={tema.brand} />}
      {interacoes.estado === 'pronto' && interacoes.dados.length > 0 && (
        <>
          <Texto tipo="rotulo">ÚLTIMAS INTERAÇÕES</Texto>
          {interacoes.dados.map(({ id, tipo, descricao, orcamento_numero, created_at }) => (
            <View key={id} style={estilos.interacao}>
              <Texto aria-hidden>{SIMBOLOS[tipo] ?? '📝'}</Texto>
              <View style={{ flex: 1, gap: 2 }}>
                <Texto linhas={2}>{descricao}</Texto>
                <Texto tipo="legenda">{`Orç. #${orcamento_numero ?? '—'} · ${fmt.date(created_at)}`}</Texto>
              </View>
            </View>
          ))}
        </>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  interacao: { flexDirection: 'row', gap: spacing.sm },
});
