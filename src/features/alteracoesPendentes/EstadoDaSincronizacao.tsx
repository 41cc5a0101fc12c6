import { StyleSheet, View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { FALHA_AO_GUARDAR } from '@/core/sync/chegada/pull';
import { spacing } from '@/ui/tema/tema';
import { fmt, plural } from '@/ui/textos/formatos';
import { Badge } from '@/ui/widgets/Badge';
import { Cartao } from '@/ui/widgets/Cartao';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import type { Pendencias } from './alteracoes';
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

const DESTINOS = {
  'na lixeira': 'à espera: o projeto está na lixeira. Restaure-o para enviar.',
  descartado: 'só neste aparelho: o envio do projeto foi descartado. Para enviar, edite e salve o projeto.',
};

/** What is neither counted nor in the list below. */
function explicarResto({ tudoEnviado, total, falhas, travadas, fotosDeProjetos }: Pendencias): string[] {
  if (fotosDeProjetos.length > 0)
    return fotosDeProjetos.map(({ projeto, fotos, parado }) => {
      const destino = parado ? DESTINOS[parado] : 'a caminho do servidor.';
      return `${plural(fotos, 'foto', 'fotos')} de ${projeto} ${destino}`;
    });
  const explicado = tudoEnviado || total > 0 || falhas.length > 0 || travadas.length > 0;
  return explicado ? [] : ['Ainda há dados deste aparelho a caminho do servidor. Eles sobem sozinhos.'];
}

/** Whether this phone and the service agree, in one look. */
export function EstadoDaSincronizacao({ dados }: { dados: Pendencias }) {
  const { semConexao, erroDownload } = useAppStore(({ syncEstado }) => syncEstado);
  const conexao = useConexao();
  const { ultimaAtualizacao, total, esperando, falhas, fotosParadas, tudoEnviado } = dados;
  const aParte = total - esperando.length;
  const emDia = ultimaAtualizacao !== null && tudoEnviado && !erroDownload;
  return (
    <Cartao style={estilos.cartao}>
      <View style={estilos.topo}>
        <Ico name={emDia ? 'check-circle' : 'alert'} size={32} color={emDia ? 'sucesso' : 'aviso'} />
        <View style={estilos.textos}>
          <Texto tamanho="lg" peso="bold">
            {emDia ? 'Dados sincronizados' : ultimaAtualizacao ? 'Atualização pendente' : 'Ainda não sincronizado'}
          </Texto>
          <Texto tipo="legenda">
            {`Última atualização: ${ultimaAtualizacao ? fmt.datetime(ultimaAtualizacao) : 'Nunca'}`}
          </Texto>
        </View>
      </View>
      {falhas.length > 0 && <Texto peso="semibold">{precisamDeDecisao(falhas.length)}</Texto>}
      <Texto tipo="legenda" cor={semConexao ? 'perigo' : 'secundario'} anuncia>
        {conexao}
      </Texto>
      {erroDownload ? (
        <Texto tipo="legenda" cor="perigo">
          {explicarFalha(erroDownload)}
        </Texto>
      ) : null}
      {total > 0 && <Badge label={`⏳ ${total} pendente${total === 1 ? '' : 's'}`} tom="aviso" />}
      {aParte > 0 && <Texto tipo="legenda">{explicarFotos(aParte, fotosParadas)}</Texto>}
      {explicarResto(dados).map((texto) => (
        <Texto key={texto} tipo="legenda">
          {texto}
        </Texto>
      ))}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  cartao: { gap: spacing.sm },
  topo: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  textos: { flex: 1, gap: 2 },
});
