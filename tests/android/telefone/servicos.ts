import type { Disco } from './disco';
import type { Solto } from './motor';
import { defeitoDaPagina } from './tela';

const LUGAR = { latitude: -19.9386, longitude: -43.9355, accuracy: 8, altitude: 850, heading: 0, speed: 0 };

/** What Android does for the app besides storage and network, and what the app has handed to it. */
export function criarServicos(
  disco: Disco,
  memoria: { daCamera: Solto; encerraAtras: boolean },
  falhar: (erro: unknown) => void,
) {
  const entregues = {
    compartilhados: [] as { uri: string; tipo?: string }[],
    atividades: [] as object[],
    lembretes: new Map<string, Solto>(),
    canais: [] as string[],
  };
  const { compartilhados, atividades, lembretes, canais } = entregues;
  const escolher = async () => ({
    canceled: false,
    assets: [{ ...disco.novaFoto('ImagePicker'), name: 'foto.png', mimeType: 'image/png' }],
  });
  const posicao = async () => ({ coords: LUGAR, timestamp: Date.now() });
  /** Photos are as large as a camera's: files grow with their pixels. */
  function editar(width = 4000, height = 3000): Solto {
    const passo = () => editar(width, height);
    const saveAsync = async () => ({
      uri: disco.gerar('ImageManipulator', 'jpg', Buffer.alloc(width * height * 0.28)),
      width,
      height,
    });
    return {
      rotate: passo,
      flip: passo,
      crop: passo,
      reset: passo,
      release() {},
      resize: (lado: { width?: number; height?: number }) =>
        editar(
          lado.width ?? ((lado.height ?? 0) * width) / height,
          lado.height ?? ((lado.width ?? 0) * height) / width,
        ),
      renderAsync: async () => ({ width, height, release() {}, saveAsync }),
    };
  }

  const modulos = {
    // Nothing is laid out: the PDF holds the HTML itself.
    ExpoPrint: {
      async printToFileAsync({ html, textZoom }: Solto) {
        const frase = defeitoDaPagina(html, textZoom);
        if (frase) falhar(frase);
        return { uri: disco.gerar('Print', 'pdf', Buffer.from(html)) };
      },
    },
    ExpoSharing: {
      isAvailableAsync: async () => true,
      async shareAsync(uri: string, { mimeType }: Solto) {
        disco.ler(uri);
        compartilhados.push({ uri, tipo: mimeType });
      },
    },
    ExpoIntentLauncher: { startActivity: async (_acao: string, opcoes: object) => void atividades.push(opcoes) },
    ExpoNotificationScheduler: {
      async scheduleNotificationAsync(identifier: string, content: object, trigger: object) {
        lembretes.set(identifier, { identifier, content, trigger });
        return identifier;
      },
      getAllScheduledNotificationsAsync: async () => [...lembretes.values()],
      cancelScheduledNotificationAsync: async (id: string) => void lembretes.delete(id),
      cancelAllScheduledNotificationsAsync: async () => lembretes.clear(),
    },
    ExpoNotificationChannelManager: { setNotificationChannelAsync: async (id: string) => void canais.push(id) },
    ExponentImagePicker: {
      launchImageLibraryAsync: escolher,
      async launchCameraAsync() {
        const escolha = await escolher();
        return memoria.encerraAtras ? new Promise(() => {}) : escolha;
      },
      async getPendingResultAsync() {
        const { daCamera = null } = memoria;
        memoria.daCamera = undefined;
        return daCamera;
      },
    },
    ExpoDocumentPicker: { getDocumentAsync: escolher },
    ExpoImageManipulator: { manipulate: () => editar() },
    ExpoLocation: {
      getCurrentPositionAsync: posicao,
      getLastKnownPositionAsync: posicao,
      hasServicesEnabledAsync: async () => true,
    },
    ExpoContacts: { getContactsAsync: async () => ({ data: [], hasNextPage: false }) },
    ExpoClipboard: { getStringAsync: async () => '' },
    ExpoWebBrowser: { openBrowserAsync: async () => ({ type: 'dismiss' }) },
  };
  return { entregues, modulos };
}
