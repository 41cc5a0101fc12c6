/** The open 3D view: its choices with their history, and what a finger does in the scene. */
import type { Equipamento, Ponto } from '@/engenharia/desenho';
import { resolver, travado } from '../elementos/tipos';
import { lenteDe } from '../maquete/instalacoes';
import { maquete } from '../maquete/maquete';
import { KINDS } from '../maquete/pecas';
import { opticaDe } from '../modelo/cobertura';
import { nivelDe } from '../modelo/estrutura';
import { distancia, menos, oMenor } from '../modelo/plano';
import { andarAtual, desenho, estaBloqueado, irParaAndar, undo } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { type Alvo, selecao, selecionar } from '../nucleo/selecao';
import { avisar } from '../ui/avisos';
import { Alca } from './alca';
import { T } from './biblioteca';
import type { Parte } from './casa';
import type { Palco, Pose } from './palco';
import { Passeio } from './passeio';
import { Trena } from './trena';
import { type FERRAMENTAS, type Visao, visaoInicial } from './visao';

/** A view to come back to, or a change of the drawing made from here. */
type Passo = { visao: Visao; pose: Pose; assunto?: string } | 'edicao';

const MAXIMO_DE_PASSOS = 60;
/** points of the screen: how far a tap may wander, and how near it must come to a small device */
const TREMOR = 8;
const ALCANCE_DO_DEDO = 20;
const INSTRUCOES = { explorar: '', distancia: 'Toque no primeiro ponto.', area: 'Toque numa face.' };
const LISTAS = new Map(Object.entries(KINDS).map(([lista, kind]) => [kind as string, lista as Alvo['lista']]));

const escolhida = ({ ref, andar }: Parte) =>
  andar === andarAtual().uid && selecao().some(({ lista, uid }) => uid === ref.uid && KINDS[lista] === ref.kind);

export class Sessao {
  visao = visaoInicial();
  ferramenta: keyof typeof FERRAMENTAS = 'explorar';
  resultado = '';
  passeio: Passeio | null = null;
  /** the camera through which the user looks */
  pov: Equipamento | null = null;
  private readonly alca: Alca;
  private readonly trena: Trena;
  private passos: Passo[] = [];
  private desfazendo = false;
  /** where the eye was before it went into the first person */
  private deFora: Pose | null = null;
  private ouvintes: (() => void)[] = [];

  constructor(
    readonly palco: Palco,
    private readonly aoMudar: () => void,
  ) {
    this.alca = new Alca(palco);
    this.trena = new Trena(palco);
    this.ouvirDedos();
  }

  abrir() {
    Object.assign(this, { visao: visaoInicial(), ferramenta: 'explorar', passos: [] });
    let peloHistorico = false;
    this.ouvintes = [
      ouvir('historico', () => (peloHistorico = true)),
      ouvir('mudou', () => {
        // After an undo by the keyboard, the changes that were noted are no longer the last ones.
        if (!peloHistorico) this.passos.push('edicao');
        else if (!this.desfazendo) this.passos = this.passos.filter((passo) => passo !== 'edicao');
        peloHistorico = false;
        this.construir();
      }),
      ouvir(['selecao', 'modo', 'andar'], () => this.mostrar()),
      ouvir('folhas', () => queueMicrotask(() => this.palco.ajustar())),
    ];
    this.construir();
    this.palco.ajustar();
    this.palco.enquadrar(this.palco.casa.caixa, 'iso');
    // After the first frame, so that neither it nor the first object in hand waits for the handle.
    if (!estaBloqueado()) requestAnimationFrame(() => setTimeout(() => this.alca.preparar()));
  }

  fechar() {
    for (const parar of this.ouvintes) parar();
    this.voltarParaFora();
    this.alca.soltar();
    this.palco.casa.construir([]);
  }

  private construir() {
    this.palco.casa.construir(maquete());
    this.usar(this.ferramenta);
  }

