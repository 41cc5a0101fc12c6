/** "Vistas e folhas": the project's views, what each shows, and whether it fits the paper. */
import type { Vista } from '@/engenharia/desenho';
import { type Categoria, DocumentacaoH } from '@/engenharia/documentos/documentacaoH';
import { emPontos } from '@/engenharia/documentos/papel';
import { plural } from '@/ui/textos/formatos';
import { curto } from '../modelo/medidas';
import { alterar, desenho, porVersao } from '../nucleo/estado';
import { pagina, postar } from '../nucleo/ponte';
import { selecao } from '../nucleo/selecao';
import { avisar } from '../ui/avisos';
import {
  botao,
  botaoExcluir,
  campoLista,
  campoMarcar,
  campoNumero,
  campoTexto,
  dica,
  emGrade,
  presets,
  secao,
} from '../ui/campos';
import { type Filho, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ehPlanta, nomeDaVista, prepararVista, TITULOS } from './paginas';

const PAPEIS = (['a4', 'a3', 'a2', 'a1'] as const).map((papel) => [papel, papel.toUpperCase()] as const);
const ESCALAS = [10, 20, 25, 50, 75, 100, 125, 200, 250, 500, 1000].map((n) => [n, `1:${n}`] as const);
const TEMPLATES = Object.entries(DocumentacaoH.templates).map(
  ([chave, { nome }]) => [chave as Vista['template'], nome] as const,
);
const CATEGORIAS: [Categoria, string][] = [
  ['arquitetura', 'Arquitetura'],
  ['moveis', 'Móveis'],
  ['eletrica', 'Elétrica'],
  ['cftv', 'CFTV e rede'],
];

let papel: (typeof PAPEIS)[number][0] = 'a3';
/** the place in the list of the view being edited */
let aberta: number | null = null;

/** Each view is prepared, and pictured, once for each version of the drawing. */
const preparadas = porVersao(({ vistas }) =>
  (vistas ?? []).map((vista) => ({ pronta: prepararVista(vista), imagem: undefined as string | undefined })),
);

function situacaoDe(vista: Vista, i: number): { serve: boolean; texto: string } {
  const pronta = preparadas()[i]?.pronta ?? '';
  if (typeof pronta === 'string') return { serve: false, texto: pronta };
  const serve = DocumentacaoH.cabe({ ...pronta, escala: vista.escala }, ...emPontos(papel));
  const medidas = [pronta.larguraCm, pronta.alturaCm].map((cm) => curto((cm * 10) / vista.escala, 0)).join(' × ');
  return {
    serve,
    texto: `${serve ? 'Cabe' : 'Não cabe'} em ${papel.toUpperCase()} em 1:${vista.escala} (${medidas} mm)`,
  };
}

function situacao(vista: Vista, i: number) {
  const { serve, texto } = situacaoDe(vista, i);
  return h('small.h-situacao', { class: serve ? 'ok' : 'nok' }, texto, vista.oculto && ' · fora das folhas');
}

function mostrar(i: number | null) {
  aberta = i;
  documento.atualizar();
  documento.el.lastElementChild?.scrollTo(0, 0);
}

const escolhaDoPapel = () =>
  presets(
    'Conferir na folha',
    papel,
    PAPEIS,
    (novo) => {
      papel = novo;
      documento.atualizar();
    },
    { livre: true },
  );

const listaDeVistas = (vistas: Vista[]) => [
  vistas.length > 0 && escolhaDoPapel(),
  vistas.map((vista, i) =>
    h(
      'button.au',
      { onclick: () => mostrar(i) },
      h('span', null, `${TITULOS[vista.tipo] ?? 'Vista'} — ${nomeDaVista(vista)}`, situacao(vista, i)),
    ),
  ),
  dica(
    vistas.length === 0 && 'Nenhuma vista ainda. Crie com as ferramentas Corte e Vista. ',
    'Cada vista ganha uma folha no PDF, na sua escala, quando “Folha técnica” está marcada.',
  ),
];

/** A change that would spoil the view is refused with the reason. */
function trocar(vista: Vista, mudanca: Partial<Vista>) {
  const erro = DocumentacaoH.validar({ ...vista, ...mudanca });
  if (erro && !DocumentacaoH.validar(vista)) {
    avisar(erro);
    documento.atualizar();
  } else Object.assign(vista, mudanca);
}

