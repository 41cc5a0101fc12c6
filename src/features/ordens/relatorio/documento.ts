import type { DadosDoEquipamento, ItemDaOs, Ordem, Tarefa } from '@/negocio/ordens/registros';
import { enderecoExecucaoOs, PRIORIDADES, quantia, rotuloDe } from '@/negocio/ordens/regras';
import { comOs } from '@/registros/numeros';
import { SITUACOES_DA_OS } from '@/registros/status/ordens';
import { html, type Parte, paginaHtml } from '@/ui/documentos/documento';
import { comoUnidade, fmt, juntar } from '@/ui/textos/formatos';
import { rotuloTipoEquipamento } from '../equipamentos/tipos';
import { ESTILO_DO_RELATORIO } from './estilo';

type Os = Partial<Ordem>;
type Item = Pick<ItemDaOs, 'descricao' | 'quantidade' | 'unidade' | 'preco_unitario' | 'total'>;
type Feita = Pick<Tarefa, 'item' | 'concluido'>;
/** `uri` is a data address. */
export type FotoDoRelatorio = { categoria: string | null; uri: string };

const TIPOS = [
  { key: 'instalacao', label: 'Instalação' },
  { key: 'manutencao_preventiva', label: 'Manutenção Preventiva' },
  { key: 'manutencao_corretiva', label: 'Manutenção Corretiva' },
  { key: 'vistoria', label: 'Vistoria' },
  { key: 'outros', label: 'Outros' },
];
const GRUPOS = new Map([
  ['antes', 'Antes do serviço'],
  ['durante', 'Durante o serviço'],
  ['depois', 'Após a conclusão'],
  ['sem_categoria', 'Fotos do serviço'],
]);
const CORES = new Map([
  ['concluida', '#15803d'],
  ['urgente', '#f59e0b'],
  ['emergencial', '#dc2626'],
]);
const corDe = (chave: string | null | undefined) => CORES.get(chave ?? '') ?? '#64748b';

/** In an element of its own: the print engine then keeps the signatures with what comes before them. */
const secao = (titulo: string, corpo: Parte) => corpo && html`<section><h2>${titulo}</h2>${corpo}</section>`;
const paragrafo = (texto: string | null | undefined) => texto && html`<p class="texto">${texto}</p>`;
const dado = (nome: string, valor: string | null | undefined) =>
  valor && html`<p><span class="suave">${nome}</span> ${valor}</p>`;
const dia = (valor: string | null | undefined) => valor && fmt.date(valor);
const tabela = (classe: string, colunas: string[], linhas: Parte[][]) =>
  linhas.length > 0 &&
  html`<table class="${classe}"><thead><tr>${colunas.map((coluna) => html`<th>${coluna}</th>`)}</tr></thead>
${linhas.map((linha) => html`<tr>${linha.map((celula) => html`<td>${celula}</td>`)}</tr>`)}</table>`;

function cabecalho({ numero, tipo, status, prioridade, criado_em }: Os, empresa: string) {
  const cor = corDe(prioridade);
  const pilula =
    prioridade &&
    prioridade !== 'normal' &&
    html`<span class="pilula" style="color:${cor};background:${cor}20">${rotuloDe(PRIORIDADES, prioridade)}</span>`;
  return html`<header><div><p class="empresa">${empresa}</p><p class="suave">${fmt.date(criado_em)}</p></div>
<div class="direita"><p class="numero"><b>${comOs(numero)}</b>${rotuloDe(TIPOS, tipo)}</p>
<b style="color:${corDe(status)}">${rotuloDe(SITUACOES_DA_OS, status)}</b>${pilula}</div></header>`;
}

const partes = (os: Os) => html`<div class="par">
<div class="caixa"><h3>Cliente</h3><b>${os.cliente_nome || '—'}</b>${[os.cliente_telefone, os.cliente_email, enderecoExecucaoOs(os)].map(paragrafo)}</div>
<div class="caixa"><h3>Informações</h3>${dado('Técnico:', os.tecnico_nome)}${dado('Abertura:', dia(os.data_abertura))}${dado('Prevista:', dia(os.data_prevista?.slice(0, 10)))}${dado('Conclusão:', dia(os.data_conclusao))}</div></div>`;

/** What was added on site by somebody who sees no prices has none yet: the client must not read that it costs nothing. */
function linhaDoItem({ descricao, quantidade, unidade, preco_unitario, total }: Item) {
  const reais = (valor: number | null) => (preco_unitario || total ? fmt.brl(valor ?? 0) : '—');
  return [descricao, `${quantia(quantidade)} ${comoUnidade(unidade)}`, reais(preco_unitario), reais(total)];
}

