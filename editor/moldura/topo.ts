/** The top bar, and what floats over the plan: floors, coverage and the way into the model tree. */
import { openBOM } from '../materiais/painel';
import { camerasDe, NIVEIS, pontosCegosDoAndar } from '../modelo/cobertura';
import { curto, emMetrosQuadrados } from '../modelo/medidas';
import { comodosDoAndar } from '../modelo/paredes';
import {
  andarAtual,
  destravarEdicao,
  ehEstranho,
  estaBloqueado,
  podeDesfazer,
  podeRefazer,
  redo,
  undo,
} from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { exibicao, mudarExibicao } from '../nucleo/exibicao';
import { publicar } from '../nucleo/ponte';
import { salvar, situacao } from '../nucleo/salvar';
import { andares } from '../paineis/andares';
import { arvore } from '../paineis/arvore';
import { maisAcoes } from '../paineis/mais';
import { fitView } from '../planta/tela';
import { avisar } from '../ui/avisos';
import { dica, informacoes, secao } from '../ui/campos';
import { type Atributos, desativado, type Filho, h, mostrarEm, naPagina, pressionado } from '../ui/dom';
import { abrirFolhaDaFerramenta } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';

const toggleCob = () => mudarExibicao({ pontosCegos: !exibicao.pontosCegos });
const toggleDori = () => mudarExibicao({ cones: !exibicao.cones });
const toggleModoNoturno = () => mudarExibicao({ noite: !exibicao.noite });

/**
 * `outros` is spread last, so it can override the attributes before it. `void` drops what `fazer`
 * returns, such as the promise of `salvar`.
 */
const botao = (id: string | null, nome: string, face: Filho, fazer: () => unknown, outros: Atributos = {}) =>
  h('button', { id, 'aria-label': nome, onclick: () => void fazer(), ...outros }, face);

type Alternador = { id: string; title: string; face: Filho; ligado: boolean; fazer: () => void; hidden?: boolean };

const alternador = ({ id, title, face, ligado, fazer, hidden = false }: Alternador) =>
  botao(id, title, face, fazer, { title, class: ligado && 'on', ...pressionado(ligado), hidden });

/**
 * Builds the whole bar anew from the current state. Nothing is kept between two calls, so a
 * button's state is right only if an event that `instalarTopo` listens to follows the change
 * behind it.
 */
function barra() {
  // The cone and night buttons are hidden on a floor without cameras. The blind-spot button stays,
  // and `resumoDaCobertura` then explains that there are none.
  const semCameras = camerasDe(andarAtual()).length === 0;
  const { sujo, hora } = situacao();
  const leitura = estaBloqueado();
  // While read-only, "Editar projeto" needs the room of what does nothing.
  const soEditando = { class: leitura && 'so-editando' };
  // The status puts unsaved work before the time of the last save: "Não salvo" while dirty, "Salvo
  // 10:00" after a confirmed save, and a trimmed "Salvo" when this visit has saved nothing yet.
  return [
    botao('b-undo', 'Desfazer', '↩\ufe0e', undo, { ...soEditando, ...desativado(!podeDesfazer()) }),
    botao('b-redo', 'Refazer', '↪\ufe0e', redo, { ...soEditando, ...desativado(!podeRefazer()) }),
    botao('b-fit', 'Enquadrar o desenho', icone(ICONES.enquadrar), () => fitView()),
    alternador({
      id: 'b-cov',
      title: 'Pontos cegos (abaixo do nível DORI "Observar")',
      face: icone(ICONES.oculto),
      ligado: exibicao.pontosCegos,
      fazer: toggleCob,
    }),
    alternador({
      id: 'b-dori',
      title: 'Mostrar/ocultar cone DORI',
      face: '◎',
      ligado: exibicao.cones,
      fazer: toggleDori,
      hidden: semCameras,
    }),
    alternador({
      id: 'b-noite',
      title: 'Alternar cone de dia/alcance IV noturno',
      face: '◐',
      ligado: exibicao.noite,
      fazer: toggleModoNoturno,
      hidden: semCameras,
    }),
    botao(null, 'Lista de materiais', icone(ICONES.lista), openBOM),
    botao(null, 'Mais ações', '⋯', maisAcoes.abrir),
    botao('b-editar-projeto', 'Editar projeto', 'Editar projeto', destravarEdicao, {
      hidden: !leitura || ehEstranho(),
    }),
    h(
      'span#save-st',
      { role: 'status', class: sujo ? 'dirty' : hora ? 'ok' : soEditando.class },
      sujo ? 'Não salvo' : `Salvo ${hora ?? ''}`.trim(),
    ),
    botao('b-salvar', 'Salvar', icone(ICONES.salvar), salvar, { ...soEditando, ...desativado(leitura) }),
  ];
}

const porCento = (parte: number, todo: number) => Math.floor((100 * parte) / todo + 1e-6);

/**
 * Turns true once, after the first painted frame, and stays so. Until then the chip is empty and
 * the slow calculation is not started by it.
 */