  /** The one selected element, and whether it may be changed. */
  get objeto() {
    const [achado, outro] = this.deFora || this.ferramenta !== 'explorar' ? [] : resolver(andarAtual(), selecao());
    if (!achado || outro) return null;
    const equipamento = achado.lista === 'equipamentos' ? (achado.e as Equipamento) : null;
    const livre = !estaBloqueado() && !travado(achado) && !achado.e.oculto;
    return { ...achado, equipamento, livre, nome: achado.tipo.rotulo(achado.e, andarAtual()) };
  }

  private mostrar() {
    const { palco, objeto } = this;
    palco.casa.mostrar(this.visao, (parte) => !this.deFora && escolhida(parte));
    for (const parte of palco.casa.partes) if (parte.ref.uid === this.pov?.uid) parte.objeto.visible = false;
    palco.cenario.mostrar(this.visao, palco.casa.caixa, desenho().norte ?? 0);
    if (objeto?.equipamento && objeto.livre) this.alca.segurar(objeto.equipamento, andarAtual());
    else this.alca.soltar();
    palco.desenhar({ sombras: true });
    this.aoMudar();
  }

  /** Changes with the same `assunto`, as a slider makes them, are taken back together. */
  private lembrar(assunto?: string, pose = this.deFora ?? this.palco.pose()) {
    const ultimo = this.passos.at(-1);
    if (assunto && ultimo !== 'edicao' && ultimo?.assunto === assunto) return;
    this.passos = [...this.passos.slice(-MAXIMO_DE_PASSOS), { visao: this.visao, pose, assunto }];
  }

  mudar(mudanca: Partial<Visao>, assunto?: string) {
    this.lembrar(assunto);
    this.visao = { ...this.visao, ...mudanca };
    this.mostrar();
  }

  desfazer() {
    const passo = this.passos.pop();
    if (!passo) return avisar('Nada para desfazer nesta visão.');
    if (passo === 'edicao') {
      this.desfazendo = true;
      undo();
      this.desfazendo = false;
      return;
    }
    this.visao = passo.visao;
    if (this.deFora) this.deFora = passo.pose;
    else this.palco.irPara(passo.pose);
    this.mostrar();
  }

  verDe(vista: Visao['vista']) {
    this.voltarParaFora();
    this.mudar({ vista });
    if (vista !== 'livre') this.palco.enquadrar(this.palco.casa.caixa, vista);
  }

  usar(ferramenta: Sessao['ferramenta']) {
    this.ferramenta = ferramenta;
    this.resultado = INSTRUCOES[ferramenta];
    this.trena.limpar();
    this.mostrar();
  }

  focar() {
    const caixa = new T.Box3();
    for (const { objeto } of this.palco.casa.partes.filter(escolhida)) caixa.expandByObject(objeto);
    if (caixa.isEmpty()) return avisar('Este objeto não aparece no 3D.');
    this.mudar({ vista: 'livre' });
    this.palco.enquadrar(caixa.expandByScalar(50), 'livre');
  }

  fotografar = () => this.palco.fotografar(this.alca.desenhos);

  alternarPasseio() {
    const passeava = this.passeio;
    this.voltarParaFora();
    if (passeava) return;
    this.deFora = this.palco.pose();
    this.passeio = new Passeio(this.palco);
    this.mostrar();
  }

  verComoCamera() {
    const camera = this.objeto?.equipamento;
    if (camera?.tipo !== 'camera') return;
    const { a, mira } = lenteDe(camera, andarAtual());
    const olho = this.palco.camera;
    this.deFora = this.palco.pose();
    this.pov = camera;
    this.palco.emPrimeiraPessoa(opticaDe(camera).angulo);
    olho.position.set(...a(12)).y += nivelDe(desenho(), andarAtual());
    olho.lookAt(new T.Vector3(...mira).add(olho.position));
    this.mostrar();
  }

  voltarParaFora() {
    const pose = this.deFora;
    if (!pose) return;
    this.passeio?.parar();
    Object.assign(this, { passeio: null, pov: null, deFora: null });
    this.palco.emPrimeiraPessoa(null);
    this.palco.irPara(pose);
    this.mostrar();
  }

