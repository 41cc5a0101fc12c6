/** The sheet of the bill of materials, with its links to the catalogue. */
import type { LinhaDeOrcamento, ProdutoEncontrado } from '@/engenharia/protocolo';
import { curto } from '../modelo/medidas';
import { alterar, desenho, estaBloqueado } from '../nucleo/estado';
import { atender, pagina, postar, publicar } from '../nucleo/ponte';
import { salvar, situacao } from '../nucleo/salvar';
import { enviarInstantaneo } from '../planta/legendas';
import { botao, dica } from '../ui/campos';
import { campoDe, desativado, h, mostrarEm } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { ICONES, icone } from '../ui/icones';
import { criarBusca, vinculoCom } from './busca';
import { DIAS_DE_RETENCAO, FOLGA, type LinhaDeMaterial, listaDeMateriais, nomeDaLinha } from './lista';

export const materiaisDoProjeto = () => listaDeMateriais(desenho(), pagina.PARTIDA.padroes);

const desmarcados = new Set<string>();
let vinculando: LinhaDeMaterial | null = null;

const busca = criarBusca('bomProdSearch', () => mostrarEm(resultados, busca.resultados(vincular)));
const campoDeBusca = h('input#bom-link-busca', {
  type: 'search',
  placeholder: 'Buscar produto… (ex: 1220b)',
  'aria-label': 'Buscar produto',
  oninput: (e) => busca.buscar(campoDe(e).value),
});
const comoPadrao = h('input#bom-link-padrao.chk', { type: 'checkbox' });
const textoDoPadrao = h('span#bom-link-padrao-label');
const linhaDoPadrao = h('label#bom-link-padrao-wrap.ck', { hidden: true }, comoPadrao, textoDoPadrao);
const resultados = h('div#bom-link-results');
const vinculo = h(
  'div#bom-link-overlay',
  { hidden: true },
  h(
    'div.sh-titulo',
    null,
    h('b', null, 'Vincular ao catálogo'),
    h('button.sh-x', { 'aria-label': 'Fechar a busca', onclick: bomLinkFechar }, '✕'),
  ),
  campoDeBusca,
  linhaDoPadrao,
  resultados,
);

function abrirVinculo(linha: LinhaDeMaterial) {
  vinculando = linha;
  campoDeBusca.value = '';
  comoPadrao.checked = false;
  textoDoPadrao.textContent = `Usar sempre este produto para “${linha.nome}”`;
  linhaDoPadrao.hidden = false;
  resultados.textContent = '';
  vinculo.hidden = false;
  folha.el.classList.add('vinculando');
  busca.buscar('');
}

function bomLinkFechar() {
  vinculando = null;
  busca.limpar();
  vinculo.hidden = true;
  folha.el.classList.remove('vinculando');
}

function vincular(produto: ProdutoEncontrado) {
  if (!vinculando) return;
  const { chave, nome } = vinculando;
  alterar((_, ST) => {
    ST.materiais = { ...ST.materiais, [chave]: vinculoCom(produto) };
  });
  if (comoPadrao.checked) {
    const { id, id_local, nome: catalogoNome } = produto;
    pagina.PARTIDA.padroes[chave] = { id_item: id, id_item_local: id ? null : id_local, nome: catalogoNome };
    postar({
      tipo: 'salvarPadraoMaterial',
      chave,
      materialNome: nome,
      catalogoId: id ?? 0,
      catalogoIdLocal: id_local,
      catalogoNome,
    });
  }
  bomLinkFechar();
}

const desvincular = ({ chave, proprio }: LinhaDeMaterial) =>
  alterar((_, ST) => {
    if (!proprio) ST.materiais = { ...ST.materiais, [chave]: {} };
    for (const e of ST.andares.flatMap((andar) => andar.equipamentos)) {
      if (proprio?.uids.includes(e.uid)) Object.assign(e, vinculoCom());
    }
  });

