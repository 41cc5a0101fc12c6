import { AppState } from 'react-native';
import { paraMs } from '@/core/datas';
import { getDb } from '@/core/db/conexao';
import { type Coordenada, temCoordenada } from '@/core/distancias';
import { criarEpoca } from '@/core/epoca';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { emFila } from '@/core/umaVez';
import { alertar } from '@/platform/alertas';
import { permitirLocalizacao, posicaoAtual, type Vigia, vigiarPosicao } from '@/platform/localizacao';
import { retomarOperacionalSeAtivo } from './atividade';
import { fecharPorProximidadeDb, instanteDaChegada, type OrigemDaChegada } from './chegada';
import { enviarPontos, inserirPonto, type Medicao } from './pontos';
import {
  abrirDeslocamento,
  aguardarReconciliacao,
  conferirPartida,
  type DeslocamentoAtivo,
  deslocamentoAtivo,
  deslocamentosAbertos,
  encerrarPeloServico,
  type InicioDoDeslocamento,
  prazoGravado,
} from './registros';
import {
  chegouNoRaio,
  deveEncerrarLocalmente,
  deveGravarPonto,
  type Posicao,
  podeColetar,
  RAIO_CHEGADA_M,
  reconciliar,
} from './regras';
import { iniciarComPermissao, medicaoDe, pararBackground } from './segundoPlano';

// The tracker: follows the user's open travel, from its start to the arrival or the expiry.

export type RespostaEstadoDeslocamento = {
  ok: boolean;
  ativo?: boolean;
  expirado?: boolean;
  horas?: number | null;
  distancia_m?: number | null;
} & Partial<Record<'inicio' | 'fim' | 'expira_em' | 'fim_motivo', string | null>>;

const ENVIO_A_CADA_MS = 120_000;

/** `desde` is a reading of the monotonic clock. */
let rastreado: { id: number; expiraEmMs: number | null; desde: number } | null = null;
let primeiroPlano: { vigia: Vigia; envio: ReturnType<typeof setInterval>; retorno: Vigia } | null = null;
/** Armed until the first position within the radius. */
let chegada: { destino: Coordenada; aoChegar: () => void } | null = null;
/** Whether the guidance will ask about a travel's arrival itself. */
let guiaPergunta = (_id: number) => false;
let ultimo: Posicao | null = null;
let estadoLocal: 'ativo' | 'aguardando_reconciliacao' = 'ativo';
/** Moves on at each stop, so that a start which is still waiting for something gives up. */
const epoca = criarEpoca();

export const rastreioAtivoDe = () => rastreado?.id ?? null;
export const estadoLocalDoRastreio = () => estadoLocal;

/** A simulated login looks at somebody else's data: nothing is recorded for it, and nothing sent. */
const simulando = () => Boolean(useAppStore.getState().simulandoEmpresa);

/** Sends recorded points, one run at a time, and tells how many the service took. */
export const enviarPendentes = emFila(async () => {
  if (simulando()) return 0;
  const { aceitos, expirados } = await enviarPontos(await getDb());
  if (rastreado && expirados.includes(rastreado.id)) await soltar();
  return aceitos;
});

/** Nobody waits for the network to stop or to arrive: the points are safe where they are. */
const enviarDepois = () => void enviarPendentes().catch(() => undefined);

function desligarPrimeiroPlano() {
  primeiroPlano?.vigia.remove();
  primeiroPlano?.retorno.remove();
  clearInterval(primeiroPlano?.envio);
  primeiroPlano = null;
}

function esquecer() {
  desligarPrimeiroPlano();
  epoca.avancar();
  rastreado = null;
  chegada = null;
}

async function soltar() {
  esquecer();
  await pararBackground();
  void retomarOperacionalSeAtivo(() => rastreado === null);
}

/** Leaves the recording to the background task. */
export async function pararForeground() {
  desligarPrimeiroPlano();
  enviarDepois();
}

export async function pararRastreio() {
  await soltar();
  enviarDepois();
}

export async function pararRastreioDaSessao() {
  esquecer();
  ultimo = null;
  await pararBackground();
}

