/*
 * Builds the HTML pages on which a signature is drawn, and reads the messages they post back. Both
 * pads share ESTILO and CANETA and are put together by pagina; they differ in markup, sizes and
 * the wide pad's save button and resizing. The pen follows one primary pointer, stores its points
 * in canvas pixels and posts a picture when it lifts. A mere tap stores a single point, which does
 * not count as a drawing. The wide pad posts these pictures too, besides the one for "Salvar".
 */
import { esc } from '@/ui/documentos/documento';

/** What the pages post: a drawing after each stroke, an emptied pad, and (the wide pad) a tap on "Salvar". */
export type MensagemDaAssinatura =
  { type: 'signature'; data: string; hasDrawn: true } | { type: 'clear' } | { type: 'save'; data: string | null };

/**
 * The callers compare the type and ignore what they do not expect, so undefined here simply means
 * that nothing happens.
 */
export function lerMensagem(texto: string): MensagemDaAssinatura | undefined {
  try {
    // The text "null" is valid JSON; it becomes undefined, like a text that does not parse.
    return JSON.parse(texto) ?? undefined;
  } catch {
    return undefined;
  }
}

/** The room beneath the wide pad's canvas. */
export const FAIXA_DOS_BOTOES = 50;

/**
 * touch-action: none matters on the canvas: otherwise the browser may take a drag for scrolling
 * and cancel the pointer, which cuts the stroke short.
 */
const ESTILO = `
* { box-sizing: border-box; margin: 0 }
html, body { height: 100%; overflow: hidden; background: #fff; font-family: system-ui, Roboto, sans-serif; user-select: none }
body { display: flex; flex-direction: column; align-items: center; justify-content: center }
canvas { display: block; width: 100%; touch-action: none; cursor: crosshair }
button { border: 0; background: none; color: #475569; font: 700 14px system-ui, Roboto, sans-serif; cursor: pointer }`;

// The strokes are kept as points, so that a canvas which changes its size draws them again.
const CANETA = `
const tela = document.querySelector('canvas');
const pincel = tela.getContext('2d');
const avisar = (mensagem) => window.ReactNativeWebView.postMessage(JSON.stringify(mensagem));
let tracos = [];
let dedo;
const desenhou = () => tracos.some((traco) => traco.length > 1);
function ponto(evento) {
  const { left, top } = tela.getBoundingClientRect();
  return [
    ((evento.clientX - left - tela.clientLeft) * tela.width) / tela.clientWidth,
    ((evento.clientY - top - tela.clientTop) * tela.height) / tela.clientHeight,
  ];
}
function riscar(pontos) {
  Object.assign(pincel, { strokeStyle: '#0f172a', lineWidth: 2 * densidade, lineCap: 'round', lineJoin: 'round' });
  pincel.beginPath();
  for (const [x, y] of pontos) pincel.lineTo(x, y);
  pincel.stroke();
}
tela.onpointerdown = (evento) => {
  if (!evento.isPrimary) return;
  dedo = evento.pointerId;
  tela.setPointerCapture(dedo);
  tracos.push([ponto(evento)]);
};
tela.onpointermove = (evento) => {
  if (evento.pointerId !== dedo) return;
  const traco = tracos[tracos.length - 1];
  const novo = ponto(evento);
  if (String(novo) === String(traco[traco.length - 1])) return;
  traco.push(novo);
  riscar(traco.slice(-2));
};
tela.onpointerup = tela.onpointercancel = (evento) => {
  if (evento.pointerId !== dedo) return;
  dedo = undefined;
  if (desenhou()) avisar({ type: 'signature', data: tela.toDataURL('image/png'), hasDrawn: true });
};
tela.addEventListener('touchmove', (evento) => evento.preventDefault(), { passive: false });
document.getElementById('limpar').onclick = () => {
  tracos = [];
  dedo = undefined;
  pincel.clearRect(0, 0, tela.width, tela.height);
  avisar({ type: 'clear' });
};`;

/**
 * The order counts. The pad's own style follows the shared one and can override it, and the script
 * follows the body because it looks up the canvas and buttons at once. Each script must define
 * densidade, which the pen uses for its line width. The body goes in as raw HTML, so text from
 * outside has to pass through esc first. On the wide pad, setting the canvas size erases it, hence
 * the redrawing from points: from 600 × 300 to 300 × 600 the scale is min(1, 0.5, 2) = 0.5, around
 * the centre. Strokes shrink to fit but are not enlarged again.
 */
const pagina = (estilo: string, corpo: string, script: string) =>
  `<!DOCTYPE html><html lang="pt-BR"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1"><style>${ESTILO}${estilo}</style></head><body>${corpo}<script>${script}</script></body></html>`;

/** The pad on which a client signs. Its picture is always 360 × 160 pixels, on a transparent ground. */
export const buildSignatureHtml = (message: string) =>
  pagina(
    `body { padding: 0 8px }
     p { margin: 4px 0; font-size: 11px; line-height: 13px; color: #64748b; text-align: center }
     canvas { flex: none; max-width: 400px; height: 160px; border: 2px dashed #00B7C2; border-radius: 12px }
     button { flex: 0 1 36px; min-height: 24px; padding: 0 32px }`,
    `<p>${esc(message)}</p><canvas width="360" height="160"></canvas><button id="limpar">Limpar</button>`,
    `const densidade = 1;${CANETA}`,
  );

/** The pad that fills its frame, and follows it when the phone turns. */
export const paginaDaAssinaturaAmpla = () =>
  pagina(
    `canvas { height: calc(100% - ${FAIXA_DOS_BOTOES}px) }
     div { display: flex; gap: 24px; align-items: center; height: ${FAIXA_DOS_BOTOES}px }
     button { height: 44px; padding: 0 32px; border-radius: 12px; background: #f1f5f9 }
     #salvar { background: #0e7490; color: #fff }`,
    '<canvas></canvas><div><button id="limpar">Limpar</button><button id="salvar">Salvar</button></div>',
    `const densidade = Math.min(devicePixelRatio, 2);${CANETA}
    document.getElementById('salvar').onclick = () =>
      avisar({ type: 'save', data: desenhou() ? tela.toDataURL('image/png') : null });
    function ajustar() {
      const largura = Math.round(tela.clientWidth * densidade);
      const altura = Math.round(tela.clientHeight * densidade);
      if (!largura || !altura || (largura === tela.width && altura === tela.height)) return;
      const escala = Math.min(1, largura / tela.width, altura / tela.height);
      const mover = ([x, y]) => [largura / 2 + (x - tela.width / 2) * escala, altura / 2 + (y - tela.height / 2) * escala];
      tracos = tracos.map((traco) => traco.map(mover));
      tela.width = largura;
      tela.height = altura;
      tracos.forEach(riscar);
    }
    let espera;
    new ResizeObserver(() => {
      clearTimeout(espera);
      espera = setTimeout(ajustar, 120);
    }).observe(tela);
    ajustar();`,
  );
