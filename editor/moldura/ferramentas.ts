/** The toolbar, and what the tool in hand shows: its hint, its strip and its input bars. */
import {
  atualizarFerramenta,
  type Ferramenta,
  ferramentaAtiva,
  ferramentasDo,
  GRUPOS,
  type Grupo,
  largarFerramenta,
  podeEditar,
  usarFerramenta,
} from '../ferramentas/ferramenta';
import { ouvir } from '../nucleo/eventos';
import { h, mostrarEm, naPagina, pressionado } from '../ui/dom';
import { abrirFolhaDaFerramenta, criarFolha, fecharFolhas } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';

const botao = (nome: string, contorno: string, ativo: boolean, onclick: () => void) =>
  h(
    'button.tool',
    { class: ativo && 'on', ...pressionado(ativo), onclick },
    h('span.ti', null, icone(contorno)),
    h('span.tl', null, nome),
  );

/**
 * Sheets close first, then unfinished work of the tool in hand is confirmed while that tool is
 * still the active one. Switching before this would make `ferramentaAtiva()` answer with the new
 * tool and leave the old work unconfirmed.
 */
function escolher(ferramenta: Ferramenta) {
  fecharFolhas();
  // What was under way is kept, as if it had been confirmed.
  if (ferramentaAtiva().emCurso?.()) ferramentaAtiva().confirmar?.();
  // A tool with `acionar` acts at once and is not handed to `usarFerramenta`, so choosing it does
  // not by itself replace the tool in hand.
  if (ferramenta.acionar) ferramenta.acionar();
  else usarFerramenta(ferramenta.id);
}

const botaoDa = (f: Ferramenta) => botao(f.nome, f.icone, f === ferramentaAtiva(), () => escolher(f));

/**
 * Set just before the sheet opens and never reset. The sheet's `titulo` and `corpo` are functions,
 * so the one sheet serves each group by reading this when they are called.
 */
let grupoAberto: Grupo | null = null;
const folhaDoGrupo = criarFolha({
  id: 'sh-grupo-ferr',
  idDoTitulo: 'grupo-ferr-title',
  idDoCorpo: 'grupo-ferr-bd',
  titulo: () => (grupoAberto ? GRUPOS[grupoAberto].nome : 'Ferramentas'),
  corpo: () => grupoAberto && ferramentasDo(grupoAberto).map(botaoDa),
});

/**
 * A group with one tool puts that tool's own button on the bar, and an empty group puts nothing
 * there. From two tools on, a single button opens the sheet, and it wears the icon of the tool in
 * hand when that tool belongs to the group.
 */
function botaoDoGrupo(grupo: Grupo) {
  const ferramentas = ferramentasDo(grupo);
  if (ferramentas.length < 2) return ferramentas.map(botaoDa);
  const ativo = ferramentaAtiva().grupo === grupo;
  return botao(GRUPOS[grupo].nome, (ativo ? ferramentaAtiva() : GRUPOS[grupo]).icone, ativo, () => {
    // One tool with `soLeitura` is enough to open the group while read-only. `podeEditar` is asked
    // only when there is none.
    if (!ferramentas.some(({ soLeitura }) => soLeitura) && !podeEditar()) return;
    grupoAberto = grupo;
    folhaDoGrupo.abrir();
  });
}

function faixaDe(ferramenta: Ferramenta) {
  const { nome, opcoes } = ferramenta;
  const cancelar = () => {
    ferramenta.reiniciar?.();
    atualizarFerramenta();
  };
  const recolher = () => {
    // The flag lives on the tool itself, so each tool remembers whether its measure bar is folded.
    ferramenta.dinRecolhido = !ferramenta.dinRecolhido;
    atualizarFerramenta();
  };
  const abrirOpcoes = opcoes && (() => abrirFolhaDaFerramenta(nome, opcoes));
  // Below 400 px the name gives way while something is under way: at 360 px the `b` stays empty
  // beside "Cancelar" and "Confirmar".
  return [
    h('b', null, !(ferramenta.emCurso?.() && innerWidth < 400) && nome),
    ferramenta.din &&
      h(
        'button',
        { 'aria-label': 'Digitar medidas', ...pressionado(!ferramenta.dinRecolhido), onclick: recolher },
        icone(ICONES.teclado),
      ),
    abrirOpcoes && h('button', { 'aria-label': 'Opções da ferramenta', onclick: abrirOpcoes }, icone(ICONES.ajustes)),
    ferramenta.emCurso?.()
      ? [
          h('button', { onclick: cancelar }, 'Cancelar'),
          h('button.principal', { onclick: () => ferramenta.confirmar?.() }, 'Confirmar'),
        ]
      : h('button.principal', { onclick: largarFerramenta }, 'Concluir'),
  ];
}

export function instalarFerramentas() {
  const toolbar = naPagina(h('nav#toolbar', { 'aria-label': 'Ferramentas' }));
  const hint = naPagina(h('div#hint'));
  const faixa = naPagina(h('div#faixa-at'));
  const din = h('div#din');
  const dinc = h('div#dinc');
  naPagina(h('div#entradas', null, din, dinc));

  const atualizar = () => {
    const ferramenta = ferramentaAtiva();
    const passo = ferramenta.botaoDaDica?.();
    mostrarEm(toolbar, (Object.keys(GRUPOS) as Grupo[]).map(botaoDoGrupo));
    mostrarEm(hint, [
      h('span#hint-t', null, ferramenta.dica?.()),
      passo && h('button', { onclick: passo.fazer }, passo.texto),
    ]);
    // Each bar is paired with its content, and a falsy content hides the bar. An empty array is
    // truthy and would leave it showing.
    const barras = [
      [faixa, ferramenta.grupo !== 'selecionar' && faixaDe(ferramenta)],
      [din, !ferramenta.dinRecolhido && ferramenta.din?.()],
      [dinc, ferramenta.dinc?.()],
    ] as const;
    for (const [el, conteudo] of barras) {
      mostrarEm(el, conteudo);
      el.hidden = !conteudo;
    }
    // These classes are read off `hidden`, so they must follow the loop that sets it.
    document.body.classList.toggle('com-faixa', !faixa.hidden);
    document.body.classList.toggle('com-entradas', !din.hidden || !dinc.hidden);
  };
  ouvir(['ferramenta', 'mudou', 'selecao', 'modo', 'andar'], atualizar);
  atualizar();
}
