/** The controls that lie over the 3D scene. */
import { nomeDe } from '../biblioteca/biblioteca';
import { opticaDe } from '../modelo/cobertura';
import { curto } from '../modelo/medidas';
import { arvore } from '../paineis/arvore';
import { type Atributos, campoDe, type Filho, h, pressionado } from '../ui/dom';
import type { Comandos } from './comandos';
import type { Sessao } from './sessao';
import { EIXOS, FERRAMENTAS, FILTROS, MODOS, VISTAS } from './visao';

function lista<V extends string>(
  id: string | null,
  rotulo: string,
  opcoes: Record<V, string>,
  valor: V,
  mudar: (valor: V) => void,
) {
  const itens = Object.entries<string>(opcoes).map(([value, texto]) =>
    h('option', { value, selected: value === valor }, texto),
  );
  const onchange = (e: Event) => mudar(campoDe(e).value as V);
  return h('label.d-lista', null, h('span', null, rotulo), h('select', { id, 'aria-label': rotulo, onchange }, itens));
}

const marca = (id: string | null, rotulo: string, checked: boolean, mudar: (sim: boolean) => void) =>
  h(
    'label.d-marca',
    null,
    h('input', { id, type: 'checkbox', checked, onchange: (e) => mudar(campoDe(e).checked) }),
    rotulo,
  );

const botao = (texto: string, fazer: () => unknown, outros: Atributos = {}) =>
  h('button', { onclick: () => void fazer(), ...outros }, texto);
const ligado = (sim: boolean, id?: string) => ({ id, class: sim && 'on', ...pressionado(sim) });

const daVista = ({ visao, ferramenta, passeio }: Sessao, c: Comandos) =>
  h(
    'div#td-views',
    null,
    lista('d-modo', 'Modo', MODOS, visao.modo, c.modoDesenhoD),
    lista('d-filtro', 'Filtro', FILTROS, visao.filtro, c.filtroVistaD),
    lista('d-vista', 'Vista', VISTAS, visao.vista, c.vistaProntaD),
    lista('d-ferramenta', 'Ferramenta', FERRAMENTAS, ferramenta, c.ferramentaVistaD),
    marca('d-corte', 'Corte', visao.corte, (sim) => c.corteVistaD('corte', sim)),
    botao('△ Telhado', c.toggleTelhado3D, ligado(visao.telhado)),
    botao('Sol', c.abrirSolP, { class: visao.sol && 'on' }),
    botao('Imagem', c.salvarImagem3DP),
    botao('Cômodos', c.alternarComodosQ, ligado(visao.comodos, 'q-comodos')),
    botao('Andares', c.abrirAndaresQ),
    botao('↩\ufe0e Desfazer', c.desfazerVisao3D),
    botao('Passeio', c.togglePasseio3D, ligado(passeio !== null, 'btn-passeio')),
    botao('▦ Grid', c.toggleGrid3D, ligado(visao.grade, 'btn-grid')),
    botao('Modelo', arvore.abrir),
  );

const doCorte = ({ visao }: Sessao, c: Comandos) =>
  h(
    'div#d-corte-painel',
    { hidden: !visao.corte },
    lista(null, 'Eixo', EIXOS, visao.eixo, (eixo) => c.corteVistaD('eixo', eixo)),
    h('input', {
      type: 'range',
      min: 0,
      max: 100,
      value: visao.percentual,
      'aria-label': 'Posição do corte',
      oninput: (e) => c.corteVistaD('percentual', campoDe(e).value),
    }),
    marca(null, 'Inverter', visao.inverter, (sim) => c.corteVistaD('inverter', sim)),
  );

function doObjeto({ objeto, pov }: Sessao, c: Comandos) {
  const barra = (id: string, mostra: unknown, texto: Filho, ...botoes: Filho[]) =>
    h('div.td-barra', { id, hidden: !mostra }, h('span', null, texto), botoes);
  const comoCamera = () =>
    botao('◉ Ver como câmera', c.verComoCamera3D, {
      class: 'td-pov-btn',
      hidden: objeto?.equipamento?.tipo !== 'camera',
    });
  const foco = () => botao('⌖ Foco', c.focarObjeto3D, { class: 'td-foco-btn' });
  const naAlca = objeto?.livre && objeto.equipamento;
  const porta = objeto?.livre && objeto.lista === 'portas';
  return [
    barra('td-gizmo-hint', naAlca, objeto?.nome, comoCamera(), foco(), botao('✕ Soltar', c.soltarGizmo3D)),
    barra('td-porta-hint', porta, objeto?.nome, botao('⇄ Alternar lado', c.alternarAberturaPorta3D)),
    barra('td-legenda-hint', objeto && !naAlca && !porta, objeto?.nome, comoCamera(), foco()),
    barra('td-pov-hint', pov, pov && `${nomeDe(pov)} · ${curto(opticaDe(pov).angulo)}°`, botao('✕ Sair', c.sairPov3D)),
  ];
}

/** Drawn again at each change. */
export const controles = (sessao: Sessao, c: Comandos) => [
  h('div#td-quadro', { hidden: !sessao.pov }),
  h('div.td-topo', null, daVista(sessao, c), doObjeto(sessao, c)),
  doCorte(sessao, c),
  h('div#d-resultado', { role: 'status', 'aria-live': 'polite' }, sessao.resultado),
  h(
    'div#td-hint',
    { hidden: sessao.pov !== null },
    sessao.passeio
      ? 'Ande com o controle · arraste p/ olhar em volta'
      : 'Arraste p/ girar · 2 dedos p/ zoom/pan · toque num objeto pra mover em X/Y/Z',
  ),
];

const FACES = {
  frente: 'Frente',
  tras: 'Trás',
  direita: 'Direita',
  esquerda: 'Esquerda',
  topo: 'Topo',
  iso: 'Iso',
} as const;

export const facesDoCubo = (c: Comandos) =>
  (Object.keys(FACES) as (keyof typeof FACES)[]).map((vista) =>
    botao(FACES[vista], () => c.vistaProntaD(vista), { class: `d-face-${vista}` }),
  );

export const doPasseio = (c: Comandos, botaoDaAlavanca: HTMLElement) => [
  h(
    'div#td-joystick',
    {
      onpointerdown: c.joystickStart,
      onpointermove: c.joystickMove,
      onpointerup: c.joystickEnd,
      onpointercancel: c.joystickEnd,
    },
    botaoDaAlavanca,
  ),
  botao('Encontrar', c.passeioOlharPraCasa, { id: 'td-passeio-achar' }),
];