let comCobertura = false;

/**
 * The checks run from the cheapest to the dearest, and each one guards the next: the division
 * needs a `total` above 0. With 200,000 cm² of rooms and 50,000 blind, the chip says 75% covered
 * and, while blind spots are shown, adds 5 m² blind. An empty result leaves the chip without text
 * or state.
 */
function resumoDaCobertura(): { estado?: 'warn' | 'ok' | 'info'; texto?: string } {
  if (!comCobertura) return {};
  const andar = andarAtual();
  if (camerasDe(andar).length === 0)
    return exibicao.pontosCegos ? { estado: 'info', texto: 'Sem câmeras neste andar' } : {};
  const { total, cega } = pontosCegosDoAndar(andar);
  if (total === 0) return exibicao.pontosCegos ? { estado: 'info', texto: 'Feche um cômodo para medir' } : {};
  const quando = exibicao.noite ? ' à noite' : '';
  // Outdoor cameras cover none of it, however well they stand.
  const coberto = `Cômodos ${porCento(total - cega, total)}% cobertos${quando}`;
  // Less than half a percent blind counts as none. 900 of 200,000 is 0.45%, which `porCento` would
  // round down to 99% covered.
  if (cega / total < 0.005) return { estado: 'ok', texto: `Cômodos sem pontos cegos${quando}` };
  return exibicao.pontosCegos
    ? { estado: 'warn', texto: `${coberto} · ${curto(cega / 10_000, 1)} m² cegos` }
    : { estado: 'info', texto: coberto };
}

function detalhesDaCobertura() {
  const { porComodo } = pontosCegosDoAndar(andarAtual());
  // `porComodo` is matched to the rooms by index, so both lists must keep the same order. A room
  // without an entry counts as having no blind area.
  const linhas = comodosDoAndar(andarAtual()).map(({ nome, ambiente: { area } }, i) => {
    const cega = porComodo[i] ?? 0;
    return [nome, `${porCento(area - cega, area)}% · ${emMetrosQuadrados(cega)} cegos`] as const;
  });
  return [
    informacoes(linhas),
    dica('Ponto cego é onde nenhuma câmera chega ao nível Observar.'),
    secao('Níveis'),
    informacoes(NIVEIS.map(({ nome, densidade }) => [nome, `${curto(densidade)} px/m`])),
  ];
}

function flutuantes() {
  const { estado, texto } = resumoDaCobertura();
  // The legend needs both layers switched on and at least one camera on the floor. The body class
  // and the `hidden` attribute come from this same value, so they cannot disagree.
  const comLegenda = exibicao.pontosCegos && exibicao.cones && camerasDe(andarAtual()).length > 0;
  document.body.classList.toggle('com-legenda', comLegenda);
  const cores = NIVEIS.map(({ nome, cor, densidade, permite }) =>
    h(
      'button',
      { onclick: () => avisar(`${nome}: ${curto(densidade)} px/m ou mais, para ${permite}.`) },
      h('i', { style: `background:${cor}` }),
      nome,
    ),
  );
  return [
    h('button#fab-andares', { onclick: andares.abrir }, h('span', null, andarAtual().nome), ' ▾'),
    h(
      'button#cov-chip',
      { class: estado, onclick: () => abrirFolhaDaFerramenta('Cobertura das câmeras', detalhesDaCobertura) },
      texto,
    ),
    h('button#fab-objetos', { title: 'Objetos', onclick: arvore.abrir }, icone(ICONES.arvore)),
    h('div#e-legenda', { hidden: !comLegenda }, cores),
  ];
}

export function instalarTopo() {
  const topo = naPagina(h('nav#topo'));
  const sobreAPlanta = naPagina(h('div'));
  // Both containers are created once and only their contents are replaced, at each of the events
  // below.
  const atualizar = () => {
    mostrarEm(topo, barra());
    mostrarEm(sobreAPlanta, flutuantes());
  };
  ouvir(['mudou', 'andar', 'modo', 'situacao', 'exibicao'], atualizar);
  atualizar();
  // The cameras' coverage takes long to work out: the plan does not wait for it.
  const parar = ouvir('quadro', () => {
    // Only the first frame matters. Unsubscribing inside the listener is fine, because `emitir`
    // walks a copy of the set.
    parar();
    // The timeout lets the event that announced the frame finish before the slow calculation takes
    // the thread.
    setTimeout(() => {
      comCobertura = true;
      atualizar();
    });
  });
  // The keys become global names of the page, so renaming one here changes what callers outside
  // the modules must use.
  publicar({ undo, redo, fitView, toggleCob, toggleDori, toggleModoNoturno, destravarEdicao, salvar });
  publicar({ openMais: maisAcoes.abrir, closeMais: maisAcoes.fechar, abrirAndares: andares.abrir });
  publicar({ abrirObjetos: arvore.abrir, fecharObjetos: arvore.fechar });
}
