/** Measuring in the scene: between two points, and the area of a face. */
import type * as THREE from 'three';
import type { Ponto } from '@/engenharia/desenho';
import { emMetros, emMetrosQuadrados } from '../modelo/medidas';
import { distancia, oMenor } from '../modelo/plano';
import { T } from './biblioteca';
import { geometriaDe, type Toque } from './casa';
import type { Palco } from './palco';

/** A corner takes a tap from so many points of the screen away. */
const IMA = 18;
/**
 * Without a depth test the marks show through walls, and without tone mapping the orange stays as
 * written.
 */
const TINTA = { color: '#f97316', depthTest: false, transparent: true, toneMapped: false };

/**
 * Reads the positions three vertices at a time, so 36 of them give 12 triangles. The corners are
 * brought into world coordinates, where the picked point lies too.
 */
function triangulosDe({ parte: { objeto } }: Toque) {
  const pos = objeto.geometry.getAttribute('position');
  const vertice = (i: number) => objeto.localToWorld(new T.Vector3().fromBufferAttribute(pos, i));
  return Array.from(
    { length: pos.count / 3 },
    (_, i) => new T.Triangle(vertice(3 * i), vertice(3 * i + 1), vertice(3 * i + 2)),
  );
}

/** The triangles of the touched mesh that lie in the touched plane. */
function faceDe(toque: Toque) {
  // The order must stay that of the geometry, because `faceIndex` is used as an index into this
  // list.
  const todos = triangulosDe(toque);
  const plano = todos[toque.faceIndex ?? 0]?.getPlane(new T.Plane());
  const normal = new T.Vector3();
  // The normals may differ by about 0.8 degrees and the first corner may lie 0.2 off the plane.
  // Triangles need not touch one another to count as one face. With no plane the list is empty,
  // and the area comes out as 0.
  return todos.filter(
    (t) => plano && t.getNormal(normal).dot(plano.normal) > 0.9999 && Math.abs(plano.distanceToPoint(t.a)) < 0.2,
  );
}

export class Trena {
  readonly marcas = new T.Group();
  private readonly bolinhas = new T.Points(
    geometriaDe([]),
    new T.PointsMaterial({ ...TINTA, size: 10, sizeAttenuation: false }),
  );
  private readonly fita = new T.Line(geometriaDe([]), new T.LineBasicMaterial(TINTA));
  private readonly mancha = new T.Mesh(geometriaDe([]), new T.MeshBasicMaterial({ ...TINTA, opacity: 0.4 }));
  /**
   * One point means that a distance waits for its second tap; none or two, that the next tap
   * begins a new one.
   */
  private pontos: THREE.Vector3[] = [];

  constructor(private readonly palco: Palco) {
    palco.cena.add(this.marcas.add(this.bolinhas, this.fita, this.mancha));
  }

  /**
   * Replaces all three marks at once, so whatever is left out is erased.
   */
  private marcar(pontos: THREE.Vector3[], face: THREE.Triangle[] = []) {
    this.pontos = pontos;
    for (const marca of [this.bolinhas, this.fita, this.mancha]) {
      const vertices = marca === this.mancha ? face.flatMap(({ a, b, c }) => [a, b, c]) : pontos;
      // Each call builds new geometries; the old one must be disposed of first, or its buffers
      // would stay on the graphics card.
      marca.geometry.dispose();
      marca.geometry = geometriaDe(vertices.flatMap((p) => p.toArray()));
      marca.renderOrder = 3;
    }
    this.palco.desenhar();
  }

  limpar = () => this.marcar([]);

  distancia(toque: Toque, dedo: Ponto): string {
    const cantos = faceDe(toque).flatMap(({ a, b, c }) => [a, b, c]);
    // Nearness is judged on the screen, not in the scene. With no corner in reach, the exact spot
    // touched is taken.
    const p = oMenor(cantos, (canto) => distancia(this.palco.naTela(canto), dedo), IMA) ?? toque.point;
    const [de] = this.pontos.length === 1 ? this.pontos : [];
    this.marcar(de ? [de, p] : [p]);
    if (!de) return 'Toque no segundo ponto.';
    // Height is y. Points 300 apart on the plan and 400 in height are 500 apart; a rise under 1
    // leaves out the two parts.
    const desnivel = Math.abs(p.y - de.y);
    const partes = ` (${emMetros(Math.hypot(p.x - de.x, p.z - de.z))} em planta, ${emMetros(desnivel)} de altura)`;
    return `Distância: ${emMetros(p.distanceTo(de))}${desnivel >= 1 ? partes : ''}`;
  }

  area(toque: Toque): string {
    const face = faceDe(toque);
    // Drops a distance half measured as well, since the points are emptied.
    this.marcar([], face);
    return `Área da face: ${emMetrosQuadrados(face.reduce((total, t) => total + t.getArea(), 0))}`;
  }
}