/** Asks the service about the travel, and ends it here when it has ended there. Null where it cannot be asked. */
export async function reconciliarEstado(id: number): Promise<RespostaEstadoDeslocamento | null> {
  try {
    const bd = await getDb();
    const linha = await bd.getFirstAsync<{ server_id: number | null }>(
      'SELECT server_id FROM os_apontamentos WHERE id = ?',
      [id],
    );
    if (!linha?.server_id) return null;
    const { data } = await api.get<RespostaEstadoDeslocamento>(`/deslocamento/${linha.server_id}/estado`);
    if (!data.ok) return null;
    if (reconciliar(data, estadoLocal) === 'encerrado') {
      await encerrarPeloServico(bd, id, data.fim ?? data.expira_em ?? null, data.fim_motivo ?? null);
      if (rastreado?.id === id) await pararRastreio();
    }
    return data;
  } catch {
    return null;
  }
}

const terminouNoServico = async (id: number) => reconciliar(await reconciliarEstado(id), 'ativo') === 'encerrado';

async function pararSePassouDoPrazo() {
  if (!rastreado) return false;
  const { id, expiraEmMs, desde } = rastreado;
  if (!deveEncerrarLocalmente({ agoraMs: Date.now(), expiraEmMs, decorridoMs: performance.now() - desde }))
    return false;
  await pararRastreio();
  estadoLocal = 'aguardando_reconciliacao';
  await aguardarReconciliacao(await getDb(), id);
  void reconciliarEstado(id);
  return true;
}

/** Ends the travel on the phone, with the arrival at its visit, and stops recording it. */
export async function fecharDeslocamentoLocal(id: number, origem: OrigemDaChegada = 'manual', pos?: Coordenada | null) {
  try {
    const resultado = await fecharPorProximidadeDb(await getDb(), { apId: id, origem, pos, ...instanteDaChegada() });
    // A question that was left open may be answered while the next travel is under way.
    if (!rastreado || rastreado.id === id) await pararRastreio();
    return resultado;
  } catch (erro) {
    console.warn('[deslocamento] chegada não registrada', erro);
    return 'falha';
  }
}

function perguntarSeChegou({ apontamentoLocalId, numero }: DeslocamentoAtivo) {
  const cheguei = async () => {
    const resultado = await fecharDeslocamentoLocal(apontamentoLocalId, 'geofence_confirmada');
    if (resultado === 'falha')
      alertar(
        'Chegada não registrada',
        'Não foi possível gravar a chegada. Tente de novo pela OS ou pela Minha jornada.',
      );
    if (resultado === 'sem_chegada')
      alertar(
        'Deslocamento encerrado',
        'A visita deste trajeto foi cancelada ou encerrada. Nenhuma chegada foi registrada.',
      );
  };
  const onde = `Seu aparelho está a menos de ${RAIO_CHEGADA_M} metros do endereço da OS ${numero ?? ''}`;
  alertar('Você chegou ao local?', `${onde.trim()}.`, [
    { texto: 'Ainda não', estilo: 'cancelar' },
    { texto: 'Cheguei', aoPressionar: cheguei },
  ]);
}

export function vigiarChegada(destino: Coordenada | null, aoChegar?: () => void) {
  chegada = destino && aoChegar ? { destino, aoChegar } : null;
}

/** Two questions about one arrival would lie one over the other: the open guidance asks. Returns what ends that. */
export function deixarChegadaAoGuia(pergunta: (apontamentoId: number) => boolean) {
  guiaPergunta = pergunta;
  return () => {
    if (guiaPergunta === pergunta) guiaPergunta = () => false;
  };
}

const armarGeofenceDoAtivo = (viagem: DeslocamentoAtivo) =>
  vigiarChegada(temCoordenada(viagem) ? viagem : null, () => perguntarSeChegou(viagem));

async function gravarPonto(id: number, novo: Medicao, simulada = false) {
  try {
    if (rastreado?.id !== id) return;
    if (!podeColetar(novo.t, rastreado.expiraEmMs)) return void (await pararSePassouDoPrazo());
    if (!deveGravarPonto({ novo, ultimo })) return;
    ultimo = novo;
    if (chegada && !guiaPergunta(id) && chegouNoRaio({ atual: novo, destino: chegada.destino })) {
      const { aoChegar } = chegada;
      chegada = null;
      aoChegar();
    }
    await inserirPonto(await getDb(), id, novo, simulada ? 'mock' : 'gps');
  } catch {
    // One position is lost; the next comes within a minute.
  }
}

