// Everything that is typed into a quote: from its row, back to its row, and out of a recovery copy.
import { diaCivilISO, meioDia, somarDias } from '@/core/datas';
import type { Registro } from '@/core/db/linhas';
import type { ClienteEscolhido } from '@/features/clientes/picker/escolhido';
import type { orcamentos } from '@/registros/orcamentos';
import { juntar } from '@/ui/textos/formatos';
import type { Clausula } from './clausulas/modelos';
import { formTemConteudo } from './copias';
import { type Item, novoItem } from './itens/item';
import { diaLocalDe, numero, parsePrazo, type UnidadeDePrazo } from './textos';

const MANUTENCAO = {
  manutEquipTipo: 'manut_equip_tipo',
  manutEquipMarca: 'manut_equip_marca',
  manutEquipModelo: 'manut_equip_modelo',
  manutEquipSerie: 'manut_equip_serie',
  manutEquipEstado: 'manut_equip_estado',
  manutDefeito: 'manut_defeito',
  manutTipo: 'manut_tipo',
  manutUrgencia: 'manut_urgencia',
  manutLaudo: 'manut_laudo',
  manutRelatorio: 'manut_relatorio',
} as const;

const ATENDIMENTO = {
  atendCep: 'atend_cep',
  atendRua: 'atend_rua',
  atendNumero: 'atend_numero',
  atendComplemento: 'atend_complemento',
  atendBairro: 'atend_bairro',
  atendCidade: 'atend_cidade',
  atendEstado: 'atend_estado',
} as const;

/** The fields that are plain texts, with their columns. */
const TEXTOS = {
  referencia: 'referencia',
  categoria: 'categoria',
  taxaDescricao: 'taxa_descricao',
  anotacoes: 'anotacoes',
  observacoes: 'observacoes',
  meiosPagamento: 'meios_pagamento',
  garantia: 'garantia',
  escopoInclui: 'escopo_inclui',
  escopoNaoInclui: 'escopo_nao_inclui',
  ...MANUTENCAO,
  ...ATENDIMENTO,
} as const satisfies Record<string, keyof typeof orcamentos.orcamentos.colunas>;

export type CampoDeTexto = keyof typeof TEXTOS;
export type Atendimento = Record<keyof typeof ATENDIMENTO, string>;
export type TipoDeDesconto = 'valor' | 'percentual';

/** Recovery copies store it under these keys. */
export type Formulario = Record<CampoDeTexto, string> & {
  cliente: ClienteEscolhido | null;
  /** 0 while none is chosen. */
  validadeDias: number;
  validadeYmd: string | null;
  prazoNum: number;
  prazoUnidade: UnidadeDePrazo;
  dataEmissao: string;
  items: readonly Item[];
  dsrvTipo: TipoDeDesconto;
  dsrvValor: string;
  dprdTipo: TipoDeDesconto;
  dprdValor: string;
  descontoAvista: boolean;
  taxaEntrega: string;
  outrasTaxas: string;
  clausulas: readonly Clausula[];
  tipoServico: string | null;
  contaBancariaId: number | null;
  contaBancariaLabel: string;
  usuarioCriadorId: number | null;
  usuarioCriadorNome: string | null;
  pdfTemplate: string;
};

/** A row of `orcamentos`. */
export type Orcamento = Registro & {
  id: number;
  server_id: number | null;
  numero: string | null;
  status: string | null;
  atualizado_em: string | null;
  prazo_execucao: string | null;
  usuario_criador_id: number | null;
};

const texto = (valor: unknown) => String(valor ?? '');
const quantia = (valor: unknown) => (Number(valor) ? String(valor) : '');
const tipoDeDesconto = (tipo: unknown) => (tipo === 'percentual' || tipo === 'percent' ? 'percentual' : 'valor');

const lerTextos = <Campo extends string>(colunas: Record<Campo, string>, linha: Registro) =>
  Object.fromEntries(Object.entries<string>(colunas).map(([campo, coluna]) => [campo, texto(linha[coluna])])) as Record<
    Campo,
    string
  >;

export const SEM_ATENDIMENTO: Atendimento = lerTextos(ATENDIMENTO, {});

const DIA_MS = 86_400_000;

