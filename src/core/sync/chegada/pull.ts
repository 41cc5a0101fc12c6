import { isAxiosError } from 'axios';
import { agoraISO } from '@/core/datas';
import { esvaziarDiario } from '@/core/db/abrir';
import { configGet, configSet } from '@/core/db/config';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { naoRespondeu } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { lerRecusa, semResposta } from '@/core/session/recusa';
import { epocaAtual, pararSeSessaoMudou, SessaoEncerrada, sessaoEncerrando } from '@/core/session/sessao';
import { garantirFaixaRecibos } from '@/core/sync/envio/numerosRecibo';
import { MAXIMO_A_RECONCILIAR, orcamentosIncompletos } from '@/core/sync/espera/descartar';
import { DESDE_O_INICIO, vezesPedidoTudo } from '@/core/sync/espera/falhas';
import { ganchos } from '@/core/sync/ganchos';
import { acompanharConfirmacoes } from '@/core/sync/nomes/identidade';
import { comecarTrabalho, ehCancelamento, type Trabalho } from '@/core/sync/trabalho';
import { _cacheFotosLocais, guardarEmpresa } from './empresa';
import { PASSOS } from './passos';
import { lerResposta, SEM_LER_GRANDES } from './respostaGrande';
import type { Contexto } from './secoes';

const ALCANCE_MS = 30 * 60_000;

/**
 * Whether this is what was asked for. Anything else, taken for "no news", would cost the phone its older records. There
 * may be no news since the last pull, but there is always something since the beginning.
 */
const trazMudancas = (dados: unknown, desde: string): dados is Registro =>
  ehRegistro(dados) &&
  dados.ok !== false &&
  ((desde !== DESDE_O_INICIO && typeof dados.last_sync === 'string') ||
    Object.values(dados).some((secao) => secao && typeof secao === 'object'));

/** What changed at the service since the last pull that was stored whole. */
export async function pedirMudancas({ bd, api }: Trabalho): Promise<{ resposta: Registro; desde: string }> {
  const desde = (await configGet(bd, 'last_sync')) || DESDE_O_INICIO;
  const vigentesEm = Number(await configGet(bd, 'vigentes_em')) || 0;
  const { data } = await api.get<unknown>('/sync', {
    transformResponse: SEM_LER_GRANDES,
    params: {
      since: desde,
      reconciliar: (await configGet(bd, 'orc_reconciliar')) || undefined,
      vigentes: Math.abs(Date.now() - vigentesEm) > ALCANCE_MS ? 1 : undefined,
    },
    timeout: desde.startsWith('1970') ? 180_000 : 60_000,
  });
  // Not a timer: those stand still while the app is in the background.
  const resposta = await lerResposta(data, () => bd.getFirstAsync('SELECT 1'));
  if (!trazMudancas(resposta, desde)) throw naoRespondeu();
  return { resposta, desde };
}

/** The quotes of the answer that it could not refresh: the next pull asks for them whole. */
const guardarReconciliacao = ({ bd, mapaOrcamentos, confirmados }: Contexto) =>
  bd.transacao(async (tx) => {
    const sujos = await tx.getAllAsync<{ id: number }>(
      'SELECT id FROM orcamentos WHERE _dirty = 1 AND id IN (SELECT value FROM json_each(?))',
      [JSON.stringify([...mapaOrcamentos.values()])],
    );
    const intocados = new Set([...sujos.map(({ id }) => id), ...(confirmados.get('orcamentos') ?? [])]);
    const pendentes = [...mapaOrcamentos].flatMap(([id, local]) => (intocados.has(local) ? [id] : []));
    const todos = [...new Set([...pendentes, ...orcamentosIncompletos])];
    await configSet(tx, 'orc_reconciliar', todos.slice(0, MAXIMO_A_RECONCILIAR).join());
  });

/**
 * Changes whose answer got lost, so that the service may have them. It applies those of a batch only once, and so those
 * of a purchase order: what it added to the record then does not come again by itself.
 */
const SEM_RESPOSTA = `SELECT 1 FROM sync_queue WHERE coalesce(falha_permanente, 0) = 0
  AND (sem_resposta = 1 OR (entidade = 'pedidos_compra' AND enviado = 1)) LIMIT 1`;

