/** The finishes as materials, with their drawn textures. */
import type * as THREE from 'three';
import type { Acabamento } from '../maquete/pecas';
import { h } from '../ui/dom';
import { T } from './biblioteca';

const LADO = 256;
/** Each pattern repeats after so many centimetres, in so many columns and rows. */
const PADROES = {
  ladrilho: { cm: 240, colunas: 4, linhas: 4, desencontro: 0, variacao: 0.05 },
  tabuas: { cm: 240, colunas: 2, linhas: 14, desencontro: 0.37, variacao: 0.16 },
  telhas: { cm: 160, colunas: 8, linhas: 5, desencontro: 0, variacao: 0.16 },
};

/** Shades of grey, which the material's colour tints. */
function texturaDe(nome: keyof typeof PADROES) {
  const { cm, colunas, linhas, desencontro, variacao } = PADROES[nome];
  const tela = h('canvas', { width: LADO, height: LADO });
  const ctx = tela.getContext('2d') as CanvasRenderingContext2D;
  const [largura, altura] = [LADO / colunas, LADO / linhas];
  const cinza = (luz: number) => `hsl(0, 0%, ${luz * 100}%)`;
  ctx.fillStyle = cinza(nome === 'telhas' ? 0.55 : 0.76);
  ctx.fillRect(0, 0, LADO, LADO);
  for (let linha = 0; linha < linhas; linha++) {
    for (let coluna = -1; coluna < colunas; coluna++) {
      const x = (coluna + ((linha * desencontro) % 1)) * largura;
      const luz = 1 - variacao * Math.abs(Math.sin(linha * 12.9 + ((coluna + colunas) % colunas) * 78.2));
      const tinta = ctx.createLinearGradient(x, 0, x + largura, 0);
      for (const t of [0, 0.45, 1]) tinta.addColorStop(t, cinza(nome === 'telhas' && t !== 0.45 ? luz * 0.76 : luz));
      ctx.fillStyle = tinta;
      ctx.fillRect(x, linha * altura, largura - 1, altura - (nome === 'telhas' ? 3 : 1));
    }
  }
  const textura = new T.CanvasTexture(tela);
  Object.assign(textura, {
    wrapS: T.RepeatWrapping,
    wrapT: T.RepeatWrapping,
    colorSpace: T.SRGBColorSpace,
    anisotropy: 8,
  });
  textura.repeat.setScalar(1 / cm);
  return textura;
}

/** Lays the pattern on each face in centimetres: level along it, and up its slope. */
export function mapear(geometria: THREE.BufferGeometry) {
  const pos = geometria.getAttribute('position');
  const nor = geometria.getAttribute('normal');
  const [p, n, u] = [new T.Vector3(), new T.Vector3(), new T.Vector3()];
  const uv: number[] = [];
  for (let i = 0; i < pos.count; i++) {
    p.fromBufferAttribute(pos, i);
    n.fromBufferAttribute(nor, i);
    if (Math.abs(n.y) > 0.9999) u.set(1, 0, 0);
    else u.set(n.z, 0, -n.x).normalize();
    uv.push(p.dot(u), p.dot(n.cross(u)));
  }
  geometria.setAttribute('uv', new T.Float32BufferAttribute(uv, 2));
}

export type Aparencia = 'normal' | 'fantasma' | 'escolhida';

export class Materiais {
  private readonly prontos = new Map<string, THREE.MeshStandardMaterial>();
  private readonly texturas = new Map<string, THREE.Texture>();
  /** empty, or the plane of the cut */
  readonly planos: THREE.Plane[] = [];
  readonly linha = new T.LineBasicMaterial({
    color: '#1e293b',
    transparent: true,
    opacity: 0.4,
    clippingPlanes: this.planos,
  });

  de(acabamento: Acabamento, aparencia: Aparencia = 'normal') {
    const chave = JSON.stringify([acabamento, aparencia, this.planos.length]);
    const material = this.prontos.get(chave) ?? this.criar(acabamento, aparencia);
    this.prontos.set(chave, material);
    return material;
  }

  private criar({ cor, textura, opacidade = 1, polido, aceso }: Acabamento, aparencia: Aparencia) {
    const opacity = aparencia === 'fantasma' ? 0.14 : opacidade;
    if (textura && !this.texturas.has(textura)) this.texturas.set(textura, texturaDe(textura));
    const material = new T.MeshStandardMaterial({
      color: cor,
      map: (textura && this.texturas.get(textura)) ?? null,
      roughness: polido ? 0.35 : 0.9,
      emissive: aparencia === 'escolhida' ? '#00808a' : aceso ? cor : '#000000',
      opacity,
      transparent: opacity < 1,
      depthWrite: opacity === 1,
      // The faces give way to the lines on their edges.
      polygonOffset: true,
      polygonOffsetFactor: 1,
      polygonOffsetUnits: 1,
      clippingPlanes: this.planos,
      clipShadows: true,
      shadowSide: T.BackSide,
    });
    if (this.planos.length === 0 || opacity < 1) return material;
    // The inside of a solid shows only where it is cut: in one flat colour it reads as the cut's face.
    material.side = T.DoubleSide;
    material.onBeforeCompile = (programa) => {
      programa.fragmentShader = programa.fragmentShader.replace(
        '#include <dithering_fragment>',
        '$&\nif (!gl_FrontFacing) gl_FragColor = vec4(0.28, 0.33, 0.41, 1.0);',
      );
    };
    return material;
  }
}
