import type { Registro } from '@service/base/armazem';
import { pode } from '@service/base/direitos';
import { ehEncerrado } from '@service/base/estados';
import { type Dados, type Envio, listaDe } from '@service/sync/envio';
import { Recusa } from '@service/sync/recusa';
import type { Regra, Resultado } from '@service/sync/regra';
import { semRetrato } from '@/features/documentos/ajustes/config';
import { aprovarOrcamento, estaAprovado } from './aprovacao';
import { numeroNovo } from './numero';
import { protegerAprovado, protegerParte, recusarSeAprovado } from './protecao';

/** Until the service numbers it, a quote bears a draft's number. */
const RASCUNHO = /^RASCUNHO-/;
/** The settings with which a new quote starts. */
const MODELO_DE_AJUSTES = 'ajustes_do_orcamento';

function enderecoDeAtendimento(o: Dados): string | null {
  const cidade = o.atend_cidade && [o.atend_cidade, o.atend_estado].filter(Boolean).join('/');
  const partes = [
    o.atend_rua,
    o.atend_numero && `nº ${o.atend_numero}`,
    o.atend_complemento,
    o.atend_bairro,
    cidade,
    o.atend_cep && `CEP ${o.atend_cep}`,
  ];
  return partes.filter(Boolean).join(', ') || null;
}

/** The pieces of an item are replaced as a whole. */
function gravarComposicao(envio: Envio, item: Registro, composicao: unknown) {
  const pecas = listaDe(composicao);
  if (!pecas) return;
  const { armazem, empresa } = envio;
  excluirComposicao(envio, item);
  for (const [ordem, peca] of pecas.entries())
    armazem.gravar(empresa, 'orcamento_item_composicao', {
      ...envio.traduzir('orcamento_item_composicao', peca),
      orcamento_id: item.orcamento_id,
      id_orcamento_item: item.id,
      ordem,
    });
}

function excluirComposicao({ armazem, empresa }: Envio, item: Registro) {
  const pecas = armazem.filhos(empresa, 'orcamento_item_composicao', [Number(item.orcamento_id)]);
  for (const { id, id_orcamento_item } of pecas)
    if (id_orcamento_item === item.id) armazem.excluir(empresa, 'orcamento_item_composicao', id);
}

/**
 * While a phone doesn't know its quote's id, it sends the items inside the quote: all that it has.
 * They take the place of those that it sent in this way before.
 */
function gravarItens(envio: Envio, orcamento: Registro, itens: readonly Dados[]): Resultado {
  const { armazem, empresa, aparelho } = envio;
  const filhos = itens.map((dados, ordem) => {
    const conhecido = envio.conhecido('orcamento_itens', dados.local_id);
    const item = armazem.gravar(empresa, 'orcamento_itens', {
      _lista_de: aparelho,
      ...(conhecido && armazem.ler(empresa, 'orcamento_itens', conhecido)),
      ordem,
      ...envio.traduzir('orcamento_itens', { ...dados, orcamento_id: orcamento.id }),
    });
    gravarComposicao(envio, item, dados.composicao);
    envio.corresponder('orcamento_itens', dados.local_id, item.id);
    return { entity: 'orcamento_item_direto', local_id: dados.local_id, real_id: item.id };
  });
  const presentes = new Set(filhos.map(({ real_id }) => real_id));
  for (const item of armazem.filhos(empresa, 'orcamento_itens', [orcamento.id]))
    if (item._lista_de === aparelho && !presentes.has(item.id)) {
      excluirComposicao(envio, item);
      armazem.excluir(empresa, 'orcamento_itens', item.id);
    }
  return { filhos };
}

/** A duplicate takes over the photos that the service has. */
function copiarFotos({ armazem, empresa }: Envio, orcamento: Registro, fotos: readonly unknown[]) {
  for (const id of fotos) {
    const foto = armazem.ler(empresa, 'orcamento_fotos', Number(id));
    if (foto) armazem.gravar(empresa, 'orcamento_fotos', { ...foto, id: undefined, orcamento_id: orcamento.id });
  }
}

function conferirAprovador({ conta }: Envio) {
  if (!pode(conta, 'orcamento_aprovar')) throw new Recusa('Você não tem permissão para aprovar orçamentos.');
}

