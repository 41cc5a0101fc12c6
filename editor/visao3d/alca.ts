/** The handle that moves an equipment along the three axes. A drag is one step of the drawing's history. */
import type * as THREE from 'three';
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
  readonly desenho: THREE.Object3D;
  private readonly controles: TransformControls;
  private readonly pega = new T.Object3D();
  private readonly origem = new T.Vector3();
  private uid: string | null = null;

  constructor(private readonly palco: Palco) {
    this.controles = new T.TransformControls(palco.camera, palco.tela);
    this.controles.setSize(0.9);
    this.desenho = this.controles.getHelper();
    palco.cena.add(this.pega, this.desenho);
    this.controles.addEventListener('change', () => palco.desenhar());
    this.controles.addEventListener('objectChange', () => this.acompanhar());
    this.controles.addEventListener('mouseDown', () => (palco.orbita.enabled = false));
    this.controles.addEventListener('mouseUp', () => this.concluir());
  }

  get arrastando() {
    return this.controles.dragging;
  }

  segurar(e: Equipamento, andar: Andar) {
    this.uid = e.uid;
    this.origem.set(e.x, nivelDe(desenho(), andar) + alturaNaMaquete(e, andar), e.y);
    this.pega.position.copy(this.origem);
    this.controles.attach(this.pega);
  }

  soltar() {
    this.cancelar();
    this.uid = null;
    this.controles.detach();
  }

  /** Ends a drag with the equipment where it was. */
  cancelar() {
    if (!this.arrastando) return;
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
