import type { DadosDoEquipamento, ItemDaOs, Ordem, Tarefa } from '@/negocio/ordens/registros';
import { enderecoExecucaoOs, PRIORIDADES, quantia, rotuloDe } from '@/negocio/ordens/regras';
import { comOs } from '@/registros/numeros';
import { SITUACOES_DA_OS } from '@/registros/status/ordens';
import { escAtributo as esc, paginaHtml } from '@/ui/documentos/documento';
import { fmt, juntar, plural } from '@/ui/textos/formatos';
import { rotuloTipoEquipamento } from '../equipamentos/tipos';
import { ESTILO_DO_RELATORIO } from './estilo';

type Os = Partial<Ordem>;
type Item = Pick<ItemDaOs, 'descricao' | 'quantidade' | 'unidade' | 'preco_unitario' | 'total'>;
type Feita = Pick<Tarefa, 'item' | 'concluido'>;
/** `uri` is a data address; it is empty for a photo that could not be had. */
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
const secao = (titulo: string, corpo: string) => (corpo ? `<section><h2>${titulo}</h2>${corpo}</section>` : '');
const paragrafo = (texto: string | null | undefined) => (texto ? `<p class="texto">${esc(texto)}</p>` : '');
const dado = (nome: string, valor: string | null | undefined) =>
  valor ? `<p><span class="suave">${nome}</span> ${esc(valor)}</p>` : '';
const dia = (valor: string | null | undefined) => valor && fmt.date(valor);
const celulas = (marca: 'th' | 'td', linha: string[]) =>
  `<tr>${linha.map((celula) => `<${marca}>${celula}</${marca}>`).join('')}</tr>`;
const tabela = (classe: string, colunas: string[], linhas: string[][]) =>
  linhas.length > 0
    ? `<table class="${classe}"><thead>${celulas('th', colunas)}</thead>${linhas.map((linha) => celulas('td', linha)).join('')}</table>`
    : '';

function cabecalho({ numero, tipo, status, prioridade, criado_em }: Os, empresa: string) {
  const cor = corDe(prioridade);
  const pilula =
    prioridade && prioridade !== 'normal'
      ? `<span class="pilula" style="color:${cor};background:${cor}20">${esc(rotuloDe(PRIORIDADES, prioridade))}</span>`
      : '';
  return `<header><div><p class="empresa">${esc(empresa)}</p><p class="suave">${fmt.date(criado_em)}</p></div>
<div class="direita"><p class="numero"><b>${esc(comOs(numero))}</b>${esc(rotuloDe(TIPOS, tipo))}</p>
<b style="color:${corDe(status)}">${esc(rotuloDe(SITUACOES_DA_OS, status))}</b>${pilula}</div></header>`;
}

const partes = (os: Os) => `<div class="par">
<div class="caixa"><h3>Cliente</h3><b>${esc(os.cliente_nome || '—')}</b>${[os.cliente_telefone, os.cliente_email, enderecoExecucaoOs(os)].map(paragrafo).join('')}</div>
<div class="caixa"><h3>Informações</h3>${dado('Técnico:', os.tecnico_nome)}${dado('Abertura:', dia(os.data_abertura))}${dado('Prevista:', dia(os.data_prevista?.slice(0, 10)))}${dado('Conclusão:', dia(os.data_conclusao))}</div></div>`;

const linhaDoItem = (item: Item) => [
  esc(item.descricao),
  esc(`${quantia(item.quantidade)} ${item.unidade ?? ''}`),
  fmt.brl(item.preco_unitario ?? 0),
  fmt.brl(item.total ?? 0),
];

const linhaDoEquipamento = (peca: DadosDoEquipamento) => [
  esc(juntar([rotuloTipoEquipamento(peca.tipo), peca.marca, peca.modelo])) +
    (peca.obs ? `<small>${esc(peca.obs)}</small>` : ''),
  esc(peca.numero_serie || '—'),
  esc(peca.local_instalacao || '—'),
  peca.garantia_meses ? `${esc(peca.garantia_meses)} meses` : '—',
];

function listaDeTarefas(tarefas: readonly Feita[]) {
  if (tarefas.length === 0) return '';
  const linhas = tarefas.map(
    ({ item, concluido }) =>
      `<p class="tarefa${concluido ? ' feita' : ''}"><i>${concluido ? '✓' : '○'}</i>${esc(item)}</p>`,
  );
  return `${linhas.join('')}<small>${tarefas.filter(({ concluido }) => concluido).length} / ${tarefas.length} itens concluídos</small>`;
}

function fotosQueFaltam(quantas: number) {
  if (quantas === 0) return '';
  const destino = quantas === 1 ? 'não pôde ser carregada e ficou' : 'não puderam ser carregadas e ficaram';
  return `<small>${plural(quantas, 'foto')} ${destino} fora deste documento.</small>`;
}

function registroFotografico(todas: readonly FotoDoRelatorio[]) {
  const fotos = todas.filter(({ uri }) => uri);
  const grupoDe = ({ categoria }: FotoDoRelatorio) =>
    categoria && GRUPOS.has(categoria) ? categoria : 'sem_categoria';
  const grupos = [...GRUPOS].filter(([chave]) => fotos.some((foto) => grupoDe(foto) === chave));
  const blocos = grupos.map(([chave, titulo]) => {
    const imagens = fotos
      .filter((foto) => grupoDe(foto) === chave)
      .map(({ uri }) => `<img src="${esc(uri)}" alt="${chave}">`);
    // Each row by itself, so that a page ends between two rows.
    const fileiras = imagens.map((_, i) =>
      i % 3 ? '' : `<div class="fotos">${imagens.slice(i, i + 3).join('')}</div>`,
    );
    return (grupos.length > 1 ? `<h4>${titulo}</h4>` : '') + fileiras.join('');
  });
  return blocos.join('') + fotosQueFaltam(todas.length - fotos.length);
}

function financeiro({ valor, valor_final }: Os) {
  const linha = (nome: string, quanto?: number | null) =>
    quanto && quanto > 0 ? `<p><span>${nome}</span><span>${fmt.brl(quanto)}</span></p>` : '';
  const linhas = linha('Valor estimado', valor) + linha('Valor cobrado', valor_final);
  return linhas && `<div class="financeiro">${linhas}</div>`;
}

const assinaturas = (os: Os, empresa: string) => `<div class="par assinaturas${os.assinatura_img ? ' assinado' : ''}">
<div><div class="linha"></div><b>${esc(empresa)}</b><small>Prestador de serviço</small></div>
<div><div class="linha">${os.assinatura_img ? `<img src="${esc(os.assinatura_img)}" alt="Assinatura">` : ''}</div>
<b>${esc(os.assinado_por || os.cliente_nome || 'Cliente')}</b><small>Cliente / Responsável</small></div></div>`;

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
    os.titulo ? `<h1>${esc(os.titulo)}</h1>` : '',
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
    secao('Registro Fotográfico', registroFotografico(fotos)),
    secao('Observações para o Cliente', paragrafo(os.obs_cliente)),
    secao('Financeiro', financeiro(os)),
    assinaturas(os, empresa),
    `<footer>${esc(empresa)} · ${esc(numero)} · Gerado em ${fmt.datetime(Date.now())}</footer>`,
  ];
  return paginaHtml(ESTILO_DO_RELATORIO, `<main>${corpo.join('\n')}</main>`, numero);
}