const linhaDoEquipamento = (peca: DadosDoEquipamento) => [
  [juntar([rotuloTipoEquipamento(peca.tipo), peca.marca, peca.modelo]), peca.obs && html`<small>${peca.obs}</small>`],
  peca.numero_serie || '—',
  peca.local_instalacao || '—',
  peca.garantia_meses ? `${peca.garantia_meses} meses` : '—',
];

const listaDeTarefas = (tarefas: readonly Feita[]) =>
  tarefas.length > 0 && [
    tarefas.map(
      ({ item, concluido }) =>
        html`<p class="tarefa${concluido ? ' feita' : ''}"><i>${concluido ? '✓' : '○'}</i>${item}</p>`,
    ),
    html`<small>${tarefas.filter(({ concluido }) => concluido).length} / ${tarefas.length} itens concluídos</small>`,
  ];

function registroFotografico(fotos: readonly FotoDoRelatorio[]) {
  const grupoDe = ({ categoria }: FotoDoRelatorio) =>
    categoria && GRUPOS.has(categoria) ? categoria : 'sem_categoria';
  const grupos = [...GRUPOS].filter(([chave]) => fotos.some((foto) => grupoDe(foto) === chave));
  return grupos.map(([chave, titulo]) => {
    const imagens = fotos
      .filter((foto) => grupoDe(foto) === chave)
      .map(({ uri }) => html`<img src="${uri}" alt="${chave}">`);
    // Each row by itself, so that a page ends between two rows.
    const fileiras = imagens.map((_, i) => i % 3 === 0 && html`<div class="fotos">${imagens.slice(i, i + 3)}</div>`);
    return [grupos.length > 1 && html`<h4>${titulo}</h4>`, fileiras];
  });
}

function financeiro({ valor, valor_final }: Os) {
  const linhas = [
    { nome: 'Valor estimado', quanto: valor ?? 0 },
    { nome: 'Valor cobrado', quanto: valor_final ?? 0 },
  ].filter(({ quanto }) => quanto > 0);
  const impressas = linhas.map(({ nome, quanto }) => html`<p><span>${nome}</span><span>${fmt.brl(quanto)}</span></p>`);
  return linhas.length > 0 && html`<div class="financeiro">${impressas}</div>`;
}

const assinaturas = (
  os: Os,
  empresa: string,
) => html`<div class="par assinaturas${os.assinatura_img ? ' assinado' : ''}">
<div><div class="linha"></div><b>${empresa}</b><small>Prestador de serviço</small></div>
<div><div class="linha">${os.assinatura_img && html`<img src="${os.assinatura_img}" alt="Assinatura">`}</div>
<b>${os.assinado_por || os.cliente_nome || 'Cliente'}</b><small>Cliente / Responsável</small></div></div>`;

/** The report that the client keeps. Nothing internal goes into it. */
export function buildHTML(
  os: Os,
  tarefas: readonly Feita[],
  itens: readonly Item[],
  empresa: string,
  fotos: readonly FotoDoRelatorio[] = [],
  equipamentos: readonly DadosDoEquipamento[] = [],
): string {
  const numero = comOs(os.numero);
  const corpo = [
    cabecalho(os, empresa),
    os.titulo && html`<h1>${os.titulo}</h1>`,
    partes(os),
    secao('Descrição do Serviço', paragrafo(os.descricao)),
    secao(
      'Itens de Serviço e Material',
      tabela('itens', ['Descrição', 'Qtd', 'Unit.', 'Total'], itens.map(linhaDoItem)),
    ),
    secao(
      'Equipamentos Instalados',
      tabela('pecas', ['Equipamento', 'Nº de série', 'Local', 'Garantia'], equipamentos.map(linhaDoEquipamento)),
    ),
    secao('Checklist de Execução', listaDeTarefas(tarefas)),
    secao('Registro Fotográfico', fotos.length > 0 && registroFotografico(fotos)),
    secao('Observações para o Cliente', paragrafo(os.obs_cliente)),
    secao('Financeiro', financeiro(os)),
    assinaturas(os, empresa),
    html`<footer>${empresa} · ${numero} · Gerado em ${fmt.datetime(Date.now())}</footer>`,
  ];
  return paginaHtml(ESTILO_DO_RELATORIO, html`<main>${corpo}</main>`, numero);
}