async function aoVoltarAoApp(id: number) {
  if ((await pararSePassouDoPrazo()) || (await terminouNoServico(id))) return;
  const posicao = await posicaoAtual();
  if (posicao.ok) await gravarPonto(id, { ...posicao, t: Date.now() });
  enviarDepois();
}

/** Starts or resumes recording the user's own open travel, and refuses any other record. Tells whether it runs. */
export const iniciarRastreio = emFila(async (id: number, expiraEm?: string | null): Promise<boolean> => {
  if (rastreado?.id === id && primeiroPlano) return true;
  const bd = await getDb();
  const aberta = async () => (await deslocamentosAbertos(bd)).find((viagem) => viagem.apontamentoLocalId === id);
  if (simulando() || !(await aberta())) return false;
  await (rastreado && rastreado.id !== id ? pararRastreio() : pararForeground());

  const marca = epoca.iniciar();
  if (!(await permitirLocalizacao().catch(() => false))) return false;
  const expiraEmMs = paraMs(expiraEm) ?? paraMs(await prazoGravado(bd, id));
  const viagem = await aberta(); // the user may have taken long to answer
  if (!viagem || !epoca.valida(marca)) return false;
  rastreado = { id, expiraEmMs, desde: performance.now() };
  estadoLocal = 'ativo';
  if (await pararSePassouDoPrazo()) return false;
  armarGeofenceDoAtivo(viagem);

  const vigia = await vigiarPosicao('trajeto', (leitura) => gravarPonto(id, medicaoDe(leitura), leitura.mocked)).catch(
    () => null,
  );
  if (!vigia || !epoca.valida(marca)) {
    vigia?.remove();
    esquecer();
    return false;
  }
  primeiroPlano = {
    vigia,
    envio: setInterval(async () => (await pararSePassouDoPrazo()) || enviarDepois(), ENVIO_A_CADA_MS),
    retorno: aoAtivar(() => void aoVoltarAoApp(id)),
  };
  void iniciarComPermissao('deslocamento', () => epoca.valida(marca));
  return true;
});

function aoAtivar(ouvinte: () => void): Vigia {
  const assinatura = AppState.addEventListener('change', (estado) => estado === 'active' && ouvinte());
  return { remove: () => assinatura?.remove() };
}

/** Leaves for an order, which is named by the service's id like its visit. Without a position the travel has no path. */
export const iniciarDeslocamentoDaOs = emFila(
  async (
    osServerId: number,
    tecnicoNome: string | null,
    visitaServerId?: number | null,
  ): Promise<InicioDoDeslocamento> => {
    const bd = await getDb();
    const conferida = await conferirPartida(bd, osServerId);
    if (typeof conferida !== 'number') return conferida;
    const posicao = (await permitirLocalizacao(true).catch(() => false)) ? await posicaoAtual() : undefined;
    const pos = posicao?.ok ? posicao : undefined;
    const inicio = await abrirDeslocamento(bd, { osServerId, tecnicoNome, visitaServerId, pos });
    if (inicio.ok && !inicio.jaEstava && pos)
      await iniciarRastreio(inicio.apontamentoLocalId, await prazoGravado(bd, inicio.apontamentoLocalId));
    return inicio;
  },
);

/** After a restart and after each full synchronisation: goes on with the open travel. Tells whether one is recorded. */
export async function rearmarDeslocamentoAtivo() {
  try {
    const viagem = await deslocamentoAtivo(await getDb());
    if (viagem && viagem.apontamentoLocalId === rastreado?.id) return true;
    // The pull has brought the end of the travel that was being recorded.
    if (rastreado && !viagem) await soltar();
    // What was recorded up to an arrival without signal would otherwise wait for the next travel.
    enviarDepois();
    if (!viagem || (await terminouNoServico(viagem.apontamentoLocalId))) return false;
    return await iniciarRastreio(viagem.apontamentoLocalId, viagem.expira_em);
  } catch {
    return false;
  }
}
