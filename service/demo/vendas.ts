/*
 * Seeds the company's clauses, payment terms and pipeline, then twelve recent quotes and some
 * conversations about them. `semearOrcamento` does the work for one quote and also serves
 * `semearPassado`: it stores the quote, then the packages, lines, terms and clauses that need its
 * id, and finally the quote again with what only became known on the way. The record it returns
 * carries `_preco`, from which receipts take their value.
 */
import type { Registro } from '@service/base/armazem';
import { dia, momento } from '@service/base/dias';
import { type Condicao, descricaoDaCondicao } from '@/features/editorDeOrcamento/condicoes/textos';
import type { ItemDemo } from './catalogo';
import { escolher, type Gravar, numeroDe } from './semeador';
import { FEITOS_HA, somar, type Trabalho, trabalho } from './trabalhos';

const SITUACOES = ['rascunho', 'enviado', 'aguardando_aprovacao', 'aprovado', 'recusado'];
const VENDEDORES = [
  { id: 2, nome: 'Rafael Nogueira' },
  { id: 1, nome: 'Marina Duarte' },
];
const ORIGENS = ['Indicação', 'WhatsApp', 'Google', 'Indicação', 'Instagram', 'Site', 'WhatsApp'];
const MEIOS = 'PIX, cartão de crédito, boleto';

const CLAUSULAS = [
  ['Garantia', 'Os equipamentos têm garantia do fabricante e a instalação, de 90 dias.', 'garantia'],
  ['Prazo', 'A execução começa em até 5 dias úteis depois da aprovação.', 'prazo'],
  ['Acesso ao local', 'O cliente garante o acesso ao local e um ponto de energia.', 'responsabilidade'],
] as const;

const VERSOES = ['Essencial', 'Completa'];

/** The amounts as the app writes them: with several versions, each has a line that names it. */
function emParcelas(condicao: Condicao, total: number, versao?: string | false) {
  // Versions are later joined by line breaks, so breaks inside one version's text become dots to
  // keep it on a single line.
  const texto = descricaoDaCondicao(condicao, total) ?? '';
  return versao ? `${versao}: ${texto.replaceAll('\n', ' · ')}` : texto;
}

/**
 * `em` is a day counted from today, negative for the past.
 */
type Proposta = { numero: number; em: number; status: string; cliente: Registro; trabalho: Trabalho };

export function semearOrcamento(gravar: Gravar, { numero, em, status, cliente, trabalho }: Proposta) {
  const { titulo, comuns, versoes, vendidas } = trabalho;
  // Even numbers go to the first seller, odd ones to the second.
  const vendedor = escolher(VENDEDORES, numero);
  // The stored total adds up all versions; the client pays for one.
  const subtotal = somar([...comuns, ...versoes.flat()]);
  const orcamento = gravar('orcamentos', {
    numero: numeroDe('ORC', numero, em),
    status,
    referencia: titulo,
    categoria: comuns[0]?.categoria,
    tipo_servico: 'instalacao',
    origem_lead: escolher(ORIGENS, numero),
    cliente_id: cliente.id,
    cliente_nome: cliente.nome,
    validade: dia(em + 30),
    validade_dias: 30,
    prazo_execucao: '5 dias úteis',
    subtotal,
    total: subtotal,
    desconto: 0,
    meios_pagamento: MEIOS,
    garantia: '12 meses para equipamentos, 90 dias para a instalação',
    clausulas: JSON.stringify(CLAUSULAS.map(([titulo, texto]) => ({ titulo, texto }))),
    data_emissao: dia(em),
    usuario_criador_id: vendedor.id,
    usuario_criador_nome: vendedor.nome,
    criado_em: momento(em, '13:00'),
    atualizado_em: momento(em, '17:30'),
    _criador: vendedor.id,
  });
  const orcamento_id = orcamento.id;
  // The index doubles as the `recomendado` flag: 0 for the first version, 1 for the second. This
  // fits only as long as a job has at most two.
  const grupos = versoes.map((itens, i) => ({
    itens,
    pacote_id: gravar('orcamento_pacotes', { orcamento_id, ordem: i + 1, nome: VERSOES[i], recomendado: i }).id,
  }));
  // Lines shared by the versions have no package. They come first, and `ordem` runs on through the
  // packages without starting again.
  const linhas = [{ itens: comuns, pacote_id: null }, ...grupos].flatMap(({ itens, pacote_id }) =>
    itens.map((item) => ({ item, pacote_id })),
  );
  for (const [ordem, { item, pacote_id }] of linhas.entries())
    gravar('orcamento_itens', {
      orcamento_id,
      pacote_id,
      catalogo_id: item.id,
      tipo: item.tipo,
      descricao: item.descricao,
      unidade: item.unidade,
      quantidade: item.quantidade,
      preco_unit: item.preco,
      desconto: 0,
      total: item.total,
      opcional: 0,
      aceito: 0,
      ordem,
    });
  const parcelado = { titulo: '3× no cartão de crédito', forma_parcelas: 'Cartão de crédito', num_parcelas: 3 };
  // What a client would pay for each version: the shared lines plus its own. Without versions
  // there is one price, the subtotal.
  const precos = versoes.length > 0 ? versoes.map((itens) => somar([...comuns, ...itens])) : [subtotal];
  gravar('orcamento_condicoes_pagamento', {
    ...parcelado,
    orcamento_id,
    ordem: 0,
    descricao: precos.map((preco, i) => emParcelas(parcelado, preco, versoes.length > 0 && VERSOES[i])).join('\n'),
  });
  // The clauses are also in the quote itself as JSON text; here each gets a row of its own.
  for (const [ordem, [titulo, texto]] of CLAUSULAS.entries())
    gravar('orcamento_clausulas', { orcamento_id, titulo, texto, origem: 'manual', ordem });
  // Approval takes the last version, the same one that `vendidas` counts. For other states, or a
  // job without versions, this is false or undefined, and spreading it below adds nothing.
  const escolhida = status === 'aprovado' && grupos.at(-1);
  const aprovada = escolhida && { pacote_aprovado_id: escolhida.pacote_id, pacote_aprovado_nome: VERSOES.at(-1) };
  return gravar('orcamentos', { ...orcamento, ...aprovada, _preco: somar(vendidas) });
}

