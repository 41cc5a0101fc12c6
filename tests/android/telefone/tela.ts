import { existe } from './leitor';
import type { Motor, Solto } from './motor';
import { recusado } from './valores';

export const JANELA = { width: 390, height: 844, scale: 3, fontScale: 1 };

/** A native view, as React Native's renderer asks for it. */
export type Vista = { tag: number; tipo: string; props: Solto; filhos: Vista[]; fibra: Solto };

const TEXTOS = ['RCTText', 'RCTVirtualText', 'AndroidTextInput'];

/** An error of the code that was caught and shown, or a value that never arrived. */
export const ERRO_A_MOSTRA = /is not a function|is not defined|Cannot read prop|\bundefined\b|\bNaN\b|\[object Object]/;

/** What a screen reader calls a view. */
export const texto = (vista: Vista): string =>
  vista.props.accessibilityLabel ?? (vista.tipo === 'RCTRawText' ? vista.props.text : vista.filhos.map(texto).join(''));

const nomeDe = ({ type }: Solto): string | undefined =>
  typeof type === 'string' ? type : (type?.displayName ?? type?.name ?? type?.render?.name);

/** The components that drew a view, innermost first. */
function donos({ fibra }: Vista) {
  const nomes = [];
  for (let dono = fibra._debugOwner ?? fibra.return?._debugOwner; dono; dono = dono._debugOwner)
    nomes.push(nomeDe(dono));
  return nomes.filter(Boolean);
}

/** Everything that stands around a view, innermost first. */
export function emVolta(vista: Vista): { nome?: string; props: Solto }[] {
  const lista = [];
  for (let fibra = vista.fibra; fibra; fibra = fibra.return)
    lista.push({ nome: nomeDe(fibra), props: fibra.memoizedProps ?? {} });
  return lista;
}

/** What the web view and the printer make of a document without a word. */
export function defeitoDaPagina(html = '', textZoom?: number) {
  if (html.length > 15_000_000) return 'A page of more than 15 MB stays blank';
  if (textZoom !== 100)
    return "A document's text grows with the phone's letters, out of its lines: textZoom is missing";
}

/** These name what stands together, which is read all the same. */
const GRUPO = /^(article|group|list|radiogroup|region|tablist|toolbar)$/;

/** What works in a browser, and on Android fails without a word. */
function defeito(vista: Vista): string | undefined {
  const { tipo, props, fibra } = vista;
  if (tipo === 'RCTText' && props.pointerEvents === 'none') return 'pointerEvents works on a <View> only';
  if (fibra.memoizedProps?.['aria-label'] && !props.accessibilityLabel)
    return 'aria-label is lost here: use accessibilityLabel';
  if (/^(polite|assertive)$/.test(fibra.memoizedProps?.['aria-live']) && !props.accessibilityLiveRegion)
    return 'aria-live is lost here: use <Texto anuncia>';
  if (/^(alert|status)$/.test(props.role) && !props.accessibilityLiveRegion)
    return `role="${props.role}" is not announced without a live region: <Texto>, or aria-live on a view`;
  if (props.accessibilityLiveRegion && !existe(vista))
    return 'A view that draws nothing is left out, and announces nothing: collapsable={false}';
  if (props.accessibilityLabel && !existe(vista) && !GRUPO.test(props.role))
    return `A view that draws nothing is left out, and "${props.accessibilityLabel}" is never said: accessible`;
  if (tipo === 'RCTRawText' && ERRO_A_MOSTRA.test(props.text))
    return `A text shows a fault of the code: "${props.text}"`;
  const { html, baseUrl } = props.newSource ?? {};
  if (html && !baseUrl) return defeitoDaPagina(html, props.textZoom);
  if (tipo === 'AndroidTextInput' && props.autoFocus && emVolta(vista).some(({ nome }) => nome === 'RCTModalHostView'))
    return 'autoFocus in a <Modal> gets no keyboard: <Input> in a <Janela> does';
  const engole = ({ nome, props }: Solto) => nome === 'RCTScrollView' && !props.keyboardShouldPersistTaps;
  if (tipo === 'AndroidTextInput' && emVolta(vista).some(engole))
    return 'A list around this field (or around its sheet) lacks keyboardShouldPersistTaps, and eats the next tap';
  const doGesto = /^(GestureDetector|RNGestureHandlerRootView|RCTModalHostView)$/;
  const caminho = props.collapsable === false ? emVolta(vista).filter(({ nome }) => doGesto.test(nome ?? '')) : [];
  if (caminho[0]?.nome === 'GestureDetector' && caminho[1]?.nome === 'RCTModalHostView')
    return 'A gesture in a <Modal> needs a GestureHandlerRootView of its own';
}

const VISTA = Symbol('view');
type No = { [VISTA]: Vista };

