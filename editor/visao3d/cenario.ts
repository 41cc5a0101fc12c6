/** What surrounds the house: sky, ground, grid and light. */
import type * as THREE from 'three';
import { posicaoSol } from '@/engenharia/geometria/sol';
import { direcao, limitar, somar } from '../modelo/plano';
import { T } from './biblioteca';
import type { Visao } from './visao';

const CEU = { dia: '#d5e7f5', noite: '#141d33' };
const CASAS_DA_GRADE = 80;

/** The unit vector towards the sun in the scene, for a plan whose north lies so many degrees from its top. */
export function rumoDoSol({ latitude, mes, hora }: Pick<Visao, 'latitude' | 'mes' | 'hora'>, norte: number) {
  const { e, n, u } = posicaoSol(latitude, mes, hora);
  const { x, y } = somar(somar({ x: 0, y: 0 }, direcao(norte - 90), n), direcao(norte), e);
  return [x, u, y] as const;
}

export class Cenario {
  private readonly sol = new T.DirectionalLight();
  private readonly ambiente = new T.HemisphereLight('#f2f7ff', '#e6e0d6');
  /** From the eye, so that two walls in the shade still differ. */
  private readonly apoio = new T.DirectionalLight('#ffffff');
  private readonly ceu = new T.Color();
  private readonly neblina = new T.Fog(CEU.dia);
  private readonly chao = new T.Mesh(
    new T.CircleGeometry(1, 48).rotateX(-Math.PI / 2),
    new T.MeshStandardMaterial({ roughness: 1, depthWrite: false }),
  );
  private readonly grade = new T.GridHelper(CASAS_DA_GRADE * 100, CASAS_DA_GRADE, '#475569', '#475569');

  constructor(cena: THREE.Scene, camera: THREE.Camera) {
    this.sol.castShadow = true;
    this.sol.shadow.mapSize.setScalar(2048);
    this.sol.shadow.radius = 2;
    this.chao.receiveShadow = true;
    this.chao.renderOrder = -1;
    Object.assign(this.grade.material, { transparent: true, opacity: 0.16, depthWrite: false });
    this.apoio.position.set(0.6, 0.4, 1);
    camera.add(this.apoio, this.apoio.target);
    cena.add(this.sol, this.sol.target, this.ambiente, this.chao, this.grade, camera);
    Object.assign(cena, { background: this.ceu, fog: this.neblina });
  }

  mostrar(visao: Visao, caixa: THREE.Box3, norte: number) {
    const { center: centro, radius: raio } = caixa.getBoundingSphere(new T.Sphere());
    const rumo = new T.Vector3(...(visao.sol ? rumoDoSol(visao, norte) : ([-0.45, 0.75, 0.6] as const))).normalize();
    const dia = limitar(rumo.y * 5 + 0.35, 0, 1);
    this.sol.intensity = 1.9 * limitar(rumo.y * 8, 0, 1);
    this.sol.color.set('#ffb070').lerp(new T.Color('#fff6e8'), limitar(rumo.y * 2.5, 0, 1));
    this.sol.position.copy(centro).addScaledVector(rumo, raio * 2);
    this.sol.target.position.copy(centro);
    Object.assign(this.sol.shadow.camera, {
      left: -raio,
      right: raio,
      top: raio,
      bottom: -raio,
      near: raio / 2,
      far: raio * 12,
    });
    this.sol.shadow.camera.updateProjectionMatrix();
    this.ambiente.intensity = 0.4 + 1.55 * dia;
    this.apoio.intensity = 0.2 + 0.4 * dia;

    this.ceu.set(CEU.noite).lerp(new T.Color(CEU.dia), dia);
    this.neblina.color.copy(this.ceu);
    Object.assign(this.neblina, { near: raio * 10, far: raio * 36 });
    const natural = visao.modo !== 'arame' && (visao.filtro === 'geral' || visao.filtro === 'cliente');
    this.chao.material.color.set(natural ? '#9db48a' : '#dde3ea');
    this.chao.scale.setScalar(raio * 60);
    this.chao.position.set(centro.x, caixa.min.y, centro.z);
    this.grade.position.set(Math.round(centro.x / 100) * 100, caixa.min.y, Math.round(centro.z / 100) * 100);
    this.grade.visible = visao.grade && visao.filtro !== 'cliente';
  }
}
