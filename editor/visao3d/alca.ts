/** The handle that moves an equipment along the three axes. A drag is one step of the drawing's history. */
import type { TransformControls } from 'three/addons/controls/TransformControls.js';
import type { Andar, Equipamento } from '@/engenharia/desenho';
import { alturaNaMaquete } from '../maquete/instalacoes';
import { nivelDe } from '../modelo/estrutura';
import { limpo, somar } from '../modelo/plano';
import { alterar, desenho } from '../nucleo/estado';
import { achar } from '../nucleo/selecao';
import { T } from './biblioteca';
import type { Palco } from './palco';

export class Alca {
  private controles?: TransformControls;
  private readonly pega = new T.Object3D();
  private readonly origem = new T.Vector3();
  private uid: string | null = null;

  constructor(private readonly palco: Palco) {
    palco.cena.add(this.pega);
  }

  /** Its many arrows take long to make: not before something can be moved. */
  preparar() {
    if (this.controles) return this.controles;
    const controles = new T.TransformControls(this.palco.camera, this.palco.tela);
    controles.setSize(0.9);
    this.palco.cena.add(controles.getHelper());
    controles.addEventListener('change', () => this.palco.desenhar());
    controles.addEventListener('objectChange', () => this.acompanhar());
    controles.addEventListener('mouseDown', () => {
      this.palco.orbita.enabled = false;
    });
    controles.addEventListener('mouseUp', () => this.concluir());
    this.controles = controles;
    return controles;
  }

  /** none before there is a handle */
  get desenhos() {
    return this.controles ? [this.controles.getHelper()] : [];
  }

  get arrastando() {
    return this.controles?.dragging ?? false;
  }

  segurar(e: Equipamento, andar: Andar) {
    this.uid = e.uid;
    this.origem.set(e.x, nivelDe(desenho(), andar) + alturaNaMaquete(e, andar), e.y);
    this.pega.position.copy(this.origem);
    this.preparar().attach(this.pega);
  }

  soltar() {
    this.cancelar();
    this.uid = null;
    this.controles?.detach();
  }

  /** Ends a drag with the equipment where it was. */
  cancelar() {
    if (!this.controles?.dragging) return;
    this.controles.reset();
    this.controles.pointerUp(null);
  }

  private acompanhar() {
    for (const { ref, objeto } of this.palco.casa.partes)
      if (ref.kind === 'equip' && ref.uid === this.uid) objeto.position.subVectors(this.pega.position, this.origem);
    this.palco.desenhar({ sombras: true });
  }

  private concluir() {
    const { x, y: subida, z: y } = this.pega.position.clone().sub(this.origem).round();
    this.palco.orbita.enabled = true;
    this.pega.position.copy(this.origem);
    this.acompanhar();
    alterar((andar) => {
      const e = achar(andar, { lista: 'equipamentos', uid: this.uid ?? '' });
      if (e && subida) e.z = Math.max(0, Math.round(alturaNaMaquete(e, andar) + subida));
      if (e && (x || y)) Object.assign(e, limpo(somar(e, { x, y })));
    });
  }
}
