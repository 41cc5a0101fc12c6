/** The drawing's solids as meshes of the scene. */
import type * as THREE from 'three';
import type { Andar } from '@/engenharia/desenho';
import { unirParedesCurvasV } from '@/engenharia/geometria/curvas3d';
import { ehMovel } from '../biblioteca/biblioteca';
import type { Pavimento } from '../maquete/maquete';
import type { Acabamento, ModeloRef, Peca } from '../maquete/pecas';
import { emMetrosQuadrados } from '../modelo/medidas';
import { comodosDoAndar } from '../modelo/paredes';
import { fonte } from '../planta/cena';
import { h } from '../ui/dom';
import { T } from './biblioteca';
import { Materiais, mapear } from './materiais';
import { type Presenca, presencaDe, type Visao } from './visao';

export type Malha = THREE.Mesh<THREE.BufferGeometry, THREE.MeshStandardMaterial>;

/** A mesh, or the lines of one, with the element that it shows. */
export interface Parte {
  objeto: Malha | THREE.LineSegments;
  /** none for lines */
  acabamento?: Acabamento;
  ref: ModeloRef;
  andar: string;
  movel: boolean;
  presenca: Presenca;
}

/** Too thin for the shadow map: they would only speckle it. */
const SEM_SOMBRA = new Set(['comodo', 'cabo', 'conduto']);

export const geometriaDe = (pos: number[]) =>
  new T.BufferGeometry().setAttribute('position', new T.Float32BufferAttribute(pos, 3));

function etiqueta(nome: string, area: string) {
  const tela = h('canvas', { width: 320, height: 96 });
  const ctx = tela.getContext('2d') as CanvasRenderingContext2D;
  Object.assign(ctx, {
    textAlign: 'center',
    lineJoin: 'round',
    lineWidth: 9,
    strokeStyle: '#fff',
    fillStyle: '#0f172a',
  });
  for (const [texto, y, letra] of [
    [nome, 42, fonte(38, true)],
    [area, 82, fonte(30)],
  ] as const) {
    ctx.font = letra;
    ctx.strokeText(texto, 160, y, 306);
    ctx.fillText(texto, 160, y, 306);
  }
  const map = Object.assign(new T.CanvasTexture(tela), { colorSpace: T.SRGBColorSpace });
  const placa = new T.Sprite(
    new T.SpriteMaterial({ map, depthTest: false, sizeAttenuation: false, toneMapped: false }),
  );
  placa.scale.set(0.11, 0.033, 1);
  placa.renderOrder = 2;
  return placa;
}

export class Casa {
  readonly grupo = new T.Group();
  readonly materiais = new Materiais();
  /** around all that is drawn */
  readonly caixa = new T.Box3();
  partes: Parte[] = [];
  private caixas: THREE.Box3[] = [];
  private etiquetas: { placa: THREE.Sprite; andar: string }[] = [];
  /** the floors whose rooms' names wait until they are asked for */
  private semEtiquetas: { grupo: THREE.Group; andar: Andar }[] = [];

  construir(pavimentos: Pavimento[]) {
    for (const { objeto } of this.partes) objeto.geometry.dispose();
    for (const { placa } of this.etiquetas) {
      placa.material.map?.dispose();
      placa.material.dispose();
    }
    this.grupo.clear();
    this.partes = [];
    this.etiquetas = [];
    this.semEtiquetas = [];
    for (const pavimento of pavimentos) this.erguer(pavimento);
    this.grupo.updateMatrixWorld(true);
    this.caixas = this.partes.map(({ objeto }) => new T.Box3().setFromObject(objeto));
    this.caixa.makeEmpty();
    for (const caixa of this.caixas) this.caixa.union(caixa);
    if (this.caixa.isEmpty()) this.caixa.set(new T.Vector3(0, 0, 0), new T.Vector3(600, 280, 600));
  }

  private malhaDe({ pos, nor, ref, acabamento }: Peca) {
    const geometria = geometriaDe(pos);
    if (nor) geometria.setAttribute('normal', new T.Float32BufferAttribute(nor, 3));
    else geometria.computeVertexNormals();
    if (acabamento.textura) mapear(geometria);
    const malha = new T.Mesh(geometria, this.materiais.de(acabamento));
    malha.userData = { modeloRef: ref, curvaV: nor && ref.uid };
    return malha;
  }