function camposDaFaixa(vista: Vista) {
  const faixa = { fundo: 0, corte: 120, topo: 280, profundidade: 0, ...vista.faixa };
  const campo = (rotulo: string, nome: keyof typeof faixa) =>
    campoNumero(rotulo, faixa[nome], (cm) => trocar(vista, { faixa: { ...faixa, [nome]: cm } }), { max: 10_000 });
  return [
    vista.tipo === 'teto' ? campo('Mostrar desde (cm)', 'corte') : campo('Mostrar desde (cm)', 'fundo'),
    campo('Mostrar até (cm)', 'topo'),
  ];
}

function conteudoDa(vista: Vista): Filho {
  const categorias = Array.isArray(vista.categorias)
    ? vista.categorias
    : (DocumentacaoH.templates[vista.template]?.categorias ?? []);
  const ocultos = Array.isArray(vista.ocultos) ? vista.ocultos : [];
  const acao = (texto: string, mudar: () => unknown) => botao(texto, () => alterar(mudar), { edita: true });
  const novos = selecao()
    .map(({ uid }) => uid)
    .filter((uid) => !ocultos.includes(uid));
  const { a, b } = vista;
  return [
    secao('O que aparece'),
    emGrade(
      CATEGORIAS.map(([categoria, nome]) =>
        campoMarcar(nome, categorias.includes(categoria), (sim) => {
          vista.categorias = sim ? [...categorias, categoria] : categorias.filter((outra) => outra !== categoria);
        }),
      ),
    ),
    novos.length > 0 && acao('Ocultar a seleção nesta vista', () => (vista.ocultos = [...ocultos, ...novos])),
    ocultos.length > 0 &&
      acao(`Mostrar ${plural(ocultos.length, 'objeto oculto', 'objetos ocultos')}`, () => delete vista.ocultos),
    vista.crop && acao('Tirar o recorte', () => delete vista.crop),
    vista.tipo === 'corte' && acao('Olhar para o outro lado', () => Object.assign(vista, { a: b, b: a })),
  ];
}

function editorDa(vista: Vista, i: number) {
  const preparada = preparadas()[i];
  const pronta = typeof preparada?.pronta === 'object' ? preparada.pronta : undefined;
  if (preparada) preparada.imagem ??= pronta?.imagem();
  const svg = pronta?.svg;
  const nome = `${pagina.PARTIDA.nome} ${TITULOS[vista.tipo]} ${nomeDaVista(vista)}`;
  const excluir = () => {
    aberta = null;
    alterar((_, ST) => ST.vistas?.splice(i, 1));
  };
  return [
    h('button.au', { onclick: () => mostrar(null) }, '‹ Todas as vistas'),
    preparada?.imagem && h('img.h-previa', { src: preparada.imagem, alt: `Prévia de ${nomeDaVista(vista)}` }),
    h('p', { role: 'status' }, situacao(vista, i)),
    escolhaDoPapel(),
    emGrade(
      campoTexto('Nome', vista.nome, (novo) => (vista.nome = novo)),
      campoLista<number>('Escala', vista.escala, ESCALAS, (escala) => trocar(vista, { escala })),
      campoLista('Disciplina', vista.template, TEMPLATES, (template) =>
        trocar(vista, { template, categorias: undefined }),
      ),
      ehPlanta(vista)
        ? camposDaFaixa(vista)
        : campoNumero(
            'Profundidade (cm)',
            vista.profundidade || undefined,
            (profundidade) => trocar(vista, { profundidade }),
            {
              exemplo: 'tudo',
              limpar: () => delete vista.profundidade,
            },
          ),
    ),
    conteudoDa(vista),
    campoMarcar('Incluir nas folhas do PDF', !vista.oculto, (sim) => (vista.oculto = !sim || undefined)),
    svg && botao('Exportar SVG', () => postar({ tipo: 'dxf', ext: 'svg', nome, conteudo: svg() })),
    botaoExcluir('Excluir vista', excluir),
  ];
}

const vistaAberta = () => (aberta === null ? undefined : desenho().vistas?.[aberta]);

const documento = criarFolha({
  id: 'h-documento',
  titulo: 'Vistas e folhas',
  corpo(): Filho {
    const vista = vistaAberta();
    return vista && aberta !== null ? editorDa(vista, aberta) : listaDeVistas(desenho().vistas ?? []);
  },
});

/** On the list, or on the view at this place of it. */
export function abrirVistas(i: number | null = null) {
  aberta = i;
  documento.abrir();
}
