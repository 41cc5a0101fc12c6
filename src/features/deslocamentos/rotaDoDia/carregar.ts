import { diaCivilISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import type { Coordenada } from '@/core/distancias';
import { api, foiProibido } from '@/core/session/api';
import { lerRotaConfig, type RotaConfig } from '@/negocio/operacao/configuracao';
import { fmt } from '@/ui/textos/formatos';
import { lerCoordenada } from '../marcadores';
import { ordenarParadas, type ParadaRota, type PosicaoSalva } from '../paradas';
import type { OrigemRota, PontoRota } from '../planejar/plano';
import { type Alcance, rotaOperacaoOffline, type Tecnico } from './offline';
import type { Realizado } from './realizado';

export type RespostaContextoRota = {
  ok: boolean;
  origem?: OrigemRota | null;
  origem_aviso?: string | null;
  tecnico_proprio_id?: number | string | null;
  tecnicos?: Tecnico[];
  paradas?: ParadaRota[];
  sem_coordenada?: ParadaRota[];
  ordem_aplicada?: PosicaoSalva[];
  realizado?: Realizado;
  datas_agendadas?: unknown[];
};

export type PedidoDaRota = {
  data: string;
  /** The chosen technician, and the user's own. */
  tecnicoId: number | undefined;
  proprioId: number | null;
  alcance: Alcance;
  veEquipe: boolean;
  origemBase: boolean;
  origemEscolhida: PontoRota | null;
  gps: Coordenada | null;
};

export type RotaExibida = {
  /** Why it is the phone's own route, whose stops carry local ids; none for the service's. */
  offline?: 'pendente' | 'sem_conexao';
  paradas: ParadaRota[];
  sem_coordenada: ParadaRota[];
  origem: OrigemRota | null;
  origem_aviso: string | null;
  realizado: Realizado;
  datas_agendadas?: string[];
};

/** Today's route of the one who holds the phone: only then does its position mean anything. */
export const propriaDeHoje = ({ data, tecnicoId, proprioId }: Pick<PedidoDaRota, 'data' | 'tecnicoId' | 'proprioId'>) =>
  data === diaCivilISO() && (!tecnicoId || tecnicoId === proprioId);

/** With nobody chosen, the service shows who sees only his own work his own route, in its saved order. So does the phone. */
export const rotaDoAparelho = (bd: Banco, { data, alcance, tecnicoId, proprioId, veEquipe }: PedidoDaRota) =>
  rotaOperacaoOffline(bd, data, alcance, tecnicoId ?? (veEquipe ? null : proprioId));

function origemDaBase(config: RotaConfig): OrigemRota | null {
  const base = config.origem_tipo === 'endereco' && lerCoordenada(config.lat_base, config.lng_base);
  if (base) return { ...base, rotulo: config.endereco_base || 'Endereço base' };
  const empresa = lerCoordenada(config.lat_empresa, config.lng_empresa);
  return empresa && { ...empresa, rotulo: config.rotulo_empresa || 'Endereço da empresa' };
}

const comRotulo = (origem: OrigemRota): OrigemRota =>
  origem.fonte === 'posicao_recente' && origem.registrado_em
    ? { ...origem, rotulo: `Posição do técnico · ${fmt.hora(paraMs(origem.registrado_em) ?? Date.now())}` }
    : origem;

/** Null where the service gave no usable answer. */
async function buscarContexto({ data, tecnicoId, proprioId, origemBase, origemEscolhida, gps }: PedidoDaRota) {
  const params = {
    data,
    tecnico_id: tecnicoId,
    origem_base: origemBase,
    origem_aparelho: !tecnicoId && !proprioId,
    ...(!origemBase && !origemEscolhida && gps),
  };
  try {
    const resposta = await api.get<RespostaContextoRota>('/rota-dia/contexto', { params, timeout: 10_000 });
    return resposta.data.ok ? resposta.data : null;
  } catch (erro) {
    return foiProibido(erro) ? 'proibido' : null;
  }
}

/** The service's route; the phone's own without signal, or while it holds changes of that day. Null without access. */
export async function carregarRota(bd: Banco, pedido: PedidoDaRota) {
  const { alcance, origemBase, origemEscolhida, gps } = pedido;
  if (!alcance.podeAgenda && !alcance.podeOs) return null;
  const config = await lerRotaConfig(bd);
  const local = await rotaDoAparelho(bd, pedido);
  const contexto = local.sujo ? null : await buscarContexto(pedido);
  if (contexto === 'proibido') return null;

  const doServico = contexto?.origem ? comRotulo(contexto.origem) : null;
  const aqui = gps && propriaDeHoje(pedido) ? { ...gps, rotulo: 'Minha localização atual' } : null;
  const origemAutomatica = doServico ?? aqui ?? origemDaBase(config);
  const origem = origemEscolhida ?? (origemBase ? (doServico ?? origemDaBase(config)) : origemAutomatica);
  const rota: RotaExibida = {
    offline: contexto ? undefined : local.sujo ? 'pendente' : 'sem_conexao',
    paradas: contexto ? ordenarParadas(contexto.paradas ?? [], contexto.ordem_aplicada ?? []) : local.paradas,
    sem_coordenada: contexto ? (contexto.sem_coordenada ?? []) : local.sem_coordenada,
    origem,
    origem_aviso: contexto?.origem_aviso ?? (origem ? null : 'Escolha o ponto de partida para calcular o percurso.'),
    realizado: (alcance.podeOs && !local.realizadoPendente && contexto?.realizado) || local.realizado,
    datas_agendadas: contexto?.datas_agendadas?.map(String).filter((dia) => /^\d{4}-\d\d-\d\d$/.test(dia)),
  };
  return {
    rota,
    config,
    origemAutomatica,
    tecnicos: contexto?.tecnicos,
    proprioId: Number(contexto?.tecnico_proprio_id) || null,
  };
}

export type CargaDaRota = Awaited<ReturnType<typeof carregarRota>>;
