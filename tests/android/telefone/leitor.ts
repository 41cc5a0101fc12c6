import type { Vista } from './tela';

const BORDA = /^border\w*Width$/;

/** React Native leaves out a view that draws nothing, and with it what a screen reader should know of it. */
export const existe = ({ tipo, props }: Pick<Vista, 'tipo' | 'props'>) =>
  tipo !== 'RCTView' ||
  // As in ViewShadowNode.cpp.
  props.collapsable === false ||
  ['accessible', 'focusable', 'nativeID', 'testID', 'onClick'].some((nome) => props[nome]) ||
  ['backgroundColor', 'transform', 'boxShadow', 'shadowColor', 'elevation'].some((nome) => props[nome]) ||
  Object.entries(props).some(([nome, valor]) => BORDA.test(nome) && valor != null) ||
  /^(none|box-only)$/.test(props.pointerEvents) ||
  (props.opacity ?? 1) !== 1 ||
  (props.zIndex ?? null) !== null ||
  (props.overflow ?? 'visible') !== 'visible' ||
  (props.importantForAccessibility ?? 'auto') !== 'auto';

const oculta = ({ props }: Vista) => props.importantForAccessibility === 'no-hide-descendants';

/** What TalkBack says of a view: its label and value, else the texts inside. */
function fala({ tipo, props, filhos }: Vista): string {
  const dita = [props.accessibilityLabel, props.accessibilityValue?.text].filter(Boolean).join(', ');
  if (dita || tipo === 'RCTRawText') return dita || String(props.text);
  return filhos
    .filter((filha) => !oculta(filha))
    .map(fala)
    .filter(Boolean)
    .join(/Text$/.test(tipo) ? '' : ', ');
}

/** What TalkBack says from top to bottom, one text for each stop of the finger. */
export const ouvir = (vistas: Vista[]): string[] =>
  vistas
    .filter((vista) => !oculta(vista))
    .flatMap((vista) => (vista.props.accessible || vista.tipo === 'RCTText' ? [fala(vista)] : ouvir(vista.filhos)))
    .filter(Boolean);
