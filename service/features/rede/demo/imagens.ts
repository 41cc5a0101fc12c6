import type { Armazem } from '@service/base/armazem';
import { escolher } from '@service/demo/semeador';

const varios = (n: number, um: (i: number) => string) => Array.from({ length: n }, (_, i) => um(i)).join('');
const caixa = (x: number, y: number, largura: number, altura: number, cor: string, canto = 0) =>
  `<rect x="${x}" y="${y}" width="${largura}" height="${altura}" rx="${canto}" fill="${cor}"/>`;
const bola = (x: number, y: number, raio: number, cor: string) =>
  `<circle cx="${x}" cy="${y}" r="${raio}" fill="${cor}"/>`;
const fio = (d: string, cor: string, largura = 8) =>
  `<path d="${d}" fill="none" stroke="${cor}" stroke-width="${largura}" stroke-linecap="round"/>`;
const FIOS = ['#ef4444', '#111827', '#2563eb', '#16a34a'];

/** Drawings in place of photos: the two colours of the ground, and what stands before it. */
const CENAS = {
  solar: [
    '#38bdf8',
    '#fef3c7',
    `${bola(640, 170, 95, '#fef9c388')}${bola(640, 170, 60, '#fde047')}${bola(120, 900, 480, '#4d7c0f')}` +
      `${caixa(110, 540, 600, 260, '#fafaf9')}<path d="M150 290h520l100 270H50z" fill="#c2410c"/>` +
      varios(10, (i) =>
        caixa(172 + (i % 5) * 96, 315 + Math.floor(i / 5) * 112, 90, 106, i % 3 ? '#1e3a8a' : '#1e40af', 4),
      ) +
      varios(3, (i) => caixa(180 + i * 175, 610, 110, 100, '#7dd3fc', 6)),
  ],
  quadro: [
    '#e7e5e4',
    '#a8a29e',
    `${caixa(110, 110, 580, 580, '#f8fafc', 20)}${caixa(140, 140, 520, 520, '#cbd5e1', 8)}` +
      varios(16, (i) => {
        const [x, y] = [170 + (i % 8) * 58, 240 + Math.floor(i / 8) * 220];
        const alavanca = caixa(x + 13, y + 38, 28, 36, i % 8 ? '#1f2937' : '#dc2626', 4);
        return fio(`M${x + 27} ${y}v-60`, FIOS[i % 4] ?? '') + caixa(x, y, 54, 120, '#fff', 5) + alavanca;
      }),
  ],
  camera: [
    '#1e3a8a',
    '#fb923c',
    `${caixa(0, 0, 170, 800, '#d6d3d1')}${caixa(170, 400, 30, 150, '#f1f5f9', 8)}${fio('M200 480h110l50-70', '#e2e8f0', 36)}` +
      `<g transform="rotate(14 440 350)">${caixa(270, 280, 360, 140, '#f8fafc', 36)}${caixa(260, 262, 410, 36, '#cbd5e1', 16)}` +
      `${bola(600, 356, 54, '#0f172a')}${bola(600, 356, 26, '#2563eb')}${bola(590, 346, 8, '#fff')}</g>`,
  ],
  split: [
    '#f0f9ff',
    '#7dd3fc',
    `${caixa(110, 250, 590, 190, '#0c4a6e22', 34)}${caixa(100, 235, 600, 190, '#fff', 34)}` +
      `${caixa(135, 380, 530, 18, '#94a3b8', 9)}${bola(640, 290, 9, '#22c55e')}` +
      varios(6, (i) => fio(`M${190 + i * 84} 465q-30 50 0 90t0 90`, '#ffffffcc')),
  ],
  rack: [
    '#1e293b',
    '#020617',
    varios(5, (i) => caixa(110, 110 + i * 120, 580, 90, '#334155', 8)) +
      varios(60, (i) => bola(152 + (i % 12) * 45, 132 + Math.floor(i / 12) * 120, 5, i % 7 ? '#4ade80' : '#fbbf24')) +
      varios(24, (i) =>
        fio(`M${152 + (i % 12) * 45} ${i < 12 ? 285 : 525}q26 55 0 115`, i < 12 ? '#38bdf8' : '#facc15', 12),
      ),
  ],
};

export type Cena = keyof typeof CENAS;

function guardar(armazem: Armazem, nome: string, [alto, baixo, desenho]: string[]) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 800" width="800" height="800">
    <linearGradient id="f" x2="0" y2="1"><stop stop-color="${alto}"/><stop offset="1" stop-color="${baixo}"/></linearGradient>
    ${caixa(0, 0, 800, 800, 'url(#f)')}${desenho}</svg>`;
  const caminho = `rede/0/${nome}.svg`;
  armazem.db.prepare('INSERT OR IGNORE INTO arquivos VALUES (?, ?, ?)').run(caminho, 'image/svg+xml', Buffer.from(svg));
  return `/storage/${caminho}`;
}

/** Stores one of the demo's pictures and gives its path. */
export const imagemDaDemo = (armazem: Armazem, cena: Cena) => guardar(armazem, cena, CENAS[cena]);

/** Somebody in a hard hat; each number gives other colours. */
export function retratoDaDemo(armazem: Armazem, n: number) {
  const pele = escolher(['#e0ac83', '#8d5a3b', '#f1c9a5', '#b97a50'], n);
  const capacete = escolher(['#ffffff', '#facc15', '#f97316'], n);
  const fundo = escolher(['#93c5fd', '#c4b5fd', '#6ee7b7', '#fda4af', '#67e8f9'], n);
  const desenho =
    `${bola(400, 900, 320, escolher(['#1e3a8a', '#334155'], n))}${bola(400, 410, 190, pele)}` +
    `<path d="M205 340a195 200 0 0 1 390 0z" fill="${capacete}"/>${caixa(170, 320, 460, 44, capacete, 22)}` +
    `${bola(335, 430, 17, '#1f2937')}${bola(465, 430, 17, '#1f2937')}${fio('M340 505q60 45 120 0', '#1f2937', 14)}`;
  return guardar(armazem, `retrato-${n}`, [fundo, fundo, desenho]);
}
