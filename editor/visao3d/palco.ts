/** The scene and the eye that looks at it. A frame is drawn only when something has changed. */
import type * as THREE from 'three';
import type { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import type { Ponto } from '@/engenharia/desenho';
import { graus, radianos } from '../modelo/plano';
import { T } from './biblioteca';
import { Casa } from './casa';
import { Cenario } from './cenario';
import type { Visao } from './visao';

const ABERTURA = 45;

/** From the house towards the eye. */
const RUMOS: Record<Exclude<Visao['vista'], 'livre'>, [number, number, number]> = {
  iso: [1, 1, 1],
  topo: [0, 1, 0.001],
  frente: [0, 0, 1],
  tras: [0, 0, -1],
  esquerda: [-1, 0, 0],
  direita: [1, 0, 0],
};

export interface Pose {
  olho: THREE.Vector3;
  alvo: THREE.Vector3;
}

export class Palco {
  readonly cena = new T.Scene();
  readonly camera = new T.PerspectiveCamera(ABERTURA);
  readonly casa = new Casa();
  readonly cenario = new Cenario(this.cena, this.camera);
  readonly orbita: OrbitControls;
  private readonly renderizador: THREE.WebGLRenderer;
  private pedido = 0;
  private compilada = false;
  /** In the first person: degrees across the screen. */
  private campo: number | null = null;

  /** Throws where the device cannot draw 3D. `aoQuadro` gets the eye's heading and tilt, in degrees. */
  constructor(
    readonly tela: HTMLCanvasElement,
    private readonly aoQuadro: (giro: number, inclinacao: number) => void,
  ) {
    this.renderizador = new T.WebGLRenderer({ canvas: tela, antialias: true });
    Object.assign(this.renderizador, { localClippingEnabled: true, toneMapping: T.NeutralToneMapping });
    Object.assign(this.renderizador.shadowMap, { enabled: true, autoUpdate: false });
    // Asking for errors makes the page wait for each shader.
    this.renderizador.debug.checkShaderErrors = false;
    this.camera.rotation.order = 'YXZ';
    this.cena.add(this.casa.grupo);
    this.orbita = new T.OrbitControls(this.camera, tela);
    Object.assign(this.orbita, { minDistance: 40, maxPolarAngle: radianos(120), rotateSpeed: 0.8 });
    this.orbita.addEventListener('change', () => this.desenhar());
    tela.addEventListener('webglcontextrestored', () => this.desenhar({ sombras: true }));
  }

  ajustar() {
    const [largura, altura] = [Math.max(1, innerWidth), Math.max(1, innerHeight)];
    const aspect = largura / altura;
    const naVertical = (campo: number) => graus(2 * Math.atan(Math.tan(radianos(campo / 2)) / aspect));
    this.renderizador.setPixelRatio(Math.min(devicePixelRatio || 1, 2));
    this.renderizador.setSize(largura, altura, false);
    Object.assign(this.camera, { aspect, fov: this.campo === null ? ABERTURA : naVertical(this.campo) });
    // The house stands in the middle of what the controls and an open sheet leave free.
    const emCima = document.getElementById('td-views')?.offsetHeight ?? 0;
    const emBaixo = largura > 500 ? 0 : (document.querySelector<HTMLElement>('.sheet.on')?.offsetHeight ?? 50);
    this.camera.setViewOffset(largura, altura, 0, this.campo === null ? (emBaixo - emCima) / 2 : 0, largura, altura);
    this.desenhar();
  }

  /** Takes the eye out of its orbit, with this field of view; null gives it back. */
  emPrimeiraPessoa(campo: number | null) {
    this.campo = campo;
    this.orbita.enabled = campo === null;
    this.ajustar();
  }

  desenhar({ sombras = false } = {}) {
    if (sombras) this.renderizador.shadowMap.needsUpdate = true;
    this.pedido ||= requestAnimationFrame(() => (this.compilada ? this.pintar() : this.compilar()));
  }

  private pintar() {
    this.pedido = 0;
    this.renderizar();
  }

  /** The first frame's shaders take long: the device prepares them while the page goes on. */
  private async compilar() {
    try {
      await this.renderizador.compileAsync(this.cena, this.camera);
    } catch {
      // What is wrong shows, and is told, when the frame is painted.
    }
    this.compilada = true;
    this.pedido = requestAnimationFrame(() => this.pintar());
  }

  private renderizar() {
    const { camera, casa } = this;
    const tamanho = casa.caixa.getSize(new T.Vector3()).length();
    // As far from the eye as the house allows, so that thin layers do not flicker.
    camera.near = Math.max(5, casa.caixa.distanceToPoint(camera.position) / 8);
    camera.far = tamanho * 40;
    camera.updateProjectionMatrix();
    this.orbita.maxDistance = tamanho * 6;
    this.renderizador.render(this.cena, camera);
    this.aoQuadro(graus(camera.rotation.y), graus(camera.rotation.x));
  }

  /** The view as a JPEG address, without these helpers. */
  fotografar(ajudas: THREE.Object3D[]) {
    const vistas = ajudas.filter(({ visible }) => visible);
    for (const ajuda of vistas) ajuda.visible = false;
    this.renderizador.setPixelRatio(Math.min(4, 2000 / Math.max(innerWidth, innerHeight)));
    this.renderizar();
    const imagem = this.tela.toDataURL('image/jpeg', 0.92);
    for (const ajuda of vistas) ajuda.visible = true;
    this.ajustar();
    return imagem;
  }

  pose = (): Pose => ({ olho: this.camera.position.clone(), alvo: this.orbita.target.clone() });

  irPara({ olho, alvo }: Pose) {
    this.camera.position.copy(olho);
    this.orbita.target.copy(alvo);
    this.orbita.update();
    this.desenhar();
  }

  /** Fills the screen with a box, seen from a prepared side or from where the eye is. */
  enquadrar(caixa: THREE.Box3, vista: Visao['vista']) {
    const rumo =
      vista === 'livre' ? this.camera.position.clone().sub(this.orbita.target) : new T.Vector3(...RUMOS[vista]);
    rumo.normalize();
    const alvo = caixa.getCenter(new T.Vector3());
    const meia = caixa.getSize(new T.Vector3()).multiplyScalar(0.5);
    const direita = new T.Vector3(rumo.z, 0, -rumo.x).normalize();
    const cima = rumo.clone().cross(direita);
    const alcance = ({ x, y, z }: THREE.Vector3) => Math.abs(x) * meia.x + Math.abs(y) * meia.y + Math.abs(z) * meia.z;
    const tangente = Math.tan(radianos(ABERTURA / 2));
    const recuo = Math.max(alcance(direita) / this.camera.aspect, alcance(cima) * 1.45) / tangente;
    const frente = vista === 'iso' ? alcance(rumo) * 0.4 : alcance(rumo);
    this.irPara({ alvo, olho: alvo.clone().addScaledVector(rumo, Math.max(160, recuo * 1.05 + frente)) });
  }

  /** What lies under a point of the screen. */
  tocar({ x, y }: Ponto) {
    const raio = new T.Raycaster();
    this.camera.updateMatrixWorld();
    raio.setFromCamera(new T.Vector2((2 * x) / innerWidth - 1, 1 - (2 * y) / innerHeight), this.camera);
    return this.casa.atingir(raio);
  }

  naTela(ponto: THREE.Vector3): Ponto {
    const { x, y } = ponto.clone().project(this.camera);
    return { x: ((x + 1) * innerWidth) / 2, y: ((1 - y) * innerHeight) / 2 };
  }
}
