import { comLimite } from '@/core/comLimite';
import { api, getErrorMessage } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { epocaAtual, pararSeSessaoMudou } from '@/core/session/sessao';
import { criarCanal, tokenDePush } from '@/platform/notificacoes';
import { requestNotifPermissions } from './lembretes';

/** The gateway that gives out the tokens, as the service calls it. */
const PLATAFORMA = 'expo';
const LIMITE_MS = 5000;

/** Tells the service where to reach this phone; null when it cannot be reached. */
export async function registerForPushNotificationsAsync(): Promise<string | null> {
  const epoca = epocaAtual();
  await criarCanal({
    id: 'default',
    nome: 'Brovela App',
    importancia: 'maxima',
    vibracao: [0, 250, 250, 250],
    corDaLuz: '#00B7C2',
  });
  if (!(await requestNotifPermissions())) return null;
  try {
    const token = await tokenDePush();
    pararSeSessaoMudou(epoca);
    await api.post('/push-token', { token, plataforma: PLATAFORMA });
    return token;
  } catch (erro) {
    console.warn('[Push] Falha ao registrar token:', getErrorMessage(erro));
    return null;
  }
}

/** Never fails, and keeps nobody from signing out: without an answer from the gateway the service keeps the token. */
export async function unregisterPushToken(): Promise<void> {
  // Signing out must succeed without a token, and without the service.
  const token = await comLimite(
    tokenDePush().catch(() => undefined),
    LIMITE_MS,
  );
  if (token) await api.delete('/push-token', { data: { token }, timeout: LIMITE_MS }).catch(() => undefined);
}

type Estado = ReturnType<typeof useAppStore.getState>;
/** A simulated user's notifications are not the operator's business. */
const recebe = ({ isAuthenticated, simulandoEmpresa }: Estado) => isAuthenticated && !simulandoEmpresa;

/** Asks for the permission, and registers the phone each time a user signs in. Returns the function that ends it. */
export function iniciarNotificacoes(): () => void {
  // The app works without notifications.
  requestNotifPermissions().catch(() => undefined);
  return useAppStore.subscribe((agora, antes) => {
    if (recebe(agora) && !recebe(antes)) registerForPushNotificationsAsync().catch(() => undefined);
  });
}