  /** A socket is smaller than a finger: the nearest device in sight takes a tap beside it. */
  private aparelhoPerto(dedo: Ponto) {
    const { palco } = this;
    const perto = palco.casa.partes
      .filter(({ ref, movel, presenca }) => ref.kind === 'equip' && !movel && presenca === 'solida')
      .map((parte) => ({ parte, p: palco.naTela(new T.Box3().setFromObject(parte.objeto).getCenter(new T.Vector3())) }))
      .filter(
        ({ parte, p }) => distancia(p, dedo) < ALCANCE_DO_DEDO && palco.tocar(p)?.parte.ref.uid === parte.ref.uid,
      );
    return oMenor(perto, ({ p }) => distancia(p, dedo))?.parte;
  }

  private tocar(dedo: Ponto) {
    const toque = this.palco.tocar(dedo);
    if (this.ferramenta !== 'explorar') {
      if (toque) this.resultado = this.trena[this.ferramenta](toque, dedo);
      return this.aoMudar();
    }
    if (this.deFora) return;
    const parte = this.aparelhoPerto(dedo) ?? toque?.parte;
    const lista = parte && LISTAS.get(parte.ref.kind);
    if (!parte || !lista) return selecionar([]);
    if (parte.andar !== andarAtual().uid) irParaAndar(parte.andar);
    selecionar(resolver(andarAtual(), [{ lista, uid: parte.ref.uid }]).map(({ uid }) => ({ lista, uid })));
  }

  private ouvirDedos() {
    const { tela, orbita } = this.palco;
    const onde = (e: PointerEvent) => ({ x: e.clientX, y: e.clientY });
    let dedo: { id: number; inicio: Ponto; ultimo: Ponto; toque: boolean } | null = null;
    // Before the handle hears of it: a second finger ends a drag without moving anything.
    const segundoDedo = (e: PointerEvent) => {
      if (e.isPrimary || !this.alca.arrastando) return;
      e.stopImmediatePropagation();
      this.alca.cancelar();
      // Until the first finger lifts, or the view would jump by all the way that it has come.
      orbita.enabled = false;
    };
    tela.addEventListener('pointerdown', segundoDedo, { capture: true });
    // After the handle, which may have taken the finger.
    addEventListener('pointerdown', (e) => {
      if (e.target !== tela) return;
      if (dedo) dedo.toque = false;
      else dedo = { id: e.pointerId, inicio: onde(e), ultimo: onde(e), toque: !this.alca.arrastando };
    });
    tela.addEventListener('pointermove', (e) => {
      if (dedo?.id !== e.pointerId) return;
      this.passeio?.virar(menos(onde(e), dedo.ultimo));
      dedo.ultimo = onde(e);
      dedo.toque &&= distancia(dedo.inicio, dedo.ultimo) < TREMOR;
    });
    const levantar = (e: PointerEvent) => {
      if (dedo?.id !== e.pointerId) return;
      if (e.type === 'pointercancel') this.alca.cancelar();
      else if (dedo.toque && e.target === tela) this.tocar(onde(e));
      dedo = null;
      orbita.enabled = !this.deFora;
    };
    addEventListener('pointerup', levantar);
    addEventListener('pointercancel', levantar);

    // A gesture starts anew with each finger that comes or goes, and ends once.
    let inicio: Pose | null = null;
    orbita.addEventListener('start', () => (inicio ??= this.palco.pose()));
    orbita.addEventListener('end', () => {
      const antes = inicio;
      inicio = null;
      if (!antes || dedo?.toque || this.deFora || antes.olho.distanceTo(this.palco.camera.position) < 1) return;
      // A wheel has no finger, and turns in many small steps.
      this.lembrar(dedo ? undefined : 'roda', antes);
      this.visao = { ...this.visao, vista: 'livre' };
      this.aoMudar();
    });
  }
}