function linhaDaTabela(linha: LinhaDeMaterial) {
  const nome = nomeDaLinha(linha);
  const nota = [nome !== linha.nome && linha.nome, linha.nota].filter(Boolean).join(' · ');
  const onchange = (e: Event) => desmarcados[campoDe(e).checked ? 'delete' : 'add'](linha.chave);
  const travado = desativado(estaBloqueado());
  const elo = linha.vinculo
    ? h(
        'button.bom-unlink',
        { ...travado, 'aria-label': `Desvincular ${nome}`, onclick: () => desvincular(linha) },
        icone(ICONES.fechar),
      )
    : h(
        'button.bom-link',
        { ...travado, 'aria-label': `Vincular ${nome}`, onclick: () => abrirVinculo(linha) },
        icone(ICONES.elo),
      );
  return h(
    'tr',
    null,
    h('td.q', null, `${curto(linha.qtd)} ${linha.un === 'un' ? '×' : linha.un}`),
    h(
      'td.c',
      null,
      h('input', { type: 'checkbox', 'aria-label': nome, checked: !desmarcados.has(linha.chave), onchange }),
    ),
    h('td', null, nome, nota && h('small', null, nota)),
    h('td.l', null, elo),
  );
}

/** The quote's document shows the plan, also when it was drawn on another phone. */
async function pedirOrcamento() {
  if (situacao().sujo) await salvar();
  else enviarInstantaneo();
  const itens = materiaisDoProjeto()
    .linhas.filter(({ chave }) => !desmarcados.has(chave))
    .map(
      (linha): LinhaDeOrcamento => ({
        nome: nomeDaLinha(linha),
        qtd: linha.qtd,
        un: linha.un,
        id_item: linha.vinculo?.id_item ?? undefined,
        id_item_local: linha.vinculo?.id_item_local ?? undefined,
      }),
    );
  postar({ tipo: 'gerarOrcamento', itens });
}

function ajuste(
  id: string,
  rotulo: string,
  [min, max]: [number, number],
  ler: () => number,
  mudar: (n: number) => void,
) {
  const onchange = (e: Event) => {
    const campo = campoDe(e);
    alterar(() => mudar(Number(campo.value)));
    campo.value = String(ler());
    openBOM();
  };
  const campo = h('input', { id, type: 'number', inputmode: 'decimal', step: 'any', min, max, value: ler(), onchange });
  return h('label.bom-ajuste', null, rotulo, campo, id === 'bom-folga' && '%');
}

const folha = criarFolha({
  id: 'sh-bom',
  titulo: 'Lista de Materiais',
  aoFechar: bomLinkFechar,
  corpo() {
    const { linhas, alertas } = materiaisDoProjeto();
    return [
      h(
        'div#bom-alertas',
        null,
        alertas.map((alerta) => h('div.alerta', null, alerta)),
      ),
      ajuste(
        'bom-folga',
        'Folga de cabo:',
        [0, 100],
        () => desenho().folga ?? FOLGA,
        (n) => (desenho().folga = n),
      ),
      ajuste(
        'bom-retencao',
        'Dias de retenção (gravação):',
        [1, 365],
        () => desenho().diasRetencao ?? DIAS_DE_RETENCAO,
        (n) => (desenho().diasRetencao = Math.max(1, n || DIAS_DE_RETENCAO)),
      ),
      h('table#bom-tb', null, h('tbody', null, linhas.map(linhaDaTabela))),
      linhas.length === 0 && dica('Ponha equipamentos e cabos na planta: a lista se monta sozinha.'),
      botao('Gerar orçamento com estes itens', pedirOrcamento),
    ];
  },
});
folha.el.append(vinculo);

export const openBOM = () => folha.abrir();

atender({ bomProdResult: busca.receber });
publicar({ openBOM, pedirOrcamento, bomLinkFechar, bomProdBuscar: busca.buscar });
