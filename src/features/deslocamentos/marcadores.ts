import type { Coordenada } from '@/core/distancias';
import type { Desenho } from '@/platform/mapa.tipos';

// What stands on the maps. `npx tsx scripts/marcadores.ts` makes the guidance's pictures of the same drawings.

const MARCA = '#00B7C2';

/** The middle of the country, for a map that has nothing to show yet. */
export const BRASIL = { latitude: -14.235, longitude: -51.925 };

export const noMapa = ({ lat, lng }: Coordenada) => ({ latitude: lat, longitude: lng });

/** A place whose coordinates may have come as texts, or not at all. */
export function lerCoordenada(lat: unknown, lng: unknown): Coordenada | null {
  const ler = (valor: unknown) => (typeof valor === 'string' && valor.trim() ? Number(valor) : valor);
  const [a, b] = [ler(lat), ler(lng)];
  return Number.isFinite(a) && Number.isFinite(b) ? { lat: Number(a), lng: Number(b) } : null;
}

const svg = (caixa: string, lado: string, conteudo: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${caixa}" ${lado}>${conteudo}</svg>`;

function selo(numero: number, direita: number) {
  const largura = Math.max(17, String(numero).length * 6 + 9);
  return `<rect x="${direita - largura + 0.75}" y="0.75" width="${largura - 1.5}" height="15.5" rx="7.75"
      fill="#0f172a" stroke="#fff" stroke-width="1.5"/>
    <text x="${direita - largura / 2}" y="12" text-anchor="middle" font-family="sans-serif" font-size="10"
      font-weight="bold" fill="#fff">${numero}</text>`;
}

/** A pin with two crossed wrenches, and the stop's number. */
export function PinoServico({
  cor = MARCA,
  numero,
  tamanho = 34,
}: {
  cor?: string;
  numero?: number;
  tamanho?: number;
} = {}): Desenho {
  const largura = (tamanho * 32) / 42 + 8;
  const folga = numero ? 2 : 0;
  const altura = tamanho + folga;
  const pino = `<g transform="translate(4 ${folga}) scale(${tamanho / 42})">
    <path d="M16 41 C16 41 3 26 3 15 A13 13 0 1 1 29 15 C29 26 16 41 16 41 Z" fill="${cor}" stroke="#fff" stroke-width="2"/>
    <path d="M10.5 9.5 L21.5 20.5 M21.5 9.5 L10.5 20.5" stroke="#fff" stroke-width="2.6" stroke-linecap="round"/>
    <circle cx="10.2" cy="9.2" r="3.1" fill="#fff"/><circle cx="21.8" cy="9.2" r="3.1" fill="#fff"/>
    <circle cx="9.3" cy="8.3" r="1.4" fill="${cor}"/><circle cx="22.7" cy="8.3" r="1.4" fill="${cor}"/></g>`;
  const conteudo = pino + (numero ? selo(numero, largura) : '');
  return {
    svg: svg(`0 0 ${largura} ${altura}`, `width="${largura}" height="${altura}"`, conteudo),
    largura,
    altura,
    ponta: true,
  };
}

const DEGRAUS = Array.from({ length: 8 }, (_, i) => `M21 ${18.5 + i * 2.7} H27`).join(' ');

export const VEICULO_ESCADA_SVG = svg(
  '0 0 48 48',
  'width="96" height="96"',
  `<defs><linearGradient id="lata" x1="0" y1="0" x2="1" y2="0">
    <stop offset="0" stop-color="#cbd5e1"/><stop offset="0.45" stop-color="#ffffff"/><stop offset="1" stop-color="#cbd5e1"/>
  </linearGradient></defs>
  <rect x="15" y="4" width="20" height="42" rx="6" fill="#000" opacity="0.28"/>
  <path d="M14 9 v6 M34 9 v6 M14 33 v6 M34 33 v6" stroke="#1e293b" stroke-width="3" stroke-linecap="round"/>
  <path d="M11.5 14.5 L14.5 13 M36.5 14.5 L33.5 13" stroke="#475569" stroke-width="2" stroke-linecap="round"/>
  <rect x="14" y="3" width="20" height="42" rx="5.5" fill="url(#lata)" stroke="#475569" stroke-width="0.8"/>
  <path d="M16 11 Q24 8 32 11 L30.8 15.6 Q24 14.2 17.2 15.6 Z" fill="#1e293b"/>
  <rect x="17.5" y="40.4" width="13" height="2" rx="1" fill="#1e293b"/>
  <path d="M16.8 5.2 L19.5 4.2 M31.2 5.2 L28.5 4.2" stroke="#facc15" stroke-width="1.6" stroke-linecap="round"/>
  <path d="M16.6 43.4 L19 44.2 M31.4 43.4 L29 44.2" stroke="#dc2626" stroke-width="1.5" stroke-linecap="round"/>
  <path d="${DEGRAUS}" stroke="#ea580c" stroke-width="1"/>
  <path d="M21 16.8 V39.2 M27 16.8 V39.2" stroke="#f97316" stroke-width="1.5" stroke-linecap="round"/>`,
);

/** The company's van from above, its nose to the north. */
export const VeiculoEscada = (tamanho = 48): Desenho => ({
  svg: VEICULO_ESCADA_SVG,
  largura: tamanho,
  altura: tamanho,
});

export const IMAGEM_DO_VEICULO = 'veiculo_escada.png';
export const PINOS_NUMERADOS = 25;

export const imagemDoPino = (numero?: number) =>
  numero && numero <= PINOS_NUMERADOS ? `pino_servico_${numero}.png` : 'pino_servico.png';