const CONVERSAS = [
  ['ligacao', 'Pediu para incluir a instalação do portão.'],
  ['visita', 'Medimos o quadro de energia e o caminho dos cabos.'],
  ['whatsapp', 'Enviou fotos da fachada.'],
  ['nota', 'Prefere que a equipe chegue depois das 13h.'],
] as const;

/** Quotes in all stages, a third of them in two versions, with the company's clauses and terms. */
export function semearVendas(gravar: Gravar, clientes: readonly Registro[], itens: readonly ItemDemo[]) {
  for (const [ordem, [titulo, texto, categoria]] of CLAUSULAS.entries()) {
    gravar('empresa_clausulas', { titulo, texto, categoria, ordem, ativo: 1 });
    gravar('clausulas_biblioteca', { titulo, texto, categoria, ramo: 'geral', ordem });
  }
  for (const [nome, parcelas] of [
    ['À vista', 1],
    ['2× sem juros', 2],
    ['3× no cartão', 3],
  ] as const)
    gravar('condicoes_pagamento', { nome, parcelas });
  for (const [ordem, [nome, cor]] of [
    ['Em conversa', '#f59e0b'],
    ['Proposta enviada', '#00B7C2'],
    ['Fechado', '#22c55e'],
  ].entries())
    gravar('pipeline_colunas', { nome, cor, ordem });

  // Newest first: number 30 is from yesterday and number 19 from 23 days ago, following the 18 of
  // the past half year. Steps of 7 through thirty clients give each quote a different one. The
  // fourth and ninth are approved.
  const orcamentos = Array.from({ length: 12 }, (_, i) =>
    semearOrcamento(gravar, {
      numero: FEITOS_HA.length + 12 - i,
      em: -1 - i * 2,
      status: escolher(SITUACOES, i),
      cliente: escolher(clientes, i * 7),
      trabalho: trabalho(itens, i),
    }),
  );

  // These go to quotes 0, 5, 10 and, round again, 3. Each conversation falls after its quote was
  // made; the tightest is the first, yesterday at 15:30 for a quote of 13:00.
  for (const [i, [tipo, descricao]] of CONVERSAS.entries())
    gravar('pipeline_interacoes', {
      orcamento_id: escolher(orcamentos, i * 5).id,
      usuario_nome: 'Rafael Nogueira',
      tipo,
      descricao,
      criado_em: momento(-1 - i, '15:30'),
    });

  return orcamentos;
}
