import AsyncStorage from '@react-native-async-storage/async-storage';
import { AppState } from 'react-native';
import { lerRegistro } from '@/core/json';
import { umaVez } from '@/core/umaVez';
import { monitoramentoNativo } from '@/platform/saidas';
import { api } from './api';
import { useAppStore } from './estado';
import { adicionar, type Contadores, descontar, falhaSync, lote, type TipoDeIncidente } from './incidentes';

// Only counts by kind leave the phone, and nothing here disturbs the app: every failure is swallowed.

const CHAVE_CONTADORES = 'brovela_monitoramento_contadores_v1';
const CHAVE_SAIDA = 'brovela_monitoramento_saida_v1';

const emPrimeiroPlano = () => AppState.currentState === 'active';

async function lerContadores(): Promise<Contadores> {
  return lerRegistro<Contadores>(await AsyncStorage.getItem(CHAVE_CONTADORES));
}

let vez: Promise<unknown> = Promise.resolve();
/** Changes of the stored counters run one after the other, so that none is lost. */
function alterarContadores(mudar: (contadores: Contadores) => Contadores) {
  vez = vez
    .then(async () => AsyncStorage.setItem(CHAVE_CONTADORES, JSON.stringify(mudar(await lerContadores()))))
    .catch(() => undefined);
  return vez;
}

const contadoEm = new Map<TipoDeIncidente, number>();

/** Counts an incident; a burst of one kind counts once. */
export async function registrarIncidente(tipo: TipoDeIncidente) {
  if (Date.now() - (contadoEm.get(tipo) ?? 0) < 30_000) return;
  contadoEm.set(tipo, Date.now());
  await alterarContadores((contadores) => adicionar(contadores, tipo));
}

/** Reports the counts; what could not be sent waits for the next time. */
export const enviarIncidentes = umaVez(async () => {
  if (!emPrimeiroPlano() || !useAppStore.getState().isAuthenticated) return;
  try {
    await vez;
    const eventos = lote(await lerContadores());
    if (eventos.length === 0) return;
    await api.post('/monitoramento/eventos', { origem: 'android', eventos }, { timeout: 5000 });
    await alterarContadores((contadores) => descontar(contadores, eventos));
  } catch {}
});

type Saida = { tipo: TipoDeIncidente; instante: number };
const SAIDAS_CONTADAS = ['app_crash_java', 'app_crash_nativo', 'app_anr'];

/** Counts how the app's process ended since the last look. */
async function importarSaidas() {
  if (!monitoramentoNativo) return;
  try {
    const ultima = Number(await AsyncStorage.getItem(CHAVE_SAIDA)) || 0;
    const saidas: Saida[] = JSON.parse(await monitoramentoNativo.saidasDesde(ultima));
    const novas = saidas
      .slice(0, 20)
      .filter(({ tipo, instante }) => SAIDAS_CONTADAS.includes(tipo) && instante > ultima);
    await alterarContadores((contadores) => novas.reduce((soma, { tipo }) => adicionar(soma, tipo), contadores));
    await AsyncStorage.setItem(CHAVE_SAIDA, String(Math.max(ultima, ...novas.map(({ instante }) => instante))));
  } catch {}
}

/** Counts script errors, and hands them on to whoever handled them before. */
function observarErros() {
  if (typeof ErrorUtils === 'undefined') return () => {};
  const anterior = ErrorUtils.getGlobalHandler();
  const contar: typeof anterior = (erro, fatal) => {
    void registrarIncidente('app_js_erro');
    anterior?.(erro, fatal);
  };
  ErrorUtils.setGlobalHandler(contar);
  return () => {
    if (ErrorUtils.getGlobalHandler() === contar) ErrorUtils.setGlobalHandler(anterior);
  };
}

/** Returns the function that stops it. */
export function iniciarMonitoramento() {
  const soltarErros = observarErros();
  void importarSaidas().then(enviarIncidentes);
  const relogio = setInterval(enviarIncidentes, 60_000);
  const estado = AppState.addEventListener('change', (novo) => {
    if (novo === 'active') void enviarIncidentes();
  });
  return () => {
    clearInterval(relogio);
    estado.remove();
    soltarErros();
  };
}

let pendenteContadoEm = 0;

async function contarRecusas(contarRecusadas: () => Promise<number>) {
  if ((await contarRecusadas()) === 0 || Date.now() - pendenteContadoEm <= 900_000) return;
  pendenteContadoEm = Date.now();
  await registrarIncidente('sync_pendente');
}

/** Runs a synchronisation and counts what went wrong with it. `contarRecusadas`: changes that the service refused. */
export async function medirSync(sincronizar: () => Promise<void>, contarRecusadas: () => Promise<number>) {
  const demora = setTimeout(() => {
    if (emPrimeiroPlano()) void registrarIncidente('sync_lento');
  }, 120_000);
  try {
    await sincronizar();
    contarRecusas(contarRecusadas).catch(() => undefined);
    void enviarIncidentes();
  } catch (erro) {
    if (falhaSync(erro)) void registrarIncidente('sync_falha');
    throw erro;
  } finally {
    clearTimeout(demora);
  }
}
