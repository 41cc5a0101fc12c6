import { useEffect, useRef } from 'react';
import { ActivityIndicator } from 'react-native';
import { type Coordenada, rumoEntre } from '@/core/distancias';
import { Mapa } from '@/platform/mapa';
import type { ControleMapa, Marcador } from '@/platform/mapa.tipos';
import { Janela } from '@/ui/folhas/Janela';
import { EmptyState } from '@/ui/tela/EmptyState';
import { Tela } from '@/ui/tela/Tela';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useEstavel } from '@/ui/tela/useEstavel';
import { palette } from '@/ui/tema/tema';
import { fmt, plural } from '@/ui/textos/formatos';
import { Coluna, Linha } from '@/ui/widgets/Arranjo';
import { Badge } from '@/ui/widgets/Badge';
import { Texto } from '@/ui/widgets/Texto';
import { fmtDistancia, fmtDuracao } from '../formatos';
import { noMapa, PinoServico, VeiculoEscada } from '../marcadores';
import { buscarTrajeto, type Trajeto } from './consultas';

const SITUACOES = {
  desconhecida: { label: 'Deslocamento', tom: 'marca', icone: 'map-marker-path' },
  ativo: { label: 'Em deslocamento', tom: '#f97316', icone: 'navigation-variant' },
  expirado: { label: 'Encerrado automaticamente', tom: '#b45309', icone: 'timer-alert-outline' },
  chegou: { label: 'Chegou ao local', tom: '#16a34a', icone: 'map-marker-check-outline' },
} as const;

const SEM_TRAJETO =
  'Sem trajeto registrado para este deslocamento. Pode ter sido feito sem permissão de localização, ou você não tem acesso ao percurso de outra pessoa.';

type Props = {
  visible: boolean;
  /** The service's id of the travel. */
  apontamentoId: number | null | undefined;
  destino?: Coordenada | null;
  titulo?: string | null;
  subtitulo?: string | null;
  onClose: () => void;
};

/** One travel on the map, as the service knows it at the moment of opening. */
export function MapaTrajetoModal({ visible, apontamentoId, ...props }: Props) {
  if (!visible || !apontamentoId) return null;
  return (
    <Janela animationType="slide" statusBarTranslucent navigationBarTranslucent onRequestClose={props.onClose}>
      <Viagem key={apontamentoId} id={apontamentoId} {...props} />
    </Janela>
  );
}

function Viagem({
  id,
  destino,
  titulo,
  subtitulo,
  onClose,
}: Omit<Props, 'visible' | 'apontamentoId'> & { id: number }) {
  const consulta = useConsulta(() => buscarTrajeto(id));
  const { caminho = [], estado } = consulta.dados ?? {};
  const encerrada = estado?.expirado ? 'expirado' : 'chegou';
  const situacao = estado ? (estado.ativo ? 'ativo' : encerrada) : 'desconhecida';
  const celulas = [
    ['Saída', fmt.hora(estado?.inicio)],
    estado?.ativo ? ['Agora', 'em curso'] : [estado?.expirado ? 'Encerrado' : 'Chegada', fmt.hora(estado?.fim)],
    ['Duração', fmtDuracao(estado?.horas)],
    ['Distância', fmtDistancia(estado?.distancia_m)],
  ];
  const resumo = (
    <>
      <Linha entre>
        {celulas.map(([rotulo, valor]) => (
          <Coluna key={rotulo} gap={2}>
            <Texto tipo="rotulo">{rotulo}</Texto>
            <Texto tipo="destaque" linhas={1}>
              {valor}
            </Texto>
          </Coluna>
        ))}
      </Linha>
      {estado?.expirado ? (
        <Texto tipo="legenda" cor={SITUACOES.expirado.tom}>
          Encerrado pelo sistema por passar do tempo máximo — a chegada não foi registrada.
        </Texto>
      ) : null}
      {caminho.length > 0 && (
        <Texto tipo="legenda">{plural(caminho.length, 'ponto registrado', 'pontos registrados')}</Texto>
      )}
    </>
  );
  return (
    <Tela
      titulo={titulo || (estado?.ativo ? 'Acompanhar localização' : 'Ver trajeto')}
      voltar={onClose}
      naBarra={
        <Linha>
          <Texto cor="secundario" linhas={1} flex>
            {subtitulo}
          </Texto>
          <Badge {...SITUACOES[situacao]} />
        </Linha>
      }
      rodape={resumo}
    >
      {consulta.estado === 'carregando' && <ActivityIndicator size="large" color={palette.brand} style={{ flex: 1 }} />}
      {consulta.estado !== 'carregando' && caminho.length === 0 && (
        <EmptyState
          icon="map-marker-off-outline"
          title={consulta.estado === 'falhou' ? 'Não foi possível carregar o trajeto agora.' : SEM_TRAJETO}
        />
      )}
      {consulta.dados && <Caminho {...consulta.dados} destino={destino} />}
    </Tela>
  );
}

function Caminho({ caminho, ultimoEm, estado, destino }: Trajeto & Pick<Props, 'destino'>) {
  const mapa = useRef<ControleMapa>(null);
  const pontos = caminho.map(noMapa);
  const todos = destino ? [...pontos, noMapa(destino)] : pontos;
  const enquadrar = useEstavel(
    () => todos.length > 1 && mapa.current?.enquadrar(todos, { vertical: 80, horizontal: 60 }),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the map moves only when there is something else to show
  useEffect(() => {
    const espera = setTimeout(enquadrar, 350);
    return () => clearTimeout(espera);
  }, [enquadrar, pontos.length, destino?.lat, destino?.lng]);

  const saida = pontos[0];
  const ultimo = pontos.at(-1);
  if (!saida) return null;
  const marcadores: Marcador[] = [{ id: 'saida', ...saida, titulo: 'Saída', cor: SITUACOES.ativo.tom }];
  if (ultimo && pontos.length > 1)
    marcadores.push({
      id: 'ultimo',
      ...ultimo,
      descricao: fmt.hora(ultimoEm),
      ...(estado?.ativo
        ? { titulo: 'Posição atual', desenho: VeiculoEscada(), rumo: rumoEntre(pontos.at(-2), ultimo) ?? 0 }
        : { titulo: 'Última posição', cor: SITUACOES.chegou.tom }),
    });
  if (destino)
    marcadores.push({ id: 'destino', ...noMapa(destino), titulo: 'Local do serviço', desenho: PinoServico() });
  return (
    <Mapa
      ref={mapa}
      centro={saida}
      vao={0.03}
      marcadores={marcadores}
      linhas={[{ id: 'caminho', pontos, cor: palette.brand, largura: 5 }]}
    />
  );
}
