import { createHash, randomFillSync, randomUUID } from 'node:crypto';
import Database from 'better-sqlite3';
import { expo as app } from '../../../app.json';
import { dependencies } from '../../../package.json';
import { criarDisco, discoVazio } from './disco';
import { comResto, Emissor } from './modulo';
import type { Motor, Solto } from './motor';
import { criarPedir, rede } from './rede';
import { criarServicos } from './servicos';
import { sqlite } from './sqlite';
import { ERRO_A_MOSTRA, JANELA } from './tela';

/** Every module is there, except those that an installed Android app has not. */
const AUSENTES =
  /^(ExpoGo|EXDevLauncher|ExpoModulesCore.*|ExpoObserve|NativeUnimoduleProxy|RNEdgeToEdge|NativePerformanceCxx|.*(Local|DB)Storage)$/;
const todos = ({ mundo }: Motor, modulos: Record<string, object>) =>
  new Proxy({} as Solto, {
    get(feitos, nome: string) {
      const modulo = modulos[nome] ?? {};
      // Constants are plain objects of the app's own world: the only ones that a worklet takes.
      const getConstants = () => mundo.JSON.parse(JSON.stringify(modulo));
      if (!AUSENTES.test(nome)) feitos[nome] ??= comResto({ getConstants, ...modulo });
      return feitos[nome];
    },
  });

type Usuario = { insiste: boolean; atras: boolean; leu: string[] };

/**
 * System alerts. Each is answered with its first button, which is the one that cancels, unless the user insists. A new
 * one takes the place of the one before; one that comes while the app is behind another is lost, with its answer.
 */
function alertas(falhar: (erro: unknown) => void, usuario: Usuario) {
  let aberto: Solto;
  return {
    buttonClicked: 'buttonClicked',
    dismissed: 'dismissed',
    buttonPositive: -1,
    buttonNegative: -2,
    buttonNeutral: -3,
    showAlert({ title, message, buttonNeutral, buttonNegative }: Solto, _erro: unknown, responder: Solto) {
      if (ERRO_A_MOSTRA.test(`${title} ${message}`)) falhar(`An alert shows a fault of the code: ${title}: ${message}`);
      if (usuario.atras) return;
      aberto?.('dismissed');
      aberto = responder;
      const primeiro = buttonNeutral ? -3 : buttonNegative ? -2 : -1;
      queueMicrotask(() => {
        if (aberto !== responder) return;
        aberto = undefined;
        usuario.leu.push(title);
        responder('buttonClicked', usuario.insiste ? -1 : primeiro);
      });
    },
  };
}

/** What a phone keeps while the app does not run. */
export const novaMemoria = () => ({
  banco: new Database(':memory:'),
  guardados: new Map<string, string>(),
  segredos: new Map<string, string>(),
  disco: discoVazio(),
  /** What the camera gave to an app that Android had ended meanwhile. */
  daCamera: undefined as Solto,
  /** Android ends the whole app behind its camera, and nobody is left to be told of the file. */
  encerraAtras: false,
});

export type Memoria = ReturnType<typeof novaMemoria>;