async function _doPull(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  const fotos = await ganchos.capturarContextoFotosPull(bd);
  const confirmados = acompanharConfirmacoes();
  orcamentosIncompletos.clear();
  const pedidosDeTudo = vezesPedidoTudo();
  // What changes while the answer is being stored still comes with the next one.
  const pedidaEm = agoraISO();
  const { resposta, desde } = await pedirMudancas(trabalho);
  const contexto: Contexto = {
    bd,
    resposta,
    confirmados,
    fotos,
    orcamentosComFalha: orcamentosIncompletos,
    mapaOs: new Map(),
    mapaOrcamentos: new Map(),
    faltamAntigos: false,
    adiados: false,
  };
  for (const passo of PASSOS) await passo(contexto);
  await guardarReconciliacao(contexto);
  await ganchos.corrigirSomas(bd, confirmados.size === 0).catch(() => undefined); // the next pull tries again
  if (ehRegistro(resposta.ids_vigentes)) await configSet(bd, 'vigentes_em', String(Date.now()));

  if (contexto.faltamAntigos && desde !== DESDE_O_INICIO) return _doPull(trabalho);
  // Before the window moves on: the company's record may not come again.
  await guardarEmpresa(bd, resposta.empresa).catch(() => undefined);
  // Rows that took nothing from this answer may not come again: those confirmed meanwhile, and those whose confirmation
  // got lost. Then the next pull asks for the same window. It also does when somebody asked for everything in between.
  await bd.transacao(async (tx) => {
    const semResposta = await tx.getFirstAsync(SEM_RESPOSTA);
    if (semResposta || contexto.adiados || confirmados.size > 0 || vezesPedidoTudo() !== pedidosDeTudo) return;
    await configSet(tx, 'last_sync', typeof resposta.last_sync === 'string' ? resposta.last_sync : pedidaEm);
  });

  useAppStore.getState().setLastSyncAt(agoraISO());
  await garantirFaixaRecibos(trabalho).catch(() => undefined);
  esvaziarDiario(bd).catch(() => undefined);
  _cacheFotosLocais(bd).catch(() => undefined);
  ganchos.prepararFotosOsOffline().catch(() => undefined);
}

/** What a pull shows that failed on this phone, as with a full disk. */
export const FALHA_AO_GUARDAR =
  'Não foi possível guardar os dados recebidos. Confira o espaço livre do aparelho e tente de novo.';

/** The sentence that a failed pull shows; null when the service did not answer. */
function erroAMostrar(erro: unknown): string | null {
  if (!isAxiosError(erro)) return FALHA_AO_GUARDAR;
  if (semResposta(erro)) return null;
  const { status, corpo } = lerRecusa(erro);
  return corpo?.erro ?? corpo?.message ?? `Erro ${status}`;
}

function reprogramarLembretes() {
  ganchos.reprogramarLembretesVisitas().catch(() => undefined);
  ganchos.reprogramarLembretesDaAgenda().catch(() => undefined);
}

async function executar(): Promise<void> {
  const epoca = epocaAtual();
  const { setSyncEstado } = useAppStore.getState();
  setSyncEstado({ baixando: true });
  try {
    const trabalho = await comecarTrabalho();
    if (trabalho) await _doPull(trabalho);
    pararSeSessaoMudou(epoca);
    if (trabalho) setSyncEstado({ semConexao: false, erroDownload: null, ultimaSyncOk: agoraISO() });
    setSyncEstado({ baixando: false });
  } catch (erro) {
    if (!ehCancelamento(erro) && epoca === epocaAtual()) {
      setSyncEstado({ baixando: false, semConexao: semResposta(erro), erroDownload: erroAMostrar(erro) });
      // After a week without signal, too, the coming days' visits ring.
      reprogramarLembretes();
    }
    throw erro;
  }
  reprogramarLembretes();
  ganchos.sanearAprovacoesLocais().catch(() => undefined);
}

type Corrida = { epoca: number; fim: Promise<void> };
let atual: Corrida | undefined;
let proxima: Corrida | undefined;

function iniciar(): Promise<void> {
  const corrida: Corrida = { epoca: epocaAtual(), fim: Promise.resolve() };
  corrida.fim = executar().finally(() => {
    if (atual === corrida) atual = undefined;
  });
  atual = corrida;
  return corrida.fim;
}

/** The running pull, if any. */
export const pullEmCurso = () => atual?.fim;

/**
 * Brings what changed at the service. A call joins the running pull; a forced one waits for it and then starts another,
 * which all who wait share.
 */
export function pull(forcar = false): Promise<void> {
  const epoca = epocaAtual();
  if (atual?.epoca !== epoca) return iniciar();
  if (!forcar) return atual.fim;
  if (proxima?.epoca !== epoca) {
    const depois: Corrida = { epoca, fim: Promise.resolve() };
    depois.fim = atual.fim
      .catch(() => undefined)
      .then(() => {
        if (proxima === depois) proxima = undefined;
        return epoca === epocaAtual() ? pull() : undefined;
      });
    proxima = depois;
  }
  return proxima.fim;
}

/** Before a record is replaced as a whole: fails where a session that ends would let the pull pass without any news. */
export async function pullOuFalhar(): Promise<void> {
  const epoca = epocaAtual();
  await pull(true);
  if (sessaoEncerrando()) throw new SessaoEncerrada();
  pararSeSessaoMudou(epoca);
}
