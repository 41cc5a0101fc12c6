import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { api } from '@/core/session/api';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { useCarga } from '@/ui/tela/useCarga';
import { fontSize, fontWeight, spacing, useMarca, useTheme } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Cartao } from '@/ui/widgets/Cartao';
import type { HistoricoDoCliente } from '../historico';
import { taxaDeConversao } from '../regras';
import { Quadros } from './Cabecalho';

type Interacao = {
  id: number;
  tipo: string;
  descricao: string;
  orcamento_numero: string | null;
  created_at: string;
};

const SIMBOLOS: Readonly<Record<string, string | undefined>> = {
  ligacao: '📞',
  visita: '🚗',
  email: '📧',
  whatsapp: '💬',
  reuniao: '🤝',
};

async function buscarInteracoes(cliente: number): Promise<Interacao[]> {
  const { data } = await api.get<{ ok?: boolean; interacoes?: Interacao[] }>(`/pipeline/cliente/${cliente}/interacoes`);
  if (!data.ok) throw new Error('The service gave no conversations.'); // those on the screen stay
  return data.interacoes?.slice(0, 5) ?? [];
}

type Props = {
  historico: HistoricoDoCliente;
  /** The client's id at the service, where the conversations are kept; null while they are out of reach. */
  clienteNoServico: number | null;
};

/** How sales to this client go. Without the network, the conversations are missing and the rest is there. */
export function Pipeline({ historico: { cntOrc, conv, origem }, clienteNoServico }: Props) {
  const tema = useTheme();
  const marca = useMarca();
  const { navigate } = useNavegacao();
  const interacoes = useCarga(async () => (clienteNoServico ? buscarInteracoes(clienteNoServico) : []), {
    assunto: [clienteNoServico],
  });
  return (
    <Cartao
      titulo="Pipeline CRM"
      icone="chart-timeline-variant"
      direita={
        <Pressable role="link" hitSlop={12} onPress={() => navigate('Pipeline', { screen: 'PipelineList' })}>
          <Text style={[estilos.link, { color: marca }]}>Ver pipeline →</Text>
        </Pressable>
      }
    >
      <Quadros
        valores={[
          { rotulo: 'Orçamentos', valor: cntOrc.n },
          { rotulo: 'Convertidos', valor: conv.n },
          { rotulo: 'Taxa conv.', valor: `${taxaDeConversao(conv.n, cntOrc.n)}%` },
        ]}
      />
      {origem && (
        <Text style={{ color: tema.text, fontSize: fontSize.base }}>
          <Text style={[estilos.legenda, { color: tema.textSecond }]}>{'ORIGEM: '}</Text>
          {origem.origem_lead}
        </Text>
      )}
      {interacoes.estado === 'carregando' && <ActivityIndicator size="small" color={tema.brand} />}
      {interacoes.estado === 'pronto' && interacoes.dados.length > 0 && (
        <>
          <Text style={[estilos.legenda, { color: tema.textSecond }]}>ÚLTIMAS INTERAÇÕES</Text>
          {interacoes.dados.map(({ id, tipo, descricao, orcamento_numero, created_at }) => (
            <View key={id} style={estilos.interacao}>
              <Text aria-hidden>{SIMBOLOS[tipo] ?? '📝'}</Text>
              <View style={{ flex: 1, gap: 2 }}>
                <Text numberOfLines={2} style={{ color: tema.text, fontSize: fontSize.base }}>
                  {descricao}
                </Text>
                <Text style={{ color: tema.textSecond, fontSize: fontSize.sm }}>
                  {`Orç. #${orcamento_numero ?? '—'} · ${fmt.date(created_at)}`}
                </Text>
              </View>
            </View>
          ))}
        </>
      )}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  link: { fontSize: fontSize.base, fontWeight: fontWeight.bold },
  legenda: { fontSize: fontSize.xs, fontWeight: fontWeight.extrabold, letterSpacing: 1 },
  interacao: { flexDirection: 'row', gap: spacing.sm },
});