/** Installs what Android gives JavaScript before the bundle runs. Gives what a test may look at. */
export function instalarNativos(motor: Motor, servico: string, falhar: (erro: unknown) => void, memoria: Memoria) {
  const { mundo, protegida, pausar } = motor;
  const { banco, guardados, segredos } = memoria;
  const pedidos = new Set<unknown>();
  const avisar = protegida((...evento) => mundo.__rctDeviceEventEmitter.emit(...evento));
  const pedir = criarPedir(servico, pedidos);
  const disco = criarDisco(pedir, memoria.disco);
  const { linha, Networking, ExpoFetchModule } = rede(pedir, disco, avisar);
  const { entregues, modulos } = criarServicos(disco, memoria, falhar);
  const usuario: Usuario = { insiste: false, atras: false, leu: [] };
  const [major, minor, patch] = dependencies['react-native'].split('.').map(Number);
  const responder = (acao: (dados: Solto) => unknown) => (dados: unknown, pronto: Solto) => pronto(null, acao(dados));

  const doReactNative = todos(motor, {
    PlatformConstants: { Version: 36, isTesting: true, reactNativeVersion: { major, minor, patch } },
    SourceCode: { scriptURL: `${servico}/index.bundle` },
    DeviceInfo: { Dimensions: { window: JANELA, screen: JANELA }, isEdgeToEdge: true },
    AppState: { initialAppState: 'active' },
    Appearance: { getColorScheme: () => 'light' },
    NativeMicrotasksCxx: { queueMicrotask: (acao: () => void) => queueMicrotask(protegida(acao)) },
    NativeIdleCallbacksCxx: { requestIdleCallback: mundo.requestAnimationFrame },
    NativeDOMCxx: { getChildNodes: () => [] },
    Networking,
    DialogManagerAndroid: alertas(falhar, usuario),
    RNViewShot: { captureRef: async () => `data:image/png;base64,${disco.novaFoto('ViewShot').base64}` },
    IntentAndroid: { getInitialURL: async () => null, openURL: async () => {}, canOpenURL: async () => true },
    ShareModule: { share: async () => ({}) },
    RNCNetInfo: {
      getCurrentState: async () => ({ type: 'wifi', isConnected: true, isInternetReachable: true, details: {} }),
    },
    RNCAsyncStorage: {
      multiGet: responder((chaves: string[]) => chaves.map((chave) => [chave, guardados.get(chave) ?? null])),
      multiSet: responder((pares: [string, string][]) => pares.map((par) => guardados.set(...par))),
      multiRemove: responder((chaves: string[]) => chaves.map((chave) => guardados.delete(chave))),
      getAllKeys: (pronto: Solto) => pronto(null, [...guardados.keys()]),
    },
    ReanimatedModule: { installTurboModule: () => true },
    RNGestureHandlerModule: { install: () => true },
  });

  const doExpo = todos(motor, {
    ...modulos,
    ExpoSQLite: sqlite(banco),
    FileSystem: disco.nativo,
    ExpoFetchModule,
    ExpoSecureStore: {
      getValueWithKeyAsync: async (chave: string) => segredos.get(chave) ?? null,
      setValueWithKeyAsync: async (valor: string, chave: string) => void segredos.set(chave, valor),
      deleteValueWithKeyAsync: async (chave: string) => void segredos.delete(chave),
    },
    ExpoCrypto: {
      randomUUID,
      getRandomValues: randomFillSync,
      digest: (_: string, saida: Uint8Array, dados: Uint8Array) =>
        saida.set(createHash('sha256').update(dados).digest()),
      digestStringAsync: async (_: string, texto: string, { encoding }: Solto) =>
        createHash('sha256').update(texto).digest(encoding),
    },
    ExponentConstants: { manifest: '{}' },
    ExpoUpdates: { manifestString: '{}', localAssets: {}, initialContext: {} },
    ExpoApplication: { nativeApplicationVersion: app.version, nativeBuildVersion: String(app.android.versionCode) },
    ExpoAsset: { downloadAsync: async () => 'file:///data/cache/asset' },
    ExpoFontLoader: { getLoadedFonts: () => [] },
    BrovelaMonitoramento: { saidasDesde: async () => '[]' },
  });

  Object.assign(mundo, {
    RN$Bridgeless: true,
    RN$registerCallableModule() {},
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager() {},
    __nativeComponentRegistry__hasComponent: () => true,
    nativeModuleProxy: doReactNative,
    expo: comResto({
      modules: doExpo,
      uuidv4: randomUUID,
      EventEmitter: Emissor,
      SharedObject: Emissor,
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    }),
    _WORKLETS_VERSION_CPP: dependencies['react-native-worklets'],
    _REANIMATED_VERSION_CPP: dependencies['react-native-reanimated'],
    // Worklets are prepared and handed over as on a phone, to a thread that never runs them.
    __workletsModuleProxy: new Proxy(
      {},
      { get: (_, nome: string) => () => (/^(create|getUI)/.test(nome) ? {} : null) },
    ),
    __reanimatedModuleProxy: comResto({
      getStaticFeatureFlag: (nome: string) => nome === 'USE_SYNCHRONIZABLE_FOR_MUTABLES',
    }),
  });
  return {
    memoria,
    pedidos,
    usuario,
    /** Another app comes to the front, or this one returns. */
    mudarDeLugar(atras: boolean) {
      usuario.atras = atras;
      pausar(atras);
      avisar('appStateDidChange', { app_state: atras ? 'background' : 'active' });
    },
    disco,
    linha,
    ...entregues,
    ler: <Linha>(sql: string) => banco.prepare<[], Linha>(sql).all(),
  };
}
