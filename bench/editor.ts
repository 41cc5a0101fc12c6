/** On a floor of 300 walls and 300 symbols the editor must open within a second, and paint a frame within 16 ms. */

import { ITENS } from '@editor/biblioteca/biblioteca';
import { chromium } from 'playwright-core';
import { abrirEditor } from '../e2e/gestos/editor';
import { conferirTempo } from './apoio/medida';

const QUADRO_MS = 16;
const LADO = 400;

// 12 × 12 rooms have 312 walls.
const paredes = Array.from({ length: 312 }, (_, i) => {
  const [a, b] = [Math.floor((i % 156) / 12) * LADO, (i % 12) * LADO];
  return { uid: `p${i}`, ...(i < 156 ? { x1: b, y1: a, x2: b + LADO, y2: a } : { x1: a, y1: b, x2: a, y2: b + LADO }) };
});
const equipamentos = Array.from({ length: 300 }, (_, i) => {
  const { tipo, sub } = ITENS[(i * 7) % 70] ?? { tipo: 'camera' };
  const comodo = i % 144;
  const [x, y] = [(comodo % 12) * LADO + 100 + Math.floor(i / 144) * 100, Math.floor(comodo / 12) * LADO + 100];
  return { uid: `e${i}`, tipo, sub, x, y };
});
const desenho = { v: 1, andares: [{ paredes, equipamentos }] };

const navegador = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--disable-gpu', '--disable-background-networking', '--disable-component-update', '--disable-sync'],
});
const page = await navegador.newPage({ viewport: { width: 412, height: 892 } });
await abrirEditor(page);
const inicio = performance.now();
const editor = await abrirEditor(page, { desenho });
await editor.naTela(0, 0);
const abertura = performance.now() - inicio;
conferirTempo('opening', abertura, 1000);

/** The median frame, from the event to the last pixel: reading one back makes the canvas paint at once. */
async function medir(nome: string, x: number, y: number, gesto: 'arrastar' | 'rolar') {
  const p = await editor.naTela(x, y);
  const ms = await page.evaluate<number>(`(async () => {
    const cv = document.getElementById('cv');
    const quadro = () => new Promise(requestAnimationFrame);
    const em = (i) => ({ bubbles: true, isPrimary: true, clientX: ${p.x} + i, clientY: ${p.y} + i, deltaY: i < 30 ? -20 : 20 });
    const dedo = (tipo, i) => cv.dispatchEvent(new PointerEvent(tipo, em(i)));
    const tempos = [];
    if (${gesto === 'arrastar'}) dedo('pointerdown', 0);
    for (let i = 0; i < 60; i++) {
      let comeco;
      requestAnimationFrame(() => (comeco = performance.now()));
      const antes = performance.now();
      if (${gesto === 'arrastar'}) dedo('pointermove', 8 + i / 8);
      else cv.dispatchEvent(new WheelEvent('wheel', em(i)));
      const evento = performance.now() - antes;
      await quadro();
      cv.getContext('2d').getImageData(0, 0, 1, 1);
      tempos.push(evento + performance.now() - comeco);
    }
    dedo('pointercancel', 0);
    return tempos.sort((a, b) => a - b)[30];
  })()`);
  conferirTempo(nome, ms, QUADRO_MS);
}

await medir('panning', 2400, -600, 'arrastar');
await medir('zooming', 2400, 2400, 'rolar');
await medir('dragging a symbol', 2500, 2500, 'arrastar');
await editor.tocar(2600, 4810);
await medir('dragging a wall', 2600, 4810, 'arrastar');
await navegador.close();
