/** The walk-through: the joystick walks, a drag turns the head. */
import type { Ponto } from '@/engenharia/desenho';
import { type Caminhante, caminhar } from '../maquete/caminhada';
import { nivelDe } from '../modelo/estrutura';
import { comodosDoAndar } from '../modelo/paredes';
import { direcao, distancia, doPar, entre, esquerda, limitar, oMenor, radianos, rumo, somar } from '../modelo/plano';
import { andarAtual, desenho } from '../nucleo/estado';
import { T } from './biblioteca';
import type { Palco } from './palco';

const OLHOS = 160;
/** centimetres a second, with the stick at its rim */
const VELOCIDADE = 170;
const GRAUS_POR_PONTO = 0.25;

export class Passeio {
  private onde: Caminhante;
  /** degrees: on the plan, and above the horizon */
  private frente = -90;
  private elevacao = -8;
  private alavanca: Ponto = { x: 0, y: 0 };
  private quadro = 0;
  /** when the last step was taken; 0 while he stands */
  private desde = 0;

  /** It starts near a corner of the floor's largest room, looking across it. */
  constructor(private readonly palco: Palco) {
    const sala = oMenor(comodosDoAndar(andarAtual()), ({ ambiente }) => -ambiente.area);
    const canto = sala && oMenor(sala.ambiente.poly.map(doPar), ({ x, y }) => -x - y);
    const { caixa } = palco.casa;
    this.onde = { x: (caixa.min.x + caixa.max.x) / 2, y: caixa.max.z + 400, chao: 0 };
    if (sala && canto) {
      const meio = { x: sala.rotulo.x, y: sala.rotulo.y, chao: nivelDe(desenho(), andarAtual()) };
      const { x, y } = entre(meio, canto, 0.55);
      this.onde = caminhar(desenho(), meio, { x: x - meio.x, y: y - meio.y });
      this.frente = rumo(canto, meio);
    }
    palco.emPrimeiraPessoa(innerWidth < innerHeight ? 58 : 85);
    this.mostrar();
  }

  private mostrar(altura = this.onde.chao + OLHOS) {
    const { camera } = this.palco;
    camera.position.set(this.onde.x, altura, this.onde.y);
    camera.rotation.set(radianos(this.elevacao), radianos(-90 - this.frente), 0);
    this.palco.desenhar();
  }

  /** By so many points of the screen. */
  virar({ x, y }: Ponto) {
    this.frente += x * GRAUS_POR_PONTO;
    this.elevacao = limitar(this.elevacao - y * GRAUS_POR_PONTO, -80, 80);
    this.mostrar(this.palco.camera.position.y);
  }

  /** Turns to the house; who has strayed far is brought back near it. */
  olharPraCasa() {
    const { center, radius } = this.palco.casa.caixa.getBoundingSphere(new T.Sphere());
    const centro = { x: center.x, y: center.z };
    this.frente = rumo(this.onde, centro);
    this.elevacao = 0;
    if (distancia(this.onde, centro) > radius * 3)
      this.onde = { ...somar(centro, direcao(this.frente), -radius * 2), chao: 0 };
    this.mostrar();
  }

  /** The stick, from −1 to 1 each way; up is forwards. */
  conduzir(alavanca: Ponto) {
    this.alavanca = alavanca;
    cancelAnimationFrame(this.quadro);
    if (!alavanca.x && !alavanca.y) return this.parar();
    this.desde ||= performance.now();
    this.quadro = requestAnimationFrame(this.avancar);
  }

  private readonly avancar = () => {
    const agora = performance.now();
    const segundos = Math.min(0.25, (agora - this.desde) / 1000);
    const frente = direcao(this.frente);
    const passo = VELOCIDADE * segundos;
    const adiante = somar({ x: 0, y: 0 }, frente, -this.alavanca.y * passo);
    this.desde = agora;
    this.onde = caminhar(desenho(), this.onde, somar(adiante, esquerda(frente), this.alavanca.x * passo));
    // The eyes glide over the steps.
    const altura = this.palco.camera.position.y;
    this.mostrar(altura + (this.onde.chao + OLHOS - altura) * Math.min(1, segundos * 10));
    this.quadro = requestAnimationFrame(this.avancar);
  };

  parar() {
    cancelAnimationFrame(this.quadro);
    this.desde = 0;
    this.mostrar();
  }
}
