/** The model tree: everything on the floor, to be selected, hidden and locked. */
import { agrupar } from '@/core/listas';
import type { Andar, Equipamento } from '@/engenharia/desenho';
import { iconeDe, itemDe } from '../biblioteca/biblioteca';
import { type Achado, caixaDos, resolver, todosDoAndar, travado } from '../elementos/tipos';
import { largarFerramenta } from '../ferramentas/ferramenta';
import { ambienteEm, comodosDoAndar } from '../modelo/paredes';
import { centroDe } from '../modelo/plano';
import { alterar, andarAtual, desenho, estaBloqueado, irParaAndar } from '../nucleo/estado';
import { ouvir } from '../nucleo/eventos';
import { estaSelecionado, mesmoAlvo, selecao, selecionar } from '../nucleo/selecao';
import { draw, emCm, enquadrar, revelar } from '../planta/vista';
import { dica } from '../ui/campos';
import { campoDe, desativado, type Filho, h, pressionado } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';
import { abrirPropriedades, excluirSelecao } from './propriedades';

const MENOR_LARGURA_PARA_FIXAR = 700;

type Agrupar = (andar: Andar) => (achado: Achado) => string;
const ABAS: Record<string, Agrupar> = {
  'Por tipo':
    () =>
    ({ lista, tipo, e }) =>
      lista === 'equipamentos' ? itemDe(e as Equipamento).categoria.nome : tipo.titulo,
  'Por cômodo': (andar) => {
    const nomes = new Map(comodosDoAndar(andar).map(({ ambiente, nome }) => [ambiente, nome]));
    return (achado) => {
      const ambiente = ambienteEm(andar, 'x' in achado.e ? achado.e : centroDe(caixaDos(andar, [achado], 1)));
      return (ambiente && nomes.get(ambiente)) ?? 'Paredes e área externa';
    };
  },
};

let aba = 'Por tipo';
let marcando = false;
const abertos = new Set<string>();

const fixa = () => document.body.classList.contains('arvore-fixa-at');
const selecionados = () => resolver(andarAtual(), selecao());
const eDepois = (fazer: () => unknown) => () => {
  fazer();
  arvore.atualizar();
};

function fixar(sim: boolean) {
  document.body.classList.toggle('arvore-fixa-at', sim);
  if (sim) document.body.classList.remove('com-folha');
  draw();
}

function mostrar(achados: Achado[], como = revelar) {
  const caixa = caixaDos(andarAtual(), achados, emCm(1));
  if (Number.isFinite(caixa.x0)) como(caixa);
}

function escolher(achados: Achado[], somar?: boolean) {
  largarFerramenta();
  const outros = selecao().filter((alvo) => !achados.some((achado) => mesmoAlvo(alvo, achado)));
  selecionar(somar === undefined ? achados : [...outros, ...(somar ? achados : [])]);
  if (somar === undefined) mostrar(achados);
}

const marcar = (achados: Achado[], campo: 'oculto' | 'travado', sim: boolean) =>
  alterar(() => {
    for (const { e } of achados) e[campo] = sim || undefined;
  });

function linha(nivel: number, classes: (string | false)[], nome: string, achados: Achado[], ...partes: Filho[]) {
  const onchange = (e: Event) => escolher(achados, campoDe(e).checked);
  const caixa = { type: 'checkbox', 'aria-label': `Marcar ${nome}`, checked: achados.every(estaSelecionado), onchange };
  return h(
    'div.e-linha',
    { class: classes.filter(Boolean).join(' ') },
    marcando && achados.length > 0 && h('input', caixa),
    Array.from({ length: nivel }, () => h('span.e-guia')),
    partes,
  );
}

const seta = (aberta: boolean, nome: string, onclick: () => void) =>
  h(
    'button.e-seta',
    { class: aberta && 'aberta', 'aria-expanded': String(aberta), 'aria-label': `Abrir ${nome}`, onclick },
    '›',
  );

function linhaDoObjeto(achado: Achado) {
  const { tipo, e } = achado;
  const nome = tipo.rotulo(e, andarAtual());
  const detalhar = () => {
    escolher([achado]);
    abrirPropriedades();
  };
  return linha(
    2,
    [estaSelecionado(achado) && 'e-selecionado', Boolean(e.oculto) && 'e-oculto'],
    nome,
    [achado],
    achado.lista === 'equipamentos' && !e.oculto
      ? h('img', { src: iconeDe(e as Equipamento), alt: '' })
      : icone(e.oculto ? ICONES.oculto : tipo.icone),
    h('button.e-nome', { onclick: () => escolher([achado], marcando ? !estaSelecionado(achado) : undefined) }, nome),
    travado(achado) && h('span.e-trava', { role: 'img', 'aria-label': 'Travado' }, icone(ICONES.cadeado)),
    h('button.e-info', { 'aria-label': `Propriedades de ${nome}`, onclick: detalhar }, icone(ICONES.info)),
  );
}

