import { SourceMap } from 'node:module';
import vm from 'node:vm';
import type { Pacote } from '../empacotar';

// biome-ignore lint/suspicious/noExplicitAny: what crosses the border to the native side has no types.
export type Solto = any;

/** What Node has and React Native 0.86's Hermes (250829098.0.17) has not. Newer Nodes have all of these. */
const FALTA_NO_HERMES = `
  Array.prototype.toSorted Array.fromAsync Object.groupBy Map.groupBy Promise.withResolvers Promise.try RegExp.escape
  Int8Array.__proto__.prototype.toReversed Int8Array.__proto__.prototype.toSorted Int8Array.__proto__.prototype.with
  Intl.DisplayNames Intl.DurationFormat Intl.ListFormat Intl.Locale Intl.PluralRules Intl.RelativeTimeFormat
  Intl.Segmenter Intl.supportedValuesOf Iterator FinalizationRegistry SharedArrayBuffer Atomics WebAssembly`;

/** A JavaScript world with nothing of Node or of a browser in it: the bundle brings its own URL, fetch, and so on. */
export function criarMotor({ codigo, mapa }: Pacote, falhar: (erro: unknown) => void) {
  const mundo: Solto = vm.createContext(vm.constants.DONT_CONTEXTIFY);
  for (const nome of FALTA_NO_HERMES.trim().split(/\s+/)) vm.runInContext(`delete ${nome}`, mundo);

  const relogios = new Map<number, ReturnType<typeof setInterval>>();
  /** Timeouts so short that a user would wait for them. */
  const breves = new Map<number, () => void>();
  let ultimo = 0;
  let ligado = true;
  let atras = false;
  const protegida =
    (acao: (...args: unknown[]) => void) =>
    (...args: unknown[]) => {
      try {
        if (ligado) acao(...args);
      } catch (erro) {
        falhar(erro);
      }
    };
  function desmarcar(id: number) {
    clearTimeout(relogios.get(id));
    relogios.delete(id);
    breves.delete(id);
  }
  function marcar(repete: boolean, acao: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) {
    const id = ++ultimo;
    const disparar = protegida(() => {
      if (atras) return;
      if (!repete) desmarcar(id);
      acao(...args);
    });
    relogios.set(id, setInterval(disparar, ms));
    if (!repete && ms <= 700) breves.set(id, disparar);
    return id;
  }
  Object.assign(mundo, {
    HermesInternal: { hasPromise: () => true, enablePromiseRejectionTracker() {} },
    TextEncoder,
    atob,
    btoa,
    nativePerformanceNow: () => performance.now(),
    setTimeout: marcar.bind(null, false),
    setInterval: marcar.bind(null, true),
    requestAnimationFrame: (acao: (agora: number) => void) => marcar(false, () => acao(performance.now())),
    clearTimeout: desmarcar,
    clearInterval: desmarcar,
    cancelAnimationFrame: desmarcar,
  });

  let fontes: SourceMap | undefined;
  return {
    mundo,
    protegida,
    rodar: () => vm.runInContext(codigo.replace(/^\/\/# source.*/gm, ''), mundo, 'android.js'),
    /** Behind another app, timers stand still; those that are due run on the return. */
    pausar(para: boolean) {
      atras = para;
    },
    /** Spares the wait for the short timeouts. False when there are none. */
    adiantar() {
      const ids = atras ? [] : [...breves.keys()];
      for (const id of ids) breves.get(id)?.();
      return ids.length > 0;
    },
    /** The running app's own copy of a module. */
    modulo<Modulo>(arquivo: string): Modulo {
      for (const [id, { verboseName }] of mundo.__r.getModules()) if (verboseName === arquivo) return mundo.__r(id);
      throw new Error(`${arquivo} is not in the bundle.`);
    },
    /** Turns the bundle's lines in a stack into the files that they came from. */
    traduzir: (texto: string) =>
      texto.replace(/android\.js:(\d+):(\d+)/g, (lugar, linha, coluna) => {
        fontes ??= new SourceMap(JSON.parse(mapa()));
        const origem = fontes.findOrigin(Number(linha), Number(coluna));
        return 'fileName' in origem ? `${origem.fileName.slice(1)}:${origem.lineNumber}` : lugar;
      }),
    desligar() {
      ligado = false;
      for (const relogio of relogios.values()) clearTimeout(relogio);
    },
  };
}

export type Motor = ReturnType<typeof criarMotor>;