/** The fields that stand in the row itself; lines, clauses and the account's name come from their own tables. */
export function formularioDe(linha: Registro): Formulario {
  const prazo = parsePrazo(texto(linha.prazo_execucao));
  const dataEmissao = texto(linha.data_emissao).slice(0, 10) || diaLocalDe(texto(linha.criado_em)) || diaCivilISO();
  const validadeYmd = texto(linha.validade).slice(0, 10) || null;
  // A date that was stored without its days counts them from the day of issue.
  const dias = validadeYmd && Math.round((+meioDia(validadeYmd) - +meioDia(dataEmissao)) / DIA_MS);
  const nome = texto(linha.cliente_nome);
  const semDados = { tipo: 'pf', documento: '', telefone: '', email: '' };
  return {
    ...lerTextos(TEXTOS, linha),
    cliente: nome ? { id: Number(linha.cliente_id) || 0, nome, ...semDados } : null,
    validadeDias: Number(linha.validade_dias) || (validadeYmd ? Math.max(1, Number(dias) || 1) : 0),
    validadeYmd,
    prazoNum: prazo.num,
    prazoUnidade: prazo.unidade,
    dataEmissao,
    items: [],
    dsrvTipo: tipoDeDesconto(linha.desconto_servico_tipo),
    dsrvValor: quantia(linha.desconto_servico_valor),
    dprdTipo: tipoDeDesconto(linha.desconto_produto_tipo),
    dprdValor: quantia(linha.desconto_produto_valor),
    descontoAvista: Boolean(linha.desconto_somente_avista),
    taxaEntrega: quantia(linha.taxa_entrega),
    outrasTaxas: quantia(linha.outras_taxas),
    clausulas: [],
    tipoServico: texto(linha.tipo_servico) || null,
    contaBancariaId: Number(linha.conta_bancaria_id) || null,
    contaBancariaLabel: '',
    usuarioCriadorId: Number(linha.usuario_criador_id) || null,
    usuarioCriadorNome: texto(linha.usuario_criador_nome) || null,
    pdfTemplate: texto(linha.pdf_template) || 'classic',
  };
}

/** The form of a recovery copy. Its keys come in the order of any other form's, so that equal forms read alike. */
export function aplicarCopia(copia: Partial<Formulario>, carregado: Formulario): Formulario {
  const valores: Registro = copia;
  const inicial = { ...formularioDe({}), dataEmissao: '' };
  const campos = Object.entries(inicial).map(([campo, valor]) => [campo, valores[campo] ?? valor]);
  return {
    ...inicial,
    ...Object.fromEntries(campos),
    items: Array.isArray(copia.items) ? copia.items.map((item: Item) => novoItem(item.tipo, item)) : [],
    clausulas: Array.isArray(copia.clausulas) ? copia.clausulas : [],
    descontoAvista: Boolean(copia.descontoAvista),
    pdfTemplate: copia.pdfTemplate || carregado.pdfTemplate,
  };
}

/** Whether a new draft's form holds anything that somebody would miss. */
export const temDigitado = (form: Formulario) =>
  formTemConteudo(form) ||
  form.clausulas.length > 0 ||
  Object.entries(form).some(([campo, valor]) => campo in MANUTENCAO && String(valor).trim());

export const temAtendimento = (form: Atendimento) => Boolean(form.atendRua || form.atendCidade || form.atendCep);

export const enderecoDeAtendimento = (form: Atendimento) =>
  juntar(
    [
      form.atendRua,
      form.atendNumero && `nº ${form.atendNumero}`,
      form.atendComplemento,
      form.atendBairro,
      form.atendCidade && juntar([form.atendCidade, form.atendEstado], '/'),
      form.atendCep && `CEP ${form.atendCep}`,
    ],
    ', ',
  );

const VALIDADE_PADRAO = 30;

export const validadeDe = ({ validadeDias, validadeYmd }: Pick<Formulario, 'validadeDias' | 'validadeYmd'>) =>
  (validadeDias > 0 && validadeYmd) || somarDias(diaCivilISO(), validadeDias || VALIDADE_PADRAO);

export const dadosDescontoAtuais = (form: Pick<Formulario, 'dsrvTipo' | 'dsrvValor' | 'dprdTipo' | 'dprdValor'>) => ({
  desconto_servico_tipo: form.dsrvTipo,
  desconto_servico_valor: numero(form.dsrvValor),
  desconto_produto_tipo: form.dprdTipo,
  desconto_produto_valor: numero(form.dprdValor),
});

/** The columns that follow from the form alone, in the row as in its queued change. */
export const colunasDe = (form: Formulario) => ({
  ...Object.fromEntries(Object.entries(TEXTOS).map(([campo, coluna]) => [coluna, form[campo as CampoDeTexto] || null])),
  cliente_nome: form.cliente?.nome ?? null,
  ...dadosDescontoAtuais(form),
  desconto_somente_avista: Number(form.descontoAvista),
  taxa_entrega: numero(form.taxaEntrega),
  outras_taxas: numero(form.outrasTaxas),
  validade: validadeDe(form),
  validade_dias: form.validadeDias || VALIDADE_PADRAO,
  data_emissao: form.dataEmissao || null,
  clausulas: form.clausulas.length > 0 ? JSON.stringify(form.clausulas) : null,
});
