import { StyleSheet, Text, View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { FALHA_AO_GUARDAR } from '@/core/sync/pull';
import { fontSize, fontWeight, palette, radius, spacing, useTheme, useVermelho } from '@/ui/tema/tema';
import { fmt } from '@/ui/textos/formatos';
import { Badge } from '@/ui/widgets/Badge';
import { Ico } from '@/ui/widgets/Ico';
import { type Pendencias, temPendencia } from './alteracoes';
import { precisamDeDecisao } from './rotulos';

function useConexao(): string {
  const { baixando, enviando, semConexao, ultimaSyncOk } = useAppStore(({ syncEstado }) => syncEstado);
  if (baixando) return 'Recebendo dados do servidor...';
  if (enviando) return 'Enviando alterações...';
  if (semConexao)
    return 'Sem conexão com o servidor. As alterações ficam guardadas e sobem sozinhas quando a conexão voltar.';
  if (ultimaSyncOk) return `Conectado. Última sincronização automática às ${fmt.datetime(ultimaSyncOk)}`;
  return 'Aguardando a primeira sincronização desta sessão.';
}

const explicarFalha = (motivo: string) =>
  motivo === FALHA_AO_GUARDAR ? motivo : `O servidor recusou o recebimento: ${motivo}`;

/** What is counted, but not in the list below. */
function explicarFotos(quantas: number, paradas: readonly string[]): string {
  if (paradas.length > 0)
    return `Fotos que não subiram na última tentativa: ${paradas.join(', ')}. Continuam guardadas neste aparelho, e o app tenta de novo.`;
  return quantas === 1
    ? 'Uma delas é uma foto ou resposta de atendimento, que sobe sozinha.'
    : `${quantas} delas são fotos e respostas de atendimentos, que sobem sozinhas.`;
}

/** Whether this phone and the service agree, in one look. */
export function EstadoDaSincronizacao({ dados }: { dados: Pendencias }) {
  const tema = useTheme();
  const vermelho = useVermelho();
  const { semConexao, erroDownload } = useAppStore(({ syncEstado }) => syncEstado);
  const conexao = useConexao();
  const { ultimaAtualizacao, total, esperando, falhas, fotosParadas } = dados;
  const aParte = total - esperando.length;
  const emDia = ultimaAtualizacao !== null && !temPendencia(dados) && !erroDownload;
  return (
    <View style={[estilos.cartao, { backgroundColor: tema.bgCard, borderColor: tema.border }]}>
      <View style={estilos.topo}>
        <Ico name={emDia ? 'check-circle' : 'alert'} size={32} color={emDia ? palette.green : palette.yellow} />
        <View style={estilos.textos}>
          <Text style={[estilos.titulo, { color: tema.text }]}>
            {emDia ? 'Dados sincronizados' : ultimaAtualizacao ? 'Atualização pendente' : 'Ainda não sincronizado'}
          </Text>
          <Text style={[estilos.texto, { color: tema.textSecond }]}>
            {`Última atualização: ${ultimaAtualizacao ? fmt.datetime(ultimaAtualizacao) : 'Nunca'}`}
          </Text>
        </View>
      </View>
      {falhas.length > 0 && (
        <Text style={[estilos.decisao, { color: tema.text }]}>{precisamDeDecisao(falhas.length)}</Text>
      )}
      <Text
        accessibilityLiveRegion="polite"
        style={[estilos.texto, { color: semConexao ? vermelho : tema.textSecond }]}
      >
        {conexao}
      </Text>
      {erroDownload ? <Text style={[estilos.texto, { color: vermelho }]}>{explicarFalha(erroDownload)}</Text> : null}
      {total > 0 && <Badge label={`⏳ ${total} pendente${total === 1 ? '' : 's'}`} bg="#fef3c7" color="#92400e" />}
      {aParte > 0 && (
        <Text style={[estilos.texto, { color: tema.textSecond }]}>{explicarFotos(aParte, fotosParadas)}</Text>
      )}
    </View>
  );
}

const estilos = StyleSheet.create({
  cartao: { padding: spacing.lg, borderRadius: radius.lg, borderWidth: StyleSheet.hairlineWidth, gap: spacing.sm },
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  textos: { flex: 1, gap: 2 },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  texto: { fontSize: fontSize.sm, lineHeight: 18 },
  decisao: { fontSize: fontSize.base, lineHeight: 20, fontWeight: fontWeight.semibold },
});
