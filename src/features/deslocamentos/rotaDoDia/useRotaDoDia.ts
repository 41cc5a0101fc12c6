import { useEffect, useState } from 'react';
import { useModuloAccess } from '@/core/acesso/useModuloAccess';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { lerTecnicos } from '@/negocio/agenda/ocupacao';
import type { RotaConfig } from '@/negocio/operacao/configuracao';
import { useModoOperacao } from '@/negocio/operacao/useModoOperacao';
import type { Parametros } from '@/ui/navegacao/rotas';
import { useCarga } from '@/ui/tela/useCarga';
import { useConsulta } from '@/ui/tela/useConsulta';
import { useDiaMostrado } from '@/ui/tela/useHoje';
import type { PontoRota } from '../planejar/plano';
import { type CargaDaRota, carregarRota, type PedidoDaRota, propriaDeHoje } from './carregar';
import { lerDiasAgendados, type Tecnico } from './offline';
import { usePosicaoDePartida } from './usePosicao';

type Partida = { origemBase: boolean; origemEscolhida: PontoRota | null; tentativa: number };

/** `carga` is null without access. The other two tell what it answers. */
type Resposta = { entradas: string; contexto: string; carga: CargaDaRota };

/** Which day and whose route the screen shows, from where it starts, and that route. */
export function useRotaDoDia(params: Parametros['RotaDia']) {
  const usuarioId = useAppStore((estado) => estado.user?.id ?? 0);
  const sincronizado = useAppStore((estado) => estado.lastSyncAt);
  const acesso = useModuloAccess();
  const operacao = useModoOperacao();

  const { dia: data, setDia: setData } = useDiaMostrado(params?.data);
  const [escolhido, setTecnico] = useState(params?.tecnico_id);
  useEffect(() => {
    if (params?.data) setData(params.data);
    setTecnico(params?.tecnico_id);
  }, [params?.data, params?.tecnico_id, setData]);

  const [doServico, setDoServico] = useState<{ tecnicos?: Tecnico[]; proprioId?: number | null }>({});
  const proprioId = doServico.proprioId ?? operacao.tecnicoLocal;
  const tecnicoId = operacao.sozinho ? (proprioId ?? undefined) : escolhido;
  const assunto = `${data}|${tecnicoId ?? ''}`;
  const pronto = !acesso.loading && !operacao.loading;

  const [{ tentativa, ...partida }, setPartida] = useState<Partida>({
    origemBase: false,
    origemEscolhida: null,
    tentativa: 0,
  });
  const usaGps =
    pronto && !partida.origemBase && !partida.origemEscolhida && propriaDeHoje({ data, tecnicoId, proprioId });
  const gps = usePosicaoDePartida(usaGps ? `${assunto}|${tentativa}` : null);

  const alcance = {
    usuarioId,
    podeAgenda: acesso.temAcesso('agenda'),
    escopoAgenda: acesso.escopoDe('agenda'),
    podeOs: acesso.temAcesso('os'),
    escopoOs: acesso.escopoDe('os'),
  };
  const pedido: PedidoDaRota = {
    data,
    tecnicoId,
    proprioId,
    alcance,
    veEquipe: acesso.veDeslocamentoDaEquipe,
    ...partida,
    gps,
  };
  /** A plan holds only while this stays the same. */
  const contexto = JSON.stringify([assunto, partida, gps]);

  const entradas = JSON.stringify([pedido, sincronizado, acesso.podeVerValores]);
  const consulta = useConsulta(
    async (): Promise<Resposta> => ({ entradas, contexto, carga: await carregarRota(await getDb(), pedido) }),
    { assunto: [assunto], filtros: [entradas], ativa: pronto },
  );
  const { dados: resposta, recarregar } = consulta;
  const carga = resposta?.carga;
  useEffect(() => {
    if (carga?.tecnicos || carga?.proprioId) setDoServico({ tecnicos: carga.tecnicos, proprioId: carga.proprioId });
  }, [carga]);

  const local = useCarga(
    async (bd) => ({
      tecnicos: await lerTecnicos(bd),
      dias: await lerDiasAgendados(bd, alcance.escopoAgenda, proprioId, tecnicoId),
    }),
    { filtros: [alcance.escopoAgenda, proprioId, tecnicoId] },
  ).dados;

  return {
    acesso,
    operacao,
    pedido,
    assunto,
    contexto,
    recarregar,
    setData,
    setTecnico,
    resposta,
    carregando: consulta.estado !== 'falhou' && resposta?.entradas !== entradas,
    tecnicos: doServico.tecnicos ?? local?.tecnicos ?? [],
    dias: carga?.rota.datas_agendadas ?? local?.dias ?? [],
    partirDe: (nova: Partial<Partida>) => setPartida((antes) => ({ ...antes, ...nova })),
    partirDaqui: () => setPartida({ origemBase: false, origemEscolhida: null, tentativa: tentativa + 1 }),
    usarConfig: (config: RotaConfig) =>
      consulta.mudar((antes) => (antes.carga ? { ...antes, carga: { ...antes.carga, config } } : antes)),
  };
}

export type RotaDoDia = ReturnType<typeof useRotaDoDia>;