function linhasDoAndar(andar: Andar) {
  const todos = todosDoAndar(andar);
  const atual = andar === andarAtual();
  const ir = () => irParaAndar(andar.uid);
  const nomeDoAndar = h('button.e-nome', { onclick: ir }, h('b', null, andar.nome));
  const cabeca = linha(
    0,
    [atual && 'e-ativo'],
    andar.nome,
    atual ? todos : [],
    seta(atual, andar.nome, ir),
    nomeDoAndar,
    h('span.e-qtd', null, todos.length),
  );
  if (!atual) return cabeca;
  const grupoDe = (ABAS[aba] as Agrupar)(andar);
  const linhas = [...agrupar(todos, grupoDe)].map(([nome, achados]) => {
    const alternar = eDepois(() => abertos.delete(nome) || abertos.add(nome));
    const partes = [
      seta(abertos.has(nome), nome, alternar),
      h('button.e-nome', { onclick: alternar }, nome),
      h('span.e-qtd', null, achados.length),
    ];
    return [
      linha(1, [achados.some(estaSelecionado) && 'e-contem'], nome, achados, partes),
      abertos.has(nome) && achados.map(linhaDoObjeto),
    ];
  });
  return [cabeca, linhas, todos.length === 0 && dica('Nada desenhado neste andar.')];
}

function barraDeAcoes() {
  const achados = selecionados();
  const todos = todosDoAndar(andarAtual());
  const acao = (texto: string, contorno: string, pode: boolean, onclick: () => void) =>
    h('button.e-bt', { ...desativado(!pode), onclick }, icone(contorno), texto);
  const edita = achados.length > 0 && !estaBloqueado();
  const [ocultos, travados] = (['oculto', 'travado'] as const).map(
    (campo) => edita && achados.every(({ e }) => e[campo]),
  );
  return h(
    'div.e-barra',
    null,
    achados.length > 0 && h('span.e-sel-qtd', null, achados.length),
    acao('Enquadrar', ICONES.enquadrar, achados.length > 0, () => mostrar(achados, enquadrar)),
    acao(ocultos ? 'Mostrar' : 'Ocultar', ocultos ? ICONES.olho : ICONES.oculto, edita, () =>
      marcar(achados, 'oculto', !ocultos),
    ),
    acao(travados ? 'Destravar' : 'Travar', travados ? ICONES.aberto : ICONES.cadeado, edita, () =>
      marcar(achados, 'travado', !travados),
    ),
    acao('Mostrar tudo', ICONES.olho, !estaBloqueado() && todos.some(({ e }) => e.oculto), () =>
      marcar(todos, 'oculto', false),
    ),
    acao('Excluir', ICONES.lixeira, edita && !achados.every(travado), excluirSelecao),
  );
}

const alternador = (titulo: string, contorno: string, ligado: boolean, alternar: () => void) =>
  h(
    'button.e-ic',
    { class: ligado && 'on', title: titulo, ...pressionado(ligado), onclick: eDepois(alternar) },
    icone(contorno),
  );

export const arvore = criarFolha({
  id: 'sh-objetos',
  idDoCorpo: 'objetos-bd',
  titulo: 'Árvore do modelo',
  fixa,
  aoFechar: () => fixar(false),
  cabecalho: (): Filho =>
    h(
      'div.e-fixo',
      null,
      h(
        'div.e-cabeca',
        null,
        h(
          'div.e-abas',
          null,
          Object.keys(ABAS).map((nome) =>
            h('button', { ...pressionado(nome === aba), onclick: eDepois(() => (aba = nome)) }, nome),
          ),
        ),
        alternador('Marcar vários', ICONES.varios, marcando, () => (marcando = !marcando)),
        innerWidth >= MENOR_LARGURA_PARA_FIXAR &&
          alternador('Fixar ao lado', ICONES.fixar, fixa(), () => fixar(!fixa())),
      ),
      barraDeAcoes(),
    ),
  corpo: (): Filho => [...desenho().andares].reverse().map(linhasDoAndar),
});

ouvir('selecao', arvore.atualizar);
addEventListener(
  'resize',
  eDepois(() => innerWidth < MENOR_LARGURA_PARA_FIXAR && fixar(false)),
);