/** Stands in for the native half of the renderer: it keeps the tree of views and checks it, but lays nothing out. */
export function criarTela({ mundo }: Motor, falhar: (erro: unknown) => void) {
  let raiz: Vista[] = [];
  let despachar: (fibra: unknown, evento: string, dados: object) => void;
  const montadas = new Set<number>();
  const reclamar = (vista: Vista, frase: string) => falhar(`${frase}, in ${donos(vista).slice(0, 6).join(' < ')}`);

  function com(vista: Vista, props: object | null, filhos: Vista[]): Vista {
    for (const [nome, valor] of Object.entries(props ?? {}))
      if (recusado(nome, valor)) reclamar(vista, `Android refuses ${nome}: ${valor}`);
    return { ...vista, props: { ...vista.props, ...props }, filhos };
  }

  /** What JavaScript holds of a view: an object of its own world, with nothing in it to see or to copy. */
  const no = (vista: Vista): No => Object.assign(new mundo.Object(), { [VISTA]: vista });

  const todas = (vistas = raiz, entra = (_: Vista) => true): Vista[] =>
    vistas.filter(entra).flatMap((vista) => [vista, ...todas(vista.filhos, entra)]);
  const emitir = ({ fibra, tag }: Vista, evento: string, dados = {}) =>
    despachar(fibra, evento, { target: tag, ...dados });

  /** What Android tells a view once it is there. Without a layout, each is as large as its style or the window. */
  function montar(vista: Vista) {
    montadas.add(vista.tag);
    const frase = defeito(vista);
    if (frase) reclamar(vista, frase);
    const medida = (lado: 'width' | 'height') => Number(vista.props[lado]) || JANELA[lado];
    const frame = { x: 0, y: 0, width: medida('width'), height: medida('height') };
    if (vista.tipo === 'RNCSafeAreaProvider')
      emitir(vista, 'topInsetsChange', { frame, insets: { top: 24, right: 0, bottom: 24, left: 0 } });
    if (vista.tipo === 'RCTModalHostView') emitir(vista, 'topShow');
    if (vista.props.onLayout) emitir(vista, 'topLayout', { layout: frame });
  }

  /**
   * A field's text is the phone's own: what the app draws replaces it only when the app has heard of every key. Gives
   * what types a key.
   */
  function focar(tag: number, tudo = false) {
    const campo = () => todas().find((vista) => vista.tag === tag) as Vista;
    let text = '';
    let eventCount = campo().props.mostRecentEventCount ?? 0;
    let selecionado = tudo || campo().props.selectTextOnFocus;
    return (tecla: string) => {
      const { props } = campo();
      if ((props.mostRecentEventCount ?? 0) >= eventCount) text = props.text ?? text;
      text = (selecionado ? tecla : text + tecla).slice(0, props.maxLength ?? undefined);
      selecionado = false;
      emitir(campo(), 'topChange', { text, eventCount: ++eventCount });
    };
  }

  /** Maps that are ready: the others ignore where they are sent. */
  const prontos = new Set<number>();
  const comandos: string[] = [];

  const tela = {
    desenhos: 0,
    comandos,
    aprontarMapas() {
      for (const vista of todas().filter(({ tipo }) => tipo === 'RNMapsMapView')) {
        prontos.add(vista.tag);
        emitir(vista, 'topMapReady');
      }
    },
    focar,
    aoCriar(_vista: Vista) {},
    raiz: () => raiz,
    todas,
    emitir,
    nativa: {
      createNode(tag: number, tipo: string, _raiz: number, props: object, fibra: unknown) {
        const vista = com({ tag, tipo, props: {}, filhos: [], fibra }, props, []);
        tela.aoCriar(vista);
        return no(vista);
      },
      cloneNodeWithNewProps: ({ [VISTA]: vista }: No, props: object) => no(com(vista, props, vista.filhos)),
      cloneNodeWithNewChildren: ({ [VISTA]: vista }: No) => no(com(vista, null, [])),
      cloneNodeWithNewChildrenAndProps: ({ [VISTA]: vista }: No, props: object) => no(com(vista, props, [])),
      appendChild({ [VISTA]: mae }: No, { [VISTA]: filha }: No) {
        if (filha.tipo === 'RCTRawText' && !TEXTOS.includes(mae.tipo))
          reclamar(mae, `Text outside <Text>: "${filha.props.text}"`);
        mae.filhos.push(filha);
      },
      dispatchCommand({ [VISTA]: { tipo, tag } }: No, comando: string) {
        if (tipo !== 'RNMapsMapView' || prontos.has(tag)) comandos.push(comando);
      },
      createChildSet: () => [],
      appendChildToSet: (conjunto: Vista[], { [VISTA]: vista }: No) => conjunto.push(vista),
      completeRoot(_raiz: number, vistas: Vista[]) {
        raiz = vistas;
        tela.desenhos++;
        setImmediate(() => {
          for (const vista of todas()) if (!montadas.has(vista.tag)) montar(vista);
        });
      },
      registerEventHandler(ouvinte: typeof despachar) {
        despachar = ouvinte;
      },
      findShadowNodeByTag_DEPRECATED(tag: number) {
        const vista = todas().find((vista) => vista.tag === tag);
        return vista && no(vista);
      },
      unstable_DiscreteEventPriority: 1,
      unstable_ContinuousEventPriority: 2,
      unstable_IdleEventPriority: 3,
    },
  };
  return tela;
}