  private erguer({ andar, nivel, pecas }: Pavimento) {
    const grupo = new T.Group();
    grupo.position.y = nivel;
    this.grupo.add(grupo);
    const moveis = new Set(andar.equipamentos.filter(ehMovel).map(({ uid }) => uid));
    const guardar = (objeto: Parte['objeto'], ref: ModeloRef, acabamento?: Acabamento) =>
      this.partes.push({ objeto, ref, acabamento, andar: andar.uid, movel: moveis.has(ref.uid), presenca: 'solida' });

    const acabamentos = new Map(pecas.map(({ acabamento }) => [this.materiais.de(acabamento), acabamento]));
    for (const peca of pecas) if (peca.pos.length > 0) grupo.add(this.malhaDe(peca));
    unirParedesCurvasV(T, grupo);
    for (const malha of grupo.children as Malha[])
      guardar(malha, malha.userData.modeloRef, acabamentos.get(malha.material));

    for (const { linhas, ref } of pecas) {
      if (linhas.length === 0) continue;
      const riscos = new T.LineSegments(geometriaDe(linhas), this.materiais.linha);
      grupo.add(riscos);
      guardar(riscos, ref);
    }
    this.semEtiquetas.push({ grupo, andar });
  }

  private etiquetar() {
    for (const { grupo, andar } of this.semEtiquetas) {
      for (const { nome, ambiente, rotulo } of comodosDoAndar(andar)) {
        const placa = etiqueta(nome, emMetrosQuadrados(ambiente.area));
        placa.position.set(rotulo.x, andar.altura / 2, rotulo.y);
        grupo.add(placa);
        this.etiquetas.push({ placa, andar: andar.uid });
      }
    }
    this.semEtiquetas = [];
  }

  private cortar({ corte, eixo, percentual, inverter }: Visao) {
    const { planos } = this.materiais;
    planos.length = 0;
    if (!corte) return;
    const [de, ate] = [this.caixa.min[eixo] - 1, this.caixa.max[eixo] + 1];
    let lugar = de + ((ate - de) * percentual) / 100;
    // A face that lies in the cut, such as a slab's underside, would flicker.
    const faces = this.caixas.flatMap(({ min, max }) => [min[eixo], max[eixo]]);
    while (faces.some((face) => Math.abs(face - lugar) < 0.5)) lugar--;
    const normal = new T.Vector3();
    normal[eixo] = -1;
    const plano = new T.Plane(normal, lugar);
    planos.push(inverter ? plano.negate() : plano);
  }

  mostrar(visao: Visao, escolhida: (parte: Parte) => boolean) {
    this.cortar(visao);
    const arame = visao.modo === 'arame';
    this.materiais.linha.opacity = arame ? 0.9 : 0.35;
    for (const parte of this.partes) {
      const { objeto, acabamento, ref } = parte;
      parte.presenca = visao.andaresOcultos.includes(parte.andar)
        ? 'ausente'
        : presencaDe(visao, ref.kind, parte.movel);
      const presente = parte.presenca !== 'ausente';
      const solida = parte.presenca === 'solida';
      if (!acabamento) {
        objeto.visible = presente && (visao.modo !== 'sombreado' || !solida);
        continue;
      }
      // A cable is a line already.
      objeto.visible = presente && (!arame || ref.kind === 'cabo' || ref.kind === 'conduto' || escolhida(parte));
      objeto.material = this.materiais.de(acabamento, escolhida(parte) ? 'escolhida' : solida ? 'normal' : 'fantasma');
      objeto.castShadow = solida && !acabamento.opacidade && !SEM_SOMBRA.has(ref.kind);
      objeto.receiveShadow = solida;
    }
    if (visao.comodos) this.etiquetar();
    for (const { placa, andar } of this.etiquetas)
      placa.visible = visao.comodos && !visao.andaresOcultos.includes(andar);
  }

  /** The nearest thing on a ray that can be seen; a ghost only when nothing solid lies behind it. */
  atingir(raio: THREE.Raycaster) {
    const partes = new Map(
      this.partes
        .filter((parte) => parte.acabamento && parte.presenca !== 'ausente')
        .map((parte) => [parte.objeto.id, parte]),
    );
    const toques = raio
      .intersectObjects(
        [...partes.values()].map(({ objeto }) => objeto),
        false,
      )
      .filter(({ point }) => this.materiais.planos.every((plano) => plano.distanceToPoint(point) >= 0))
      .map((toque) => ({ ...toque, parte: partes.get(toque.object.id) as Parte }));
    return toques.find(({ parte }) => parte.presenca === 'solida') ?? toques[0];
  }
}

export type Toque = NonNullable<ReturnType<Casa['atingir']>>;
