// Curved walls and counters in 3D: a row of small prisms along the arc. A plan point (x, y) at height h is (x, h, y).
import type * as THREE from 'three';
import { limitar, radianos } from './poligono';
import type { Ponto } from './vetor';

type Vertice = [number, number, number];
type Quatro<T> = readonly [T, T, T, T];
type Malha = THREE.Mesh<THREE.BufferGeometry, THREE.MeshStandardMaterial>;

export const PASSO_CURVA_V = radianos(4);
export const MAX_TRECHOS_CURVA_V = 96;

/** How many chords an arc of length `La` and sweep `sw` gets. */
export function trechosCurvaV({ La, sw }: { La: number; sw: number }) {
  const porComprimento = limitar(Math.ceil(La / 30), 8, 48);
  const porAngulo = Math.min(Math.ceil(Math.abs(sw) / PASSO_CURVA_V), Math.ceil(La / 2));
  return Math.min(MAX_TRECHOS_CURVA_V, Math.max(porComprimento, porAngulo));
}

function unitario3(v: Vertice): Vertice {
  const n = Math.hypot(...v) || 1;
  return [v[0] / n, v[1] / n, v[2] / n];
}

function normalDaFace(A: Vertice, B: Vertice, C: Vertice) {
  const [ux, uy, uz] = [B[0] - A[0], B[1] - A[1], B[2] - A[2]];
  const [vx, vy, vz] = [C[0] - A[0], C[1] - A[1], C[2] - A[2]];
  return unitario3([uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx]);
}

/** One chord's triangles. Its sides take radial normals, so that the chords shade as one smooth surface. */
export function prismaCurvoV(
  arco: { cx: number; cy: number },
  q: Quatro<Ponto>,
  h0: number,
  topo: Quatro<number>,
  semInicio?: boolean,
  semFim?: boolean,
) {
  const em = (p: Ponto, h: number): Vertice => [p.x, h, p.y];
  const [v0, v1, v2, v3] = [em(q[0], h0), em(q[1], h0), em(q[2], h0), em(q[3], h0)];
  const [v4, v5, v6, v7] = [em(q[0], topo[0]), em(q[1], topo[1]), em(q[2], topo[2]), em(q[3], topo[3])];
  const pos: number[] = [];
  const nor: number[] = [];

  const radial = (v: Vertice, plana: Vertice) => {
    const [x, z] = [v[0] - arco.cx, v[2] - arco.cy];
    const sentido = x * plana[0] + z * plana[2] < 0 ? -1 : 1;
    return unitario3([x * sentido, 0, z * sentido]);
  };
  const face = ([A, B, C, D]: Quatro<Vertice>, tipo?: 'lado' | 'topo') => {
    const triangulos: [Vertice, Vertice, Vertice][] =
      tipo === 'topo'
        ? [
            [A, C, B],
            [A, D, C],
          ]
        : [
            [A, B, C],
            [A, C, D],
          ];
    for (const triangulo of triangulos) {
      const plana = normalDaFace(...triangulo);
      for (const v of triangulo) {
        pos.push(...v);
        nor.push(...(tipo === 'lado' ? radial(v, plana) : plana));
      }
    }
  };

  face([v0, v1, v2, v3]);
  face([v4, v5, v6, v7], 'topo');
  face([v0, v4, v5, v1], 'lado');
  face([v2, v6, v7, v3], 'lado');
  if (!semFim) face([v1, v5, v6, v2]);
  if (!semInicio) face([v3, v7, v4, v0]);
  return { pos, nor };
}

/** The face between two chords, at the fraction `t` of the length, is hidden unless it is an end or a jamb. */
export function tampaOcultaV(t: number, comprimento: number, aberturas: readonly (readonly [number, number])[] = []) {
  return t > 0 && t < 1 && !aberturas.some((vao) => vao.some((borda) => Math.abs(borda - t * comprimento) < 1));
}

/** Replaces the chord meshes of each curved element (`userData.curvaV`) by one mesh per material. */
export function unirParedesCurvasV(
  T: Pick<typeof THREE, 'BufferGeometry' | 'Float32BufferAttribute' | 'Mesh'>,
  grupo: THREE.Object3D,
  texturaDe?: (malha: Malha, uid: string) => void,
) {
  const lotes = new Map<string, { kind: string; uid: string; material: Malha['material']; malhas: Malha[] }>();
  for (const malha of grupo.children as Malha[]) {
    const { curvaV, modeloRef } = malha.userData;
    if (!malha.isMesh || !curvaV) continue;
    const { material } = malha;
    const kind = modeloRef?.kind;
    const uid = kind === 'parede' ? curvaV : modeloRef?.uid;
    const chave = [
      curvaV,
      kind,
      uid,
      material.color.getHex(),
      material.roughness,
      material.metalness,
      material.opacity,
    ].join('|');
    const lote = lotes.get(chave);
    if (lote) lote.malhas.push(malha);
    else lotes.set(chave, { kind, uid, material, malhas: [malha] });
  }

  for (const { kind, uid, material, malhas } of lotes.values()) {
    const geometria = new T.BufferGeometry();
    for (const nome of ['position', 'normal']) {
      const valores = malhas.flatMap((malha) => Array.from(malha.geometry.getAttribute(nome).array));
      geometria.setAttribute(nome, new T.Float32BufferAttribute(valores, 3));
    }
    for (const malha of malhas) {
      grupo.remove(malha);
      malha.geometry.dispose();
    }
    const unida = new T.Mesh(geometria, material);
    unida.castShadow = true;
    unida.receiveShadow = true;
    unida.userData.modeloRef = { kind, uid };
    grupo.add(unida);
    if (kind === 'parede') texturaDe?.(unida, uid);
  }
}