export const orcamentos: Regra = {
  completar(envio, novo, { antes, dados }) {
    const { armazem, empresa } = envio;
    if (antes) protegerAprovado(antes, novo, dados);
    if (estaAprovado(novo) && !(antes && estaAprovado(antes))) conferirAprovador(envio);
    const criador = armazem.ler(empresa, 'usuarios', Number(novo.usuario_criador_id));
    const provisorio = !novo.numero || RASCUNHO.test(String(novo.numero));
    const padrao = antes ? undefined : armazem.lerAjuste<{ template?: string }>(empresa, 'padrao_do_orcamento');
    return {
      ...(padrao && !novo.pdf_template && { pdf_template: padrao.template }),
      numero: provisorio ? (antes?.numero ?? numeroNovo(armazem, empresa)) : novo.numero,
      usuario_criador_nome: criador?.nome ?? null,
      endereco_atendimento: enderecoDeAtendimento(novo),
    };
  },
  depois(envio, orcamento, { dados, antes }) {
    if (Array.isArray(dados.duplicado_fotos)) copiarFotos(envio, orcamento, dados.duplicado_fotos);
    const modelo = antes ? undefined : envio.armazem.lerAjuste<Dados>(envio.empresa, MODELO_DE_AJUSTES);
    if (modelo) envio.armazem.gravar(envio.empresa, 'orcamento_config', { ...modelo, orcamento_id: orcamento.id });
    const itens = listaDe(dados.itens);
    return { ...(itens && gravarItens(envio, orcamento, itens)), ...(!antes && { numero: orcamento.numero }) };
  },
  excluir(_envio, orcamento) {
    if (estaAprovado(orcamento))
      throw new Recusa('Este orçamento está aprovado. Desfaça a aprovação antes de excluir.');
  },
};

export const orcamento_itens: Regra = {
  completar: protegerParte,
  depois: (envio, item, { dados }) => void gravarComposicao(envio, item, dados.composicao),
  excluir(envio, item) {
    recusarSeAprovado(envio, item);
    excluirComposicao(envio, item);
  },
};

/** The items of a version that goes belong to all the others. */
export const orcamento_pacotes: Regra = {
  completar: protegerParte,
  excluir(envio, versao) {
    recusarSeAprovado(envio, versao);
    const { armazem, empresa } = envio;
    const { id, orcamento_id } = versao;
    for (const item of armazem.filhos(empresa, 'orcamento_itens', [Number(orcamento_id)]))
      if (item.pacote_id === id) armazem.gravar(empresa, 'orcamento_itens', { ...item, pacote_id: null });
  },
};

export const orcamento_condicoes_pagamento: Regra = { completar: protegerParte, excluir: recusarSeAprovado };

/** From then on, the day is its order's. */
export const orcamento_agendamentos: Regra = {
  completar(_envio, _novo, { antes }) {
    if (antes?.status === 'convertido')
      throw new Recusa('Esta reserva já virou OS. Para mudar data ou técnico, reagende pela ordem de serviço.');
    return {};
  },
};

const lerOrcamento = (envio: Envio, valor: unknown, local?: unknown): Registro => {
  const { armazem, empresa, alcance } = envio;
  const orcamento = armazem.ler(empresa, 'orcamentos', envio.referencia('orcamentos', valor, local) ?? 0);
  if (!orcamento) throw new Recusa('O orçamento foi excluído por outra pessoa.');
  if (!alcance.ve('orcamentos', orcamento)) throw new Recusa('O orçamento não está mais ao seu alcance.');
  return orcamento;
};

/** One record of settings per quote, laid over the earlier one. */
export const orcamento_config: Regra = {
  aplicar(envio, { id: _id, server_id: _servidor, salvar_como_modelo, ...dados }) {
    const { orcamento_id, orcamento_local_id, ...valores } = dados;
    const orcamento = lerOrcamento(envio, orcamento_id, orcamento_local_id);
    const [antes] = envio.armazem.filhos(envio.empresa, 'orcamento_config', [orcamento.id]);
    envio.armazem.gravar(envio.empresa, 'orcamento_config', { ...antes, ...valores, orcamento_id: orcamento.id });
    if (salvar_como_modelo) envio.armazem.gravarAjuste(envio.empresa, MODELO_DE_AJUSTES, semRetrato(valores));
    return {};
  },
  apresentar: ({ id: _id, ...valores }) => valores,
};

export const orcamento_aprovacao_manual: Regra = {
  aplicar(envio, { id_orcamento, pacote_id, pacote_local_id, nome_assinante, assinatura_img, data_local }) {
    conferirAprovador(envio);
    const orcamento = lerOrcamento(envio, id_orcamento);
    const versao = envio.referencia('orcamento_pacotes', pacote_id, pacote_local_id);
    if (estaAprovado(orcamento)) {
      // Somebody else was first: where both agree, that approval stands for this one too.
      if ((orcamento.pacote_aprovado_id ?? null) === versao) return {};
      throw new Recusa('Este orçamento já foi aprovado em outra versão.');
    }
    // One that is only overdue, the client may still sign.
    if (ehEncerrado(orcamento.status) && orcamento.status !== 'vencido')
      throw new Recusa('Este orçamento foi reprovado ou cancelado.');
    if (versao && envio.armazem.ler(envio.empresa, 'orcamento_pacotes', versao)?.orcamento_id !== orcamento.id)
      throw new Recusa('A versão aprovada foi excluída por outra pessoa.');
    const aprovacao = { nome_completo: nome_assinante, assinatura_img, data: data_local };
    aprovarOrcamento(envio.armazem, envio.empresa, orcamento, versao, aprovacao);
    return {};
  },
};
